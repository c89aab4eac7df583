#include "runtime/desktop/WebText.h"

#include <unistd.h>

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <list>

#include "runtime/Codec.h"
#include "runtime/Links.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Utf.h"

namespace runtime {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;

constexpr std::uint64_t kLargestQuery = 4u << 20;  // a photo and its form
constexpr std::size_t kMostSilent = 300;           // connections that ask nothing at the moment
constexpr std::size_t kWorthPacking = 500;
constexpr std::size_t kSlowestReader = 16 << 10;  // bytes a second

// Whoever owns a name can let it lead to this machine: his page would be one of ours, by what the browser knows. So
// only names count that are nobody else's. "192.168.1.5:8090", "[fe80::1]", "localhost", "study.local".
bool isThisMachine(const std::string& host) {
    const bool fBrackets = host.starts_with('[');
    const std::size_t end = fBrackets ? host.find(']') : std::min(host.find(':'), host.size());
    if (end == host.npos) return false;
    const std::string name = lowerCase(host.substr(fBrackets, end - fBrackets)), port = host.substr(end + fBrackets);
    if (!port.empty() && (port[0] != ':' || port.find_first_not_of("0123456789", 1) != port.npos)) return false;
    Error none;
    asio::ip::make_address(name, none);
    if (!none || name == "localhost") return true;
    char own[256] = "";
    gethostname(own, sizeof(own) - 1);
    const std::string machine = lowerCase(own), first = machine.substr(0, machine.find('.'));
    return !first.empty() && (name == machine || name == first || name == first + ".local");
}

// What a server has. The services belong to the program's thread.
struct Site {
    std::string address, socketPath;
    std::weak_ptr<const HttpService> service;
    std::weak_ptr<const TextService> sockets;
};
using SitePtr = std::shared_ptr<const Site>;

// One connection of a browser or client: question, answer, question.
class HttpSession : public std::enable_shared_from_this<HttpSession> {
public:
    HttpSession(tcp::socket socket, SitePtr site)
        : from_(Household::of(socket)),
          counted_(from_ ? from_->addConnection() : nullptr),
          stream_(std::move(socket)),
          site_(std::move(site)) {}

    void begin() {
        if (from_ && from_->connections() > Household::kMostConnections) {
            const auto idle = std::ranges::find(silent(), from_, &HttpSession::from_);
            if (idle == silent().end()) return;
            (*idle)->stream_.close();
        }
        read();
    }

private:
    void read() {
        parser_.emplace();
        parser_->body_limit(kLargestQuery);
        stream_.expires_after(std::chrono::seconds(60));
        // With too many of them nobody else would get in: the one that has been silent the longest ends.
        if (silent().size() >= kMostSilent) silent().front()->stream_.close();
        const auto place = silent().insert(silent().end(), this);
        http::async_read(stream_, buffer_, *parser_, [self = shared_from_this(), place](Error error, std::size_t) {
            silent().erase(place);
            if (!error) return self->ask();
            Error ignored;
            self->stream_.socket().shutdown(tcp::socket::shutdown_both, ignored);
        });
    }

    static std::list<HttpSession*>& silent() {
        static auto& all = *new std::list<HttpSession*>;
        return all;
    }
    static std::string_view view(beast::string_view text) { return {text.data(), text.size()}; }

    void ask() {
        stream_.expires_never();
        auto request = parser_->release();
        fKeepAlive_ = request.keep_alive();
        fHead_ = request.method() == http::verb::head;
        fUnpacks_ = view(request[http::field::accept_encoding]).find("deflate") != std::string_view::npos;
        if (!isByOwnPage(request)) return refuse({403, "This page comes from elsewhere"});
        if (beast::websocket::is_upgrade(request) && view(request.target()) == site_->socketPath) {
            if (from_ && from_->lines() >= Household::kMostLines) return refuse({503, "Too many play from there"});
            return serveWebSocket(stream_.release_socket(), std::string(view(request[http::field::sec_websocket_key])),
                                  from_, site_->sockets);
        }
        if (isKnown(view(request["X-Once"]))) return stream_.close();
        HttpQuery query;
        query.method = request.method() == http::verb::post ? HttpMethod::Post : HttpMethod::Get;
        query.url = "http://" + site_->address + std::string(view(request.target()));
        if (from_) query.from = from_->address();
        for (const auto& field : request) query.headers.emplace_back(view(field.name_string()), view(field.value()));
        // Browsers let no page set that header itself.
        if (const std::string cookie = query.header("X-Cookie"); !cookie.empty()) query.setHeader("Cookie", cookie);
        query.body = std::move(request.body());

        toProgram(from_ ? from_ : here(), [self = shared_from_this(), query = std::move(query)] {
            auto answer = [self](HttpReply reply) {
                asio::post(self->stream_.get_executor(), [self, reply = std::move(reply)] { self->answer(reply); });
            };
            const auto service = self->site_->service.lock();
            if (!service || !guarded("Server", [&] { (*service)(query, answer); })) {
                answer({500, "Internal Server Error"});
            }
        });
    }

    // This machine has no limits, but its questions take turns, too: a page of somebody else in its browser may ask
    // without end, as if for pictures.
    static const std::shared_ptr<Household>& here() {
        static const auto& here = *new auto(std::make_shared<Household>(""));
        return here;
    }

    // A browser names the page that asks with each form and each WebSocket, and the address by which it knows us.
    // Programs do neither.
    static bool isByOwnPage(const http::request<http::string_body>& request) {
        const std::string host(view(request[http::field::host]));
        const std::string origin = lowerCase(view(request[http::field::origin])), own = "://" + lowerCase(host);
        return (host.empty() || isThisMachine(host)) &&
               (origin.empty() || origin == "http" + own || origin == "https" + own);
    }

    // Where a line has broken, browsers ask once more by themselves, also for what is paid. So a page numbers all that
    // it asks besides files, and none of that is done twice.
    static bool isKnown(std::string_view number) {
        constexpr std::size_t kMost = 1000;
        static auto& known = *new std::deque<std::string>;
        if (number.empty()) return false;
        if (std::ranges::find(known, number) != known.end()) return true;
        known.emplace_back(number);
        if (known.size() > kMost) known.pop_front();
        return false;
    }

    void refuse(const HttpReply& why) {
        fKeepAlive_ = false;
        write(why);
    }

    void answer(const HttpReply& reply) {
        if (std::exchange(fAnswered_, true)) return;
        auto timer = std::make_shared<asio::steady_timer>(
            stream_.get_executor(), std::chrono::microseconds(std::int64_t(reply.delay * 1000)));
        timer->async_wait([self = shared_from_this(), timer, reply](Error) { self->write(reply); });
    }

    void write(const HttpReply& reply) {
        if (!reply.error.empty()) return stream_.close();  // as a server that breaks down
        if (!reply.file.empty()) return writeFile(reply);
        auto response = headed<http::string_body>(reply);
        response.body() = reply.body;
        if (fUnpacks_ && reply.body.size() > kWorthPacking && !isPacked(reply.header("Content-Type"))) {
            std::string packed = deflate(reply.body);
            if (packed.size() < reply.body.size() * 9 / 10) {
                response.set(http::field::content_encoding, "deflate");
                response.body() = std::move(packed);
            }
        }
        send(std::move(response));
    }

    // To pack them once more would keep all lines waiting.
    static bool isPacked(const std::string& type) {
        return (type.starts_with("image/") && type != "image/svg+xml") || type.starts_with("audio/") ||
               type == "application/zip";
    }

    void writeFile(const HttpReply& reply) {
        auto response = headed<http::file_body>(reply);
        Error error;
        response.body().open(reply.file.c_str(), beast::file_mode::scan, error);
        if (error) return write({404, ""});
        send(std::move(response));
    }

    template <class Body>
    http::response<Body> headed(const HttpReply& reply) const {
        http::response<Body> response;
        response.result(unsigned(reply.status));
        for (const auto& [name, value] : reply.headers) response.insert(name, value);
        response.keep_alive(fKeepAlive_);
        return response;
    }

    template <class Body>
    void send(http::response<Body> response) {
        struct Outgoing {
            explicit Outgoing(http::response<Body> whole) : response(std::move(whole)) {}
            http::response<Body> response;
            http::response_serializer<Body> serializer{response};
        };
        response.prepare_payload();
        const std::uint64_t size = response.payload_size().value_or(0);
        const auto outgoing = std::make_shared<Outgoing>(std::move(response));
        auto sent = [self = shared_from_this(), outgoing](Error error, std::size_t) {
            self->fAnswered_ = false;
            if (!error && self->fKeepAlive_) return self->read();
            Error ignored;
            self->stream_.socket().shutdown(tcp::socket::shutdown_send, ignored);
        };
        stream_.expires_after(std::chrono::seconds(60 + size / kSlowestReader));
        if (fHead_) {
            http::async_write_header(stream_, outgoing->serializer, sent);
        } else {
            http::async_write(stream_, outgoing->serializer, sent);
        }
    }

    const std::shared_ptr<Household> from_;
    const Household::Counted counted_;
    beast::tcp_stream stream_;
    beast::flat_buffer buffer_;
    const SitePtr site_;
    std::optional<http::request_parser<http::string_body>> parser_;
    bool fKeepAlive_ = false;
    bool fHead_ = false;
    bool fUnpacks_ = false;
    bool fAnswered_ = false;
};

class HttpServer : public Server {
public:
    HttpServer(const std::string& host, int port, HttpService service, WebSocketPath sockets)
        : acceptor_(host, port),
          service_(std::make_shared<HttpService>(std::move(service))),
          sockets_(std::make_shared<TextService>(std::move(sockets.service))) {
        port_ = acceptor_.port();
        const SitePtr site(new Site{host + ":" + std::to_string(port_), sockets.path, service_, sockets_});
        acceptor_.begin([site](tcp::socket socket) {
            std::make_shared<HttpSession>(std::move(socket), site)->begin();
        });
    }

private:
    Acceptor acceptor_;
    std::shared_ptr<const HttpService> service_;
    std::shared_ptr<const TextService> sockets_;
};

}  // namespace

Ref<Server> serveHttp(const std::string& host, int port, HttpService service, WebSocketPath sockets) {
    return make<HttpServer>(host, port, std::move(service), std::move(sockets));
}

}  // namespace runtime
