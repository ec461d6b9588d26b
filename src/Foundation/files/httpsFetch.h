#pragma once

#include <atomic>
#include <chrono>
#include <string>
#include <thread>

struct HttpsRequest {
    std::string url;
    std::string userAgent;
    std::size_t largestBody = 0;
    std::string trustedCertificates = {}; ///< a file of them; empty: those of the system
    std::chrono::seconds longestStep{3};  ///< connecting, and any silence of the server
    std::chrono::seconds longestTransfer{15};
};

/// Fetches one small document on a thread of its own, so that no network holds the windows up.
///
/// It speaks nothing but HTTPS, also after a redirect, and only to a server whose certificate is trusted and
/// names it. Destroying it ends the transfer at once, wherever that stands.
class HttpsFetch {
public:
    explicit HttpsFetch(HttpsRequest request);

    bool isDone() const { return m_done; }
    /// Once it is done: the whole document of an answer with status 200, else nothing.
    const std::string& body() const { return m_body; }

private:
    std::string m_body;
    std::atomic<bool> m_done = false;
    std::jthread m_thread;
};
