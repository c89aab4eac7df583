#include "runtime/Links.h"

#include <emscripten.h>

#include <stdexcept>

#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Utf.h"

EM_JS(void, web_ask,
      (double number, const char* url, const char* headers, const char* body, int size, bool fStreamed, double most),
      { Requests.start(number, UTF8ToString(url), UTF8ToString(headers), bytesAt(body, size), fStreamed, most); });
EM_JS(void, web_cancel, (double number), { Requests.cancel(number); });
EM_JS(void, web_connect, (double number), { Lines.connect(number); });
EM_JS(void, web_send, (double number, const char* text, int size), { Lines.send(number, bytesAt(text, size)); });
EM_JS(void, web_hang_up, (double number), { Lines.close(number); });

namespace runtime {

void startTransfer(std::uint64_t transfer, const HttpQuery& query, bool fStreamed) {
    std::string headers;
    for (const auto& [name, value] : query.headers) {
        // Browsers keep that name for themselves.
        headers += (lowerCase(name) == "cookie" ? "X-Cookie" : name) + "\t" + value + "\n";
    }
    // Where a line breaks before the answer, browsers ask once more by themselves, and so does Requests.
    if (!isForFile(query)) headers += "X-Once\t" + hex(randomBytes(16)) + "\n";
    const bool fPost = query.method == HttpMethod::Post;
    web_ask(double(transfer), query.url.c_str(), headers.c_str(), fPost ? query.body.data() : nullptr,
            int(query.body.size()), fStreamed, double(query.largest));
}

void cancelTransfer(std::uint64_t transfer) { web_cancel(double(transfer)); }

namespace {

// One WebSocket: each message is one text.
class WebLink : public TextLink {
public:
    explicit WebLink(std::uint64_t end) : number_(double(end)) { web_connect(number_); }
    ~WebLink() override { web_hang_up(number_); }
    void send(std::string text) override { web_send(number_, text.data(), int(text.size())); }

private:
    double number_;
};

void tell(double number, std::function<void(LinkEnd&)> event) {
    Loop::get().post([number, event = std::move(event)] {
        if (LinkEnd* end = LinkEnd::find(std::uint64_t(number))) event(*end);
    });
}

}  // namespace

std::unique_ptr<TextLink> connectTcp(const std::string&, int, bool, std::uint64_t end) {
    return std::make_unique<WebLink>(end);
}

static constexpr const char* kNoServer = "A browser lets nobody in";
Ref<Server> serveTcp(const std::string&, int, TextService) { throw std::runtime_error(kNoServer); }
Ref<Server> serveHttp(const std::string&, int, HttpService, WebSocketPath) { throw std::runtime_error(kNoServer); }

extern "C" {

EMSCRIPTEN_KEEPALIVE void web_loaded(double number, double loaded, double total, const char* bytes, int size) {
    Loop::get().post([=, part = std::string(bytes, std::size_t(size))] {
        reportProgress(std::uint64_t(number), loaded, total, part);
    });
}

// Status 0: `text` says why there is no answer. Else it has the headers.
EMSCRIPTEN_KEEPALIVE void web_answered(double number, int status, const char* text, const char* bytes, int size) {
    auto reply = std::make_shared<HttpReply>(status, std::string(bytes, std::size_t(size)));
    reply->headers.clear();
    if (!status) reply->error = text;
    for (std::string_view rest(status ? text : ""); !rest.empty(); rest.remove_prefix(rest.find('\n') + 1)) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        const std::size_t colon = line.find(": ");
        reply->headers.emplace_back(line.substr(0, colon), line.substr(colon + 2));
    }
    Loop::get().post([=] { reportEnd(std::uint64_t(number), std::move(*reply)); });
}

EMSCRIPTEN_KEEPALIVE void web_line_opened(double number) {
    tell(number, [](LinkEnd& end) { end.opened(); });
}
EMSCRIPTEN_KEEPALIVE void web_line_received(double number, const char* bytes, int size) {
    tell(number, [text = std::string(bytes, std::size_t(size))](LinkEnd& end) { end.received(text); });
}
EMSCRIPTEN_KEEPALIVE void web_line_closed(double number, bool fOpened) {
    tell(number, [=](LinkEnd& end) { fOpened ? end.closed() : end.failed(false, "The server can't be reached"); });
}
}

}  // namespace runtime
