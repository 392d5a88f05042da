#pragma once
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace engine {

// Ends a connection after 10 s in which the other side has confirmed nothing of what was sent. The system would take 17
// minutes to notice that the device has another address now.
inline void LimitSilence(int socket) {
    const unsigned milliseconds = 10'000;
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
}

}
