# Shared by ./run, ./test, ./bench and tools/fuzz: installs what is missing, then configures and builds.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P) # through a link too, or all would be compiled again
cd "$root"

packages=(g++ lld cmake ninja-build pkg-config ccache python3
    libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libfreetype-dev libgles-dev libegl-dev libgl1-mesa-dri
    libcurl4-openssl-dev rapidjson-dev libfmt-dev libprotobuf-dev libprotoc-dev protobuf-compiler libmbedtls-dev libminizip-dev
    zlib1g-dev libpng-dev libvorbis-dev libcairo2-dev libgtest-dev default-jdk-headless fonts-wqy-microhei
    fonts-materialdesignicons-webfont)

install_packages() {
    local missing=()
    for package in "$@"; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing: ${missing[*]}"
    local sudo=
    [ "$(id -u)" -eq 0 ] || sudo=sudo
    $sudo apt-get update -qq
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -q -o DPkg::Lock::Timeout=600 --no-install-recommends \
        "${missing[@]}"
}

# Java finds no path with an umlaut in it otherwise.
[ "$(locale charmap 2>/dev/null)" = UTF-8 ] || export LC_ALL=C.UTF-8

# The cache serves all checkouts and build folders, and takes precompiled headers.
export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros
[ -w ~ ] || export CCACHE_DIR=${CCACHE_DIR:-$root/build/ccache}

# build FOLDER "TARGET..." CMAKE_OPTION... : FOLDER lies in build/
build() {
    local folder=build/$1 targets=$2
    shift 2
    # A checkout that was moved or copied with its build has other paths now.
    if [ -e "$folder/CMakeCache.txt" ] && ! grep -qFx "CMAKE_CACHEFILE_DIR:INTERNAL=$root/$folder" "$folder/CMakeCache.txt"; then
        set -- --fresh "$@"
    fi
    cmake -S . -B "$folder" -G Ninja -Wno-dev --log-level=WARNING "$@" > /dev/null
    ninja -C "$folder" $targets
}
