#pragma once

#include "standin/connection.h"

#include <map>
#include <string>

namespace standin {

// The files of the content and version servers by their paths: version files and packages in parts, made from two
// folders of loose files. "full" is what a client installs once, "update" brings it to the version that the update's
// VERSION.cc tells.
class Content {
public:
    Content(const std::string& folder, const std::string& frameKey);

    const std::string* find(const std::string& path) const;
    void setPartSize(size_t bytes); // at most 1 MiB; small ones make many

private:
    void make();

    std::string m_folder, m_frameKey;
    size_t m_partSize = 1 << 20;
    std::map<std::string, std::string> m_files;
};

// A client of the content server. Orders name files: "refuse b0.z", "cut v.ver", "damage b1.z".
class Visitor : public Connection {
public:
    Visitor(int socket, World& world, const Content& content);

private:
    void received(std::span<const unsigned char> data) override;
    void answer(const std::string& path);

    const Content& m_content;
    std::string m_request;
};

}
