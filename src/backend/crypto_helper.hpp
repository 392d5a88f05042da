#pragma once
#include <string>

// The hashes that the publisher's servers expect in the game's requests.
namespace CryptoHelper {

std::string CreateMD5(const std::string& text);      // 32 hexadecimal digits
std::string GetSHA256Hash(const std::string& text);  // 32 bytes
std::string GetRandomString(std::size_t length);     // at most 64 hexadecimal digits

}
