#include "runtime/desktop/WebText.h"

#include <openssl/sha.h>

#include "runtime/Codec.h"
#include "runtime/desktop/TextSession.h"
#include "runtime/desktop/WebSocketReader.h"

namespace runtime {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using Frame = WebSocketReader::Frame;

// Proves that we know what a WebSocket is.
std::string answerTo(std::string key) {
    key += "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(),
         reinterpret_cast<unsigned char*>(digest.data()));
    return base64Encode(digest);
}

class WebSession : public TextSession {
public:
    WebSession(tcp::socket socket, const std::string& key, const std::shared_ptr<Household>& from)
        : TextSession(std::move(socket)), from_(from), counted_(from ? from->addLine() : nullptr) {
        enqueue(
            "HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: " +
            answerTo(key) + "\r\n\r\n");
    }

private:
    std::shared_ptr<WebSession> shared_from_this() {
        return std::static_pointer_cast<WebSession>(TextSession::shared_from_this());
    }

    std::string framed(std::string text) const override { return WebSocketReader::frame(Frame::Binary, text); }

    void read() override {
        socket_.async_read_some(asio::buffer(buffer_), [self = shared_from_this()](Error error, std::size_t count) {
            error ? self->lost() : self->take(count);
        });
    }

    // More is read once the program has taken this. What follows on its end is for nobody.
    void take(std::size_t count) {
        const bool fEnds = !fOver_ && !reader_.take({buffer_.data(), count});
        std::vector<std::string> texts = std::exchange(reader_.messages, {});
        const bool fAsks = std::erase(texts, "") > 0;  // a page can't ping in another way
        // Answers that nobody reads would pile up; and what is on its way tells, too, that the line lives. A page hears
        // nothing of its browser's own pings.
        const bool fSilent = !isSending();
        if (fSilent && !reader_.pings.empty()) enqueue(WebSocketReader::frame(Frame::Pong, reader_.pings.back()));
        if (fSilent && fAsks) enqueue(framed(""));
        if (texts.empty() && !fEnds) return read();
        fOver_ = fEnds;
        if (from_) rest_.expires_after(from_->restAfter(texts.size()));
        toProgram(from_, [self = shared_from_this(), end = end_, fEnds, texts = std::move(texts)]() mutable {
            for (std::string& text : texts) {
                if (LinkEnd* e = LinkEnd::find(end)) e->received(std::move(text));
            }
            if (LinkEnd* e = fEnds ? LinkEnd::find(end) : nullptr) e->closed();
            asio::post(NetworkThread::context(), [self = std::move(self)] {
                self->rest_.async_wait([self](Error) { self->read(); });
            });
        });
    }

    // A browser then ends the connection.
    void endSending() override {
        constexpr std::string_view kNormal = "\x03\xE8";
        if (!std::exchange(fClosing_, true)) return enqueue(WebSocketReader::frame(Frame::Close, kNormal));
        TextSession::endSending();
    }

    std::array<char, 4096> buffer_;
    WebSocketReader reader_{kLongestFromStrangers};
    bool fOver_ = false, fClosing_ = false;
    asio::steady_timer rest_{NetworkThread::context(), std::chrono::seconds(0)};
    const std::shared_ptr<Household> from_;
    const Household::Counted counted_;
};

}  // namespace

void serveWebSocket(tcp::socket socket, const std::string& key, const std::shared_ptr<Household>& from,
                    const std::weak_ptr<const TextService>& service) {
    welcome(std::make_shared<WebSession>(std::move(socket), key, from), service, from ? from->address() : "");
}

}  // namespace runtime
