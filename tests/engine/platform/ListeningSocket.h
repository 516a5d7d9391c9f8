#pragma once
#include <string>
#include <thread>
#include <utility>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
// A listening socket on this machine. Subclasses serve the connections on a thread.
class ListeningSocket {
public:
    ListeningSocket() : m_socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(m_socket, reinterpret_cast<sockaddr*>(&place), size);
        listen(m_socket, 8);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&place), &size);
        address = "127.0.0.1:" + std::to_string(ntohs(place.sin_port));
    }
    ~ListeningSocket() { Close(); }
    void Close()
    {
        if (m_socket < 0)
            return;
        shutdown(m_socket, SHUT_RDWR);
        if (m_thread.joinable())
            m_thread.join();
        close(std::exchange(m_socket, -1));
    }
    std::string address;
protected:
    int m_socket;
    std::thread m_thread;
};
} // namespace engine
