#pragma once
#include <functional>

#include "runtime/HttpRequest.h"
#include "runtime/TextSocket.h"

namespace runtime {

// One client of a text server. "data" (DataEvent) and "close" come as on a TextSocket. The connection ends when nobody
// holds it any more.
class TextPeer : public EventDispatcher, private LinkEnd {
public:
    // `open` makes the way back, given the number of this end.
    using OpenLink = std::function<std::unique_ptr<TextLink>(std::uint64_t)>;
    explicit TextPeer(const OpenLink& open, std::string from = {});
    ~TextPeer() override;
    void send(std::string_view text);
    // No "close" follows.
    void close();
    bool isOpen() const { return link_ != nullptr; }
    const std::string& from() const { return from_; }  // the address of the other machine; empty for this one

private:
    void received(std::string text) override;
    void closed() override;

    const std::string from_;
    std::unique_ptr<TextLink> link_;
};

using TextService = std::function<void(Ref<TextPeer>)>;

// Here: inside this process; whoever connects to that address meets the server instead of the network, between turns
// and on the program's clock, the test clock too. Network: real connections of this machine.
enum class Reach { Here, Network };

// Where a web server has WebSockets, each message of which is one text.
struct WebSocketPath {
    std::string path;
    TextService service;
};

// Serves for as long as it is held.
class Server : public Shared {
public:
    // Port 0 with Reach::Network takes a free one. Throws std::runtime_error when the port is taken.
    static Ref<Server> text(Reach reach, const std::string& host, int port, TextService service);
    // A page of somebody else can't ask it for anything: what a browser says of it must fit this machine's address.
    static Ref<Server> http(Reach reach, const std::string& host, int port, HttpService service,
                            WebSocketPath sockets = {});
    // As a host: also for others of the network, who have limits.
    static constexpr const char* kWholeNetwork = "::";

    int port() const { return port_; }

protected:
    int port_ = 0;
};

}  // namespace runtime
