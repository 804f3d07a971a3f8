#pragma once

#include "standin/connection.h"

#include <map>
#include <string>

namespace standin {

// What the content and version servers have, by path: lists of packages and packages in parts. They are made from a
// folder of loose files: each folder in "full" is a package of the resources that a client installs once, each in
// "update" one of those that bring it to the version in their VERSION.cc. "%2e" in a name stands for a point, so that
// there can be names that lead out of a package. What lies in "files" is had as it is.
struct PartSizes {
    size_t full, update; // bytes
};
std::map<std::string, std::string> makeContent(const std::string& folder, const std::string& frameKey, PartSizes sizes);

// A client of the content server. Orders name files: "refuse b0.z", "cut v.ver", "damage b1.z".
class Visitor : public Connection {
public:
    using Connection::Connection;

private:
    void received(std::span<const unsigned char> data) override;
    void answer(const std::string& address, size_t from);

    std::string m_request;
};

}
