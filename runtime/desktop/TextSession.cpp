#include "runtime/desktop/TextSession.h"

#include <boost/asio/write.hpp>

namespace runtime {

namespace asio = boost::asio;

TextSession::TextSession(asio::ip::tcp::socket socket) : socket_(std::move(socket)), fStranger_(true) {
    prepareSocket();
}

void TextSession::prepareSocket() {
    Error ignored;
    socket_.set_option(asio::ip::tcp::no_delay(true), ignored);
    socket_.set_option(asio::socket_base::keep_alive(true), ignored);
    if (!fStranger_) noticeDeadLine(socket_.native_handle());  // a stranger has time to come back
}

void TextSession::begin(std::uint64_t end) {
    end_ = end;
    fOpen_ = true;
    read();
    if (!sending_.empty()) write(sending_.front());
}

void TextSession::send(std::string text) {
    fSpoke_ = true;
    enqueue(framed(std::move(text)));
}

void TextSession::enqueue(std::string bytes) {
    if (fLost_) return;
    unread_ += bytes.size();
    if (fStranger_ && unread_ > kMostUnread) return lost();
    sending_.push_back(std::move(bytes));
    if (sending_.size() == 1 && fOpen_) write(sending_.front());
}

void TextSession::write(const std::string& bytes) {
    asio::async_write(
        socket_, asio::buffer(bytes), [self = shared_from_this()](Error error, std::size_t) { self->wrote(error); });
}

void TextSession::wrote(Error error) {
    if (error) return lost();
    unread_ -= sending_.front().size();
    sending_.pop_front();
    if (!sending_.empty()) return write(sending_.front());
    if (fFinishing_) endSending();
}

void TextSession::finish() {
    fFinishing_ = true;
    end_ = 0;
    if (!fOpen_ || fLost_ || !fSpoke_) return shut();
    if (sending_.empty()) endSending();
    auto timer = std::make_shared<asio::steady_timer>(NetworkThread::context(), std::chrono::seconds(10));
    timer->async_wait([self = shared_from_this(), timer](Error) { self->shut(); });
    patience_ = timer;
}

void TextSession::lost() {
    if (!std::exchange(fLost_, true)) tell([](LinkEnd& e) { e.closed(); });
    shut();
}

// The last words may still be on their way. If something comes from the other side once all is closed, they are
// dropped; so the connection stays until that side has ended it, too.
void TextSession::endSending() {
    Error ignored;
    socket_.shutdown(asio::socket_base::shutdown_send, ignored);
}

void TextSession::shut() {
    Error ignored;
    socket_.shutdown(asio::socket_base::shutdown_both, ignored);
    socket_.close(ignored);
    if (auto timer = patience_.lock()) timer->cancel();
}

void welcome(const std::shared_ptr<TextSession>& session, const std::weak_ptr<const TextService>& service,
             const std::string& from) {
    Loop::get().post([=] {
        auto link = std::make_unique<SessionLink<TextSession>>(session);
        auto serve = service.lock();
        if (!serve) return;
        const auto open = [&](std::uint64_t end) {
            link->run([end](TextSession& s) { s.begin(end); });
            return std::move(link);
        };
        (*serve)(make<TextPeer>(open, from));
    });
}

}  // namespace runtime
