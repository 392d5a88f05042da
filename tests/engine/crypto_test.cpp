/*
 * Holds the hashes, text encodings and ciphers to fixed answers, and checks by round trips that
 * what is encoded, packed or encrypted reads back unchanged. The fixed answers catch a mistake
 * that both directions share, which a round trip can't show. Bad input has to end in EncodingError
 * or CipherError, depending on the group that reads it. The tests share no state, so their order
 * doesn't matter.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"

using namespace engine;

TEST(Hashes, GiveTheKnownAnswers) {
    const std::pair<Hash, const char*> cases[] = {
        {Hash::Md5, "900150983cd24fb0d6963f7d28e17f72"},
        {Hash::Sha1, "a9993e364706816aba3e25717850c26c9cd0d89d"},
        {Hash::Sha256, "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"},
        {Hash::Sha384,
         "cb00753f45a35e8bb5a03d699ac65007272c32ab0eded1631a8b605a43ff5bed8086072ba1e7cc2358baeca134c825a7"},
        {Hash::Sha512,
         "ddaf35a193617abacc417349ae20413112e6fa4e89a97ea20a9eeee64b55d39a"
         "2192992a274fc1a836ba3c23a3feebbd454d4423643ce80e2a9ac94fa54ca49f"},
        {Hash::RipeMd160, "8eb208f7e05d987a9b044a8e98c6b087f15a0bfc"},
    };
    for (const auto& [hash, digest] : cases) EXPECT_EQ(ToHex(HashOf("abc", hash)), digest);
    EXPECT_EQ(ToHex(Hmac("what do ya want for nothing?", "Jefe", Hash::Sha256)),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(ToHex(KeyFromPassword("password", "salt", 4096, 20)), "4b26e5f19ecd8cad1b1bff6b7839d8b12183b633");
    EXPECT_EQ(Fnv1a("foobar"), 0xbf9cf968);
}

TEST(Encodings, ReadBack) {
    // The five zero bytes are appended as a string of their own, because a literal would end at
    // the first of them. The lengths 0 to 9 leave every remainder modulo 3, so Base64 is tried
    // with no, one and two padding signs.
    const std::string bytes = "\xFF\xEF\xBE" + std::string(5, '\0') + "?";
    for (std::size_t length = 0; length <= bytes.size(); ++length) {
        const std::string part = bytes.substr(0, length);
        EXPECT_EQ(FromBase64(ToBase64(part)), part);
        // The same reader has to take the URL alphabet, also without padding.
        EXPECT_EQ(FromBase64(ToBase64Url(part)), part);
        for (const Packing packing : {Packing::Deflate, Packing::Gzip})
            EXPECT_EQ(Unpack(Pack(part, packing), packing), part);
    }
    EXPECT_EQ(ToBase64("\xFF\xEF\xBE?"), "/+++Pw==");
    EXPECT_EQ(ToBase64Url("\xFF\xEF\xBE?"), "_---Pw");
    for (const char* text : {"a", "ab=", "ab c", "ab==="}) EXPECT_THROW(FromBase64(text), EncodingError) << text;
    EXPECT_EQ(EscapeForUrl("a b&c=\u00EB~"), "a%20b%26c%3d%c3%ab~");
}

TEST(Encodings, DoNotUnpackMoreThanAllowed) {
    const std::string large(10'000'000, 'x'), packed = Pack(large, Packing::Gzip);
    EXPECT_EQ(Unpack(packed, Packing::Gzip), large);
    EXPECT_THROW(Unpack(packed, Packing::Gzip, 1'000'000), EncodingError);
    // Deflate shrinks by about 1032 to 1 at best, so the packed text has more than 9000 bytes and
    // its first 500 are a stream that breaks off.
    EXPECT_THROW(Unpack(packed.substr(0, 500), Packing::Gzip), EncodingError);
    EXPECT_THROW(Unpack("nonsense", Packing::Deflate), EncodingError);
}

TEST(Ciphers, GiveTheKnownAnswers) {
    const std::string key = FromBase64("YD3rEBXKcb4rc67whX13gR81LAc7YQjXLZgQowkU3/Q=");
    std::string vector, plain;
    for (int i = 0; i < 32; ++i) vector += char(i);
    // The 16 plain bytes fill one block and the padding adds another, so only the first 32 hex
    // digits, which are the first block, are compared.
    EXPECT_EQ(
        ToHex(Encrypt(FromBase64("a8G+4i5An5bpPX4Rc5MXKg=="), key, vector.substr(0, 16), Cipher::Aes)).substr(0, 32),
        "f58c4c04d6e5f1ba779eabfb5f7bfbd6");

    std::string evenKey;
    for (int i = 0; i < 32; ++i) evenKey += char(i * 2 + 10);
    EXPECT_EQ(ToHex(Encrypt(vector, evenKey, std::string(32, '\0'), Cipher::Rijndael256)).substr(0, 64),
              "45af6c269326fd935edd24733cff74fc1aa358841a6cd80b79f242d983f8ff2e");
}

TEST(Ciphers, ReadBackWithTheSameKeyOnly) {
    const std::string key = RandomBytes(32), otherKey = RandomBytes(32);
    for (const Cipher cipher : {Cipher::Aes, Cipher::Rijndael256}) {
        const std::string vector = RandomBytes(BlockSize(cipher));
        for (const std::string& plain :
             {std::string(), std::string("abc"), std::string(32, 'x'), std::string(100, 'y')}) {
            const std::string bytes = Encrypt(plain, key, vector, cipher);
            // Padding adds at least one byte, so full blocks grow by a whole one: 32 bytes become
            // 48 with 16-byte blocks and 64 with 32-byte blocks.
            EXPECT_EQ(bytes.size(), (plain.size() / BlockSize(cipher) + 1) * BlockSize(cipher));
            EXPECT_EQ(Decrypt(bytes, key, vector, cipher), plain);
            EXPECT_THROW(Decrypt(bytes.substr(1), key, vector, cipher), CipherError);
        }
        // Even an empty text encrypts to one block of padding, so no bytes at all can't come from
        // Encrypt.
        EXPECT_THROW(Decrypt("", key, vector, cipher), CipherError);
        EXPECT_THROW(Encrypt("", "short", vector, cipher), CipherError);
    }

    std::string sealed = Seal("secret", key);
    // Sealing the same text twice has to differ, so something fresh must go into each call.
    EXPECT_NE(sealed, Seal("secret", key));
    EXPECT_EQ(Unseal(sealed, key), "secret");
    EXPECT_THROW(Unseal(sealed, otherKey), CipherError);
    EXPECT_THROW(Unseal("short", key), CipherError);
    sealed.back() ^= 1;
    EXPECT_THROW(Unseal(sealed, key), CipherError);
}

TEST(Ciphers, MakeTextsThatNobodyGuesses) {
    std::set<std::string> guids;
    for (int i = 0; i < 100; ++i) guids.insert(NewGuid());
    EXPECT_EQ(guids.size(), 100);
    EXPECT_THAT(*guids.begin(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_THAT(RandomText(50), testing::MatchesRegex("[A-Za-z0-9]{50}"));
}
