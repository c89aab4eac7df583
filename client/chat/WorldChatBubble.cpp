/*
 * Keeps a chat bubble at each speaker's head and arranges the bubbles of a room so that they can
 * be read. show() fills the bubble, putInto() hangs it in a container and updatePosition() finds
 * its place; placeChatBubble() then goes from near to far and lets bubbles rise on longer tails.
 * While a soft keyboard is open, standBelowOthers() stacks them downwards instead. These passes
 * walk one static list, which a bubble joins when constructed and leaves in destroy(). They use
 * person_ unchecked, so destroy() must run before the speaker goes.
 */
#include "client/chat/WorldChatBubble.h"

#include <algorithm>
#include <cmath>

#include "client/chat/DialogGroupInvite.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/quests/NpcProperties.h"
#include "client/shell/Shell.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kHighest = 45;  // below the top bar
static constexpr double kBesideEdge = 4;
static constexpr double kMaxTailOffset = 20;
static constexpr double kLastOfAll = 1000;  // below all others

static std::vector<WorldChatBubble*>& roomBubbles() {
    static std::vector<WorldChatBubble*> bubbles;
    return bubbles;
}
// Held weakly, so a button may go without being taken off this list; users must test each entry.
static std::vector<Weak<const DisplayObject>>& keptFree() {
    static std::vector<Weak<const DisplayObject>> buttons;
    return buttons;
}
static Weak<const DisplayObject>& columnAtLeft() {
    static Weak<const DisplayObject> column;
    return column;
}
// enableChatBubbles() with one argument sets fMayOverlap to true, and bubbles then stop rising for
// each other.
static bool fBubblesEnabled = true, fMayOverlap = false;
static ChatSpeaker* lastChatted = nullptr;

WorldChatBubble::WorldChatBubble(ChatSpeaker& person)
    : person_(&person),
      chatBubble_(make<ChatBubble>(person.getUserID(), &Kbubbletail::Bottom, kMinTail, 0, 108, 72)),
      scale_{ChatBubble::readableScale(), ChatBubble::readableScale()} {
    chatBubble_->setScale(ChatBubble::readableScale());
    roomBubbles().push_back(this);
    // What waited behind other words comes in a size of its own.
    chatBubble_->listen(ChatBubble::DRAW_BUBBLE, this, [this] {
        const double height = chatBubble_->getBubbleHeight();
        // The bubble is placed by its upper edge, so a new height moves it: growing from 40 to 64
        // at scale 1 must lift it by 24 to keep the tail at the head.
        if (std::exchange(height_, height) != height) updatePosition();
    });
    if (!stageGlobal()) return;
    stageGlobal()->listen("softKeyboardActivate", this, &WorldChatBubble::standBelowOthers);
    stageGlobal()->listen("softKeyboardDeactivate", this, [this] {
        // With the keyboard gone below_ no longer counts, so the bubble returns to the head first
        // and then all make way for each other again.
        if (updatePosition()) placeChatBubble(nullptr);
    });
}

WorldChatBubble::~WorldChatBubble() { destroy(); }

void WorldChatBubble::destroy() {
    // Leaves the list before person_ is cleared, so that no pass over the list meets a null
    // person. A second call, as from the destructor, stops at the next line.
    std::erase(roomBubbles(), this);
    if (!person_) return;
    // An open question is handed on, not lost with the bubble.
    askFromElsewhere();
    if (lastChatted == person_) lastChatted = nullptr;
    person_ = nullptr;
    chatBubble_->removeEventListener(ChatBubble::HIDE_BUBBLE, {this, &WorldChatBubble::onHide});
    chatBubble_->removeFromParent();
}

void WorldChatBubble::leaveWhispers() {
    // Taken before the whispers are closed, so that the unread text can still be passed on.
    const std::string unread = chatBubble_->unreadWhispers();
    chatBubble_->closeWhispers();
    readElsewhere(unread);
}

void WorldChatBubble::hasAnswered(int userid, bool fInWindow) {
    for (WorldChatBubble* one : roomBubbles()) {
        if (one->person_->getUserID() == userid) one->chatBubble_->closeRead(fInWindow);
    }
}

void WorldChatBubble::readElsewhere(const std::string& whispers) const {
    Shell* shell = ShellSingleton::shell();
    if (shell && person_ && person_->isReal() && !whispers.empty()) {
        shell->getUI().whisperFromElsewhere(person_->getUserID(), whispers);
    }
}

// --- words ---

bool WorldChatBubble::show(const std::string& text, int chatType, Container* parent, const std::string& format) {
    if (!person_) return false;
    const bool fWhisper = chatType == ChatBubble::kChatTypeWhisper;
    // His figure is still on its way, or his question stands there, which comes first.
    if (!person_->canShowChat() || (fWhisper && chatBubble_->asks())) {
        // A whisper that cannot be shown here goes to the friends bar; other words are dropped.
        // The false returned here is the same as for a bubble that was already showing.
        if (fWhisper) readElsewhere(text);
        return false;
    }
    if (!parent) parent = dynamic_cast<Container*>(&person_->display());
    std::string look = format;
    // A format given by the caller wins over the speaker's own, which applies to normal chat
    // alone.
    if (chatType == ChatBubble::kChatTypeNormal && look.empty()) {
        if (const auto own = NpcProperties::getChatFormat(person_->getUserID())) look = own->write();
    }
    const bool fWasHidden = isHidden();
    if (fWasHidden) {
        // Set only for a bubble that was hidden, because keepOnScreen() adjusts the tail of a
        // showing one and remembers that in shift_. An offset of 50 asks for -25 and is held at
        // -20.
        chatBubble_->setTailOffset(std::clamp(std::trunc(tailOffset()), -kMaxTailOffset, kMaxTailOffset));
        shift_ = 0;
        chatBubble_->setTailHeight(kMinTail);
        // Sorts new words under all that are there when standBelowOthers() next runs; that
        // replaces it with the real distance.
        below_ = kLastOfAll;
    }
    chatBubble_->show(fWhisper ? person_->getName() + ":\n" + text : text, !person_->isReal(), chatType, look);
    if (!fBubblesEnabled || !parent) {
        // The words are stored in the bubble even so; it just hangs nowhere.
        chatBubble_->removeFromParent();
    } else if (putInto(parent) && chatBubbleType_ < KchatbubbleAbsolute) {
        // Bubbles at a fixed point skip this: they neither make way nor count as the last who
        // chatted.
        placeChatBubble(this);
        // Removed first, so that repeated words leave one listener and not several.
        chatBubble_->removeEventListener(ChatBubble::HIDE_BUBBLE, {this, &WorldChatBubble::onHide});
        chatBubble_->listen(ChatBubble::HIDE_BUBBLE, this, &WorldChatBubble::onHide);
    }
    if (fWhisper) LastTap::opened(*chatBubble_);
    return fWasHidden;
}

void WorldChatBubble::onHide() {
    chatBubble_->removeEventListener(ChatBubble::HIDE_BUBBLE, {this, &WorldChatBubble::onHide});
    // Room has become free, so the others may sink back to shorter tails.
    placeChatBubble(nullptr);
}

void WorldChatBubble::showGroupInvite(const Ref<GroupInvite>& invite, Container* parent, const Answer& answer) {
    if (!person_) return;
    invite_ = make<DialogGroupInvite>(answer);
    // Filled before it is hung up, since its place depends on its size. If there is no parent or
    // the person is invisible, invite_ still holds the question for askFromElsewhere().
    invite_->show(invite, *chatBubble_);
    if (!parent) parent = dynamic_cast<Container*>(&person_->display());
    if (!parent || !person_->display().visible()) return;
    if (putInto(parent) && chatBubbleType_ < KchatbubbleAbsolute) placeChatBubble(this);
    LastTap::opened(*chatBubble_);
}

void WorldChatBubble::askFromElsewhere() {
    const Ref<GroupInvite> open = invite_ ? invite_->takeBack() : nullptr;
    if (open) DialogGroupInvite::askFromElsewhere(open);
}

bool WorldChatBubble::putInto(Container* parent) {
    // Must come before updatePosition(), which refuses a bubble without a parent. If no place is
    // found, this is undone.
    parent->addChild(chatBubble_);
    if (updatePosition()) return true;
    chatBubble_->removeFromParent();
    return false;
}

// --- at the head ---

bool WorldChatBubble::isShowing() const {
    return person_ && fBubblesEnabled && chatBubble_->parent() && chatBubble_->visible();
}

std::optional<Rect> WorldChatBubble::headBounds() const {
    std::optional<Rect> head = person_->getHeadBounds(&person_->display());
    if (!head && person_->isHeadInCostume()) head = Rect{-1, -10, 2, 10};
    return head && head->width > 0 ? head : std::nullopt;
}

bool WorldChatBubble::updatePosition() {
    if (!isShowing()) return false;
    if (chatBubbleType_ == KchatbubbleEither) {
        // Somebody left of the middle gets a tail on the left side, which puts the bubble to his
        // right, and the other way round.
        chatBubble_->setKbubbletail(person_->getStagePosition().x < 0 ? Kbubbletail::Left : Kbubbletail::Right);
    }
    std::optional<Rect> head = headBounds();
    if (!head) return false;
    // Comes after the head test, so even a fixed bubble needs a head to be placed.
    if (chatBubbleType_ >= KchatbubbleAbsolute) {
        moveToFixedPoint();
        return true;
    }
    // With a head 20 wide, a bubble of 108 and a tail of 12 at scale 1, x is 10 + 12 = 22 on the
    // right, -10 - 108 - 12 = -130 on the left and -54 above. The sides aim three quarters down
    // the head.
    const double width = chatBubble_->getBubbleWidth() * scale_.x, tail = chatBubble_->getTailHeight() * scale_.x;
    const double beside = head->y + head->height * 3 / 4;
    const Kbubbletail& side = chatBubble_->getKbubbletail();
    if (side == Kbubbletail::Left) {
        chatBubbleLocation_ = {head->width / 2 + tail, beside};
    } else if (side == Kbubbletail::Right) {
        chatBubbleLocation_ = {-head->width / 2 - width - tail, beside};
    } else {
        chatBubbleLocation_ = {-width / 2, head->y};
    }
    // Stored free of the person's scale, so that update() can follow him as he grows or shrinks
    // without measuring the head again: -60 at scale 0.5 is kept as -120 and gives -72 at 0.6.
    chatBubbleLocation_.y /= person_->getPersonScale();
    update();
    return true;
}

void WorldChatBubble::update() {
    if (!isShowing()) return;
    if (chatBubbleType_ >= KchatbubbleAbsolute) return moveToFixedPoint();
    const Kbubbletail& side = chatBubble_->getKbubbletail();
    const bool fBeside = side == Kbubbletail::Left || side == Kbubbletail::Right;
    const double height = chatBubble_->getBubbleHeight() * scale_.y, tail = chatBubble_->getTailHeight() * scale_.y;
    // Above, the tip of the tail meets the head, so 40 of body and 12 of tail rise by 52; beside,
    // the body is centred on the point and rises by 20.
    const double up = fBeside ? height / 2 : height + tail;
    moveTo({chatBubbleLocation_.x, chatBubbleLocation_.y * person_->getPersonScale() - up});
}

void WorldChatBubble::moveTo(Point inPerson) {
    Container* parent = chatBubble_->parent();
    Point at = inPerson;
    // In a container of the room the point goes through global space; the offset is added
    // afterwards and so counts in the parent's units.
    if (parent != &person_->display()) at = parent->globalToLocal(person_->display().localToGlobal(inPerson));
    chatBubble_->setPosition(at.x + chatBubbleOffset_.x, at.y + chatBubbleOffset_.y);
    if (chatBubble_->getKbubbletail() == Kbubbletail::Bottom) keepOnScreen();
}

// Whoever stands at the edge can be read, too: the bubble moves in, its tail still points at him.
void WorldChatBubble::keepOnScreen() {
    // Read after moveTo() has set the plain position, so each call corrects from there and shifts
    // do not add up.
    const Matrix matrix = chatBubble_->matrixTo(stage2d());
    // The drawn body is centred in the nominal width: 60 within 108 runs from 24 to 84.
    const double half = chatBubble_->getActualBubbleWidth() / 2, middle = chatBubble_->getBubbleWidth() / 2;
    const double left = (matrix * Point{middle - half, 0}).x, right = (matrix * Point{middle + half, 0}).x;
    // Who writes on a soft keyboard sees the lower half of the room, and still reads what the others say.
    const bool fWrites = stageGlobal() && stageGlobal()->softKeyboard();
    const double top = fWrites ? std::max(stage2d()->globalToLocal({}).y, 0.0) + kBesideEdge : kHighest;
    const double down = std::max(top - matrix.ty, 0.0) + (fWrites ? below_ : 0);
    // From stage units to the parent's: with matrix.d 1.5 and scaleY 0.75, a distance of 30
    // becomes 15.
    if (down > 0) chatBubble_->setY(chatBubble_->y() + down / matrix.d * chatBubble_->scaleY());
    const Rect window = SpriteStage2d::window();
    double first = window.x + kBesideEdge, last = window.right() - kBesideEdge;
    // In a wide window somebody may stand left of the column, too.
    if (const auto& column = columnAtLeft(); column && column->stage()) {
        const Rect before = column->bounds(stage2d());
        if ((left + right) / 2 > before.x) first = before.right() + kBesideEdge;
    }
    // Reaching out at the left by 14 gives 14, at the right -14. A bubble too wide for both keeps
    // its left edge in view.
    const double in = left < first ? first - left : std::min(0.0, last - right);
    // No farther than the tail reaches; people out of view keep their words beside them.
    const double shift = std::clamp(in / matrix.a, -half, half);
    if (shift) chatBubble_->setX(chatBubble_->x() + shift * chatBubble_->scaleX());
    // Changes under one unit are not worth a new tail, except the return to 0, which must clear
    // what is left of an old shift.
    if (std::abs(shift - shift_) < 1 && (shift || !shift_)) return;
    shift_ = shift;
    // The tail goes against the shift, so its tip stays at the person: moved in by 14, a straight
    // tail gets -14.
    chatBubble_->setTailOffset(std::clamp(tailOffset(), -kMaxTailOffset, kMaxTailOffset) - shift);
}

void WorldChatBubble::moveToFixedPoint() {
    Point at = SpriteStage2d::mapCoordToLocal(chatBubble_->parent(), chatBubbleOffset_);
    chatBubble_->setPosition(at.x, at.y);
}

// The tail goes back by half of what the bubble was moved.
double WorldChatBubble::tailOffset() const {
    switch (chatBubbleType_) {
        case KchatbubbleAbove:
            return -chatBubbleOffset_.x / 2;
        case KchatbubbleRight:
        case KchatbubbleLeft:
        case KchatbubbleEither:
            // Beside the head the tail slides up and down the bubble's side, so y counts here;
            // fixed kinds get 0.
            return -chatBubbleOffset_.y / 2;
        default:
            return 0;
    }
}

void WorldChatBubble::setChatBubble(int kind, double offsetX, double offsetY) {
    // A fixed bubble can have a side tail, too: kind 17 has tail value 1 and is still at or above
    // KchatbubbleAbsolute.
    chatBubble_->setKbubbletail(Kbubbletail::fromValue(kind & 7));
    chatBubbleType_ = kind;
    chatBubbleOffset_ = {offsetX, offsetY};
    if (!fBubblesEnabled) return;
    chatBubble_->setTailOffset(kind == KchatbubbleEither ? 0 : tailOffset());
    updatePosition();
}

void WorldChatBubble::setScale(double scaleX, double scaleY) {
    scale_ = {scaleX * ChatBubble::readableScale(), scaleY * ChatBubble::readableScale()};
    chatBubble_->setScale(scale_.x, scale_.y);
    updatePosition();
}

void WorldChatBubble::reset() {
    chatBubble_->setVisible(false);
    chatBubble_->removeFromParent();
    chatBubble_->setKbubbletail(Kbubbletail::Bottom);
    chatBubbleOffset_ = {};
    chatBubbleType_ = KchatbubbleAbove;
}

// --- all bubbles of the room ---

void WorldChatBubble::enableChatBubbles(bool fEnable, bool fOverlap) {
    // Only the flags change; nothing is taken down here. While disabled, isShowing() is false and
    // bubbles are no longer moved.
    fBubblesEnabled = fEnable;
    fMayOverlap = fOverlap;
}
bool WorldChatBubble::isChatBubblesEnabled() { return fBubblesEnabled; }
ChatSpeaker* WorldChatBubble::getPersonWhoLastChatted() { return lastChatted; }

// A bubble as it lies on stage2d, or will in a moment.
struct WorldChatBubble::Spot {
    WorldChatBubble* owner;
    Rect body;
    double scale;  // of its units
    bool fShowing;

    // Edges that merely touch do not count. Both arrangements rely on it, as they set one bubble
    // exactly against the next.
    bool covers(const Rect& other) const {
        return body.x < other.x + other.width && other.x < body.x + body.width && body.y < other.y + other.height &&
               other.y < body.y + body.height;
    }
};

// From the nearest person to the farthest.
std::vector<WorldChatBubble::Spot> WorldChatBubble::spots() {
    std::vector<Spot> spots;
    for (WorldChatBubble* owner : roomBubbles()) {
        const ChatBubble& bubble = *owner->chatBubble_;
        // Hidden bubbles are listed with an empty body, so passes must test fShowing.
        Spot spot{owner, {}, 1, bubble.visible() && bubble.parent()};
        if (spot.fShowing) {
            Matrix matrix = bubble.matrixTo(stage2d());
            spot.scale = matrix.d;
            double left = (bubble.getBubbleWidth() - bubble.getActualBubbleWidth()) / 2;
            // Measured with the tail's final height: at 12 now and 40 in the end, the body is
            // taken 28 units higher than it lies.
            Point corner = matrix * Point{left, bubble.getTailHeight() - bubble.getFinalTailHeight()};
            spot.body = {
                corner.x, corner.y, bubble.getActualBubbleWidth() * matrix.a, bubble.getBubbleHeight() * matrix.d};
        }
        spots.push_back(spot);
    }
    // Stable, so that people at equal depth keep their order in the list from one call to the
    // next.
    std::ranges::stable_sort(spots, {}, [](const Spot& spot) { return spot.owner->person_->getDepth(); });
    return spots;
}

bool WorldChatBubble::placeChatBubble(WorldChatBubble* wcb, double minTailHeight) {
    if (wcb) lastChatted = wcb->person_;
    if (!fBubblesEnabled) return false;
    if (stageGlobal() && stageGlobal()->softKeyboard()) {
        if (wcb) wcb->standBelowOthers();
        return true;
    }
    if (fMayOverlap) return true;
    std::vector<Spot> all = spots();
    // Those nearer than wcb are not moved by its words, so work starts at wcb. With null it starts
    // at the nearest, and tails shrink first.
    auto first = wcb ? std::ranges::find(all, wcb, &Spot::owner) : all.begin();
    for (std::size_t i = first - all.begin(); i < all.size(); ++i) {
        const Spot& spot = all[i];
        // Bubbles with side tails cannot rise, but farther ones still rise above them.
        if (spot.fShowing && spot.owner->chatBubble_->getKbubbletail() == Kbubbletail::Bottom) {
            makeWay(all, i, !wcb, minTailHeight);
        }
    }
    orderFromFront(all);
    return true;
}

// Long tails pass behind the words of those who stand nearer.
void WorldChatBubble::orderFromFront(const std::vector<Spot>& spots) {
    for (const Spot& spot : spots) {
        runtime::Container* parent = spot.owner->chatBubble_->parent();
        if (spot.fShowing && parent != &spot.owner->person_->display()) {
            // Each goes to the very back in turn, so the last ends up lowest: A, B, C from the
            // front are drawn C, B, A. The list must therefore come nearest first.
            parent->setChildIndex(spot.owner->chatBubble_.get(), 0);
        }
    }
}

// Above a soft keyboard nothing can rise: words go below those that were there before. Where there is no more room, the
// oldest go.
void WorldChatBubble::standBelowOthers() {
    constexpr double kBottomBar = 46;
    if (!updatePosition()) return;
    // Brings all of them to their present places, below_ included, before they are measured.
    for (WorldChatBubble* one : roomBubbles()) one->update();
    std::vector<Spot> all = spots(), placed;
    std::erase_if(all, [](const Spot& spot) {
        return !spot.fShowing || spot.owner->chatBubble_->getKbubbletail() != Kbubbletail::Bottom;
    });
    const auto height = [](const Spot& spot) { return spot.body.y; };
    std::ranges::stable_sort(all, {}, height);
    for (Spot& spot : all) spot.body.y -= spot.owner->below_;  // where it would stand alone
    for (auto next = all.begin(); next != all.end();) {
        Spot spot = *next;
        for (const Spot& other : placed) {
            // placed is sorted from the top, so one pass is enough: a body at 60, 30 high, moves
            // past 50-90 to 90 and then past 90-120 to 120.
            if (other.covers(spot.body)) spot.body.y = other.body.bottom();
        }
        // The topmost that shares some width with it counts as the oldest; the bubble that called
        // is spared.
        const auto oldest = std::ranges::find_if(all, [&](const Spot& other) {
            return other.owner != this && other.body.x < spot.body.right() && spot.body.x < other.body.right();
        });
        if (spot.body.bottom() > stage2d()->height() - kBottomBar && oldest != all.end()) {
            // onHide() may follow, but placeChatBubble(nullptr) moves nothing while the keyboard
            // is open. All are then placed afresh without this one; each restart has one fewer, so
            // the loop ends.
            oldest->owner->chatBubble_->hide();
            all.erase(oldest);
            placed.clear();
            next = all.begin();
            continue;
        }
        // The distance from where it would stand alone, which keepOnScreen() adds; 0 if nothing
        // was in the way.
        spot.owner->below_ = spot.body.y - next->body.y;
        placed.push_back(spot);
        std::ranges::stable_sort(placed, {}, height);
        ++next;
    }
    for (const Spot& spot : placed) spot.owner->update();
    std::ranges::reverse(placed);  // those above have the longest tails
    orderFromFront(placed);
}

void WorldChatBubble::fadeNear(const Rect& onStage) {
    for (const Spot& spot : spots()) {
        if (spot.fShowing && spot.covers(onStage)) spot.owner->chatBubble_->hide();
    }
}

void WorldChatBubble::keepOff(const DisplayObject& button) {
    // Buttons that no longer exist are swept out whenever a new one comes.
    std::erase_if(keptFree(), [](const auto& one) { return !one; });
    keptFree().emplace_back(&button);
}

void WorldChatBubble::keepBeside(const DisplayObject& column) { columnAtLeft() = &column; }

void WorldChatBubble::makeWay(std::vector<Spot>& spots, std::size_t i, bool fAgain, double minTailHeight) {
    Spot& spot = spots[i];
    ChatBubble& bubble = *spot.owner->chatBubble_;
    double tail = bubble.getFinalTailHeight();
    Rect body = spot.body;
    if (fAgain) {
        // Starts again from the shortest tail, or bubbles would rise and not come down: at scale
        // 1.5, from tail 40 to 12, the body sinks by 42.
        body.y += (tail - minTailHeight) * spot.scale;
        tail = minTailHeight;
    }
    // Sets the lower edge at y and lets the tail grow by as much: a body from 100 to 140 that must
    // end at 120 rises 20, which at scale 2 is 10 units of tail.
    const auto riseAbove = [&](double y) {
        const double up = body.y + body.height - y;
        tail += up / spot.scale;
        body.y -= up;
    };
    for (const Weak<const DisplayObject>& button : keptFree()) {
        if (!button || !button->stage() || !button->visible()) continue;
        const Rect free = button->bounds(stage2d());
        if (!free.intersected(body).isEmpty()) riseAbove(free.y);
    }
    for (std::size_t j = 0; j < i; ++j) {
        Spot& nearer = spots[j];
        if (!nearer.fShowing || !nearer.covers(body)) continue;
        // Leaves room under the top bar: for a body 40 high the nearer one counts as starting at
        // 85 or lower. Only this copy moves, so the two may overlap, and orderFromFront() then
        // puts the farther one behind.
        nearer.body.y = std::max(nearer.body.y, kHighest + body.height);
        riseAbove(nearer.body.y);
    }
    // The step above can also push a body down, so the tail may come out at 0 or less and is then
    // left alone. Moves within the same whole unit are skipped.
    if (std::trunc(body.y) == std::trunc(spot.body.y) || tail <= 0) return;
    bubble.setTailHeight(std::trunc(tail), true);
    // Farther bubbles are tested against the new place.
    spot.body.y = body.y;
}

}  // namespace zantalia
