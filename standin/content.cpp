/*
 * Builds the files of a download server in memory and serves them over HTTP. makeContent() zips
 * folders, cuts the packages into parts and writes version files with the parts' digests; the
 * result is a map from path to content, which "resources" can replace at run time. ContentClient
 * collects a request, looks the path up in that map or among the pages of the web service, and
 * ends the connection after one answer. Test commands are matched against the last component of
 * the path.
 */
#include "standin/content.h"

#include "engine/base/format.h"

#include <filesystem>
#include <fstream>
#include <mbedtls/md.h>
#include <minizip/zip.h>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace fs = std::filesystem;
using engine::format;

namespace standin {

namespace {

// The version of the client, and the version of its built-in resources. The paths that clients request contain both.
constexpr const char* kClientVersion = "1.1.23";
constexpr int kBuiltInResources = 193;

std::string read(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    return { std::istreambuf_iterator<char>(stream), {} };
}

// Directories are listed in no particular order. Sorting keeps the numbering of the packages and
// the order of files within them stable.
std::set<fs::path> sorted(auto entries)
{
    return { begin(entries), end(entries) };
}

std::string nameIn(const fs::path& folder, const fs::path& file)
{
    auto name = fs::relative(file, folder).string();
    // A folder called "%2e%2e" becomes ".." in the name. Each replacement shortens the name, so
    // the loop ends.
    for (size_t at; (at = name.find("%2e")) != name.npos;)
        name.replace(at, 3, ".");
    return name;
}

// Packs all files below the folder into a package, with the names that clients expect.
std::string zip(const fs::path& folder)
{
    auto path = fs::temp_directory_path() / format("package-%d.zip", ::getpid());
    auto* file = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    if (!file)
        throw std::runtime_error("Can't write " + path.string());
    for (auto& entry : sorted(fs::recursive_directory_iterator(folder))) {
        if (!fs::is_regular_file(entry))
            continue;
        auto name = "./zqcard_oz/" + nameIn(folder, entry);
        auto data = read(entry);
        // No file information is passed, so the files' dates don't get into the package and can't
        // change its digests.
        zipOpenNewFileInZip(file, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 6);
        zipWriteInFileInZip(file, data.data(), unsigned(data.size()));
        zipCloseFileInZip(file);
    }
    // Closing writes the package's directory, so the file can't be read back before this.
    zipClose(file, nullptr);
    auto data = read(path);
    fs::remove(path);
    return data;
}

std::vector<std::string> cutUp(const std::string& package, size_t size)
{
    std::vector<std::string> parts;
    // The last part may be shorter: 2500 bytes cut by 1000 give 1000, 1000 and 500. The size is
    // the loop's step, so it must be greater than 0.
    for (size_t at = 0; at < package.size(); at += size)
        parts.push_back(package.substr(at, size));
    return parts;
}

// Returns the MD5 digest as 16 signed numbers, as the version files have it.
std::string digest(const std::string& data)
{
    unsigned char bytes[16];
    mbedtls_md(mbedtls_md_info_from_type(MBEDTLS_MD_MD5), reinterpret_cast<const unsigned char*>(data.data()),
        data.size(), bytes);
    std::string text;
    // The bytes are joined by dots, and those from 0x80 up become negative: 0x7f is 127, 0x80 is
    // -128 and 0xff is -1.
    for (auto byte : bytes)
        text += format(text.empty() ? "%d" : ".%d", int(int8_t(byte)));
    return text;
}

// Makes a package of each subfolder. Returns the parts of each package.
std::vector<std::vector<std::string>> packages(const fs::path& folder, size_t partSize)
{
    std::vector<std::vector<std::string>> set;
    for (auto& package : sorted(fs::directory_iterator(folder)))
        set.push_back(cutUp(zip(package), partSize));
    return set;
}

int latestVersion(const fs::path& folder)
{
    int version = kBuiltInResources;
    for (auto& package : fs::directory_iterator(folder))
        if (fs::exists(package.path() / "VERSION.cc"))
            version = std::stoi(read(package.path() / "VERSION.cc"));
    return version;
}

void offer(World& world, const std::string& rest)
{
    std::istringstream words(rest);
    std::string folder;
    size_t partSize = 1 << 20;
    // If no size is given, the second extraction fails before it parses anything, and the default
    // of 1 MiB stays. The size applies to full packages and updates alike.
    words >> folder >> partSize;
    world.files = makeContent(folder, world.frameKey, { partSize, partSize });
}

}

std::map<std::string, std::string> makeContent(const std::string& path, const std::string& frameKey, PartSizes sizes)
{
    std::map<std::string, std::string> files;
    auto folder = fs::path(path);
    int latest = latestVersion(folder / "update");
    files["/android"] =
        format("%d\n%s\n%d\nhttps://www.game.example/client\nstor_test  \n\n5\n", latest, frameKey, kBuiltInResources);

    auto place = format("/res/android/%s/", kClientVersion);
    std::string lastParts, digests;
    int count = 0;
    auto full = packages(folder / "full", sizes.full);
    // Parts are numbered across all packages, and lastParts holds the number of each package's
    // last part. Packages of 3 and 2 parts give b0.z to b4.z, lastParts "2 4" and a count of 5.
    for (auto& package : full) {
        for (auto& part : package) {
            digests += digest(part) + '\n';
            files[place + format("b%d.z", count++)] = part;
        }
        lastParts += format(lastParts.empty() ? "%d" : " %d", count - 1);
    }
    files[place + "b.ver"] = format("%s\n%d\n%s\n%d\n%s", kClientVersion, full.size(), lastParts, count, digests);

    place = format("/respack/android/%d/%d/", latest, kBuiltInResources);
    auto update = packages(folder / "update", sizes.update);
    auto list = format("%d\n", update.size());
    // Here the numbering of parts starts over in each package, as in 0_0.z, 0_1.z, 1_0.z. The list
    // has each package's number of parts, followed by their digests.
    for (size_t package = 0; package < update.size(); ++package) {
        list += format("%d\n", update[package].size());
        for (size_t part = 0; part < update[package].size(); ++part) {
            list += digest(update[package][part]) + '\n';
            files[place + format("%d_%d.z", package, part)] = update[package][part];
        }
    }
    files[place + "v.ver"] = list;

    // Only this folder is optional. Without "full" or "update", the directory iterators throw.
    if (fs::exists(folder / "files"))
        for (auto& file : fs::recursive_directory_iterator(folder / "files"))
            if (file.is_regular_file())
                files["/" + nameIn(folder / "files", file)] = read(file);
    return files;
}

// The test command "resources FOLDER [BYTES OF A PART]" replaces the content of the server.
void addContent(Rules& rules)
{
    rules.order("resources", offer);
}

void ContentClient::received(std::span<const unsigned char> data)
{
    // A request may arrive in pieces, so nothing is parsed until the empty line that ends the
    // headers.
    m_request.append(data.begin(), data.end());
    if (m_request.find("\r\n\r\n") == m_request.npos)
        return;
    auto begin = m_request.find(' ') + 1; // the request begins with "GET /path?query HTTP/1.1"
    auto range = m_request.find("Range: bytes="); // a resumed download has a line like "Range: bytes=1000-"
    // The address lies between the first two spaces. For the range, atoll() stops at the dash, so
    // "bytes=1000-" gives 1000; without a range, the answer starts at 0.
    answer(m_request.substr(begin, m_request.find(' ', begin) - begin),
        range == m_request.npos ? 0 : size_t(std::atoll(m_request.c_str() + m_request.find('=', range) + 1)));
    m_request.clear();
}

// Parses a query such as "a=1&b=2".
static Rules::Values valuesOfQuery(const std::string& query)
{
    Rules::Values values;
    std::istringstream pairs(query);
    // A name without "=" gets an empty value, and an empty query gives no values.
    for (std::string name; std::getline(pairs, name, '=');)
        std::getline(pairs, values[name], '&');
    return values;
}

void ContentClient::answer(const std::string& address, size_t from)
{
    auto path = address.substr(0, address.find('?'));
    if (path.ends_with('/'))
        path.pop_back();
    auto name = path.substr(path.rfind('/') + 1);
    // A refused file counts as missing, which leads to the 404 below.
    bool exists = world.files.contains(path) && !world.due("refuse", name);
    bool isApi = path.starts_with("/api/") && !world.due("refuse", name); // the web service, which needs no files
    std::string body = exists ? world.files.at(path) : isApi ? "ok" : "";
    if (auto page = world.rules.pages.find(path); isApi && page != world.rules.pages.end())
        body = page->second(world, valuesOfQuery(address.substr(address.find('?') + 1)));
    if (world.due("empty", name))
        body.clear();
    if (!body.empty() && world.due("damage", name))
        body[body.size() / 2] ^= 1;
    const auto whole = body.size();
    // A start at or beyond the end is ignored, and the whole body is sent with 200. Starting at
    // 1000 of 1500 bytes sends 500 bytes as "bytes 1000-1499/1500".
    const bool isRest = from > 0 && from < whole;
    if (isRest)
        body.erase(0, from);
    auto answer = format("HTTP/1.1 %s\r\nContent-Length: %d\r\nConnection: close\r\n",
        !exists && !isApi ? "404 Not Found"
            : isRest      ? "206 Partial Content"
                          : "200 OK",
        body.size());
    if (isRest)
        answer += format("Content-Range: bytes %d-%d/%d\r\n", from, whole - 1, whole);
    answer += "\r\n";
    // Content-Length still announces the full body, so the client can tell that the connection
    // ended too early.
    answer += world.due("cut", name) ? body.substr(0, body.size() / 2) : body;
    send({ reinterpret_cast<const unsigned char*>(answer.data()), answer.size() });
    endWhenSent();
}

}
