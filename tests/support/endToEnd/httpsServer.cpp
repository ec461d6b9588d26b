/*
 * Runs a TLS server on a thread of its own and serves one client after the other. The constructor
 * prepares the context, the certificate and the listening socket before it starts the thread,
 * because serve() uses all of them. The destructor ends the thread before it releases them.
 */
#include "support/endToEnd/httpsServer.h"

#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <unistd.h>

#include <csignal>

HttpsServer::HttpsServer(std::string answer, const char* certifiedName)
    : m_answer(std::move(answer)), m_context(SSL_CTX_new(TLS_server_method())),
      m_socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // A write to a client that has hung up would otherwise end the whole test process.
    std::signal(SIGPIPE, SIG_IGN);
    certify(certifiedName);
    // The port stays 0, so the system picks a free one, and getsockname() below reads it back.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    if (bind(m_socket, generic, size) || listen(m_socket, 4) || getsockname(m_socket, generic, &size))
        throw std::runtime_error("no port on loopback");
    m_port = ntohs(address.sin_port);
    m_thread = std::thread(&HttpsServer::serve, this);
}

HttpsServer::~HttpsServer() {
    // Wakes accept() with an error, which ends the loop in serve(). Clients must have hung up by
    // now, since serve() reads from each until it does. The descriptor is closed only when the
    // thread no longer uses it.
    shutdown(m_socket, SHUT_RDWR);
    m_thread.join();
    close(m_socket);
    SSL_CTX_free(m_context);
}

std::string HttpsServer::document(const std::string& body) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

void HttpsServer::certify(const char* name) {
    EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256");
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_NAME* subject = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(name), -1,
                               -1, 0);
    // Issuer and subject are the same and the key signs itself. The signature covers all fields,
    // so it comes last.
    X509_set_issuer_name(certificate, subject);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(m_context, certificate);
    SSL_CTX_use_PrivateKey(m_context, key);
    BIO* file = BIO_new_file(certificateFile().c_str(), "w");
    PEM_write_bio_X509(file, certificate);
    BIO_free(file);
    // The context holds its own references to both.
    X509_free(certificate);
    EVP_PKEY_free(key);
}

void HttpsServer::serve() {
    for (int client; (client = accept(m_socket, nullptr, nullptr)) >= 0; close(client)) {
        // Counted before the handshake, so a client that rejects the certificate counts as well.
        ++m_connections;
        SSL* session = SSL_new(m_context);
        SSL_set_fd(session, client);
        if (SSL_accept(session) == 1)
            for (char request[4096]; SSL_read(session, request, sizeof request) > 0;)
                if (!m_answer.empty()) SSL_write(session, m_answer.data(), static_cast<int>(m_answer.size()));
        SSL_free(session);
    }
}
