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

void Connection::received(std::string_view frame) {
    if (!isOpen()) return;
    heard_ = runtime::Clock::now();
    arrived_ = sent_;
    Ref<Connection> keep(this);
    const Ref<Message> message = messageOf(frame);
    if (!message) return end(world_.texts().text("boot.stop.garbled"));
    runtime::guarded("World", [&] { world_.received(*this, *message); });
}

// What was on its way may have got lost with the line. The rest he has read, unless his phone slept.
void Connection::closed() {
    constexpr double kOnTheWay = 500;
    if (!isOpen()) return;
    Ref<Connection> keep(this);
    const double since = runtime::Clock::now() - kOnTheWay;
    const auto late = std::ranges::find_if(news_, [since](const News& one) { return one.at > since; });
    arrived_ = std::max(arrived_, late == news_.end() ? sent_ : late->number - 1);
    line_ = {};
    world_.lost(*this);
}

// Who has asked hears of the loss, and asks again; news come once.
void Connection::send(const Message& message) { sendFrame(frameOf(message), !message.getSender()); }

void Connection::sendFrame(std::string_view frame, bool fNews) {
    if (!isOpen() && !person_) return;
    world_.store().whenKept([keep = Ref<Connection>(this), send = line_.send, frame = std::string(frame), fNews] {
        ++keep->sent_;
        if (fNews || !send) keep->remember(frame);
        if (send) send(frame);
    });
}

void Connection::remember(const std::string& news) {
    news_.push_back({news, sent_, program_, runtime::Clock::now()});
    newsBytes_ += news.size();
    for (; newsBytes_ > kMostMissed; news_.pop_front()) {
        forgotten_ = news_.front().number;
        newsBytes_ -= news_.front().frame.size();
    }
}

std::vector<Connection::News> Connection::news() const {
    std::vector<News> all(news_.begin(), news_.end());
    for (News& one : all) one.fRead = one.number <= arrived_ && !one.fUnseen;
    return all;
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
    const auto close = std::move(line_.close);
    world_.store().onUndo(close);  // it has ended, whatever fails
    closed();
    world_.store().whenKept(close);
}

}  // namespace localworld
