#pragma once

#include "standin/connection.h"

#include <map>
#include <string>

namespace standin {

// Makes the files of the content and version servers, by path: lists of packages, and the packages in parts. The source
// is a folder of loose files. Each folder in "full" becomes a package of the resources that a client installs once,
// each folder in "update" one of those that bring it to the version in their VERSION.cc. Files in "files" are served
// unchanged. "%2e" in a name stands for a dot, so that tests can have names that lead out of a package.
struct PartSizes {
    size_t full, update; // bytes
};
std::map<std::string, std::string> makeContent(const std::string& folder, const std::string& frameKey, PartSizes sizes);

// A client of the content server. Orders disturb its downloads by file name: "refuse b0.z", "cut v.ver", "damage b1.z".
class ContentClient : public Connection {
public:
    using Connection::Connection;

private:
    void received(std::span<const unsigned char> data) override;
    void answer(const std::string& address, size_t from);

    std::string m_request;
};

}
