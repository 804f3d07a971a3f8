#pragma once

#include "standin/connection.h"

#include <map>
#include <string>

namespace standin {

// Packages are split into parts of this many bytes. The sizes differ for full packages and for updates.
struct PartSizes {
    size_t full, update;
};
// Creates the files of the content and version servers, by path: the lists of packages, and the packages' parts.
// `folder` holds the contents as loose files. Each folder in "full" becomes a package that a client installs once. Each
// folder in "update" becomes a package that updates the client to the version in its VERSION.cc. Files in "files" are
// served unchanged. "%2e" in a file name stands for a dot, so that tests can pack names that lead out of a package.
std::map<std::string, std::string> makeContent(const std::string& folder, const std::string& frameKey, PartSizes sizes);

// A client that downloads from the content server. Test commands can disturb the download of a file: "refuse b0.z",
// "cut v.ver", "damage b1.z".
class ContentClient : public Connection {
public:
    using Connection::Connection;

private:
    void received(std::span<const unsigned char> data) override;
    void answer(const std::string& address, size_t from);

    std::string m_request;
};

}
