#include "client/chat/Friends.h"

#include <algorithm>

#include "client/boot/Plat.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/menus/HelperEvent.h"
#include "client/model/CacheFriends.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/MiniProfile.h"
#include "client/shellui/ShellSaveCharacter.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ShellButtonUtils.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kArrowRoom = 24, kRoomAbove = 26;  // for marks over the heads
static constexpr double kTimePerImage = 200;
static constexpr double kPauseBetweenTwo = 300;  // who speak on a bar with room for one
static constexpr double kReading = 10000, kLooksAgain = 2000;
static constexpr double kSavePanelWidth = 206;
static constexpr double kCardLeft = -30, kCompactCardX = -22;

Friends::Friends(double width, double height, int, double scale)
    : width_(width),
      height_(height),
      imageWidth_(int(53 * scale)),
      imageHeight_(int(70 * scale)),
      spacing_(imageWidth_ + Plat::current().dxOnlineFriendSpacing()),
      group_(addChild(make<GroupGroup>(*this))),
      onlineStrip_(make<OnlineFriendsGroup>(*this)),
      help_(addChild(make<HelpGroup>(*this))),
      window_(addChild(make<Sprite>())),
      bubbles_(addChild(make<Sprite>())),
      leftArrow_(addChild(makeArrow(Left))),
      rightArrow_(addChild(makeArrow(Right))),
      holdTimer_(make<Timer>(kTimePerImage, 0, Listener(this, [this] { scroll(held_); }))),
      nextTimer_(make<Timer>(kPauseBetweenTwo, 1, Listener(this, &Friends::showNextWhoWaits))) {
    setName("friends");
    setMouseEnabled(false);
    window_->setMouseEnabled(false);
    bubbles_->setMouseEnabled(false);
    setMeant(*bubbles_, Meant::Covered);  // they lie over offers, too
    onlineStrip_->setY(kRoomAbove);
    window_->addChild(onlineStrip_);
    group_->listen(ShellFriendEvent::LEAVE_GROUP, this, [this] {
        leave("shell.friends.leavegroup",
              {this, [this] { dispatchEvent(ShellFriendEvent(ShellFriendEvent::LEAVE_GROUP)); }});
    });
    help_->listen(ShellFriendEvent::LEAVE_HELP, this, [this] {
        leave("shell.friends.leavehelp", {this, [this] {
                                              help_->closeChatBubbles();
                                              onLeaveHelp();
                                          }});
    });
    onlineStrip_->listen(ShellFriendEvent::UNHIDE, this, [this] {
        setStealthMode(false);
        dispatchEvent(ShellFriendEvent(ShellFriendEvent::UNHIDE));
    });
    CacheFriends::changed().registerObserver({this, &Friends::updateFriends});
    setWidth(width);
}

Friends::~Friends() = default;

// On phones a finger that wants the arrow beside this key lands on it, too: a question comes first.
void Friends::leave(const std::string& what, const Callback<void()>& leaves) {
    allScroll() ? ask(LS(what), LS(what + ".message"), leaves) : leaves();
}

// --- layout ---

void Friends::setWidth(double width) {
    width_ = width;
    visibleCount_ = std::max(1, int((width - kArrowRoom) / spacing_));
    refresh();
}

double Friends::widthOfAll() const {
    double width = kArrowRoom;
    if (mode_ == kModeGuest) width += kSavePanelWidth;
    for (FriendGroup* strip : strips()) width += strip->width();
    return width;
}

void Friends::refresh() {
    for (FriendGroup* strip : strips()) strip->refresh();
    layout();
    if (card_ && card_->parent() == this && !getPaneForUser(card_->getUserID())) card_->close(false);
    dispatchEvent(ShellFriendEvent(ShellFriendEvent::REFRESH));
}

// On phones the helper and a group leave no room for anybody else: then they scroll with the others.
bool Friends::allScroll() const {
    const double beside = group_->width() + help_->width();
    return beside > 0 && visibleCount_ * spacing_ - beside < spacing_;
}

// Who hides and has no group only sees the way back, which needs all the room on phones.
bool Friends::hidesAlone() const { return mode_ == kModeStealth && group_->width() + help_->width() == 0; }

double Friends::windowWidth() const {
    if (hidesAlone()) return width_;
    constexpr double kBelowArrow = 8;  // nobody's ear shows beside it
    if (allScroll()) return width_ - kArrowRoom - kBelowArrow;
    return visibleCount_ * spacing_ - group_->width() - help_->width();
}

double Friends::offset() const { return window_->scrollRect() ? window_->scrollRect()->x + besideImage() : 0; }

void Friends::setOffset(double offset) {
    window_->setScrollRect(Rect{offset - besideImage(), 0, windowWidth(), imageHeight_ + kRoomAbove});
    for (FriendGroup* strip : strips()) strip->updatePanes();
    updateArrows();
}

void Friends::layout() {
    const double top = height_ - imageHeight_;
    const bool fAll = allScroll(), fPanel = mode_ == kModeGuest && !fAll;
    Container& holder = fAll ? static_cast<Container&>(*window_) : *this;
    for (const Ref<FriendGroup>& strip : {Ref<FriendGroup>(help_), Ref<FriendGroup>(group_)}) {
        if (strip->parent() != &holder) holder.addChildAt(strip, 0);
    }
    window_->setVisible(!fPanel);
    if (DisplayObject* save = childByName("save")) save->setVisible(fPanel);
    if (fPanel) {
        static_cast<ShellSaveCharacter*>(childByName("save"))->setRoom(width_);
        const double left = visibleCount_ * spacing_ - group_->width();
        group_->setPosition(left, top);
        help_->setPosition(left - help_->width(), top);
        leftArrow_->setVisible(false);
        rightArrow_->setVisible(false);
        return;
    }
    const double before = hidesAlone() ? 0 : fAll ? kArrowRoom : width_ - visibleCount_ * spacing_;
    const double left = besideImage() + before / 2;
    const double y = fAll ? kRoomAbove : top;
    double x = fAll ? 0 : left;
    help_->setPosition(x, y);
    group_->setPosition(x += help_->width(), y);
    x += group_->width();
    onlineStrip_->setX(fAll ? x : 0);
    window_->setPosition((fAll ? left : x) - besideImage(), top - kRoomAbove);
    // When somebody before him goes, whoever speaks stays in view.
    const auto leaves = [this](const auto& pane) { return pane->isChatOpen() && !isFriendInView(*pane); };
    for (FriendGroup* strip : strips()) {
        if (std::ranges::any_of(strip->getPanes(), leaves)) letNextSpeak();
    }
    setOffset(std::clamp(offset(), 0.0, lastOffset()));
}

double Friends::lastOffset() const { return std::max(0.0, onlineStrip_->x() + onlineStrip_->width() - windowWidth()); }

void Friends::updateArrows() {
    leftArrow_->setVisible(window_->visible() && offset() > 0);
    rightArrow_->setVisible(window_->visible() && offset() < lastOffset());
    rightArrow_->setX(width_ - 8);
}

// --- scrolling ---

Ref<DisplayObject> Friends::makeArrow(Direction direction) {
    auto art = ShellButtonUtils::makeArrowButton(12, 8);
    art->setRotation(direction == Left ? -90 : 90);
    art->setPosition(direction == Left ? -4 : 4, direction == Left ? 12 : 0);
    auto arrow = make<Sprite>();
    arrow->addChild(art);
    // Fingers have the whole height of the bar, and what lies beside it.
    DrawUtils::fillRect(arrow->graphics(), -kArrowRoom / 2, -20, kArrowRoom, height_, 0, 0);
    arrow->setPosition(direction == Left ? 8 : width_ - 8, 20);
    countEachTap(*arrow);
    arrow->listen("click", this, [this, direction] { scroll(direction); });
    arrow->listen("mouseDown", this, [this, direction] { hold(direction); });
    for (const char* end : {"pressEnd", "pressLost"}) arrow->listen(end, this, [this] { holdTimer_->reset(); });
    return arrow;
}

void Friends::hold(Direction direction) {
    held_ = direction;
    holdTimer_->start();
}

void Friends::scroll(Direction direction) {
    double from = fScrolling_ ? scrollEnd_ : offset();
    scrollTo(std::clamp(from + int(direction) * spacing_, 0.0, lastOffset()));
}

void Friends::scrollTo(double target) {
    if (fScrolling_) scroll_->stop();
    fScrolling_ = false;
    if (target == offset()) return;
    fScrolling_ = true;
    scrollEnd_ = target;
    scroll_ = make<ValueTween>(
        ValueTween::Function(this, &Friends::setOffset),
        ValueTween::Function(this,
                             [this](double at) {
                                 fScrolling_ = false;
                                 setOffset(at);
                             }),
        offset(), target, int(kTimePerImage * std::abs(target - offset()) / spacing_));
    scroll_->setEasing(Easing::linear);
}

void Friends::scrollTo(const FriendImageHolder& pane) {
    setOffset(std::min(pane.parent()->x() + pane.x(), lastOffset()));
}

// --- who is there ---

void Friends::update() {
    Ref<Player> me = ShellPlayers::getMe();
    setGuest(me->isGuest);
    if (!me->isGuest) setStealthMode(me->isStealthMode());
}

void Friends::setGuest(bool fGuest) {
    if (fGuest == (mode_ == kModeGuest)) return;
    mode_ = fGuest ? kModeGuest : kModeNormal;
    if (fGuest) {
        online_.clear();
        onlineStrip_->setPlayers({});
    }
    fitLetters();
}

void Friends::fitLetters() {
    if (DisplayObject* save = childByName("save")) removeChild(save);
    if (mode_ == kModeGuest) {
        auto save = make<ShellSaveCharacter>(
            Callback<void()>(this, [this] { dispatchEvent(ShellFriendEvent(ShellFriendEvent::SAVE_CHARACTER)); }));
        save->setName("save");
        save->setY(-2);
        addChild(save);
    }
    onlineStrip_->setStealthMode(mode_ == kModeStealth);
    refresh();
}

void Friends::setStealthMode(bool fStealth) {
    const Mode mode = fStealth ? kModeStealth : kModeNormal;
    if (mode_ == kModeGuest || mode == mode_) return;
    mode_ = mode;
    onlineStrip_->setStealthMode(fStealth);
    onlineStrip_->setPlayers(fStealth ? Friend::List() : online_);
    fStealth ? refresh() : updateFriends();  // he may have answered somebody meanwhile
}

void Friends::updateFriends() {
    if (mode_ == kModeGuest) return;
    std::map<int, Ref<Friend>> fresh;
    for (const Ref<Friend>& entry : CacheFriends::myFriends()) {
        const int userid = entry->getUserID();
        const FriendImageHolder* pane = onlineStrip_->getPane(userid);
        const bool fWhispers = entry->shouldHide() && pane && pane->hasChat();
        const bool fAsks = FriendImageHolder::crewInviteFrom(userid);  // that waits, also when he has gone
        if ((entry->isOnline() || fWhispers || fAsks) && !isInGroup(userid)) fresh[userid] = entry;
    }
    Friend::List merged;
    for (const Ref<Friend>& entry : online_) {
        if (auto kept = fresh.extract(entry->getUserID())) merged.push_back(kept.mapped());
    }
    for (const auto& [userid, entry] : fresh) merged.push_back(entry);
    online_ = std::move(merged);
    if (mode_ == kModeNormal) onlineStrip_->setPlayers(online_);
    refresh();
}

void Friends::updateGroup() {
    Friend::List before = group_->getPlayers(), members;
    std::vector<int> unknown;
    for (int userid : ShellPlayers::getGroup()) {
        Ref<Friend> entry(ShellPlayers::getFriend(userid));
        if (Ref<Player> player = entry ? nullptr : ShellPlayers::getPlayer(userid)) {
            entry = make<Friend>();
            entry->updateFromPlayer(player.get());
            entry->setOnline(true);
        }
        if (!entry) {
            unknown.push_back(userid);
            continue;
        }
        members.push_back(entry);
        std::erase_if(online_, [=](const auto& other) { return other->getUserID() == userid; });
        if (onlineStrip_->isUserInGroup(userid)) onlineStrip_->remove(userid);
        if (help_->isUserInGroup(userid)) help_->remove(userid);
    }
    if (!unknown.empty()) {
        Pcache::ensurePlayer(unknown, {this, [this](ParamsGetPlayerInfo* answer) {
                                           if (answer) updateGroup();
                                       }});
    }
    group_->setPlayers(members);
    if (mode_ == kModeGuest) return refresh();
    // Those who left the group are friends who are online, again, or who wait for an answer.
    bool fBack = false;
    for (const Ref<Friend>& entry : before) {
        const int userid = entry->getUserID();
        Friend* known = ShellPlayers::getFriend(userid);
        if (isInGroup(userid) || isHelping(userid) || !known) continue;
        if (!known->isOnline() && !FriendImageHolder::crewInviteFrom(userid)) continue;
        online_.insert(online_.begin(), Ref<Friend>(known));
        fBack = true;
    }
    if (fBack && mode_ == kModeNormal) onlineStrip_->setPlayers(online_);
    refresh();
}

void Friends::updateFriendDetails(const Player& player) {
    FriendGroup* strip = getGroupForPlayer(player.getUserID());
    if (!strip) return;
    strip->getPlayer(player.getUserID())->updateFromPlayer(&player);
    if (FriendImageHolder* pane = strip->getPane(player.getUserID())) pane->setFriend(pane->getFriend());
}

// --- help ---

void Friends::addHelpPlayer(Player& player, bool fHelper) {
    if (!isHelping(player.getUserID())) onLeaveHelp();  // he may ask once more
    auto entry = make<Friend>();
    entry->updateFromPlayer(&player);
    entry->setOnline(true);
    help_->setHelper(fHelper);
    help_->setPlayers({entry});
    refresh();
}

void Friends::removeHelp(int userid) {
    if (!isHelping(userid)) return;
    help_->setPlayers({});
    refresh();
}

void Friends::onLeaveHelp() {
    if (help_->getPlayers().empty()) return;
    Ref<Friend> partner = help_->getPlayers().front();
    dispatchEvent(HelperEvent(HelperEvent::FINISH, partner->getUserID(), partner->getName()));
}

// --- whispers and invitations ---

bool Friends::whisperChat(int userid, const std::string& chat, bool fHelp) {
    Ref<Friend> entry(fHelp ? help_->getPlayer(userid) : ShellPlayers::getFriend(userid));
    // Of group members who are no friends, the bar shows only what isn't said over their heads.
    if (!entry && !ShellPlayers::isPlayerInRoom(userid)) entry = Ref<Friend>(group_->getPlayer(userid));
    if (!entry) return false;
    CacheFriends::setOnline(userid, true);
    FriendImageHolder* pane = getPaneForUser(userid);
    if (!pane && entry->shouldHide() && mode_ != kModeGuest) pane = onlineStrip_->addStealthyFriend(entry);
    if (!pane) return false;
    const bool fInView = makeFriendVisible(userid);
    getPaneForUser(userid)->receivedWhisperChat(chat, fInView, fHelp);
    return true;
}

bool Friends::groupRequest(const Ref<GroupInvite>& invite) {
    if (!getPaneForUser(invite->userid)) return false;
    const bool fInView = makeFriendVisible(invite->userid);
    getPaneForUser(invite->userid)->receivedGroupRequest(invite, fInView);
    return true;
}

bool Friends::crewInvite(const CrewInvite& invite) {
    if (!getPaneForUser(invite.inviter)) updateFriends();  // whoever hides shows himself by that
    if (!getPaneForUser(invite.inviter)) return false;
    const bool fInView = makeFriendVisible(invite.inviter);
    getPaneForUser(invite.inviter)->receivedCrewInvite(fInView);
    return true;
}

void Friends::answerGroupInvite(const Ref<GroupInvite>& invite, bool fAccept) {
    dispatchEvent(ShellFriendEvent(
        fAccept ? ShellFriendEvent::JOIN_GROUP : ShellFriendEvent::NOT_JOIN_GROUP, invite->userid, invite));
}

bool Friends::isFriendInView(const FriendImageHolder& pane) const {
    const Container* strip = pane.parent();
    if (!strip || strip->parent() != window_.get()) return true;
    const double x = strip->x() + pane.x();
    return x >= offset() && x < offset() + windowWidth();
}

bool Friends::makeFriendVisible(int userid) {
    FriendImageHolder* pane = getPaneForUser(userid);
    if (!pane) return false;
    if (isFriendInView(*pane)) return true;
    if (allScroll()) {
        const auto speaks = [this](const auto& one) { return one->hasChat() && isFriendInView(*one); };
        for (FriendGroup* strip : strips()) {
            if (std::ranges::any_of(strip->getPanes(), speaks)) return false;
        }
        scrollTo(*pane);
        return true;
    }
    for (const Ref<FriendImageHolder>& other : onlineStrip_->getPanes()) {
        const bool fCard = card_ && card_->parent() && card_->getUserID() == other->getUserID();
        if (!isFriendInView(*other) || other->hasChat() || fCard) continue;
        onlineStrip_->swap(*pane, *other);
        return true;
    }
    return false;
}

void Friends::letNextSpeak() {
    nextTimer_->reset();
    nextTimer_->start();
}

void Friends::showNextWhoWaits() {
    for (FriendGroup* strip : strips()) {
        for (const Ref<FriendImageHolder>& pane : strip->getPanes()) {
            if (!pane->hasChat() || isFriendInView(*pane)) continue;
            if (makeFriendVisible(pane->getUserID())) strip->updatePanes();
            return;
        }
    }
}

static std::string unreadName(int userid) { return "unread " + std::to_string(userid); }

ChatBubble* Friends::unreadOf(int userid) const {
    return dynamic_cast<ChatBubble*>(bubbles_->childByName(unreadName(userid)));
}

Ref<ChatBubble> Friends::bubbleOf(int userid) const {
    constexpr double kWidth = 120, kTail = 10;
    if (ChatBubble* unread = unreadOf(userid)) return Ref<ChatBubble>(unread);
    auto bubble = make<ChatBubble>(userid, &Kbubbletail::Bottom, kTail, 0, kWidth);
    bubble->setScale(ChatBubble::readableScale());
    return bubble;
}

void Friends::leaveUnread(int userid, const Ref<ChatBubble>& bubble) {
    bubble->setName(unreadName(userid));
    bubble->listen(ChatBubble::HIDE_BUBBLE, bubble.get(), [bubble = bubble.get()] { bubble->removeFromParent(); });
    if (!bubble->parent()) bubbles_->addChildAt(bubble, 0);
}

// Whoever speaks first stays in front, and is answered first. What has been read makes way; it may stand there long.
void Friends::bringForward(int userid) {
    const FriendImageHolder* pane = getPaneForUser(userid);
    const Ref<ChatBubble> bubble(pane ? &pane->bubble() : unreadOf(userid));
    if (!bubble || !bubble->hasQueuedChat()) return;
    const bool fInView = bubble->parent(), fCard = card_ && card_->parent();
    const bool fInFront = fInView && bubbles_->childAt(bubbles_->numChildren() - 1) == bubble.get();
    if (!fInFront && (!isAllRead(*bubble) || (fCard && !fInView))) {
        Delayer::call(kLooksAgain, {this, [this, userid] { bringForward(userid); }});
        return;
    }
    if (!fInView) return scrollTo(*pane);
    readSince_ = Clock::now();
    if (fInFront) return;
    bubbles_->addChild(bubble);
    LastTap::opened(*bubble);
}

bool Friends::isAllRead(const ChatBubble& but) const {
    const auto asks = [&](const Ref<DisplayObject>& one) {
        const auto* bubble = dynamic_cast<const ChatBubble*>(one.get());
        return bubble && bubble != &but && bubble->asks();
    };
    return Clock::now() - readSince_ >= kReading && std::ranges::none_of(bubbles_->children(), asks);
}

// The bubble stands where the next friend would.
void Friends::whisperFromElsewhere(int userid, const std::string& name, const std::string& chat) {
    const Ref<ChatBubble> bubble = bubbleOf(userid);
    if (!bubble->parent()) leaveUnread(userid, bubble);
    bubble->show(name + ":\n" + chat, false, ChatBubble::kChatTypeWhisper);
    const double x = window_->x() + std::min(onlineStrip_->x() + onlineStrip_->width(), windowWidth() - spacing_);
    bubble->standOver(*this, {x + spacing_ / 2, height_ - imageHeight_ - 2});
    LastTap::opened(*bubble);
    bringForward(userid);
}

void Friends::dismissChatBubble(int userid) {
    if (!isInGroup(userid) && !isHelping(userid)) hasAnswered(userid, false);
}

// This call comes a moment after he has turned to her: she may have answered since.
void Friends::hideNotificationBubbleForChatModule(int userid) {
    if (const Ref<ChatBubble> unread{unreadOf(userid)}) unread->closeRead(true);
    if (FriendImageHolder* pane = onlineStrip_->getPane(userid)) pane->hideNotificationBubble();
}

void Friends::hasAnswered(int userid, bool fInWindow) {
    if (const Ref<ChatBubble> unread{unreadOf(userid)}) unread->closeRead(fInWindow);
    if (FriendImageHolder* pane = getPaneForUser(userid)) pane->closeRead(fInWindow);
}

void Friends::showBubbles(bool fShow) {
    bubbles_->setVisible(fShow);
    if (!fShow) readSince_ = Clock::now();
}

void Friends::closeAllChatBubbles() {
    for (FriendGroup* strip : strips()) strip->closeChatBubbles();
}

bool Friends::hasChat() const {
    return std::ranges::any_of(strips(), [](FriendGroup* strip) {
        return std::ranges::any_of(strip->getPanes(), [](const auto& pane) { return pane->hasChat(); });
    });
}

// --- questions ---

Friend* Friends::getFriend(int userid, bool fIncludeOffline) const {
    if (fIncludeOffline) return ShellPlayers::getFriend(userid);
    auto found = std::ranges::find_if(online_, [=](const auto& entry) { return entry->getUserID() == userid; });
    return found == online_.end() ? nullptr : found->get();
}

bool Friends::isFriend(int userid) const { return ShellPlayers::isFriend(userid); }

bool Friends::isFriendOnline(int userid) const { return isFriend(userid) && getGroupForPlayer(userid); }

FriendGroup* Friends::getGroupForPlayer(int userid) const {
    for (FriendGroup* strip : strips()) {
        if (strip->isUserInGroup(userid)) return strip;
    }
    return nullptr;
}

FriendImageHolder* Friends::getPaneForUser(int userid) const {
    for (FriendGroup* strip : strips()) {
        if (FriendImageHolder* pane = strip->getPane(userid)) return pane;
    }
    return nullptr;
}

// --- cards ---

void Friends::onPaneTap(FriendImageHolder& pane) {
    pane.hideTip();
    if (card_ && card_->parent() && card_->getUserID() == pane.getUserID()) return card_->close();
    selected_ = pane.getFriend();
    dispatchEvent(ShellFriendEvent(ShellFriendEvent::SHOW_MINI_PROFILE, pane.getUserID()));
}

void Friends::setMiniProfile(const Ref<MiniProfile>& card) {
    if (!card) return;
    if (card_ && card_ != card.get()) card_->close(false);
    FriendImageHolder* pane = getPaneForUser(card->getUserID());
    if (!pane) return;
    card_ = card;
    card->setScale(1);
    addChild(card);
    pane->setCardOpen(true);
    card->listen("removedFromStage", pane, [this, pane] {
        pane->setCardOpen(false);
        letNextSpeak();
    });
    placeCard();
}

void Friends::setMinY(double y) {
    minY_ = y;
    placeCard();
}

void Friends::placeCard() {
    FriendImageHolder* pane = card_ && card_->parent() ? getPaneForUser(card_->getUserID()) : nullptr;
    if (!pane) return;
    card_->setMode(MiniProfile::ST_MODE_VERTICAL);
    const double stageY = SpriteStage2d::mapCoordToGlobal(pane, {}).y;
    Point at = globalToLocal(pane->localToGlobal({}));
    if (stageY - card_->height() < minY_) {
        card_->setMode(MiniProfile::ST_MODE_HORIZONTAL);
        card_->setPosition(kCompactCardX, at.y - card_->height());
    } else {
        card_->setPosition(std::max(kCardLeft, at.x + spacing_ / 2 - card_->width() / 2), at.y - card_->height());
    }
    // All of it on the screen.
    const double left = SpriteStage2d::mapCoordToGlobal(card_.get(), {}).x;
    if (left < 0) card_->setX(card_->x() - left);
    const double over = left + card_->width() - stage2d()->width();
    if (over > 0) card_->setX(card_->x() - over);
}

void Friends::close() {
    if (card_) card_->close(false);
    for (FriendGroup* strip : strips()) strip->close();
}

}  // namespace zantalia
