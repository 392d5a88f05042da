#include <dlfcn.h>
#include <gmock/gmock.h>
#include <netdb.h>

#include <thread>

#include "engine/core/application.hpp"
#include "engine/net/http.hpp"
#include "engine/net/web_socket.hpp"

using namespace engine;
using namespace std::chrono_literals;

// Replaces the system's function in this program. The name server keeps silent on one name.
extern "C" int getaddrinfo(const char* name, const char* port, const addrinfo* wanted, addrinfo** found) {
    if (name && std::string_view(name) == "silent.test") {
        std::this_thread::sleep_for(5s);
        return EAI_AGAIN;
    }
    static const auto usual = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return usual(name, port, wanted, found);
}

TEST(TheNetwork, EndsWhileANameIsLookedUp) {
    const auto begin = std::chrono::steady_clock::now();
    {
        const Application application;
        HttpClient http(application);
        http.Send({"https://silent.test"});
        WebSockets sockets;
        sockets.Open("wss://silent.test", "", 1);
        std::this_thread::sleep_for(100ms);
    }
    EXPECT_LT(std::chrono::steady_clock::now() - begin, 2s);
}
