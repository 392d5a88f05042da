#include "hashes.hpp"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

#include "bytes.hpp"

namespace engine {

static const EVP_MD* algorithm(Hash hash) {
    switch (hash) {
        case Hash::Md5:
            return EVP_md5();
        case Hash::Sha1:
            return EVP_sha1();
        case Hash::Sha256:
            return EVP_sha256();
        case Hash::Sha384:
            return EVP_sha384();
        case Hash::Sha512:
            return EVP_sha512();
        default:
            return EVP_ripemd160();
    }
}

std::string HashOf(std::string_view bytes, Hash hash) {
    std::string digest(EVP_MD_get_size(algorithm(hash)), '\0');
    if (!EVP_Digest(bytes.data(), bytes.size(), BytesOf(digest), nullptr, algorithm(hash), nullptr))
        throw std::runtime_error("this machine lacks a hash algorithm");
    return digest;
}

std::string Hmac(std::string_view bytes, std::string_view key, Hash hash) {
    std::string digest(EVP_MD_get_size(algorithm(hash)), '\0');
    HMAC(algorithm(hash), key.data(), int(key.size()), BytesOf(bytes), bytes.size(), BytesOf(digest), nullptr);
    return digest;
}

std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, int length) {
    std::string key(length, '\0');
    PKCS5_PBKDF2_HMAC_SHA1(password.data(), int(password.size()), BytesOf(salt), int(salt.size()), rounds, length,
                           BytesOf(key));
    return key;
}

std::uint32_t Fnv1a(std::string_view bytes) {
    std::uint32_t hash = 2166136261;
    for (const unsigned char byte : bytes) hash = (hash ^ byte) * 16777619;
    return hash;
}

}
