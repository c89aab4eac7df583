#include "runtime/desktop/NetworkThread.h"

#include <curl/curl.h>

#include <atomic>
#include <csignal>
#include <deque>
#include <mutex>
#include <thread>

#include "runtime/Links.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

constexpr long kMostAtOnceAHost = 6;

bool fHttpUsed = false;

struct Transfer {
    std::uint64_t number;
    HttpQuery query;
    HttpReply reply;
    bool fStreamed;
    std::string part;  // came, but not told yet
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    std::chrono::steady_clock::time_point lastReport;
    char problem[CURL_ERROR_SIZE] = "";

    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
};

// Carries requests out on a thread of its own.
class HttpClient {
public:
    static HttpClient& get() {
        Loop::get();  // must still be there when this ends
        static HttpClient client;
        return client;
    }

    void start(std::uint64_t number, const HttpQuery& query, bool fStreamed) {
        auto transfer = std::make_unique<Transfer>();
        transfer->number = number;
        transfer->query = query;
        transfer->fStreamed = fStreamed;
        {
            std::lock_guard lock(mutex_);
            coming_.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi_);
    }

    void cancel(std::uint64_t number) {
        {
            std::lock_guard lock(mutex_);
            cancelled_.push_back(number);
        }
        curl_multi_wakeup(multi_);
    }

private:
    HttpClient() {
        std::signal(SIGPIPE, SIG_IGN);  // a server that hangs up must not end the program
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, kMostAtOnceAHost);
        thread_ = std::thread([this] { run(); });
    }

    ~HttpClient() {
        fHttpUsed = false;  // requests that end after this one have nothing to cancel
        fEnding_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        for (auto& [number, transfer] : running_) curl_multi_remove_handle(multi_, transfer->handle);
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void run() {
        while (!fEnding_) {
            takeOrders();
            int count = 0;
            curl_multi_perform(multi_, &count);
            while (CURLMsg* message = curl_multi_info_read(multi_, &count)) {
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            }
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
    }

    void takeOrders() {
        std::deque<std::unique_ptr<Transfer>> coming;
        std::vector<std::uint64_t> cancelled;
        {
            std::lock_guard lock(mutex_);
            coming.swap(coming_);
            cancelled.swap(cancelled_);
        }
        for (auto& transfer : coming) {
            prepare(*transfer);
            curl_multi_add_handle(multi_, transfer->handle);
            running_[transfer->number] = std::move(transfer);
        }
        for (std::uint64_t number : cancelled) {
            auto found = running_.find(number);
            if (found == running_.end()) continue;
            curl_multi_remove_handle(multi_, found->second->handle);
            running_.erase(found);
        }
    }

    static void prepare(Transfer& t) {
        CURL* c = t.handle = curl_easy_init();
        curl_easy_setopt(c, CURLOPT_PRIVATE, &t);
        curl_easy_setopt(c, CURLOPT_URL, t.query.url.c_str());
        curl_easy_setopt(c, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(c, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(c, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(c, CURLOPT_MAXREDIRS, 10L);
        // One request a connection, so that the limit of connections is the limit of requests.
        curl_easy_setopt(c, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
        curl_easy_setopt(c, CURLOPT_ACCEPT_ENCODING, "");
        curl_easy_setopt(c, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(c, CURLOPT_CONNECTTIMEOUT, 30L);
        // A hotel's network leads every name to its own page until one has agreed to its terms.
        curl_easy_setopt(c, CURLOPT_DNS_CACHE_TIMEOUT, 5L);
        curl_easy_setopt(c, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(c, CURLOPT_LOW_SPEED_TIME, 60L);
        curl_easy_setopt(c, CURLOPT_SOCKOPTFUNCTION, &prepareSocket);
        curl_easy_setopt(c, CURLOPT_ERRORBUFFER, t.problem);
        const char* direct = std::getenv("no_proxy");
        std::string noProxy = "localhost,127.0.0.1,::1" + (direct ? std::string(",") + direct : "");
        curl_easy_setopt(c, CURLOPT_NOPROXY, noProxy.c_str());

        for (const auto& [name, value] : t.query.headers) {
            // An empty header is spelled with a semicolon here.
            t.headers = curl_slist_append(t.headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
        }
        // On a connection that was used before, it would go out again by itself if that breaks before the answer.
        curl_easy_setopt(c, CURLOPT_FRESH_CONNECT, long(!isForFile(t.query)));
        if (t.query.method == HttpMethod::Post) {
            curl_easy_setopt(c, CURLOPT_POST, 1L);
            curl_easy_setopt(c, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(t.query.body.size()));
            curl_easy_setopt(c, CURLOPT_POSTFIELDS, t.query.body.data());
            t.headers = curl_slist_append(t.headers, "Expect:");  // no waiting for a "continue"
        }
        curl_easy_setopt(c, CURLOPT_HTTPHEADER, t.headers);

        curl_easy_setopt(c, CURLOPT_WRITEDATA, &t);
        curl_easy_setopt(c, CURLOPT_WRITEFUNCTION, &takeBody);
        curl_easy_setopt(c, CURLOPT_HEADERDATA, &t);
        curl_easy_setopt(c, CURLOPT_HEADERFUNCTION, &takeHeader);
        curl_easy_setopt(c, CURLOPT_XFERINFODATA, &t);
        curl_easy_setopt(c, CURLOPT_XFERINFOFUNCTION, &takeProgress);
        curl_easy_setopt(c, CURLOPT_NOPROGRESS, 0L);
    }

    static int prepareSocket(void*, curl_socket_t socket, curlsocktype) {
        noticeDeadLine(socket);
        return CURL_SOCKOPT_OK;
    }

    static std::size_t takeBody(char* bytes, std::size_t, std::size_t count, void* data) {
        Transfer& t = *static_cast<Transfer*>(data);
        if (t.reply.body.size() + count > t.query.largest) return 0;
        t.reply.body.append(bytes, count);
        long status = 0;
        curl_easy_getinfo(t.handle, CURLINFO_RESPONSE_CODE, &status);
        if (t.fStreamed && status == 200) t.part.append(bytes, count);
        return count;
    }

    static std::size_t takeHeader(char* bytes, std::size_t, std::size_t count, void* data) {
        Transfer& t = *static_cast<Transfer*>(data);
        std::string_view line(bytes, count);
        while (!line.empty() && (line.back() == '\n' || line.back() == '\r')) line.remove_suffix(1);
        std::size_t colon = line.find(':');
        if (line.starts_with("HTTP/")) {
            t.reply.headers.clear();  // those of a redirect
            t.reply.body.clear();
        } else if (colon != line.npos) {
            std::size_t value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
            t.reply.headers.emplace_back(line.substr(0, colon), line.substr(value));
        } else if (isPage(t.reply)) {
            curl_easy_setopt(t.handle, CURLOPT_FORBID_REUSE, 1L);  // a hotel's would go on answering there
        }
        return count;
    }

    static bool isPage(const HttpReply& reply) {
        return !reply.header("Location").empty() || reply.header("Content-Type").starts_with("text/html");
    }

    // Uploads tell how much has gone out, downloads how much has come.
    static int takeProgress(void* data, curl_off_t total, curl_off_t loaded, curl_off_t upTotal, curl_off_t up) {
        Transfer& t = *static_cast<Transfer*>(data);
        auto now = std::chrono::steady_clock::now();
        bool fUpload = upTotal > 4096 && loaded == 0;
        if ((fUpload ? up : loaded) == 0 || now - t.lastReport < std::chrono::milliseconds(50)) return 0;
        t.lastReport = now;
        Loop::get().post([number = t.number, a = double(fUpload ? up : loaded), b = double(fUpload ? upTotal : total),
                          part = std::exchange(t.part, {})] { reportProgress(number, a, b, part); });
        return 0;
    }

    void finish(CURL* handle, CURLcode result) {
        Transfer* t = nullptr;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &t);
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        t->reply.status = int(status);
        if (result != CURLE_OK) t->reply.error = t->problem[0] ? t->problem : curl_easy_strerror(result);
        bool fSecurity = result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CONNECT_ERROR ||
                         result == CURLE_SSL_ISSUER_ERROR || result == CURLE_SSL_CACERT_BADFILE;
        Loop::get().post([number = t->number, reply = std::make_shared<HttpReply>(std::move(t->reply)), fSecurity] {
            reportEnd(number, std::move(*reply), fSecurity);
        });
        curl_multi_remove_handle(multi_, handle);
        running_.erase(t->number);
    }

    CURLM* multi_;
    std::thread thread_;
    std::atomic<bool> fEnding_ = false;
    std::mutex mutex_;
    std::deque<std::unique_ptr<Transfer>> coming_;
    std::vector<std::uint64_t> cancelled_;
    std::unordered_map<std::uint64_t, std::unique_ptr<Transfer>> running_;
};

}  // namespace

void startTransfer(std::uint64_t transfer, const HttpQuery& query, bool fStreamed) {
    fHttpUsed = true;
    HttpClient::get().start(transfer, query, fStreamed);
}

void cancelTransfer(std::uint64_t transfer) {
    if (fHttpUsed) HttpClient::get().cancel(transfer);
}

}  // namespace runtime
