#include "runtime/desktop/NetworkThread.h"

#include <netinet/tcp.h>
#include <openssl/ssl.h>

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/ip/v6_only.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <csignal>

#include "runtime/Log.h"
#include "runtime/Loop.h"

namespace runtime {

using boost::asio::ip::tcp;

NetworkThread& NetworkThread::get() {
    // Both must still be there when this ends: what begins first ends last.
    Loop::get();
    OPENSSL_init_ssl(0, nullptr);
    static NetworkThread thread;
    return thread;
}

boost::asio::io_context& NetworkThread::context() {
    static boost::asio::io_context& context = *new boost::asio::io_context(1);
    return context;
}

NetworkThread::NetworkThread() : work_(context().get_executor()) {
    std::signal(SIGPIPE, SIG_IGN);  // a peer that hangs up must not end the program
    thread_ = std::thread([] {
        while (!context().stopped()) guarded("Network", [] { context().run(); });
    });
}

NetworkThread::~NetworkThread() {
    // What was said last still goes out, if the other side takes it.
    work_.reset();
    auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(300);
    while (!context().stopped() && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    context().stop();
    thread_.join();
}

void noticeDeadLine(int socket) {
    const auto set = [socket](int level, int option, int value) {
        setsockopt(socket, level, option, &value, sizeof(value));
    };
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
#ifdef TCP_USER_TIMEOUT
    // After that time one unanswered try is enough for a quiet line to be dead, and bad ones lose some.
    constexpr int kSeconds = 15, kFirstTry = 3, kBetweenTries = 3;
    set(IPPROTO_TCP, TCP_KEEPIDLE, kFirstTry);
    set(IPPROTO_TCP, TCP_KEEPINTVL, kBetweenTries);
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, kSeconds * 1000);
#endif
#ifdef TCP_THIN_LINEAR_TIMEOUTS
    // What a line swallowed while it stood still goes out again every second or two, not ever more rarely:
    // otherwise that time is over before the next try, though the line has long gone on.
    set(IPPROTO_TCP, TCP_THIN_LINEAR_TIMEOUTS, 1);
#endif
}

static tcp::acceptor listenAt(const std::string& host, int port) {
    auto& context = NetworkThread::get().context();
    boost::system::error_code error;
    auto address = boost::asio::ip::make_address(host == "localhost" ? "127.0.0.1" : host, error);
    tcp::acceptor acceptor(context);
    tcp::endpoint place(address, std::uint16_t(port));
    if (!error) acceptor.open(place.protocol(), error);
    if (error && place.address().is_unspecified()) {  // a machine without IPv6
        place.address(boost::asio::ip::address_v4::any());
        acceptor.open(place.protocol(), error);
    }
    if (!error && place.protocol() == tcp::v6()) acceptor.set_option(boost::asio::ip::v6_only(false), error);
    if (!error) acceptor.set_option(tcp::acceptor::reuse_address(true), error);
    if (!error) acceptor.bind(place, error);
    if (!error) acceptor.listen(boost::asio::socket_base::max_listen_connections, error);
    if (error) {
        throw std::runtime_error("Can't serve " + host + ":" + std::to_string(port) + ": " + error.message());
    }
    return acceptor;
}

static void accept(const std::shared_ptr<tcp::acceptor>& acceptor, const Acceptor::Welcome& welcome) {
    acceptor->async_accept([=](boost::system::error_code error, tcp::socket socket) {
        if (!acceptor->is_open()) return;
        if (!error) {
            welcome(std::move(socket));
            return accept(acceptor, welcome);
        }
        // Too many open files, most likely: some will close.
        auto timer =
            std::make_shared<boost::asio::steady_timer>(acceptor->get_executor(), std::chrono::milliseconds(50));
        timer->async_wait([timer, acceptor, welcome](boost::system::error_code) { accept(acceptor, welcome); });
    });
}

Acceptor::Acceptor(const std::string& host, int port)
    : acceptor_(std::make_shared<tcp::acceptor>(listenAt(host, port))) {}

Acceptor::~Acceptor() {
    boost::asio::post(acceptor_->get_executor(), [acceptor = acceptor_] {
        boost::system::error_code ignored;
        acceptor->close(ignored);
    });
}

int Acceptor::port() const { return acceptor_->local_endpoint().port(); }

void Acceptor::begin(Welcome welcome) {
    boost::asio::post(
        acceptor_->get_executor(), [acceptor = acceptor_, welcome = std::move(welcome)] { accept(acceptor, welcome); });
}

}  // namespace runtime
