#include "encoding.hpp"

#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>
#include <cstdint>
#include <memory>

namespace engine {

std::string ToHex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    int(bytes.size()));
    return text;
}

std::string ToBase64Url(std::string_view bytes) {
    std::string text = ToBase64(bytes);
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text.substr(0, text.find('='));
}

std::string FromBase64(std::string_view text) {
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/-_";
    const std::string_view digits = text.substr(0, text.find_last_not_of('=') + 1);
    const bool isWhole = digits.size() % 4 != 1 && (digits.size() == text.size() || text.size() % 4 == 0);
    std::string bytes;
    unsigned bits = 0;
    int count = 0;
    for (const char digit : digits) {
        const std::size_t value = letters.find(digit);
        if (!isWhole || value == letters.npos) throw EncodingError("this is no Base64 text");
        bits = bits << 6 | unsigned(value < 64 ? value : value - 2);
        if ((count += 6) >= 8) bytes += char(bits >> (count -= 8));
    }
    return bytes;
}

std::string EscapeForUrl(std::string_view text) {
    std::string escaped;
    for (const char letter : text) {
        const bool isPlain = letter > 0 && (std::isalnum(letter) || std::string_view("-._~").find(letter) < 4);
        escaped += isPlain ? std::string(1, letter) : '%' + ToHex({&letter, 1});
    }
    return escaped;
}

static int windowBits(Packing packing) { return packing == Packing::Gzip ? 15 + 16 : -15; }

// Calls deflate or inflate until it has no further output.
static std::string run(z_stream& stream, std::string_view bytes, std::size_t maxBytes, int (*work)(z_stream*, int)) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string result;
    int state = Z_OK;
    while (state == Z_OK && result.size() <= maxBytes) {
        char part[1 << 14];
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        state = work(&stream, Z_FINISH);
        if (state == Z_BUF_ERROR && !stream.avail_out) state = Z_OK;  // the buffer is full, and more data follow
        result.append(part, sizeof part - stream.avail_out);
    }
    if (state != Z_STREAM_END) throw EncodingError("these bytes cannot be unpacked");
    return result;
}

std::string Pack(std::string_view bytes, Packing packing) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, windowBits(packing), 8, Z_DEFAULT_STRATEGY);
    const std::unique_ptr<z_stream, int (*)(z_stream*)> held(&stream, &deflateEnd);
    return run(stream, bytes, SIZE_MAX, &deflate);
}

std::string Unpack(std::string_view bytes, Packing packing, std::size_t maxBytes) {
    z_stream stream{};
    inflateInit2(&stream, windowBits(packing));
    const std::unique_ptr<z_stream, int (*)(z_stream*)> held(&stream, &inflateEnd);
    return run(stream, bytes, maxBytes, &inflate);
}

}
