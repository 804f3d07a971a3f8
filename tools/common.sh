# Shared by ./run, ./test, ./bench and tools/fuzz. Contains functions that install missing packages and build the
# project.
set -euo pipefail
# Resolves links, because the compiler cache depends on the path.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
cd "$root"

packages=(g++ lld cmake ninja-build pkg-config ccache python3
    libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libfreetype-dev libgles-dev libegl-dev libgl1-mesa-dri
    libcurl4-openssl-dev rapidjson-dev libfmt-dev libprotobuf-dev libprotoc-dev protobuf-compiler libmbedtls-dev libminizip-dev
    zlib1g-dev libpng-dev libvorbis-dev libcairo2-dev libgtest-dev default-jdk-headless fonts-wqy-microhei
    fonts-materialdesignicons-webfont)

install_packages() {
    local missing=() package
    for package in "$@"; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    local sudo= said=
    echo "Installing missing Debian packages, which can take some minutes: ${missing[*]}"
    if [ "$(id -u)" -ne 0 ] && ! { sudo=$(command -v sudo) && $sudo true; }; then
        echo "You aren't allowed to install them. Ask an administrator, and start again." >&2
        exit 1
    fi
    until run_apt update || [[ $said != */lists/lock* || $SECONDS -gt 600 ]]; do
        echo "Waiting for another apt process to finish."
        sleep 5 # needed only for the lock on the package lists, because apt itself waits for dpkg's lock
        said=
    done
    run_apt install --no-install-recommends "${missing[@]}" || {
        echo "$said" >&2
        echo "The packages couldn't be installed. Fix what apt reports above, and start again." >&2
        exit 1
    }
}

# Runs apt and shows its progress in one line on the terminal. Keeps its output in `said`, for error messages.
run_apt() {
    local line percent=
    while IFS= read -r line; do
        line=${line%$'\r'}
        if [[ $line =~ ^(dl|pm)status:[^:]*:([0-9]+)[^:]*:(.*) ]]; then
            percent=${BASH_REMATCH[2]}% line=${BASH_REMATCH[3]}
        else
            said+=$line$'\n'
        fi
        if [ -t 1 ]; then printf '\r\e[K%4s %.70s' "$percent" "${line##*$'\r'}"; fi
    done < <($sudo env DEBIAN_FRONTEND=noninteractive apt-get -y -o APT::Status-Fd=1 -o DPkg::Lock::Timeout=600 "$@" 2>&1)
    if [ -t 1 ]; then printf '\r\e[K'; fi
    wait $!
}

# Prints the version number of the newest clang that apt offers.
newest_clang() {
    apt-cache pkgnames clang- | sed -n 's/^clang-\([0-9]*\)$/\1/p' | sort -n | tail -1
}

# Without UTF-8, Java can't open paths that contain umlauts.
[ "$(locale charmap 2>/dev/null)" = UTF-8 ] || export LC_ALL=C.UTF-8

# The compiler, the game and some libraries write to the home folder. If it's missing or read-only, use one in build/.
HOME=~
mkdir -p ~/.cache/ccache 2> /dev/null && [ -w ~/.cache/ccache ] || HOME=$root/build/home
export HOME
[ -w "${TMPDIR:-/tmp}" ] || unset TMPDIR # the folder may have been deleted, or belong to another user

# All checkouts and build folders share one compiler cache. The last setting lets it work with precompiled headers.
export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros

# build FOLDER "TARGET..." [CMAKE_OPTION...]: builds the targets in build/FOLDER
build() {
    local folder=build/$1 targets=$2 lock
    shift 2
    if ! mkdir -p "$folder" 2> /dev/null || [ ! -w "$folder" ]; then
        echo "You can't write to $folder. Copy the project to a folder of your own, and start it there." >&2
        exit 1
    fi
    exec {lock}> "$folder/lock"
    flock -n "$lock" || { echo "Waiting for another build to finish."; flock "$lock"; }
    # If the project was moved or copied together with its build folder, the paths in there are wrong.
    if [ -e "$folder/CMakeCache.txt" ] && ! grep -qFx "CMAKE_CACHEFILE_DIR:INTERNAL=$root/$folder" "$folder/CMakeCache.txt"; then
        set -- --fresh "$@"
    fi
    cmake -S . -B "$folder" -G Ninja -Wno-dev --log-level=WARNING "$@" > /dev/null
    ninja -C "$folder" $targets
    exec {lock}>&-
}
