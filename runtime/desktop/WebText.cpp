#include "runtime/desktop/WebText.h"

#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "runtime/desktop/TextSession.h"

namespace runtime {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;

class WebSession : public TextSession {
public:
    WebSession(tcp::socket socket, const std::shared_ptr<Household>& from)
        : stream_(std::move(socket)), from_(from), counted_(from ? from->addLine() : nullptr) {
        stream_.read_message_max(kLongestFromStrangers);
        stream_.binary(true);
        stream_.auto_fragment(false);
    }

    template <class Request>
    void accept(Request asked, const std::weak_ptr<const TextService>& service) {
        const auto request = std::make_shared<Request>(std::move(asked));
        stream_.async_accept(*request, [self = shared_from_this(), request, service](Error error) {
            if (!error) welcome(self, service, !self->from_);
        });
    }

private:
    std::shared_ptr<WebSession> shared_from_this() {
        return std::static_pointer_cast<WebSession>(TextSession::shared_from_this());
    }

    // The next one is read once the program has taken this one.
    void read() override {
        stream_.async_read(buffer_, [self = shared_from_this()](Error error, std::size_t) {
            if (error) return self->lost();
            std::string text = beast::buffers_to_string(self->buffer_.data());
            self->buffer_ = {};
            toProgram(self->from_, [self, end = self->end_, text = std::move(text)]() mutable {
                if (LinkEnd* e = LinkEnd::find(end)) e->received(std::move(text));
                asio::post(NetworkThread::context(), [self = std::move(self)] { self->read(); });
            });
        });
    }
    void write(const std::string& text) override {
        stream_.async_write(
            asio::buffer(text), [self = shared_from_this()](Error error, std::size_t) { self->wrote(error); });
    }
    void endSending() override {
        stream_.async_close(websocket::close_code::normal, [self = shared_from_this()](Error) { self->shut(); });
    }
    void shut() override {
        Error ignored;
        beast::get_lowest_layer(stream_).close(ignored);
        TextSession::shut();
    }

    websocket::stream<tcp::socket> stream_;
    beast::flat_buffer buffer_;
    const std::shared_ptr<Household> from_;
    const Household::Counted counted_;
};

}  // namespace

void serveWebSocket(tcp::socket socket, beast::http::request<beast::http::string_body> asked,
                    const std::shared_ptr<Household>& from, const std::weak_ptr<const TextService>& service) {
    std::make_shared<WebSession>(std::move(socket), from)->accept(std::move(asked), service);
}

}  // namespace runtime
