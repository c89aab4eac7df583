#include "runtime/HttpRequest.h"

#include <strings.h>

#include <algorithm>

#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Links.h"
#include "runtime/LoadEvents.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Utf.h"

namespace runtime {

static constexpr std::string_view kShipped = "app:/";

static std::unordered_map<std::uint64_t, HttpRequest*>& runningRequests() {
    static std::unordered_map<std::uint64_t, HttpRequest*> requests;
    return requests;
}

// A question whether a kept file has changed keeps no line busy.
bool HttpRequest::isAnyRunning() {
    return std::ranges::any_of(runningRequests(), [](const auto& running) {
        const HttpQuery& query = running.second->query_;
        return query.header("If-None-Match").empty() && query.header("If-Modified-Since").empty();
    });
}

static auto findHeader(auto& headers, std::string_view name) {
    return std::find_if(headers.begin(), headers.end(), [&](const auto& header) {
        return header.first.size() == name.size() && strncasecmp(header.first.data(), name.data(), name.size()) == 0;
    });
}

std::string HttpMessage::header(std::string_view name) const {
    auto found = findHeader(headers, name);
    return found == headers.end() ? "" : found->second;
}

void HttpMessage::setHeader(std::string_view name, std::string value) {
    // A line break would begin a header of the value's own making.
    std::erase_if(value, [](char c) { return c == '\r' || c == '\n' || c == '\0'; });
    auto found = findHeader(headers, name);
    if (found == headers.end()) found = headers.insert(headers.end(), {std::string(name), {}});
    found->second = std::move(value);
}

bool isForFile(const HttpQuery& query) {
    const std::string path = query.path();
    return query.method == HttpMethod::Get && path.find('.', path.rfind('/')) != path.npos;
}

std::string HttpQuery::path() const {
    std::size_t scheme = url.find("://");
    std::size_t begin = scheme == url.npos ? 0 : url.find_first_of("/?#", scheme + 3);
    if (begin == url.npos || url[begin] != '/') return "/";
    return url.substr(begin, url.find_first_of("?#", begin) - begin);
}

// Between the quotes after `name="` in a part's headers.
static std::string attribute(std::string_view headers, std::string_view name) {
    const std::string begin = "; " + std::string(name) + "=\"";
    const std::size_t at = headers.find(begin);
    if (at == headers.npos) return {};
    const std::string_view value = headers.substr(at + begin.size());
    return std::string(value.substr(0, value.find('"')));
}

// Texts have neither a name nor a type. What is cut short counts for nothing.
static std::vector<HttpFile> partsOf(const HttpQuery& query) {
    constexpr std::string_view kBoundary = "boundary=", kEnd = "\r\n\r\n", kType = "Content-Type: ";
    std::vector<HttpFile> parts;
    const std::string kind = query.header("Content-Type");
    const std::size_t at = kind.find(kBoundary);
    if (!kind.starts_with("multipart/form-data") || at == kind.npos) return parts;
    std::string mark = kind.substr(at + kBoundary.size());
    mark.resize(std::min(mark.find(';'), mark.size()));
    std::erase(mark, '"');
    mark = "\r\n--" + mark;
    const std::string body = "\r\n" + query.body;
    std::size_t begin = body.find(mark);
    for (int field = 0; field < kMostFields && begin != body.npos; ++field) {
        begin += mark.size();
        const std::size_t next = body.find(mark, begin), content = body.find(kEnd, begin);
        if (next == body.npos || content > next) break;
        const std::string_view headers = std::string_view(body).substr(begin, content - begin);
        const std::size_t type = headers.find(kType);
        parts.push_back({attribute(headers, "name"), attribute(headers, "filename"),
                         body.substr(content + kEnd.size(), next - content - kEnd.size()),
                         type == headers.npos ? "" : std::string(headers.substr(type + kType.size()))});
        begin = next;
    }
    return parts;
}

std::vector<HttpFile> HttpQuery::files() const {
    std::vector<HttpFile> files = partsOf(*this);
    std::erase_if(files, [](const HttpFile& part) { return part.type.empty(); });
    return files;
}

std::string HttpQuery::variable(std::string_view name) const {
    for (auto& [key, value] : variables()) {
        if (key == name) return value;
    }
    return "";
}

FormVariables HttpQuery::variables() const {
    FormVariables variables;
    std::size_t question = url.find('?');
    if (question != url.npos) variables = formVariables(url.substr(question + 1, url.find('#') - question - 1));
    if (header("Content-Type").starts_with("application/x-www-form-urlencoded")) {
        for (auto& v : formVariables(body)) variables.push_back(std::move(v));
    }
    for (HttpFile& part : partsOf(*this)) {
        if (part.type.empty()) variables.emplace_back(std::move(part.field), std::move(part.bytes));
    }
    return variables;
}

HttpReply::HttpReply(int code, std::string content, std::string type) : status(code) {
    body = std::move(content);
    setHeader("Content-Type", std::move(type));
}

HttpRequest::HttpRequest(std::string url, HttpMethod method) {
    query_.url = std::move(url);
    query_.method = method;
}

HttpRequest::~HttpRequest() { cancel(); }

void HttpRequest::setBody(std::string body, std::string contentType) {
    query_.body = std::move(body);
    query_.setHeader("Content-Type", std::move(contentType));
}

void HttpRequest::addFile(std::string field, std::string fileName, std::string bytes, std::string contentType) {
    files_.push_back({std::move(field), std::move(fileName), std::move(bytes), std::move(contentType)});
}

struct SharedCookie {
    std::vector<std::string> addresses;
    std::string text;
};

static SharedCookie& sharedCookie() {
    static SharedCookie cookie;
    return cookie;
}

void HttpRequest::setCookie(std::vector<std::string> addresses, std::string cookie) {
    sharedCookie() = {std::move(addresses), std::move(cookie)};
}

HttpQuery HttpRequest::composed() const {
    HttpQuery query = query_;
    for (const std::string& address : sharedCookie().addresses) {
        if (query.url.starts_with(address) && query.header("Cookie").empty()) {
            query.setHeader("Cookie", sharedCookie().text);
        }
    }
    if (!files_.empty()) {
        std::string boundary = "part-" + hex(randomBytes(16));
        auto part = [&](const std::string& name, const std::string& more) {
            std::string safe = name;
            std::replace_if(safe.begin(), safe.end(), [](char c) { return c == '"' || c == '\r' || c == '\n'; }, '_');
            query.body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + safe + "\"" + more;
        };
        query.body.clear();
        for (const auto& [name, value] : variables_) {
            part(name, "\r\n\r\n");
            query.body += value + "\r\n";
        }
        for (const HttpFile& file : files_) {
            std::string name = file.name;
            std::replace_if(name.begin(), name.end(), [](char c) { return c == '"' || c == '\r' || c == '\n'; }, '_');
            part(file.field, "; filename=\"" + name + "\"\r\nContent-Type: " + file.type + "\r\n\r\n");
            query.body += file.bytes + "\r\n";
        }
        query.body += "--" + boundary + "--\r\n";
        query.method = HttpMethod::Post;
        query.setHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
    } else if (!variables_.empty() && query.method == HttpMethod::Get) {
        std::size_t end = std::min(query.url.find('#'), query.url.size());
        bool fMore = query.url.find('?') < end;
        query.url.insert(end, (fMore ? "&" : "?") + formEncode(variables_));
    } else if (query.method == HttpMethod::Post && query.header("Content-Type").empty()) {
        query.body = formEncode(variables_);
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
    }
    return query;
}

void HttpRequest::start() {
    cancel();
    static std::uint64_t last = 0;
    transfer_ = ++last;
    runningRequests()[transfer_] = this;
    reply_ = {};
    reply_.status = 0;
    fComplete_ = false;
    bytesLoaded_ = bytesTotal_ = 0;
    if (timeout_ > 0) timeoutCall_ = Loop::get().callAt(Clock::now() + timeout_, {this, &HttpRequest::timedOut});
    send(composed());
}

void HttpRequest::startUnattended() {
    self_ = this;
    start();
    self_ = this;
}

void HttpRequest::cancel() {
    if (timeoutCall_) Loop::get().cancel(timeoutCall_);
    timeoutCall_ = 0;
    if (!transfer_) return;
    runningRequests().erase(transfer_);
    cancelTransfer(std::exchange(transfer_, 0));
    self_ = nullptr;
}

void HttpRequest::send(const HttpQuery& query) {
    if (query.url.starts_with(kShipped)) {
        loadShipped(query.url);
    } else if (httpServiceHere(query.url)) {
        sendHere(query, 0);
    } else if (Clock::isTestTime()) {
        HttpReply reply;
        reply.error = "Nobody serves " + query.url;
        Loop::get().post([transfer = transfer_, reply] { reportEnd(transfer, reply); });
    } else {
        startTransfer(transfer_, query, fStreamed_);
    }
}

void HttpRequest::loadShipped(const std::string& url) {
    std::string path = url.substr(kShipped.size());
    auto full = Files::fullShippedPath(formDecode(path.substr(0, path.find('?'))));
    auto reply = std::make_shared<HttpReply>();
    auto load = [reply, full] {
        auto bytes = full ? Files::readAnywhere(*full) : std::nullopt;
        reply->status = bytes ? 200 : 404;
        if (bytes) reply->body = std::move(*bytes);
    };
    Loop::get().work(load, [reply, transfer = transfer_] { reportEnd(transfer, std::move(*reply)); });
}

void HttpRequest::sendHere(HttpQuery query, int redirects) {
    // The answer may come long after this request has gone.
    auto arrive = [transfer = transfer_, query, redirects](HttpReply reply) {
        auto found = runningRequests().find(transfer);
        if (found == runningRequests().end()) return;
        HttpRequest* request = found->second;
        bool fRedirect = reply.status / 100 == 3 && !reply.header("Location").empty() && redirects < 10;
        if (!fRedirect || !httpServiceHere(reply.header("Location"))) return reportEnd(transfer, std::move(reply));
        HttpQuery again = reply.status >= 307 ? query : HttpQuery();
        again.url = reply.header("Location");
        request->sendHere(std::move(again), redirects + 1);
    };
    HttpAnswer answer = [transfer = transfer_, arrive](HttpReply reply) {
        double delay = reply.delay;
        if (!reply.file.empty()) reply.body = Files::readAnywhere(reply.file).value_or("");
        auto later = [arrive, reply = std::move(reply)] { arrive(reply); };
        auto found = runningRequests().find(transfer);
        if (found == runningRequests().end()) return;
        if (delay <= 0) return Loop::get().post(later);
        Loop::get().callAt(Clock::now() + delay, {found->second, later});
    };
    Loop::get().post([query = std::move(query), answer] {
        const HttpService* found = httpServiceHere(query.url);  // it may have closed meanwhile
        if (!found) return answer({503, "Service Unavailable"});
        const HttpService service = *found;
        if (!guarded("Server", [&] { service(query, answer); })) answer({500, "Internal Server Error"});
    });
}

void reportProgress(std::uint64_t transfer, double loaded, double total, std::string_view part) {
    auto found = runningRequests().find(transfer);
    if (found == runningRequests().end()) return;
    HttpRequest& request = *found->second;
    request.bytesLoaded_ = loaded;
    request.bytesTotal_ = total;
    request.reply_.body += part;
    request.dispatchEvent(ProgressEvent(loaded, total));
}

void reportEnd(std::uint64_t transfer, HttpReply reply, bool fSecurity) {
    auto found = runningRequests().find(transfer);
    if (found != runningRequests().end()) found->second->ended(std::move(reply), fSecurity);
}

// A hotel's network answers every question with a page of its own until one has agreed to its terms. Servers that
// stumble send nothing, and a proxy whose line breaks ends there, as if that were all.
static bool isOtherThanFile(const HttpQuery& query, std::string_view body) {
    const std::string path = query.path();
    if (path.find('.', path.rfind('/')) == path.npos || path.ends_with(".html")) return false;
    constexpr std::string_view kBlank = "\xEF\xBB\xBF \t\r\n";
    body.remove_prefix(std::min(body.find_first_not_of(kBlank), body.size()));
    const std::string begin = lowerCase(body.substr(0, 14));
    const bool fMarkup = begin.starts_with('<');
    const bool fWhole = !body.empty() && (!fMarkup || body[body.find_last_not_of(kBlank)] == '>');
    return begin == "<!doctype html" || begin.starts_with("<html") || (query.method == HttpMethod::Get && !fWhole);
}

void HttpRequest::ended(HttpReply reply, bool fSecurity) {
    Ref<HttpRequest> keep = this;
    std::uint64_t transfer = transfer_;
    if (reply.status == 200 && isOtherThanFile(query_, reply.body)) {
        reply.error = "Something else came in place of the file";
        reply.body.clear();
    }
    if (reply.body.size() > query_.largest) {
        reply.error = "The answer is too large";
        reply.body.clear();
    }
    if (!reply.error.empty()) reply.status = 0;
    reply_ = std::move(reply);
    double size = double(reply_.body.size());
    if (reply_.error.empty() && (bytesLoaded_ < size || bytesTotal_ < size)) reportProgress(transfer, size, size);
    if (transfer_ == transfer) dispatchEvent(HttpStatusEvent(reply_.status));
    if (transfer_ != transfer) return;  // a listener cancelled it or began another

    runningRequests().erase(transfer_);
    transfer_ = 0;
    cancel();
    self_ = nullptr;
    fComplete_ = reply_.error.empty() && reply_.status < 400;
    if (fComplete_) {
        dispatchEvent(Event("complete"));
    } else {
        std::string text = reply_.error.empty() ? "The server answered " + std::to_string(reply_.status) : reply_.error;
        bool fMissing = reply_.status == 404 || reply_.status == 410;
        dispatchEvent(ErrorEvent(
            fSecurity ? "securityError" : "ioError", text, fMissing ? ErrorEvent::kFileNotFound : ErrorEvent::kStream));
    }
}

void HttpRequest::timedOut() {
    timeoutCall_ = 0;
    HttpReply reply;
    reply.error = "No answer within " + std::to_string(int(timeout_ / 1000 + 0.5)) + " seconds";
    cancelTransfer(transfer_);
    ended(std::move(reply), false);
}

std::string HttpRequest::text() const {
    bool fMark = reply_.body.starts_with("\xEF\xBB\xBF");
    return reply_.body.substr(fMark ? 3 : 0);
}

}  // namespace runtime
