#include "ciphers.hpp"

#include <mcrypt.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "bytes.hpp"
#include "encoding.hpp"

namespace engine {

static void require(bool isTrue, const char* problem) {
    if (!isTrue) throw CipherError(problem);
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    require(RAND_bytes(BytesOf(bytes), int(count)) == 1, "this machine has no source of randomness");
    return bytes;
}

std::string RandomText(std::size_t length) {
    std::string text;
    while (text.size() < length)
        for (const char letter : ToBase64(RandomBytes(length)))
            if (std::isalnum(letter) && text.size() < length) text += letter;
    return text;
}

std::string NewGuid() {
    std::string bytes = RandomBytes(16);
    bytes[6] = char((bytes[6] & 0x0F) | 0x40);  // marks a random id, version 4
    bytes[8] = char((bytes[8] & 0x3F) | 0x80);
    std::string text = ToHex(bytes);
    for (const int place : {8, 13, 18, 23}) text.insert(place, 1, '-');
    return text;
}

// OpenSSL has this cipher only for smaller blocks.
static void runRijndael(std::string& blocks, std::string key, std::string iv, bool isEncrypting) {
    char algorithm[] = "rijndael-256", mode[] = "cbc";
    const MCRYPT module = mcrypt_module_open(algorithm, nullptr, mode, nullptr);
    require(module != MCRYPT_FAILED, "libmcrypt lacks its rijndael-256");
    const std::unique_ptr<CRYPT_STREAM, int (*)(MCRYPT)> held(module, &mcrypt_module_close);
    mcrypt_generic_init(module, key.data(), int(key.size()), iv.data());
    (isEncrypting ? mcrypt_generic : mdecrypt_generic)(module, blocks.data(), int(blocks.size()));
    mcrypt_generic_deinit(module);
}

using Context = std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)>;
static Context start(const EVP_CIPHER* cipher, std::string_view key, std::string_view iv, bool isEncrypting) {
    Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    EVP_CipherInit(context.get(), cipher, BytesOf(key), BytesOf(iv), isEncrypting);
    EVP_CIPHER_CTX_set_padding(context.get(), 0);
    return context;
}

static std::string run(std::string blocks, std::string_view key, std::string_view iv, Cipher cipher,
                       bool isEncrypting) {
    require(key.size() == 32 && iv.size() == BlockSize(cipher), "the key or the start vector is too short");
    require(blocks.size() % BlockSize(cipher) == 0, "the cipher text is cut off");
    if (cipher == Cipher::Rijndael256) {
        runRijndael(blocks, std::string(key), std::string(iv), isEncrypting);
        return blocks;
    }
    const Context context = start(EVP_aes_256_cbc(), key, iv, isEncrypting);
    int length = 0;
    EVP_CipherUpdate(context.get(), BytesOf(blocks), &length, BytesOf(blocks), int(blocks.size()));
    return blocks;
}

std::string Encrypt(std::string_view plain, std::string_view key, std::string_view iv, Cipher cipher) {
    const std::size_t padding = BlockSize(cipher) - plain.size() % BlockSize(cipher);
    return run(std::string(plain) + std::string(padding, char(padding)), key, iv, cipher, true);
}

std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view iv, Cipher cipher) {
    std::string plain = run(std::string(bytes), key, iv, cipher, false);
    const std::size_t padding = plain.empty() ? 0 : static_cast<unsigned char>(plain.back());
    require(padding > 0 && padding <= BlockSize(cipher), "the key is another one, or the text was damaged");
    require(plain.ends_with(std::string(padding, char(padding))), "the key is another one, or the text was damaged");
    plain.erase(plain.size() - padding);
    return plain;
}

// A sealed text consists of 12 random bytes that are never used again, 16 bytes that prove that the text is unchanged,
// and the encrypted text.
std::string Seal(std::string_view plain, std::string_view key) {
    const std::string nonce = RandomBytes(12);
    std::string proof(16, '\0'), bytes(plain);
    const Context context = start(EVP_aes_256_gcm(), key, nonce, true);
    int length = 0;
    EVP_CipherUpdate(context.get(), BytesOf(bytes), &length, BytesOf(plain), int(plain.size()));
    EVP_CipherFinal(context.get(), nullptr, &length);
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, int(proof.size()), proof.data());
    return nonce + proof + bytes;
}

std::string Unseal(std::string_view bytes, std::string_view key) {
    require(bytes.size() >= 28, "the sealed text is cut off");
    std::string proof(bytes.substr(12, 16)), plain(bytes.substr(28));
    const Context context = start(EVP_aes_256_gcm(), key, bytes.substr(0, 12), false);
    int length = 0;
    EVP_CipherUpdate(context.get(), BytesOf(plain), &length, BytesOf(plain), int(plain.size()));
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, int(proof.size()), proof.data());
    require(EVP_CipherFinal(context.get(), nullptr, &length) > 0, "the key is another one, or the text was changed");
    return plain;
}

}
