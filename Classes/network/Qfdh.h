#pragma once

#include <string>
#include <string_view>

struct mbedtls_dhm_context;

// One side of a single Diffie-Hellman key agreement. Numbers are big-endian bytes without leading zeros; a result is
// empty when the group or the peer's value can't be used.
class Qfdh {
public:
    Qfdh(std::string_view prime, std::string_view generator); // the prime has 128 bytes
    ~Qfdh();
    Qfdh(const Qfdh&) = delete;
    Qfdh& operator=(const Qfdh&) = delete;

    const std::string& publicValue() const { return m_public; }
    std::string shareKey(std::string_view peersPublicValue);

private:
    mbedtls_dhm_context* m_context;
    std::string m_public;
};
