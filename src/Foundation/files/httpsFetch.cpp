/*
 * Runs one transfer on the object's own thread: the request is turned into options, a loop drives
 * the transfer until it ends or a stop is requested, and a callback gathers the bytes. The result
 * is stored before the done flag is set, so whoever has seen the flag can read the body without a
 * lock. Every failure ends as an empty body.
 */
#include "Foundation/files/httpsFetch.h"

#include <curl/curl.h>

#include <memory>

namespace {

struct Body {
    std::string bytes;
    std::size_t largest;
};

// The held size never exceeds the limit, so the subtraction cannot wrap. With a limit of 100 and
// 90 bytes held, 10 more fit, while 11 make the whole transfer fail instead of cutting the
// document short.
std::size_t collect(char* bytes, std::size_t, std::size_t count, void* target) {
    Body& body = *static_cast<Body*>(target);
    if (count > body.largest - body.bytes.size()) return CURL_WRITEFUNC_ERROR;
    body.bytes.append(bytes, count);
    return count;
}

/// False when the library cannot promise to keep to HTTPS.
bool prepare(CURL* transfer, const HttpsRequest& request, curl_slist* headers, Body& body) {
    const auto set = [=](CURLoption option, auto value) {
        return curl_easy_setopt(transfer, option, value) == CURLE_OK;
    };
    set(CURLOPT_USERAGENT, request.userAgent.c_str());
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_WRITEFUNCTION, collect);
    set(CURLOPT_WRITEDATA, &body);
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_CONNECTTIMEOUT, long{request.longestStep.count()});
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, long{request.longestStep.count()});
    set(CURLOPT_TIMEOUT, long{request.longestTransfer.count()});
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // nobody waits for a name server
    if (!request.trustedCertificates.empty()) set(CURLOPT_CAINFO, request.trustedCertificates.c_str());
    // Unlike the options above, these must be accepted: if one is refused, the transfer is not
    // started.
    return set(CURLOPT_PROTOCOLS_STR, "https") && set(CURLOPT_REDIR_PROTOCOLS_STR, "https") &&
           set(CURLOPT_SSL_VERIFYPEER, 1L) && set(CURLOPT_SSL_VERIFYHOST, 2L) &&
           set(CURLOPT_URL, request.url.c_str());
}

bool perform(CURL* transfer, const std::stop_token& stop) {
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> loop(curl_multi_init(), curl_multi_cleanup);
    if (!loop || curl_multi_add_handle(loop.get(), transfer) != CURLM_OK) return false;
    // A wakeup is the one call on the loop that another thread may make. Declared after the loop,
    // the callback is gone before the loop is cleaned up.
    const std::stop_callback wakeUp(stop, [&] { curl_multi_wakeup(loop.get()); });
    int running = 1;
    while (!stop.stop_requested() && curl_multi_perform(loop.get(), &running) == CURLM_OK && running)
        curl_multi_poll(loop.get(), nullptr, 0, 1000, nullptr);
    int further = 0;
    // A stopped transfer has left no end message here, so it counts as incomplete.
    const CURLMsg* end = curl_multi_info_read(loop.get(), &further);
    const bool isComplete = end && end->data.result == CURLE_OK;
    curl_multi_remove_handle(loop.get(), transfer);
    return isComplete;
}

std::string fetch(const HttpsRequest& request, const std::stop_token& stop) {
    // The library keeps only a pointer to the headers, so they are declared before the transfer
    // and freed after it.
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(
        curl_slist_append(nullptr, "Cache-Control: no-cache"), curl_slist_free_all);
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> transfer(curl_easy_init(), curl_easy_cleanup);
    Body body{{}, request.largestBody};
    if (!transfer || !prepare(transfer.get(), request, headers.get(), body) || !perform(transfer.get(), stop))
        return {};
    long status = 0;
    curl_easy_getinfo(transfer.get(), CURLINFO_RESPONSE_CODE, &status);
    return status == 200 ? body.bytes : std::string();
}

} // namespace

HttpsFetch::HttpsFetch(HttpsRequest request)
    : m_thread([this, request = std::move(request)](const std::stop_token& stop) {
          m_body = fetch(request, stop);
          m_done = true;
      }) {}
