#include "client/ui/SocketMonitor.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "runtime/Clock.h"
#include "runtime/Meant.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

// The banner at the foot of the screen. Once it has come, it stays for a second at least.
class SpriteSocketActivity : public Sprite {
public:
    static constexpr int kHeight = 18;
    static constexpr double kAlpha = 0.8, kShortest = 1000;

    SpriteSocketActivity() : timerHide_(make<Timer>(kShortest, 1, Listener(this, &SpriteSocketActivity::hide))) {
        setMeant(*this, Meant::Far);
        setMouseEnabled(false);
        setMouseChildren(false);
        setAlpha(0);
        text_->setDefaultTextFormat(TextHelper::setFormat(11, Klocalefont::NORMAL, 0));
        text_->setAutoSize(TextField::AutoSize::Left);
        addChild(text_);
    }

    void show(const FString& text, double duration = 0) {
        if (!stage2d()) return;
        updateText(text);
        if (!parent()) timeShown_ = Clock::now();
        stage2d()->addChild(this);
        setPosition(0, stage2d()->height() - barHeight());
        timerHide_->reset();
        fade(kAlpha);
        if (duration > 0) hideIn(duration);
    }

    void hide() {
        if (!parent()) return;
        const double left = timeShown_ + kShortest - Clock::now();
        if (left > 0) return hideIn(left);
        fade(-kAlpha);
    }

private:
    void updateText(const FString& text) {
        text_->setText(text);
        const double wanted = text_->width() + 5;
        if (width_ >= wanted) return;
        width_ = wanted;
        graphics().clear();
        DrawUtils::fillRect(graphics(), 0, 0, wanted, barHeight(), Colors::White);
    }

    // Letters are larger on phones.
    double barHeight() const { return std::max<double>(kHeight, text_->height()); }

    void hideIn(double duration) {
        timerHide_->reset();
        timerHide_->setDelay(duration);
        timerHide_->start();
    }

    // In a quarter of a second.
    void fade(double change) {
        stepAlpha_ = change / (SpriteStage2d::frameRate() * 0.25);
        EnterFrameHelper::addListener({this, &SpriteSocketActivity::onFrame}, false);
    }

    void onFrame() {
        const double alpha = this->alpha() + stepAlpha_;
        setAlpha(std::clamp(alpha, 0.0, kAlpha));
        if (alpha > 0 && alpha < kAlpha) return;
        EnterFrameHelper::removeListener({this, &SpriteSocketActivity::onFrame}, false);
        if (alpha <= 0) removeFromParent();
    }

    Ref<LocaleTextField> text_ = make<LocaleTextField>();
    Ref<Timer> timerHide_;
    double timeShown_ = 0, stepAlpha_ = 0, width_ = 0;
};

// --- what is awaited ---

static bool isWatched(MsgTag tag) {
#define WATCHED(name) MsgTag::kTagMessage##name
    static const MsgTag kMsgTagMonitor[] = {
        WATCHED(MyDetails),
        WATCHED(CharacterDetail),
        WATCHED(Inventory),
        WATCHED(Furniture),
        WATCHED(ItemInfo),
        WATCHED(ItemVariations),
        WATCHED(Friends),
        WATCHED(CrewMembers),
        WATCHED(GetAlbum),
        WATCHED(SavePhotos),
        WATCHED(GetSystemInfo),
        WATCHED(GetShoppingCart),
        WATCHED(GetMarketItems),
        WATCHED(MarketplaceItemsForPlayer),
        WATCHED(Inbox),
        WATCHED(UserEventList),
        WATCHED(BuyItems),
        WATCHED(GetOutfits),
        WATCHED(GetCondos),
        WATCHED(GetCrews),
        WATCHED(GetStackables),
        WATCHED(GetHotPlayers),
        WATCHED(GetTopPlayers),
        WATCHED(GetCandidates),
        WATCHED(GetContests),
        WATCHED(GetCollection),
        WATCHED(GetUnlockedPlaces),
        WATCHED(GetTradeOffers),
        WATCHED(GetAuctions),
        WATCHED(QuestDetails),
        WATCHED(GetQuestTree),
        WATCHED(GetLocation),
        WATCHED(ChangeRoom),
    };
#undef WATCHED
    return std::find(std::begin(kMsgTagMonitor), std::end(kMsgTagMonitor), tag) != std::end(kMsgTagMonitor);
}

static MsgTag replyTo(MsgTag request) {
    if (request == MsgTag::kTagMessageGetLocation) return MsgTag::kTagMessageGetLocationReply;
    if (request == MsgTag::kTagMessageChangeRoom) return MsgTag::kTagMessageTownStatus;
    return request;
}

SocketMonitor& SocketMonitor::instance() {
    static const Ref<SocketMonitor>& monitor = *new Ref<SocketMonitor>(make<SocketMonitor>());
    return *monitor;
}

SocketMonitor::SocketMonitor() : spriteActivity_(make<SpriteSocketActivity>()) {
    ClientSocket::addLostListener({this, &SocketMonitor::onLost});
}
SocketMonitor::~SocketMonitor() = default;

SocketMonitor::Queue* SocketMonitor::queueFor(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) return &queueInfoMessageResponse_;
    return type == ClientSocket::kTypeTown ? &queueTownMessageResponse_ : nullptr;
}

// A socket learns its kind only when it connects.
void SocketMonitor::startMonitor(ClientSocket& socket) { setListening(socket, true); }

void SocketMonitor::stopMonitor(ClientSocket& socket) {
    Queue* queue = queueFor(socket.getType());
    if (!queue) return;
    setListening(socket, false);
    queue->clear();
    hideWhenAnswered();
}

void SocketMonitor::setListening(ClientSocket& socket, bool fOn) {
    const std::pair<EventType, Listener> listeners[] = {
        {SocketEvent::CONNECTING, {this, &SocketMonitor::onConnecting}},
        {"connect", {this, &SocketMonitor::onConnect}},
        {SocketEvent::SEND, {this, &SocketMonitor::onSend}},
        {SocketEvent::RECEIVE, {this, &SocketMonitor::onReceive}}};
    for (const auto& [type, listener] : listeners) {
        fOn ? socket.addEventListener(type, listener) : socket.removeEventListener(type, listener);
    }
}

void SocketMonitor::onConnecting(Event& event) {
    if (!queueFor(event.targetAs<ClientSocket>()->getType())) return;
    spriteActivity_->show(LS("shell.connection.connecting", event.targetAs<ClientSocket>()->getHost()));
}

void SocketMonitor::onConnect(Event& event) {
    auto socket = event.targetAs<ClientSocket>();
    Queue* queue = queueFor(socket->getType());
    if (!queue) return;
    queue->clear();
    spriteActivity_->show(LS("shell.connection.connected", socket->getHost()), 1000);
}

void SocketMonitor::onSend(SocketEvent& event) {
    const MsgTag tag = event.msg()->getTag();
    auto socket = event.targetAs<ClientSocket>();
    Queue* queue = queueFor(socket->getType());
    if (!queue || !isWatched(tag)) return;
    queue->push_back({replyTo(tag), event.msg()->getHeader().getSender(), !fNobodyWaits, Clock::now()});
    if (!fNobodyWaits) spriteActivity_->show(LS("shell.connection.reading", socket->getHost()), 5000);
}

// Answers come in order: what was asked before has none.
void SocketMonitor::onReceive(SocketEvent& event) {
    Queue* queue = queueFor(event.targetAs<ClientSocket>()->getType());
    if (!queue) return;
    const auto answered = std::ranges::find_if(*queue, [&event](const MessageResponse& one) {
        return one.msgtag == event.msg()->getTag() && one.sender == event.msg()->getHeader().getSender();
    });
    if (answered == queue->end()) return;
    const double now = Clock::now();
    if (!answered->fAwaited) freeUntil_ = std::max(freeUntil_, now + 2 * (now - answered->sent));
    queue->erase(queue->begin(), answered + 1);
    hideWhenAnswered();
}

bool SocketMonitor::isBusy() const {
    constexpr double kMoment = 2000;
    const double now = Clock::now();
    return now < freeUntil_ ||
           std::ranges::any_of(
               queueInfoMessageResponse_,
               [now](const MessageResponse& one) {
                   const double since = now - one.sent;
                   return since > kMoment && since < WaitBox::kPatience;
               });
}

// What was asked on it will not be answered any more.
void SocketMonitor::onLost(const std::string& type) {
    if (Queue* queue = queueFor(type)) queue->clear();
    freeUntil_ = 0;
    hideWhenAnswered();
}

void SocketMonitor::hideWhenAnswered() {
    const auto isAwaited = [](const Queue& queue) { return std::ranges::any_of(queue, &MessageResponse::fAwaited); };
    if (!isAwaited(queueInfoMessageResponse_) && !isAwaited(queueTownMessageResponse_)) spriteActivity_->hide();
}

}  // namespace zantalia
