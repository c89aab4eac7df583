#pragma once
#include <utility>  // Asio forgets it

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <functional>
#include <memory>
#include <string>
#include <thread>

namespace runtime {

// All sockets live on one thread of their own; what they bring is posted to the program's. For .cpp files only.
class NetworkThread {
public:
    static NetworkThread& get();
    // Outlives the thread: statics of the program may drop connections at the very end.
    static boost::asio::io_context& context();

private:
    NetworkThread();
    ~NetworkThread();

    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> work_;
    std::thread thread_;
};

// A phone that has changed its network still thinks that it is connected, for up to two hours; with this for some 15
// seconds.
void noticeDeadLine(int socket);

// Listens at an address until it ends.
class Acceptor {
public:
    using Welcome = std::function<void(boost::asio::ip::tcp::socket)>;

    Acceptor(const std::string& host, int port);  // throws std::runtime_error when it can't
    ~Acceptor();
    int port() const;
    void begin(Welcome welcome);  // which is called on the network thread

private:
    std::shared_ptr<boost::asio::ip::tcp::acceptor> acceptor_;
};

}  // namespace runtime
