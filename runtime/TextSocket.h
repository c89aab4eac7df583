#pragma once
#include "runtime/EventDispatcher.h"

namespace runtime {

// "data": one text that the other side sent.
class DataEvent : public Event {
public:
    explicit DataEvent(std::string text) : Event("data"), text_(std::move(text)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<DataEvent>(*this); }
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

// The way over which one end of a connection sends. Dropping it closes, but first sends what is waiting.
class TextLink {
public:
    virtual ~TextLink() = default;
    virtual void send(std::string text) = 0;
};

// One end of a connection, as its link knows it: by number, since it may be gone when a report comes. All reports
// come between two turns of the program's work.
class LinkEnd {
public:
    virtual void opened() {}
    virtual void received(std::string text) = 0;
    virtual void closed() = 0;
    virtual void failed(bool /*fSecurity*/, const std::string& /*text*/) { closed(); }

    static LinkEnd* find(std::uint64_t number);

protected:
    LinkEnd() = default;
    ~LinkEnd() { forget(); }
    LinkEnd(const LinkEnd&) = delete;
    // From now on reports for earlier numbers go nowhere.
    std::uint64_t renumber();
    void forget();

private:
    std::uint64_t number_ = 0;
};

// A connection that carries texts, each ended by a zero byte. Raises "connect", "data" (DataEvent), "close" when an
// open connection ends for whatever reason, "ioError" and "securityError" (ErrorEvent) when it can't be opened or the
// other side breaks the rules.
class TextSocket : public EventDispatcher, private LinkEnd {
public:
    TextSocket();
    ~TextSocket() override;

    // Ends what was open before. An address that somebody serves in this process (Network.h) is reached there; on the
    // test clock there are no others.
    void connect(const std::string& host, int port);
    // No "close" follows.
    void close();
    // Up to the first zero byte, should the text hold one. Nothing happens while not open.
    void send(std::string_view text);

    bool isOpen() const { return fOpen_; }
    // How long it may take until the other side speaks, in milliseconds; 20000 at first.
    double timeout() const { return timeout_; }
    void setTimeout(double milliseconds) { timeout_ = milliseconds; }
    // TLS, with the other side's certificate checked. Counts from the next connect().
    void setSecure(bool fSecure) { fSecure_ = fSecure; }
    // A longer text ends the connection with an error. Changed before connecting, by tests.
    static inline std::size_t longestText = 256u << 20;

private:
    void opened() override;
    void received(std::string text) override;
    void closed() override;
    void failed(bool fSecurity, const std::string& text) override;
    void timedOut();

    std::unique_ptr<TextLink> link_;
    std::uint64_t timeoutCall_ = 0;
    double timeout_ = 20000;
    bool fOpen_ = false;
    bool fSecure_ = false;
};

}  // namespace runtime
