/*
 * Carries out one side of a Diffie-Hellman agreement with Mbed TLS. The constructor loads the
 * group, draws a private value that stays in m_context, and keeps the matching public value as
 * text. shareKey then combines the private value with the peer's public value. An empty m_public
 * marks a failed constructor and makes shareKey refuse.
 */
#include "network/Qfdh.h"

#include "engine/base/log.h"

#include <algorithm>
#include <array>
#include <mbedtls/bignum.h>
#include <mbedtls/ctr_drbg.h>
#include <mbedtls/dhm.h>
#include <mbedtls/entropy.h>

namespace {

constexpr size_t kPrimeLength = 128;
using BigNumber = std::array<unsigned char, kPrimeLength>;

const unsigned char* bytes(std::string_view text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}

// The bytes 0, 0, 5 become 5. If all are zero or there are none, the search returns npos, which
// `min` turns into the size, so that substr gives an empty view instead of throwing.
std::string_view withoutZeros(std::string_view number)
{
    return number.substr(std::min(number.find_first_not_of('\0'), number.size()));
}

std::string textOf(const BigNumber& number, size_t length)
{
    return std::string(withoutZeros({ reinterpret_cast<const char*>(number.data()), length }));
}

struct Mpi {
    mbedtls_mpi value;

    Mpi() { mbedtls_mpi_init(&value); }
    ~Mpi() { mbedtls_mpi_free(&value); }
    bool read(std::string_view text) { return mbedtls_mpi_read_binary(&value, bytes(text), text.size()) == 0; }
};

// Seeds a generator from the system's entropy. The generator keeps a pointer to `entropy`, so a
// Random must not be copied or moved, and the generator is freed first.
struct Random {
    mbedtls_entropy_context entropy;
    mbedtls_ctr_drbg_context generator;
    bool works;

    Random()
    {
        mbedtls_entropy_init(&entropy);
        mbedtls_ctr_drbg_init(&generator);
        works = mbedtls_ctr_drbg_seed(&generator, mbedtls_entropy_func, &entropy, nullptr, 0) == 0;
    }
    ~Random()
    {
        mbedtls_ctr_drbg_free(&generator);
        mbedtls_entropy_free(&entropy);
    }
};

}

Qfdh::Qfdh(std::string_view prime, std::string_view generator)
    : m_context(new mbedtls_dhm_context)
{
    // Done before anything can fail, so that the destructor can always free the context.
    mbedtls_dhm_init(m_context);
    Random random;
    Mpi group, base;
    BigNumber value {};
    // The order matters: each step runs only if those before it succeeded, and the public value
    // can't be made before the group is set. The prime's length is checked because `value` has
    // room for exactly 128 bytes.
    bool made = random.works && prime.size() == kPrimeLength && generator.size() <= kPrimeLength && group.read(prime)
        && base.read(generator) && mbedtls_dhm_set_group(m_context, &group.value, &base.value) == 0
        && mbedtls_dhm_make_public(
               m_context, kPrimeLength, value.data(), value.size(), mbedtls_ctr_drbg_random, &random.generator)
            == 0;
    if (made)
        m_public = textOf(value, value.size());
    else
        engine::log("Key exchange: the server's parameters are invalid, or the random generator failed");
}

Qfdh::~Qfdh()
{
    mbedtls_dhm_free(m_context);
    delete m_context;
}

std::string Qfdh::shareKey(std::string_view peersPublicValue)
{
    // mbedtls_dhm_read_public refuses 0, 1 and P - 1, which would make a key that anyone can guess.
    Random random;
    BigNumber key {};
    size_t length = 0;
    peersPublicValue = withoutZeros(peersPublicValue); // some servers prepend a sign byte
    // A 128-byte value with a sign byte in front has 129 bytes and would be refused as longer than
    // the prime, hence the trimming above. The random generator is needed again because Mbed TLS
    // uses it to blind the private value against timing measurements.
    if (m_public.empty() || !random.works
        || mbedtls_dhm_read_public(m_context, bytes(peersPublicValue), peersPublicValue.size()) != 0
        || mbedtls_dhm_calc_secret(
               m_context, key.data(), key.size(), &length, mbedtls_ctr_drbg_random, &random.generator)
            != 0) {
        engine::log("Key exchange: no key can be made from the server's public value");
        return {};
    }
    // Without its leading zeros, the key can be shorter than the prime.
    return textOf(key, length);
}
