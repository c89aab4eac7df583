#include "client/quests/QuestHintDisplay.h"

#include <algorithm>

#include "client/boot/Plat.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/ValueTween.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/menus/ShellToolTips.h"
#include "client/quests/HintTween.h"
#include "client/quests/QuestCache.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"
#include "client/shell/ShellPlayers.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject3D.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPopIn = 500, kTipDelay = 100, kDoubleClick = 300, kTipStays = 7000, kAtRest = 200;

QuestHintDisplay::QuestHintDisplay(Container& parent) : parent_(parent), pointer_(make<NpcQuestHint>()) {
    for (const char* type : {QuestHint::HINT_REGISTERED, QuestHint::HINT_UNREGISTERED, QuestHint::HINT_UPDATE}) {
        QuestHint::getInstance().listen(type, this, &QuestHintDisplay::refresh);
    }
}

QuestHintDisplay::~QuestHintDisplay() { pointer_->removeFromParent(); }

Quest* QuestHintDisplay::activeQuest() const {
    const Ref<Player> me = ShellPlayers::getMe();
    return me ? QuestCache::getInstance(me->userID_)->getActiveQuest() : nullptr;
}

// --- what it is told ---

bool QuestHintDisplay::mustWaitForRewarder(const Quest& quest) const {
    return quest.isCompleteExceptReward() && !QuestHint::enabledForReward() &&
           !ShellPlayers::isPlayerInRoom(quest.getRewarder());
}

bool QuestHintDisplay::show(std::string text) {
    if (text == "hide") {
        fHidden_ = true;
        hide();
        return false;
    }
    if (text == "unhide") {
        fHidden_ = false;
        text = hint_;
    }
    std::erase_if(text, [](char c) { return HelperString::isWhitespaceChar(c); });
    const Ref<Quest> quest(activeQuest());
    if (quest && mustWaitForRewarder(*quest)) text.clear();
    const bool fChanged = text != hint_;
    hint_ = text;
    if (fHidden_) return false;
    if (!quest) {  // the text waits for it
        Output::debug("no active quest");
        hide();
        return false;
    }
    if (fChanged && (state_ & kLowBits) == kStateDisabledUntilChange) state_ &= ~kLowBits;
    const NpcQuestHint::Function onIcon(this, [this] {
        if (tween_ && tween_->isActive()) tween_->createTrail();
        place();
    });
    if (!hint_.empty() && pointer_->update(*quest, onIcon)) return true;
    const bool fTold = firstTip_ && firstTip_->stage();
    if (!place()) return false;
    showFirstTip(*quest);
    if (fTold && !firstTip_->stage()) fTellAgain_ = true;
    if (fTellAgain_) tellAtRest();
    return true;
}

// A quest that has just begun explains itself once.
void QuestHintDisplay::showFirstTip(Quest& quest) {
    if (shownQuest_ == &quest) return;
    shownQuest_ = &quest;
    if (!fAutoTip_ || quest.getNumLegs() == 0 || quest.getCurrentLeg() != quest.getLeg(0)) return;
    if (!tween_ || !tween_->isActive()) return showToolTip(true);
    tween_->listen("complete", this, [this] { showToolTip(true); });
}

// The room scrolls, and the pointer with it, or it still flies there: its tip comes where both end.
void QuestHintDisplay::tellAtRest() {
    if (restTimer_) restTimer_->cancel();
    restTimer_ = Delayer::call(kAtRest, {this, [this] {
                                             if (tween_ && tween_->isActive()) return tellAtRest();
                                             fTellAgain_ = false;
                                             showToolTip(true);
                                         }});
}

void QuestHintDisplay::hide() {
    if (!pointer_->parent()) return;
    pointer_->removeFromParent();
    pointer_->setPosition(-100, -100);
    if (tween_) std::exchange(tween_, nullptr)->stop();
}

void QuestHintDisplay::update() {
    if (!hint_.empty()) show(hint_);
}

void QuestHintDisplay::setState(int state) {
    state_ = state;
    if (isEnabled()) {
        update();
    } else {
        hide();
    }
}

// Whatever happened, one look a frame is enough.
void QuestHintDisplay::refresh() {
    if (pointer_->stage()) lastOnStage_ = SpriteStage2d::mapCoordToGlobal(pointer_.get(), {});
    if (std::exchange(fRefreshing_, true)) return;
    Delayer::nextFrame({this, [this] {
                            fRefreshing_ = false;
                            update();
                        }});
}

// --- finding its place ---

bool QuestHintDisplay::place() {
    if (hint_.empty()) {
        hide();
        return true;
    }
    if (!pointer_->isLoaded() || !isEnabled()) return false;
    if (hint_ == "NULL") {
        pointer_->addQuestionMark();
    } else {
        pointer_->removeQuestionMark();
    }
    const std::string text = hint_;
    for (const std::string& part : HelperString::split(text, '@')) {
        if (showHint(part)) return true;
    }
    if (placeAtPlaceOf(text)) return true;
    Output::info("!! hint not found " + text);
    hide();
    return false;
}

// Who or what is meant is elsewhere: point at the way there.
bool QuestHintDisplay::placeAtPlaceOf(const std::string& text) {
    const std::vector<std::string> arguments = QuestHint::getArgs(text);
    int place = 0;
    if (arguments.size() >= 2 && QuestHint::isMatch(QuestHint::kHintItem, text)) {
        place = Parsing::leadingInteger(arguments[1]);
    } else if (!arguments.empty() && text.starts_with(QuestHint::kHintNPC)) {
        const auto location = QuestHint::getNpcLocation(Parsing::leadingInteger(arguments[0]));
        if (location) place = Parsing::leadingInteger(*location);
        if (location && place == 0) place = Places::getPlaceID(*location);
    }
    return place != 0 && showHint("place(" + std::to_string(place) + ")");
}

// Things in a room are smaller the farther away they stand. What points at them is not.
static double scaleOn(const DisplayObject* thing) {
    double scale = 1;
    for (; thing; thing = thing->parent()) {
        scale *= thing->scaleX();
        if (dynamic_cast<const RoomObject3D*>(thing)) return scale > 0 ? 1 / scale : 1;
    }
    return 1;
}

bool QuestHintDisplay::showHint(const std::string& text) {
    Container* parentBefore = pointer_->parent();
    const Point before = pointer_->position();
    follow(nullptr);
    parent_.addChild(pointer_);
    if (tween_) tween_->removeTrail();
    pointer_->setScale(1);
    const Ref<EventDispatcher> target = QuestHint::placeHint(pointer_, text);
    if (!target) {
        if (parentBefore) parentBefore->addChild(pointer_);
        pointer_->setPosition(before.x, before.y);
        if (!parentBefore) pointer_->removeFromParent();
        return false;
    }
    auto object = dynamic_cast<DisplayObject*>(target.get());
    if (object && stage2d()->contains(object) && !stage2d()->contains(pointer_->parent())) {
        SpriteHelper::moveToContainer(pointer_.get(), stage2d());
    }
    pointer_->setScale(scaleOn(pointer_->parent()));
    pointer_->setAlpha(1);
    pointer_->setVisible(true);
    follow(target);
    const Point now = pointer_->position();
    if (!parentBefore || pointer_->parent() != parentBefore || now.x != before.x || now.y != before.y) {
        moveFrom(parentBefore, before, parentBefore != nullptr);
    }
    return true;
}

// The pointer is where it belongs already; its way there is shown.
void QuestHintDisplay::moveFrom(Container* parentBefore, Point before, bool fHadParent) {
    Container* parent = pointer_->parent();
    const Point end = pointer_->position();
    enableToolTip(true);
    if (!fHadParent) {
        lastOnStage_ = SpriteStage2d::mapCoordToGlobal(parent, end);
        return popIn();
    }
    const Point start = parentBefore->stage() ? SpriteStage2d::mapCoordToGlobal(parentBefore, before) : lastOnStage_;
    lastOnStage_ = SpriteStage2d::mapCoordToGlobal(parent, end);
    const Point from = SpriteStage2d::mapCoordToLocal(parent, start);
    pointer_->setPosition(from.x, from.y);
    if (tween_ && tween_->isActive()) {
        tween_->setEnd(end, parent);
    } else {
        tween_ = make<HintTween>(pointer_, end, parent);
    }
}

// It grows to the size that it needs where it is by then.
void QuestHintDisplay::popIn() {
    const ValueTween::Function grow(
        this, [this](double part) { pointer_->setScale(part * scaleOn(pointer_->parent())); });
    grow(0);
    make<ValueTween>(grow, grow, 0, 1, kPopIn)->setEasing(Easing::out(Easing::backIn));
}

void QuestHintDisplay::follow(const Ref<EventDispatcher>& target) {
    const Listener listener(this, &QuestHintDisplay::refresh);
    if (target_) target_->removeEventListener(QuestHint::UPDATE_HINT, listener);
    target_ = Weak<EventDispatcher>(target);
    if (target) target->addEventListener(QuestHint::UPDATE_HINT, listener);
}

// --- what it says when one points at it ---

// A click means what lies below, so it takes no part in that: it watches the mouse. A finger rests on nothing.
void QuestHintDisplay::enableToolTip(bool fOn) {
    const Listener move(this, &QuestHintDisplay::onMouseMove), click(this, &QuestHintDisplay::onClick);
    if (watched_) {
        watched_->removeEventListener("mouseMove", move);
        watched_->removeEventListener("click", click, true);
    }
    watched_ = nullptr;
    if (!fOn || Plat::current().fSupportsTouchInput()) return;
    watched_ = Weak<DisplayObject>(stage2d());
    watched_->addEventListener("mouseMove", move);
    watched_->addEventListener("click", click, true);
}

// Below a window, the pointer's words would point at nothing.
bool QuestHintDisplay::isCovered() const {
    pointer_->setTouchable(true);
    const bool fReached = stageGlobal()->isReached(*pointer_);
    pointer_->setTouchable(false);
    return !fReached;
}

bool QuestHintDisplay::isPointedAt() const {
    return pointer_->stage() && pointer_->hitTestPoint(stageGlobal()->pointer());
}

void QuestHintDisplay::onMouseMove() {
    if (std::exchange(fPointedAt_, isPointedAt()) == fPointedAt_) return;
    if (!fPointedAt_) return ShellToolTips::hideTip();
    Delayer::call(kTipDelay, {this, [this] { showToolTip(); }});
}

void QuestHintDisplay::onClick() {
    if (!isPointedAt()) return;
    const double before = std::exchange(lastClick_, Clock::now());
    if (Clock::now() - before <= kDoubleClick) SystemLink::navigateTo("profile/challenge");
}

void QuestHintDisplay::showToolTip(bool fFollowMe) {
    constexpr double kBeside = 20, kNearTop = 50, kNearRight = 200;
    const Quest* quest = activeQuest();
    const QuestLeg* leg = quest ? quest->getCurrentLeg() : nullptr;
    if (!leg || !pointer_->stage() || (!fFollowMe && !isPointedAt())) return;
    if (isCovered()) {
        fTellAgain_ = fTellAgain_ || fFollowMe;
        return;
    }
    const std::string title = quest->getTitle();
    const FString text =
        leg->isReward() ? LS("shell.quest.reward", title, quest->getRewarderName())
        : fFollowMe     ? LS("shell.quest.followme", leg->getDescription())
                        : LS("shell.quest.progress", title, leg->getDescription());
    const double right = SpriteStage2d::window().right() - kNearRight;
    Point at = SpriteStage2d::mapCoordToGlobal(pointer_.get(), {0, -kBeside});
    ToolTip::Align align = at.x > right ? ToolTip::kAlignBotRight : ToolTip::kAlignBotLeft;
    if (at.y < kNearTop) {
        const Ref<Place> place = Places::currentPlace();
        const Point below = SpriteStage2d::mapCoordToGlobal(pointer_.get(), {0, kBeside});
        if (place && place->isGameWrapper()) {
            at = {at.x + 30, 0};
            align = ToolTip::kAlignRight;
        } else {
            align = at.x > right ? ToolTip::kAlignTopRight : ToolTip::kAlignTopLeft;
            at = below;
        }
    }
    Ref<ToolTip> tip = ShellToolTips::showTipHtml(pointer_.get(), text, align, at);
    if (!tip) return;
    tip->keepSide();  // at what it speaks of
    WorldChatBubble::fadeNear(tip->bounds(stage2d()));
    tip->setMouseEnabled(fFollowMe);
    const Listener close(tip.get(), &ToolTip::hide);
    tip->removeEventListener("click", close);
    if (!fFollowMe) return;
    tip->addEventListener("click", close);
    tip->leaveWithNextPress();  // which may open something below it
    if (tipTimer_) tipTimer_->cancel();
    tipTimer_ = Delayer::call(kTipStays, {tip.get(), &ToolTip::hide});
    firstTip_ = Weak<ToolTip>(tip);
}

}  // namespace zantalia
