#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <string>

#include "tests/engine/platform/ListeningSocket.h"

// A local web server that answers each path with fixed bytes, including the HTTP headers.
class WebServer : public engine::ListeningSocket {
public:
    ~WebServer() { Close(); } // before m_answers is destroyed

    static std::string File(const std::string& body) // a regular response
    {
        return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
               body;
    }
    void Begin(std::map<std::string, std::string> answers)
    {
        m_answers = std::move(answers);
        m_thread = std::thread([this] {
            for (int client; (client = accept(m_socket, nullptr, nullptr)) >= 0; close(client))
                Serve(client);
        });
    }
    std::string address(const std::string& path) const { return "http://" + ListeningSocket::address + "/" + path; }
    std::atomic<int> requests = 0;
private:
    void Serve(int client)
    {
        char request[2048];
        const ssize_t count = read(client, request, sizeof request);
        if (count <= 0)
            return;
        ++requests;
        const std::string text(request, std::size_t(count));
        const std::size_t begin = text.find('/') + 1;
        const auto answer = m_answers.find(text.substr(begin, text.find(' ', begin) - begin));
        const std::string bytes =
            answer == m_answers.end() ? "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n" : answer->second;
        for (std::size_t sent = 0; sent < bytes.size();) {
            const ssize_t more = send(client, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
            if (more <= 0)
                return;
            sent += std::size_t(more);
        }
    }

    std::map<std::string, std::string> m_answers;
};
