#include "address.hpp"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <memory>

namespace engine {

Address::Address(const std::string& text) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), &curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME)) return;
    const auto partOf = [&](CURLUPart part) -> std::string {
        char* letters = nullptr;
        curl_url_get(parts.get(), part, &letters, 0);
        const std::unique_ptr<char, void (*)(void*)> held(letters, &curl_free);
        return letters ? letters : "";
    };
    Scheme = partOf(CURLUPART_SCHEME);
    Host = partOf(CURLUPART_HOST);
    Port = partOf(CURLUPART_PORT);
    Path = partOf(CURLUPART_PATH);
}

bool Address::IsOnThisMachine() const {
    in_addr number;
    const bool isNumber = inet_pton(AF_INET, Host.c_str(), &number) == 1;
    return Host == "localhost" || Host == "[::1]" || (isNumber && ntohl(number.s_addr) >> 24 == 127);
}

}
