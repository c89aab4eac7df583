#include "runtime/TextSocket.h"

#include "runtime/Clock.h"
#include "runtime/Links.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"

namespace runtime {

static std::unordered_map<std::uint64_t, LinkEnd*>& linkEnds() {
    static std::unordered_map<std::uint64_t, LinkEnd*> ends;
    return ends;
}

LinkEnd* LinkEnd::find(std::uint64_t number) {
    auto found = linkEnds().find(number);
    return found == linkEnds().end() ? nullptr : found->second;
}

std::uint64_t LinkEnd::renumber() {
    static std::uint64_t last = 0;
    forget();
    number_ = ++last;
    linkEnds()[number_] = this;
    return number_;
}

void LinkEnd::forget() {
    linkEnds().erase(number_);
    number_ = 0;
}

TextSocket::TextSocket() = default;

TextSocket::~TextSocket() { close(); }

void TextSocket::connect(const std::string& host, int port) {
    close();
    std::uint64_t end = renumber();
    if (textServiceHere(host, port)) {
        link_ = connectHere(host, port, end);
    } else if (Clock::isTestTime()) {
        Loop::get().post([end, host, port] {
            if (LinkEnd* e = find(end)) e->failed(false, "Nobody serves " + host + ":" + std::to_string(port));
        });
    } else {
        link_ = connectTcp(host, port, fSecure_, end);
    }
    if (timeout_ > 0) timeoutCall_ = Loop::get().callAt(Clock::now() + timeout_, {this, &TextSocket::timedOut});
}

void TextSocket::close() {
    forget();
    if (timeoutCall_) Loop::get().cancel(std::exchange(timeoutCall_, 0));
    link_ = nullptr;
    fOpen_ = false;
}

void TextSocket::send(std::string_view text) {
    if (fOpen_) link_->send(std::string(text.substr(0, text.find('\0'))));
}

void TextSocket::opened() {
    fOpen_ = true;
    dispatchEvent(Event("connect"));
}

// Only now is it clear that somebody is there: a hotel's network, and what stands before a server that begins anew,
// takes each connection and may lead it nowhere.
void TextSocket::received(std::string text) {
    if (timeoutCall_) Loop::get().cancel(std::exchange(timeoutCall_, 0));
    dispatchEvent(DataEvent(std::move(text)));
}

void TextSocket::closed() {
    close();
    dispatchEvent(Event("close"));
}

void TextSocket::failed(bool fSecurity, const std::string& text) {
    Ref<TextSocket> keep = this;
    bool fWasOpen = fOpen_;
    close();
    dispatchEvent(ErrorEvent(fSecurity ? "securityError" : "ioError", text, ErrorEvent::kConnection));
    if (fWasOpen && !fOpen_) dispatchEvent(Event("close"));
}

void TextSocket::timedOut() {
    timeoutCall_ = 0;
    if (fOpen_) return closed();
    failed(false, "No answer within " + std::to_string(int(timeout_ / 1000 + 0.5)) + " seconds");
}

}  // namespace runtime
