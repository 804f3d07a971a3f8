#include "standin/content.h"

#include "engine/base/format.h"

#include <filesystem>
#include <fstream>
#include <mbedtls/md5.h>
#include <minizip/zip.h>
#include <stdexcept>
#include <vector>

namespace fs = std::filesystem;
using engine::format;

namespace standin {

namespace {

// What clients of this version ask for.
constexpr const char* kClientVersion = "1.1.23";
constexpr int kBuiltInResources = 193;

std::string read(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    return { std::istreambuf_iterator<char>(stream), {} };
}

// A package: every file below the folder, named as clients expect it.
std::string zip(const fs::path& folder)
{
    auto path = fs::temp_directory_path() / format("package-%d.zip", ::getpid());
    auto* file = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    if (!file)
        throw std::runtime_error("Can't write " + path.string());
    for (auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file())
            continue;
        auto name = "./zqcard_oz/" + fs::relative(entry.path(), folder).string();
        auto data = read(entry.path());
        zipOpenNewFileInZip(file, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 6);
        zipWriteInFileInZip(file, data.data(), unsigned(data.size()));
        zipCloseFileInZip(file);
    }
    zipClose(file, nullptr);
    auto data = read(path);
    fs::remove(path);
    return data;
}

std::vector<std::string> cutUp(const std::string& package, size_t size)
{
    std::vector<std::string> parts;
    for (size_t at = 0; at < package.size(); at += size)
        parts.push_back(package.substr(at, size));
    return parts;
}

// 16 signed numbers, which is how the version files write it.
std::string digest(const std::string& data)
{
    unsigned char bytes[16];
    mbedtls_md5_ret(reinterpret_cast<const unsigned char*>(data.data()), data.size(), bytes);
    std::string text;
    for (auto byte : bytes)
        text += format(text.empty() ? "%d" : ".%d", int(int8_t(byte)));
    return text;
}

}

Content::Content(const std::string& folder, const std::string& frameKey)
    : m_folder(folder)
    , m_frameKey(frameKey)
{
    make();
}

void Content::setPartSize(size_t bytes)
{
    m_partSize = bytes;
    make();
}

void Content::make()
{
    m_files.clear();
    auto folder = fs::path(m_folder);
    int version = std::stoi(read(folder / "update" / "VERSION.cc"));
    m_files["/android"] = format(
        "%d\n%s\n%d\nhttps://www.game.example/client\nstor_test  \n\n5\n", version, m_frameKey, kBuiltInResources);

    auto full = cutUp(zip(folder / "full"), m_partSize);
    auto list = format("%s\n1\n%d\n%d\n", kClientVersion, full.size() - 1, full.size());
    auto place = format("/res/android/%s/", kClientVersion);
    for (size_t i = 0; i < full.size(); ++i) {
        list += digest(full[i]) + '\n';
        m_files[place + format("b%d.z", i)] = full[i];
    }
    m_files[place + "b.ver"] = list;

    auto update = cutUp(zip(folder / "update"), m_partSize);
    list = format("1\n%d\n", update.size());
    place = format("/respack/android/%d/%d/", version, kBuiltInResources);
    for (size_t i = 0; i < update.size(); ++i) {
        list += digest(update[i]) + '\n';
        m_files[place + format("0_%d.z", i)] = update[i];
    }
    m_files[place + "v.ver"] = list;
}

const std::string* Content::find(const std::string& path) const
{
    auto found = m_files.find(path);
    return found == m_files.end() ? nullptr : &found->second;
}

Visitor::Visitor(int socket, World& w, const Content& content)
    : Connection(socket, w)
    , m_content(content)
{
}

void Visitor::received(std::span<const unsigned char> data)
{
    m_request.append(data.begin(), data.end());
    if (m_request.find("\r\n\r\n") == m_request.npos)
        return;
    auto begin = m_request.find(' ') + 1; // "GET /path?query HTTP/1.1"
    answer(m_request.substr(begin, m_request.find_first_of(" ?", begin) - begin));
    m_request.clear();
}

void Visitor::answer(const std::string& path)
{
    auto name = path.substr(path.rfind('/') + 1);
    auto* file = world.due("refuse", name) ? nullptr : m_content.find(path);
    bool isApi = path.starts_with("/api/"); // the game's web service takes everything
    auto body = file ? *file : isApi ? "ok" : "";
    if (!body.empty() && world.due("damage", name))
        body[body.size() / 2] ^= 1;
    auto answer = format("HTTP/1.1 %s\r\nContent-Length: %d\r\nConnection: close\r\n\r\n",
        file || isApi ? "200 OK" : "404 Not Found", body.size());
    answer += world.due("cut", name) ? body.substr(0, body.size() / 2) : body;
    send({ reinterpret_cast<const unsigned char*>(answer.data()), answer.size() });
    endWhenSent();
}

}
