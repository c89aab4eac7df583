#pragma once
#include "runtime/EventDispatcher.h"

namespace runtime {

class TextSocket;

// "data": one text that the other side sent.
class DataEvent : public Event {
public:
    explicit DataEvent(std::string text) : Event("data"), text_(std::move(text)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<DataEvent>(*this); }
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

// Carries the frames of one connection; whoever makes one chooses the way (see Network.h). Every call comes and goes on
// the program's thread, and nothing is reported inside a call to the link.
class TextLink {
public:
    virtual ~TextLink() = default;
    virtual void send(std::string text) = 0;
    virtual void close() = 0;  // sends what is waiting first
};

// A connection that carries texts, each ended by a zero byte. Raises "connect", "data" (DataEvent), "close" when the
// other side ends it, "ioError" and "securityError" (ErrorEvent), always between two turns of the program's work.
class TextSocket : public EventDispatcher {
public:
    TextSocket();
    ~TextSocket() override;

    // Ends what was open before. An address that somebody serves in this process (Network.h) is reached there.
    void connect(const std::string& host, int port);
    // No "close" follows.
    void close();
    // The text may hold no zero byte; what follows one is lost.
    void send(std::string_view text);

    bool isOpen() const { return fOpen_; }
    // How long connecting may take, in milliseconds; 20000 at first.
    double timeout() const { return timeout_; }
    void setTimeout(double milliseconds) { timeout_ = milliseconds; }
    // TLS, with the other side's certificate checked. Counts from the next connect().
    bool isSecure() const { return fSecure_; }
    void setSecure(bool fSecure) { fSecure_ = fSecure; }
    // A longer frame ends the connection with an error.
    static constexpr std::size_t kMaxFrame = 256u << 20;

private:
    friend class LinkReports;
    void opened();
    void received(std::string text);
    void closed();
    void failed(EventType type, const std::string& text, int errorID);
    void timedOut();
    void drop();

    std::unique_ptr<TextLink> link_;
    std::uint64_t connection_ = 0;  // reports of earlier ones are not for us any more
    std::uint64_t timeoutCall_ = 0;
    double timeout_ = 20000;
    bool fOpen_ = false;
    bool fSecure_ = false;
};

}  // namespace runtime
