#pragma once
#include "runtime/desktop/NetworkThread.h"

#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <deque>
#include <memory>
#include <string>

#include "runtime/Loop.h"
#include "runtime/Network.h"

namespace runtime {

// Whoever connects to a server of ours may be anybody: he sends shorter texts, and with so much that he hasn't read he
// loses the connection.
constexpr std::size_t kLongestFromStrangers = 4u << 20, kMostUnread = 16u << 20;

// One connection that carries texts, by whatever marks their ends. Lives on the network thread. For .cpp files only.
class TextSession : public std::enable_shared_from_this<TextSession> {
public:
    virtual ~TextSession() = default;

    // For a connection that came from outside.
    void begin(std::uint64_t end);
    void send(std::string text);
    // Sends what is waiting first, but not for ever. To whom nothing was ever said, there are no last words.
    void finish();

protected:
    using Error = boost::system::error_code;

    // A connection of our own, which opens by itself; and one that came from outside.
    explicit TextSession(std::uint64_t end) : socket_(NetworkThread::context()), end_(end), fStranger_(false) {}
    explicit TextSession(boost::asio::ip::tcp::socket socket);

    virtual std::string framed(std::string text) const = 0;
    virtual void read() = 0;
    virtual void write(const std::string& bytes);  // `wrote` comes after it
    virtual void endSending();
    virtual void shut();

    void prepareSocket();
    void enqueue(std::string bytes);
    bool isSending() const { return !sending_.empty(); }
    void wrote(Error error);
    void lost();
    template <class Tell>
    void tell(Tell tell) {
        Loop::get().post([end = end_, tell = std::move(tell)]() mutable {
            if (LinkEnd* e = LinkEnd::find(end)) tell(*e);
        });
    }

    boost::asio::ip::tcp::socket socket_;
    std::uint64_t end_ = 0;
    const bool fStranger_;
    bool fOpen_ = false;
    bool fFinishing_ = false;

private:
    std::deque<std::string> sending_;
    std::weak_ptr<boost::asio::steady_timer> patience_;
    std::size_t unread_ = 0;
    bool fSpoke_ = false;
    bool fLost_ = false;
};

// The program's hold on a session.
template <class Session>
class SessionLink : public TextLink {
public:
    explicit SessionLink(std::shared_ptr<Session> session) : session_(std::move(session)) {}
    ~SessionLink() override {
        run([](Session& s) { s.finish(); });
    }
    void send(std::string text) override {
        run([text = std::move(text)](Session& s) mutable { s.send(std::move(text)); });
    }

    template <class Job>
    void run(Job job) {
        boost::asio::post(
            NetworkThread::get().context(), [session = session_, job = std::move(job)]() mutable { job(*session); });
    }

private:
    std::shared_ptr<Session> session_;
};

// Hands a connection that came from outside to the service, if that is still there.
void welcome(const std::shared_ptr<TextSession>& session, const std::weak_ptr<const TextService>& service,
             const std::string& from = {});

}  // namespace runtime
