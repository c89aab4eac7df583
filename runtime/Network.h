#pragma once
#include <functional>

#include "runtime/HttpRequest.h"
#include "runtime/TextSocket.h"

namespace runtime {

// One client of a text server. "data" (DataEvent) and "close" come as on a TextSocket; the server holds it for as long
// as it wants to hear and answer.
class TextPeer : public EventDispatcher {
public:
    explicit TextPeer(std::unique_ptr<TextLink> link);
    ~TextPeer() override;
    void send(std::string_view text);
    void close();
    bool isOpen() const { return link_ != nullptr; }

private:
    friend class PeerReports;
    std::unique_ptr<TextLink> link_;
};

using TextService = std::function<void(Ref<TextPeer>)>;
// Answers at once, or later by calling `reply`, from the program's thread. Once only.
using HttpAnswer = std::function<void(HttpReply)>;
using HttpService = std::function<void(const HttpQuery&, const HttpAnswer& reply)>;

// A server for as long as it is held. `Here` serves inside this process: whoever connects to that address meets it
// instead of the network, between turns and on the program's clock, test clock included. `Network` serves real
// connections of this machine.
enum class Reach { Here, Network };

class Server : public Shared {
public:
    // Port 0 with Reach::Network takes a free one. Throws std::runtime_error when the port is taken.
    static Ref<Server> text(Reach reach, const std::string& host, int port, TextService service);
    static Ref<Server> http(Reach reach, const std::string& host, int port, HttpService service);
    virtual int port() const = 0;
};

}  // namespace runtime
