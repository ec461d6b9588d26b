#pragma once

#include "support/common/tempFolder.h"

#include <atomic>
#include <string>
#include <thread>

struct ssl_ctx_st;

/// A TLS server on loopback that gives one answer to every request, with a certificate that it signed itself.
class HttpsServer {
public:
    /// An empty answer never comes: the server keeps the connection open and says nothing.
    explicit HttpsServer(std::string answer, const char* certifiedName = "localhost");
    ~HttpsServer();

    static std::string document(const std::string& body);

    std::string host() const { return "localhost:" + std::to_string(m_port); }
    std::string certificateFile() const { return m_folder.path("server.pem").utf8_string(); }
    int connections() const { return m_connections; }

private:
    void certify(const char* name);
    void serve();

    TempFolder m_folder;
    std::string m_answer;
    ssl_ctx_st* m_context;
    int m_socket;
    int m_port = 0;
    std::atomic<int> m_connections = 0;
    std::thread m_thread;
};
