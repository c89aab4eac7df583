#include "runtime/desktop/TextSession.h"

namespace runtime {

namespace asio = boost::asio;

void TextSession::begin(std::uint64_t end) {
    end_ = end;
    fOpen_ = true;
    read();
    if (!sending_.empty()) write(sending_.front());
}

void TextSession::send(std::string text) {
    if (fLost_) return;
    fSpoke_ = true;
    unread_ += text.size() + 1;
    if (fStranger_ && unread_ > kMostUnread) return lost();
    sending_.push_back(std::move(text));
    if (sending_.size() == 1 && fOpen_) write(sending_.front());
}

void TextSession::wrote(Error error) {
    if (error) return lost();
    unread_ -= sending_.front().size() + 1;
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

void TextSession::shut() {
    if (auto timer = patience_.lock()) timer->cancel();
}

void welcome(const std::shared_ptr<TextSession>& session, const std::weak_ptr<const TextService>& service,
             bool fFromHere) {
    Loop::get().post([=] {
        auto link = std::make_unique<SessionLink<TextSession>>(session);
        auto serve = service.lock();
        if (!serve) return;
        const auto open = [&](std::uint64_t end) {
            link->run([end](TextSession& s) { s.begin(end); });
            return std::move(link);
        };
        (*serve)(make<TextPeer>(open, fFromHere));
    });
}

}  // namespace runtime
