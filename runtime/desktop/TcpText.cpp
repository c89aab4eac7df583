#include "runtime/desktop/TextSession.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/write.hpp>

#include "runtime/Links.h"

namespace runtime {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = boost::system::error_code;

// No more than this waits for the program before the other side has to wait.
constexpr std::size_t kMostWaiting = 64u << 20;

// One TCP connection, with a zero byte behind each text.
class TcpSession : public TextSession {
public:
    explicit TcpSession(std::uint64_t end) : TextSession(end) {}
    explicit TcpSession(tcp::socket socket) : TextSession(std::move(socket)) {}

    void connect(const std::string& host, int port, bool fSecure) {
        if (fSecure && !prepareTls(host)) return;
        reach(host, std::to_string(port));
    }

private:
    using Tls = asio::ssl::stream<tcp::socket&>;

    std::shared_ptr<TcpSession> shared_from_this() {
        return std::static_pointer_cast<TcpSession>(TextSession::shared_from_this());
    }

    // Not each address of a name has somebody who answers: the next one is asked a moment later. Who asks while he is
    // out of the network may have another address once somebody could answer, so after a while he asks anew, until the
    // program has no more patience. On a slow line the first one may be answered all the same.
    void reach(const std::string& host, const std::string& port) {
        resolver_.emplace(context_);
        resolver_->async_resolve(host, port, [self = shared_from_this(), host, port](Error error, auto found) {
            if (self->socket_.is_open()) return;
            if (error) return self->fail(error);
            self->next_ = found;
            self->ask(host, port);
        });
    }

    void ask(const std::string& host, const std::string& port) {
        constexpr std::chrono::milliseconds kMoment(250), kWhile(8000);
        const auto& asked = asked_.emplace_back(std::make_shared<tcp::socket>(context_));
        asked->async_connect(*next_++, [self = shared_from_this(), asked = asked](Error error) {
            if (!std::erase(self->asked_, asked)) return;  // somebody else has answered
            if (error) return self->refused(error);
            self->socket_ = std::move(*asked);
            self->stopAsking();
            self->prepareSocket();
            self->shakeHands();
        });
        const bool fMore = next_ != tcp::resolver::iterator();
        askAgain_.expires_after(fMore ? kMoment : kWhile);
        askAgain_.async_wait([self = shared_from_this(), host, port, fMore](Error stopped) {
            if (stopped || self->socket_.is_open()) return;
            fMore ? self->ask(host, port) : self->reach(host, port);
        });
    }

    void refused(Error error) {
        if (asked_.empty() && next_ == tcp::resolver::iterator()) fail(error);
    }

    void stopAsking() {
        Error ignored;
        for (const auto& asked : std::exchange(asked_, {})) asked->close(ignored);
        askAgain_.cancel();
    }

    bool prepareTls(const std::string& host) {
        Error error;
        tlsContext_.emplace(asio::ssl::context::tls_client);
        tlsContext_->set_default_verify_paths(error);
        tls_.emplace(socket_, *tlsContext_);
        tls_->set_verify_mode(asio::ssl::verify_peer);
        tls_->set_verify_callback(asio::ssl::host_name_verification(host));
        if (SSL_set_tlsext_host_name(tls_->native_handle(), host.c_str())) return true;
        tell([](LinkEnd& e) { e.failed(true, "TLS can't be used"); });
        return false;
    }

    void shakeHands() {
        if (!tls_) return opened();
        tls_->async_handshake(asio::ssl::stream_base::client, [self = shared_from_this()](Error error) {
            if (!error) return self->opened();
            self->tell([text = error.message()](LinkEnd& e) { e.failed(true, text); });
        });
    }

    void opened() {
        if (fFinishing_) return shut();
        fOpen_ = true;
        tell([](LinkEnd& e) { e.opened(); });
        read();
    }

    void read() override {
        auto came = [self = shared_from_this()](Error error, std::size_t count) {
            if (error) return self->lost();
            if (self->take(count)) self->read();
        };
        // Little at a time from strangers, so that all have their turn.
        constexpr std::size_t kPiece = 4096;
        if (tls_) {
            tls_->async_read_some(asio::buffer(buffer_), came);
        } else {
            socket_.async_read_some(asio::buffer(buffer_, fStranger_ ? kPiece : buffer_.size()), came);
        }
    }

    // False when no more is to be read for now.
    bool take(std::size_t count) {
        std::string_view bytes(buffer_.data(), count);
        std::vector<std::string> texts;
        std::size_t size = 0;
        for (std::size_t zero; (zero = bytes.find('\0')) != bytes.npos; bytes.remove_prefix(zero + 1)) {
            text_ += bytes.substr(0, zero);
            size += text_.size() + 1;
            texts.push_back(std::exchange(text_, {}));
        }
        text_ += bytes;
        if (!texts.empty()) deliver(std::move(texts), size);
        if (text_.size() > (fStranger_ ? kLongestFromStrangers : TextSocket::longestText)) {
            tell([](LinkEnd& e) { e.failed(false, "A text without an end came in"); });
            shut();
            return false;
        }
        if (waiting_ <= (fStranger_ ? 0 : kMostWaiting)) return true;
        fPaused_ = true;
        return false;
    }

    void deliver(std::vector<std::string> texts, std::size_t size) {
        waiting_ += size;
        Loop::get().post([self = shared_from_this(), end = end_, size, texts = std::move(texts)]() mutable {
            for (std::string& text : texts) {
                if (LinkEnd* e = LinkEnd::find(end)) e->received(std::move(text));
            }
            asio::post(self->context_, [self, size] {
                self->waiting_ -= size;
                if (std::exchange(self->fPaused_, false)) self->read();
            });
        });
    }

    std::string framed(std::string text) const override { return std::move(text += '\0'); }

    void write(const std::string& bytes) override {
        if (!tls_) return TextSession::write(bytes);
        asio::async_write(
            *tls_, asio::buffer(bytes), [self = shared_from_this()](Error error, std::size_t) { self->wrote(error); });
    }

    void fail(Error error) {
        tell([text = error.message()](LinkEnd& e) { e.failed(false, text); });
        shut();
    }

    void shut() override {
        if (resolver_) resolver_->cancel();
        stopAsking();
        TextSession::shut();
    }

    asio::io_context& context_ = NetworkThread::context();
    std::optional<tcp::resolver> resolver_;
    tcp::resolver::iterator next_;
    std::vector<std::shared_ptr<tcp::socket>> asked_;
    asio::steady_timer askAgain_{context_};
    std::optional<asio::ssl::context> tlsContext_;
    std::optional<Tls> tls_;
    std::array<char, 65536> buffer_;
    std::string text_;
    std::size_t waiting_ = 0;
    bool fPaused_ = false;
};

class TcpServer : public Server {
public:
    TcpServer(const std::string& host, int port, TextService service)
        : acceptor_(host, port), service_(std::make_shared<TextService>(std::move(service))) {
        port_ = acceptor_.port();
        acceptor_.begin([service = std::weak_ptr(service_)](tcp::socket socket) {
            welcome(std::make_shared<TcpSession>(std::move(socket)), service);
        });
    }

private:
    Acceptor acceptor_;
    std::shared_ptr<TextService> service_;
};

}  // namespace

std::unique_ptr<TextLink> connectTcp(const std::string& host, int port, bool fSecure, std::uint64_t end) {
    auto link = std::make_unique<SessionLink<TcpSession>>(std::make_shared<TcpSession>(end));
    link->run([=](TcpSession& s) { s.connect(host, port, fSecure); });
    return link;
}

Ref<Server> serveTcp(const std::string& host, int port, TextService service) {
    return make<TcpServer>(host, port, std::move(service));
}

}  // namespace runtime
