#include "runtime/desktop/NetworkThread.h"

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <list>

#include "runtime/Codec.h"
#include "runtime/Links.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"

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

// One connection of a browser or client: question, answer, question.
class HttpSession : public std::enable_shared_from_this<HttpSession> {
public:
    HttpSession(tcp::socket socket, std::string address, std::weak_ptr<HttpService> service)
        : stream_(std::move(socket)), address_(std::move(address)), service_(std::move(service)) {}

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

private:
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
        HttpQuery query;
        query.method = request.method() == http::verb::post ? HttpMethod::Post : HttpMethod::Get;
        query.url = "http://" + address_ + std::string(view(request.target()));
        for (const auto& field : request) query.headers.emplace_back(view(field.name_string()), view(field.value()));
        query.body = std::move(request.body());

        Loop::get().post([self = shared_from_this(), query = std::move(query)] {
            auto answer = [self](HttpReply reply) {
                asio::post(self->stream_.get_executor(), [self, reply = std::move(reply)] { self->answer(reply); });
            };
            auto service = self->service_.lock();
            if (!service || !guarded("Server", [&] { (*service)(query, answer); })) {
                answer({500, "Internal Server Error"});
            }
        });
    }

    void answer(const HttpReply& reply) {
        if (std::exchange(fAnswered_, true)) return;
        auto timer = std::make_shared<asio::steady_timer>(
            stream_.get_executor(), std::chrono::microseconds(std::int64_t(reply.delay * 1000)));
        timer->async_wait([self = shared_from_this(), timer, reply](Error) { self->write(reply); });
    }

    void write(const HttpReply& reply) {
        if (!reply.error.empty()) return stream_.close();  // as a server that breaks down
        response_ = {};
        response_.result(unsigned(reply.status));
        for (const auto& [name, value] : reply.headers) response_.insert(name, value);
        response_.keep_alive(fKeepAlive_);
        response_.body() = reply.body;
        if (fUnpacks_ && reply.body.size() > kWorthPacking) {
            std::string packed = deflate(reply.body);
            if (packed.size() < reply.body.size() * 9 / 10) {  // sounds and pictures are packed already
                response_.set(http::field::content_encoding, "deflate");
                response_.body() = std::move(packed);
            }
        }
        response_.prepare_payload();
        if (fHead_) response_.body().clear();
        stream_.expires_after(std::chrono::seconds(60));
        http::async_write(stream_, response_, [self = shared_from_this()](Error error, std::size_t) {
            self->fAnswered_ = false;
            if (!error && self->fKeepAlive_) return self->read();
            Error ignored;
            self->stream_.socket().shutdown(tcp::socket::shutdown_send, ignored);
        });
    }

    beast::tcp_stream stream_;
    beast::flat_buffer buffer_;
    std::string address_;
    std::weak_ptr<HttpService> service_;
    std::optional<http::request_parser<http::string_body>> parser_;
    http::response<http::string_body> response_;
    bool fKeepAlive_ = false;
    bool fHead_ = false;
    bool fUnpacks_ = false;
    bool fAnswered_ = false;
};

class HttpServer : public Server {
public:
    HttpServer(const std::string& host, int port, HttpService service)
        : acceptor_(std::make_shared<tcp::acceptor>(listenAt(host, port))),
          service_(std::make_shared<HttpService>(std::move(service))) {
        port_ = acceptor_->local_endpoint().port();
        address_ = host + ":" + std::to_string(port_);
        asio::post(
            acceptor_->get_executor(), [acceptor = acceptor_, address = address_, service = std::weak_ptr(service_)] {
                accept(acceptor, address, service);
            });
    }
    ~HttpServer() override {
        asio::post(acceptor_->get_executor(), [acceptor = acceptor_] {
            Error ignored;
            acceptor->close(ignored);
        });
    }

private:
    static void accept(const std::shared_ptr<tcp::acceptor>& acceptor, const std::string& address,
                       const std::weak_ptr<HttpService>& service) {
        acceptor->async_accept([=](Error error, tcp::socket socket) {
            if (!acceptor->is_open()) return;
            if (!error) {
                std::make_shared<HttpSession>(std::move(socket), address, service)->read();
                return accept(acceptor, address, service);
            }
            // Too many open files, most likely: some will close.
            auto timer = std::make_shared<asio::steady_timer>(acceptor->get_executor(), std::chrono::milliseconds(50));
            timer->async_wait([=](Error) { accept(acceptor, address, service); });
        });
    }

    std::shared_ptr<tcp::acceptor> acceptor_;
    std::shared_ptr<HttpService> service_;
    std::string address_;
};

}  // namespace

Ref<Server> serveHttp(const std::string& host, int port, HttpService service) {
    return make<HttpServer>(host, port, std::move(service));
}

}  // namespace runtime
