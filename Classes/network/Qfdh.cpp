#include "network/Qfdh.h"

#include "engine/base/log.h"

#include <array>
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

std::string withoutZeros(const BigNumber& number, size_t length)
{
    std::string text(number.begin(), number.begin() + long(length));
    return text.erase(0, std::min(text.find_first_not_of('\0'), text.size()));
}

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
    mbedtls_dhm_init(m_context);
    Random random;
    BigNumber value {};
    bool made = random.works && prime.size() == kPrimeLength && generator.size() <= kPrimeLength
        && mbedtls_mpi_read_binary(&m_context->P, bytes(prime), prime.size()) == 0
        && mbedtls_mpi_read_binary(&m_context->G, bytes(generator), generator.size()) == 0;
    if (made) {
        m_context->len = mbedtls_mpi_size(&m_context->P);
        made = mbedtls_dhm_make_public(
                   m_context, kPrimeLength, value.data(), value.size(), mbedtls_ctr_drbg_random, &random.generator)
            == 0;
    }
    if (made)
        m_public = withoutZeros(value, value.size());
    else
        engine::log("Key agreement: the server's numbers can't be used, or there are no random ones");
}

Qfdh::~Qfdh()
{
    mbedtls_dhm_free(m_context);
    delete m_context;
}

std::string Qfdh::shareKey(std::string_view peersPublicValue)
{
    // Refuses 0, 1 and P - 1, which would make a key that everybody knows.
    Random random;
    BigNumber key {};
    size_t length = 0;
    if (m_public.empty() || !random.works
        || mbedtls_mpi_read_binary(&m_context->GY, bytes(peersPublicValue), peersPublicValue.size()) != 0
        || mbedtls_dhm_calc_secret(
               m_context, key.data(), key.size(), &length, mbedtls_ctr_drbg_random, &random.generator)
            != 0) {
        engine::log("Key agreement: the peer's number can't be used");
        return {};
    }
    return withoutZeros(key, length);
}
