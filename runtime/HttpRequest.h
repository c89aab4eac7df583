#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/EventDispatcher.h"

namespace runtime {

using FormVariables = std::vector<std::pair<std::string, std::string>>;

enum class HttpMethod { Get, Post };

struct HttpQuery;
struct HttpReply;
// Answers at once or later, once only, from the program's thread.
using HttpAnswer = std::function<void(HttpReply)>;
using HttpService = std::function<void(const HttpQuery&, const HttpAnswer& answer)>;

// What goes over the line. Names of headers compare without regard to case.
struct HttpMessage {
    FormVariables headers;
    std::string body;

    // The first such header, or an empty text.
    std::string header(std::string_view name) const;
    void setHeader(std::string_view name, std::string value);
};

struct HttpFile {
    std::string field, name, bytes, type;
};

struct HttpQuery : HttpMessage {
    static constexpr std::size_t kLargest = 16u << 20;
    HttpMethod method = HttpMethod::Get;
    std::string url;
    std::size_t largest = kLargest;  // bytes that an answer may have, once it is unpacked
    std::string from;                // what a server knows: the address of the other machine; empty for this one

    std::string path() const;                           // "/login" of "http://host:80/login?a=b"
    FormVariables variables() const;                    // of the address and of the body, if it is a form
    std::string variable(std::string_view name) const;  // the first of that name, or an empty text
    std::vector<HttpFile> files() const;                // that were uploaded with it
};

struct HttpReply : HttpMessage {
    int status = 200;
    std::string error;  // no answer came: why
    double delay = 0;   // what a server gives: milliseconds until it goes out
    std::string file;   // the same: what is in that file, in place of `body`

    HttpReply() = default;
    HttpReply(int code, std::string content, std::string type = "text/plain; charset=utf-8");
};

// One load by address: http, https or file, and app:/ for what ships with the program. Raises "open", "progress",
// "httpStatus", then "complete" or "ioError" / "securityError" (a status of 400 and above is an "ioError"), never
// inside start(). Dropping the last Ref to it cancels it.
class HttpRequest : public EventDispatcher {
public:
    explicit HttpRequest(std::string url = {}, HttpMethod method = HttpMethod::Get);
    ~HttpRequest() override;

    const std::string& url() const { return query_.url; }
    // Replaces an earlier one of that name. "Cookie" too: the program keeps its cookies itself.
    void setHeader(std::string_view name, std::string value) { query_.setHeader(name, std::move(value)); }
    // Goes with every request below these addresses (each ends in "/") that has no cookie of its own.
    static void setCookie(std::vector<std::string> addresses, std::string cookie);
    // Form-encoded: in the address of a GET, in the body of a POST.
    void setVariables(FormVariables variables) { variables_ = std::move(variables); }
    void setBody(std::string body, std::string contentType);
    // Makes it a multipart upload, together with the variables.
    void addFile(std::string field, std::string fileName, std::string bytes, std::string contentType);
    // An answer that is larger is an error. Descriptions and texts are small.
    static constexpr std::size_t kLargestText = 2u << 20;
    void setLargest(std::size_t bytes) { query_.largest = bytes; }
    // With "progress", bytes() has what came so far.
    void setStreamed(bool fStreamed) { fStreamed_ = fStreamed; }
    // Milliseconds from start() to the end; 0 (at first): as long as something moves.
    void setTimeout(double milliseconds) { timeout_ = milliseconds; }

    // A request can be started again when it has ended.
    void start();
    // Starts it, and lets it finish by itself even when nobody holds it.
    void startUnattended();
    // Nothing is raised after it.
    void cancel();

    bool isRunning() const { return transfer_ != 0; }
    static bool isAnyRunning();
    bool isComplete() const { return fComplete_; }
    double bytesLoaded() const { return bytesLoaded_; }
    double bytesTotal() const { return bytesTotal_; }
    int status() const { return reply_.status; }
    // The content as bytes, or as UTF-8 without a leading byte-order mark.
    const std::string& bytes() const { return reply_.body; }
    std::string text() const;
    const HttpReply& reply() const { return reply_; }

private:
    friend void reportProgress(std::uint64_t transfer, double loaded, double total, std::string_view part);
    friend void reportEnd(std::uint64_t transfer, HttpReply reply, bool fSecurity);

    HttpQuery composed() const;
    void send(const HttpQuery& query);
    void sendHere(HttpQuery query, int redirects);
    void loadShipped(const std::string& url);
    void ended(HttpReply reply, bool fSecurity);
    void timedOut();

    HttpQuery query_;
    FormVariables variables_;
    std::vector<HttpFile> files_;
    double timeout_ = 0;

    HttpReply reply_;
    std::uint64_t transfer_ = 0;
    std::uint64_t timeoutCall_ = 0;
    double bytesLoaded_ = 0;
    double bytesTotal_ = 0;
    bool fComplete_ = false;
    bool fStreamed_ = false;
    Ref<HttpRequest> self_;  // while unattended
};

}  // namespace runtime
