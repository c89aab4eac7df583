#include "runtime/Network.h"

#include "runtime/Links.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

template <class Service>
using Services = std::map<std::string, Service, std::less<>>;

template <class Service>
Services<Service>& servicesHere() {
    static Services<Service> services;
    return services;
}

template <class Service>
const Service* serviceAt(const std::string& address) {
    auto found = servicesHere<Service>().find(address);
    return found == servicesHere<Service>().end() ? nullptr : &found->second;
}

std::string addressOf(const std::string& host, int port) { return host + ":" + std::to_string(port); }

template <class Service>
class ServerHere : public Server {
public:
    ServerHere(const std::string& host, int port, Service service) : address_(addressOf(host, port)) {
        port_ = port;
        if (!servicesHere<Service>().emplace(address_, std::move(service)).second) {
            throw std::runtime_error("Somebody serves " + address_ + " already");
        }
    }
    ~ServerHere() override { servicesHere<Service>().erase(address_); }

private:
    std::string address_;
};

void report(std::uint64_t end, void (*tell)(LinkEnd&, std::string&), std::string text = {}) {
    Loop::get().post([=]() mutable {
        if (LinkEnd* e = LinkEnd::find(end)) tell(*e, text);
    });
}

// Both ends lie in this process.
class LinkHere : public TextLink {
public:
    explicit LinkHere(std::uint64_t other) : other_(std::make_shared<std::uint64_t>(other)) {}
    // To an end whose number is not known yet.
    explicit LinkHere(std::shared_ptr<std::uint64_t> other) : other_(std::move(other)) {}
    ~LinkHere() override {
        // The other end may still be on its way into being.
        Loop::get().post([other = other_] { report(*other, [](LinkEnd& e, std::string&) { e.closed(); }); });
    }
    void send(std::string text) override {
        report(*other_, [](LinkEnd& e, std::string& t) { e.received(std::move(t)); }, std::move(text));
    }

private:
    std::shared_ptr<std::uint64_t> other_;
};

}  // namespace

const TextService* textServiceHere(const std::string& host, int port) {
    return serviceAt<TextService>(addressOf(host, port));
}

const HttpService* httpServiceHere(const std::string& url) {
    std::size_t scheme = url.find("://");
    if (scheme == url.npos) return nullptr;
    std::string host = url.substr(scheme + 3, url.find_first_of("/?#", scheme + 3) - scheme - 3);
    if (host.find(':') == host.npos) host += url.starts_with("https") ? ":443" : ":80";
    return serviceAt<HttpService>(host);
}

std::unique_ptr<TextLink> connectHere(const std::string& host, int port, std::uint64_t end) {
    auto peerEnd = std::make_shared<std::uint64_t>(0);
    Loop::get().post([address = addressOf(host, port), end, peerEnd] {
        LinkEnd* client = LinkEnd::find(end);
        if (!client) return;
        const TextService* found = serviceAt<TextService>(address);  // it may have closed meanwhile
        if (!found) return client->failed(false, "Nobody serves " + address);
        const TextService service = *found;
        service(make<TextPeer>([&](std::uint64_t number) {
            *peerEnd = number;
            return std::make_unique<LinkHere>(end);
        }));
        // What the server said at once comes after this.
        if ((client = LinkEnd::find(end))) client->opened();
    });
    return std::make_unique<LinkHere>(peerEnd);
}

TextPeer::TextPeer(const OpenLink& open, std::string from) : from_(std::move(from)) { link_ = open(renumber()); }

TextPeer::~TextPeer() { close(); }

void TextPeer::send(std::string_view text) {
    if (link_) link_->send(std::string(text.substr(0, text.find('\0'))));
}

void TextPeer::close() {
    forget();
    link_ = nullptr;
}

void TextPeer::received(std::string text) { dispatchEvent(DataEvent(std::move(text))); }

void TextPeer::closed() {
    close();
    dispatchEvent(Event("close"));
}

Ref<Server> Server::text(Reach reach, const std::string& host, int port, TextService service) {
    if (reach == Reach::Network) return serveTcp(host, port, std::move(service));
    return make<ServerHere<TextService>>(host, port, std::move(service));
}

Ref<Server> Server::http(Reach reach, const std::string& host, int port, HttpService service, WebSocketPath sockets) {
    if (reach == Reach::Network) return serveHttp(host, port, std::move(service), std::move(sockets));
    return make<ServerHere<HttpService>>(host, port, std::move(service));
}

}  // namespace runtime
