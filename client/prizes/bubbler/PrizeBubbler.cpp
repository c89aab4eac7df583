#include "client/prizes/bubbler/PrizeBubbler.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/prizes/PrizeMessageHandler.h"
#include "client/prizes/PrizeWheelError.h"
#include "client/prizes/bubbler/PrizeBubblerMessageHandler.h"
#include "client/prizes/bubbler/PrizesWon.h"
#include "client/protocol/ClientSocket.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia::bubbler {

using namespace runtime;

static constexpr int kTrayHeight = 45, kLeastAffordable = 4;
static constexpr Rect kArea{0, 0, PrizeDispenser::kFrameWidth, PrizeDispenser::kFrameHeight};
static constexpr char kNoTokens[] = "lowvesk", kFull[] = "invfull";

PrizeBubbler::PrizeBubbler() : userID_(Interface::getUserID()), available_(make<BubblerPrizes>()) {}
PrizeBubbler::~PrizeBubbler() = default;

void PrizeBubbler::attachMessageHandler(PrizeMessageHandler& handler) {
    handler_ = make<PrizeBubblerMessageHandler>(Ref<ClientSocket>(handler.getSocket()), this, userID_);
    handler.setNextMessageHandler(handler_.get());
}

bool PrizeBubbler::initialize(const Ref<Sprite>& parent) {
    parent_ = parent;
    buildUI();
    const auto follow = [this](const char* event, void (PrizeBubbler::*then)()) {
        parent_->listen(event, this, [this, then](Event& event) {
            if (parent_ && event.target() == parent_.get()) (this->*then)();
        });
    };
    follow("removedFromStage", &PrizeBubbler::onFrameGone);
    follow("addedToStage", &PrizeBubbler::onFrameBack);
    return true;
}

void PrizeBubbler::buildUI() {
    constexpr double kIntroStays = 4000;
    auto background = parent_->addChild(ArtLibrary::create("Bubbler_Background"));
    background->setTouchable(false);
    intro_ = make<BubblerMessage>(LS("prizewheel.bubbler.intro1"), LS("prizewheel.bubbler.intro2"), kIntroStays);
    showMessage(intro_);
    intro_->listen("removedFromStage", this, [this] {
        if (parent_ && parent_->stage() && veskLeft_ <= 0) showNoTokens();
    });
    tray_ = make<PrizesWon>(PrizeDispenser::kFrameWidth, kTrayHeight, handler_);
    tray_->setPosition(parent_->x(), parent_->y() + PrizeDispenser::kFrameHeight - kTrayHeight);
    coinsOnly_ = make<SpriteCheckbox>(LS("prizewheel.coin_only"), false, std::nullopt, Colors::Cream);
    coinsOnly_->setName("coinsOnly");
    coinsOnly_->setPosition(550 - coinsOnly_->width(), 12);
    coinsOnly_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
        // Coins need no room.
        if (auto* full = dynamic_cast<BubblerMessage*>(parent_->childByName(kFull))) full->close();
        beginAnew();
    });
    addControls();
}

// The tray lies just above the frame, below all dialogs.
void PrizeBubbler::addControls() {
    Container& module = *parent_->parent();
    tray_->removeFromParent();
    module.addChildAt(tray_, module.childIndex(parent_.get()) + 1);
    module.addChild(coinsOnly_);
}

void PrizeBubbler::destroy() {
    pauseBubbles();
    tray_->removeFromParent();
    coinsOnly_->removeFromParent();
    bubbles_.clear();
    const Ref<Sprite> frame = std::exchange(parent_, nullptr);
    frame->removeChildren();
    handler_ = nullptr;
}

// --- while it is away ---

void PrizeBubbler::setVisible(bool fVisible) {
    fShown_ = fVisible;
    tray_->setVisible(fVisible);
    coinsOnly_->setVisible(fVisible);
    fInventoryFull_ = false;
    disableBubbles();
    if (fVisible) {
        resumeBubbles();
    } else {
        pauseBubbles();
    }
}

void PrizeBubbler::onFrameGone() {
    pauseBubbles();
    coinsOnly_->removeFromParent();
}

void PrizeBubbler::onFrameBack() {
    for (const auto& child : parent_->children()) {
        if (auto* message = dynamic_cast<BubblerMessage*>(child.get())) message->close();
    }
    addControls();
    if (fShown_) resumeBubbles();
}

void PrizeBubbler::startBubbles() {
    // Nobody waits for the first ones to drift in.
    constexpr double kHeadStart = 8000;
    const bool fFirst = std::ranges::none_of(bubbles_, [](const auto& bubble) { return bubble->parent(); });
    Output::trace("START BUBBLES " + std::to_string(bubbles_.size()));
    for (const auto& bubble : bubbles_) {
        if (bubble->parent()) continue;
        addBubble(bubble);
        if (fFirst) bubble->advance(kHeadStart);
    }
}
void PrizeBubbler::pauseBubbles() {
    Output::trace("PAUSE BUBBLES");
    for (const auto& bubble : bubbles_) bubble->pauseMove();
}
void PrizeBubbler::resumeBubbles() {
    Output::trace("RESUME BUBBLES");
    for (const auto& bubble : bubbles_) bubble->resumeMove();
}

// --- words over the bubbles ---

void PrizeBubbler::showMessage(const Ref<BubblerMessage>& message) {
    parent_->addChild(message);
    message->center();
}

void PrizeBubbler::showNoTokens() {
    if (parent_->childByName(kNoTokens)) return;
    auto message = make<BubblerMessage>(LS("prizewheel.movesk1"), LS("prizewheel.movesk2"));
    message->setName(kNoTokens);
    showMessage(message);
}

// --- bubbles ---

void PrizeBubbler::setTappable(Bubble& bubble, bool fTappable) { bubble.setTouchable(fTappable); }

void PrizeBubbler::addBubble(const Ref<Bubble>& bubble) {
    parent_->addChild(bubble);
    bubble->startMove(kArea);
    const bool fAffordable = bubble->getVesk() <= veskLeft_;
    if (!fAffordable) bubble->disable();
    setTappable(*bubble, fAffordable);
}

void PrizeBubbler::removeBubble(const Ref<Bubble>& bubble) {
    const Ref<Bubble> kept = bubble;
    if (std::erase(bubbles_, kept)) kept->removeFromParent();
}

void PrizeBubbler::beginAnew() {
    pauseBubbles();
    while (!bubbles_.empty()) removeBubble(bubbles_.back());
    fShowUpsell_ = fInventoryFull_ = false;  // these are other prizes
    available_ = make<BubblerPrizes>();
    requestBubbles();
}

void PrizeBubbler::requestBubbles() {
    fRequested_ = true;
    handler_->requestBubbles(coinsOnly_->fChecked());
}

// Whether the choice runs thin.
bool PrizeBubbler::needsBubbles() const {
    if (veskLeft_ <= 0 || fRequested_) return false;
    const auto count = [this](auto&& fits) { return std::ranges::count_if(bubbles_, fits, &Bubble::getVesk); };
    return count([this](int price) { return price <= veskLeft_; }) < kLeastAffordable ||
           count([](int price) { return price == 1; }) == 0 ||
           (veskLeft_ >= 5 && count([](int price) { return price == 5; }) == 0) ||
           (veskLeft_ >= 10 && count([](int price) { return price != 1 && price != 5; }) == 0);
}

void PrizeBubbler::disableBubbles() {
    for (const auto& bubble : bubbles_) {
        const bool fAffordable = bubble->getVesk() <= veskLeft_;
        setTappable(*bubble, fAffordable);
        if (fAffordable) {
            bubble->enable();
        } else {
            bubble->disable();
        }
    }
    if (needsBubbles()) requestBubbles();
}

void PrizeBubbler::fill(const BubblePrizes& news) {
    available_->fill(news);
    for (const auto& bubble : bubbles_) available_->assignPrize(*bubble);
    for (const auto& prize : available_->getPrizes()) {
        if (prize->fAssigned) continue;
        bubbles_.push_back(make<Bubble>());
        bubbles_.back()->listen("click", this, &PrizeBubbler::onBubbleClick);
        available_->assignPrize(*bubbles_.back(), prize.get());
    }
    if (bubbles_.size() > available_->getPrizes().size()) {
        Output::error("Number of bubbles exceeds number of prizes");
        while (bubbles_.size() > available_->getPrizes().size()) removeBubble(bubbles_.back());
    }
    startBubbles();
    fRequested_ = false;
    if (intro_->parent()) parent_->addChild(intro_);
}

// --- tokens ---

void PrizeBubbler::setTokenCount(int tokens) {
    veskLeft_ = tokens;
    if (!fInventoryFull_) disableBubbles();
    if (tokens > 0) parent_->removeChild(parent_->childByName(kNoTokens));
}

void PrizeBubbler::onUpsellShown(DisplayObject&) {
    fShowUpsell_ = false;
    popped_ = 1;
}

// --- a tap ---

void PrizeBubbler::onBubbleClick(Event& event) {
    event.stopPropagation();
    const Ref<Bubble> bubble(dynamic_cast<Bubble*>(event.currentTarget()));
    if (fRequested_ || !bubble || !handler_->canSend()) return;
    lastPopped_ = bubble;
    std::erase(bubbles_, bubble);
    setTappable(*bubble, false);
    bubble->listen(Bubble::POPPED, this, &PrizeBubbler::onPopped);
    if (!bubble->isPrizeImagesLoaded()) {
        const auto ready = std::ranges::find_if(bubbles_, [&](const auto& other) {
            return other->getVesk() == bubble->getVesk() && other->isPrizeImagesLoaded();
        });
        if (ready != bubbles_.end()) bubble->swapPrizes(**ready);
    }
    (void)handler_->openPrizeBubble(bubble->getPosition(), bubble->getVesk(), bubble->getItems().at(0)->getID());
    ++unanswered_;
    bubble->pop(*tray_);
    veskLeft_ -= bubble->getVesk();
    for (const auto& other : bubbles_) setTappable(*other, false);
    if (++popped_ % kUpsellEvery == 1) fShowUpsell_ = true;
}

void PrizeBubbler::onPopped() {
    if (!parent_) return;
    dispatchEvent(Event(LEVELUP));
    if (fShowUpsell_) dispatchEvent(Event(UPSELL));
    if (veskLeft_ <= 0) showNoTokens();
    fInventoryFull_ ? takeBack() : disableBubbles();
}

void PrizeBubbler::takeBack() {
    for (const auto& item : lastPopped_->getItems()) tray_->removePrize(item);
}

void PrizeBubbler::opened(const BubbleOpened& news) {
    --unanswered_;
    if (news.fRefused) return invalidBubble(PrizeWheelError::fromValue(news.why));
    setTokenCount(news.tokens);
}

void PrizeBubbler::invalidBubble(const PrizeWheelError& error) {
    auto message = make<BubblerMessage>(error.title(), error.text());
    message->setName(kFull);
    showMessage(message);
    if (lastPopped_ && !lastPopped_->parent()) takeBack();  // the answer came late: it lies there already
    fInventoryFull_ = !(error == PrizeWheelError::kUnknown);
    if (!fInventoryFull_) return beginAnew();  // the server has forgotten these
    for (const auto& bubble : bubbles_) {
        bubble->disable();
        setTappable(*bubble, false);
    }
}

void PrizeBubbler::clearPrizes() { tray_->removeAllPrizes(); }

}  // namespace zantalia::bubbler
