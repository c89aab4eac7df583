#include "localworld/Connection.h"

#include <algorithm>
#include <utility>

#include "client/protocol/MyByteArray.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"

namespace localworld {

namespace {

constexpr std::string_view kStart = "<m>", kEnd = "</m>";
constexpr std::size_t kLongestFrame = 4 << 20;  // pictures travel too
constexpr int kMostParts = 5000;                // each of which may want an answer
constexpr std::size_t kMostMissed = 256 << 10;

}  // namespace

std::string frameOf(const Message& message) {
    zantalia::MyByteArray bytes;
    if (!message.writeMessage(bytes)) throw std::runtime_error("A message can't be written: " + message.toString());
    return std::string(kStart) + runtime::base64Encode(bytes.bytes()) + std::string(kEnd);
}

Ref<Message> messageOf(std::string_view frame) {
    if (frame.size() > kLongestFrame || !frame.starts_with(kStart) || !frame.ends_with(kEnd)) return nullptr;
    frame = frame.substr(kStart.size(), frame.size() - kStart.size() - kEnd.size());
    const auto bytes = runtime::base64Decode(frame);
    if (!bytes) return nullptr;
    try {
        zantalia::MyByteArray buffer(*bytes);
        auto message = runtime::make<Message>(MessageBody::makeForReading(bytes->size()));
        const bool fGood = message->readMessage(buffer) && message->getTag().getValue() > 0;
        return fGood && message->getNumberChildren() <= kMostParts ? message : nullptr;
    } catch (const std::exception&) {
        return nullptr;
    }
}

bool isForHimAlone(int user, const std::string& frame) {
    const Ref<Message> message = messageOf(frame);
    const bool fWhispers = message && message->getTag() == MsgTag::kTagMessageWhisperChat;
    return fWhispers ? readRecord<zantalia::AboutUser>(*message).userid != user
                     : message && message->getTag() == MsgTag::kTagMessageToast;
}

void Connection::received(std::string_view frame) {
    if (!isOpen()) return;
    heard_ = runtime::Clock::now();
    Ref<Connection> keep(this);
    const Ref<Message> message = messageOf(frame);
    if (!message) return end(world_.texts().text("boot.stop.garbled"));
    runtime::guarded("World", [&] { world_.received(*this, *message); });
}

void Connection::closed() {
    constexpr double kOnTheWay = 500;
    if (!isOpen()) return;
    Ref<Connection> keep(this);
    missLately(kOnTheWay);
    line_ = {};
    world_.lost(*this);
}

// Who has asked hears of the loss, and asks again; news come once.
void Connection::send(const Message& message) { sendFrame(frameOf(message), !message.getSender()); }

void Connection::remember(const std::string& news) {
    const double now = runtime::Clock::now();
    lately_.emplace_back(now, news);
    latelyBytes_ += news.size();
    const auto fTooMany = [&] { return latelyBytes_ - lately_.front().second.size() > kMostMissed; };
    while (lately_.front().first < now - kUnread || fTooMany()) {
        latelyBytes_ -= lately_.front().second.size();
        lately_.pop_front();
    }
}

void Connection::missLately(double milliseconds, bool fAllForHim) {
    const double since = std::max(heard_, runtime::Clock::now() - milliseconds);
    latelyBytes_ = 0;
    for (auto& [at, frame] : std::exchange(lately_, {})) {
        const bool fForHim = fAllForHim && at >= heard_ && isForHimAlone(person_->id(), frame);
        if (at >= since || fForHim) miss(std::move(frame));
    }
}

void Connection::sendFrame(std::string_view frame, bool fNews) {
    if (isOpen()) {
        world_.store().whenKept([keep = Ref<Connection>(this), send = line_.send, frame = std::string(frame), fNews] {
            if (fNews) keep->remember(frame);
            send(frame);
        });
    } else if (person_) {
        world_.store().whenKept([keep = Ref<Connection>(this), frame = std::string(frame)] { keep->miss(frame); });
    }
}

// Whoever would have to hear more than that at once had better begin anew.
void Connection::miss(std::string frame) {
    const bool fHolds = missedBytes_ <= kMostMissed;
    missedBytes_ += frame.size();
    if (missedBytes_ <= kMostMissed) {
        missed_.push_back(std::move(frame));
    } else if (fHolds) {
        const auto go = [keep = Ref<Connection>(this)] { keep->world_.gone(*keep); };
        runtime::Loop::get().callAt(runtime::Clock::now(), {&world_, go});
    }
}

Ref<Message> Connection::reply(const Message& asked) const {
    return Message::makeMessage(asked.getTag(), asked.getSender());
}

void Connection::end(const std::string& reason) {
    Ref<Connection> keep(this);
    if (!reason.empty()) {
        send(*messageWith(MsgTag::kTagMessageError, TextNews{reason}));
        world_.gone(*this);
    }
    if (!isOpen()) return;
    lately_.clear();  // that arrives before the end
    const auto close = std::move(line_.close);
    world_.store().onUndo(close);  // it has ended, whatever fails
    closed();
    world_.store().whenKept(close);
}

}  // namespace localworld
