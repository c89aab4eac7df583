/*
 * Draws a strip of player panes, one for each person shown, and passes chat, glows and profile
 * cards to the right pane. The strip hands the room's player list to GamePlayerList, whose setters
 * store a value and run layout(), which filters the list, drops the panes of those gone and places
 * the rest again. Panes are kept by user id between layouts, so a bubble stays up when somebody
 * else comes or goes. The bubbles sit in one shared sprite that is added last, above the panes.
 * Events for somebody without a pane are dropped.
 */
#include "client/chat/SpriteDazmoraGamePlayers.h"

#include <algorithm>

#include "client/chat/ChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/MiniProfile.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/RoundHead.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// A slot is at least 46 of a pane's 92 wide, so neighbours overlap by half at most.
static constexpr double kPaneWidth = 92, kNarrowest = 46;
static constexpr double kHeadRadius = 19, kHeadY = 24, kNameY = 45;
static constexpr double kLeftOfPanes = 84, kRightOfPanes = 40;  // the meter, and the keys of the action bar
static constexpr double kGlowTime = 1200;

// --- one of them ---

GamePlayerPane::GamePlayerPane(int userid, Container& bubbles)
    : userid_(userid),
      bubbles_(bubbles),
      head_(addChild(make<RoundHead>(kHeadRadius))),
      name_(make<LocaleTextField>(kPaneWidth - 6)),
      bubble_(make<ChatBubble>(userid)) {
    setName("player" + std::to_string(userid));
    setButtonMode(true);
    setMouseChildren(false);
    head_->setPosition(kPaneWidth / 2, kHeadY);
    name_->setDefaultTextFormat(TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Cream));
    name_->setAutoSize(TextField::AutoSize::Left);
    name_->setReduceFontSizeToFit(true);
    addChild(name_);
    bubble_->setScale(ChatBubble::readableScale());
    for (const char* change : {ChatBubble::DRAW_BUBBLE, ChatBubble::HIDE_BUBBLE}) {
        // The bubble is no child of the pane, so its place over the pane's top centre is set again
        // at both events.
        bubble_->listen(change, this, [this] { bubble_->standOver(*this, {kPaneWidth / 2, 0}); });
    }
    update();
}

// The bubble hangs in the shared container, not in the pane; without this it would stay there with
// nobody under it.
GamePlayerPane::~GamePlayerPane() { bubble_->removeFromParent(); }

void GamePlayerPane::update() {
    name_->setText(FS(ShellPlayers::getPlayerName(userid_)));
    // The text must be set first, as centring reads the new width: a name 60 wide starts at (92 -
    // 60) / 2 = 16.
    name_->setPosition((kPaneWidth - name_->width()) / 2, kNameY);
    // Without a player record the head keeps what it showed before.
    if (Ref<Player> player = ShellPlayers::getPlayer(userid_)) head_->show(RoundHead::urlOf(*player), player);
    head_->setRing(userid_ == ShellPlayers::useridMe() ? Colors::Gold : Colors::VioletLight);
}

void GamePlayerPane::showChat(const std::string& chat, int chatType, const std::string& format) {
    bubbles_.addChild(bubble_);
    bubble_->show(chat, false, chatType, format);
}

void GamePlayerPane::glow() {
    FilterHelper::setFiltersFor(head_, {Filter::glow(Colors::GoldLight, 1, 14, 14)});
    Delayer::call(kGlowTime, {this, [this] { FilterHelper::setFiltersFor(head_, {}); }});
}

// --- all of them ---

GamePlayerList::GamePlayerList(OpenCard openCard) : openCard_(std::move(openCard)), bubbles_(make<Sprite>()) {
    // This sprite lies over the panes, so it must not take the mouse from them.
    bubbles_->setMouseEnabled(false);
}

void GamePlayerList::setPlayers(const std::vector<int>& players) {
    players_ = players;
    layout();
}

// An empty list is still a filter and leaves no panes; resetChatFilter() brings everybody back.
void GamePlayerList::updateLayout(const std::vector<int>& rguserid) {
    filter_ = rguserid;
    layout();
}

void GamePlayerList::resetChatFilter() {
    filter_.reset();
    layout();
}

void GamePlayerList::setBackgroundColors(std::uint32_t first, std::uint32_t second) {
    colors_[0] = first;
    colors_[1] = second;
    layout();
}

// Null for whoever is absent or filtered out. The pointer is borrowed: a later layout() may drop
// the pane.
GamePlayerPane* GamePlayerList::getPane(int userid) const {
    auto found = panes_.find(userid);
    return found == panes_.end() ? nullptr : found->second.get();
}

void GamePlayerList::setWidth(double width) {
    width_ = width;
    layout();
}

void GamePlayerList::layout() {
    std::vector<int> shown;
    for (int userid : players_) {
        if (!filter_ || std::ranges::count(*filter_, userid)) shown.push_back(userid);
    }
    std::erase_if(panes_, [&](const auto& pane) { return !std::ranges::count(shown, pane.first); });
    removeChildren();
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, width_, SpriteDazmoraGamePlayers::kHeight, colors_[0], 0.9);
    // At width 760, five people would get (760 - 124) / 5 = 127.2, cut to 92; ten get 63.6; twenty
    // would get 31.8, raised to 46. The max() avoids dividing by zero when nobody is shown.
    const double pitch = std::clamp(
        (width_ - kLeftOfPanes - kRightOfPanes) / std::max(1.0, double(shown.size())), kNarrowest, kPaneWidth);
    double x = kLeftOfPanes;
    for (std::size_t i = 0; i < shown.size(); ++i, x += pitch) {
        Ref<GamePlayerPane>& pane = panes_[shown[i]];
        if (!pane) {
            pane = make<GamePlayerPane>(shown[i], *bubbles_);
            // Done once, at creation, as later layouts reuse the pane. The raw pointer keeps the
            // pane from holding a reference to itself.
            pane->listen("click", this, [this, pane = pane.get()] { openCardOver(*pane); });
        }
        if (i % 2) DrawUtils::fillRect(graphics(), x, 0, pitch, SpriteDazmoraGamePlayers::kHeight, colors_[1], 0.9);
        pane->update();
        // A pane keeps its full width and is centred on its slot: at a pitch of 63.6 it starts
        // 14.2 to the left.
        pane->setX(x - (kPaneWidth - pitch) / 2);
        addChild(pane);
    }
    addChild(bubbles_);
}

void GamePlayerList::openCardOver(GamePlayerPane& pane) {
    openCard_(pane.getUserID(), {&pane, [&pane](MiniProfile& card) {
                                     // Worked out when the card is there, since its size is needed
                                     // to centre it and rest its lower edge just above the pane.
                                     const Point top = SpriteStage2d::mapCoordToGlobal(&pane, {kPaneWidth / 2, -4});
                                     placeCardAt(card, {top.x - card.width() / 2, top.y - card.height()});
                                 }});
}

// --- the strip ---

static bool hasGreenTable(const ChatLogStyle& style) {
    // Styles are told apart by address, so a copy of one of these would not count.
    return &style == &ChatLogStyle::STYLE_VIDEO_POKER_GPU || &style == &ChatLogStyle::STYLE_TUMBLEGATE_POKER_GPU ||
           &style == &ChatLogStyle::STYLE_DAILY_FANTASY_GPU;
}

SpriteDazmoraGamePlayers::SpriteDazmoraGamePlayers(const ChatLogStyle& style, OpenCard openCard)
    : spritePlayersInRoom(addChild(make<GamePlayerList>(std::move(openCard)))) {
    setName("gamePlayers");
    setMouseEnabled(false);
    spritePlayersInRoom->setWidth(SpriteStage2d::designWidth);
    if (hasGreenTable(style)) spritePlayersInRoom->setBackgroundColors(0x0D2A02, 0x0E2B03);
    updatePlayers();
}

void SpriteDazmoraGamePlayers::updatePlayers() {
    const auto& players = ShellPlayers::getPlayersInRoom();
    spritePlayersInRoom->setPlayers({players.begin(), players.end()});
}

void SpriteDazmoraGamePlayers::updateTotems(int userid) {
    if (GamePlayerPane* pane = spritePlayersInRoom->getPane(userid)) pane->update();
}

// Whispers show on the friends bar.
void SpriteDazmoraGamePlayers::showChat(int fromUserID, const std::string& chat, const ChatType& type,
                                        const std::string& format) {
    GamePlayerPane* pane = spritePlayersInRoom->getPane(fromUserID);
    if (!pane || &type == &ChatType::CHAT_WHISPER) return;
    const bool fLine = &type == &ChatType::CHAT_NORMAL;
    pane->showChat(chat, fLine ? ChatBubble::kChatTypeNormal : ChatBubble::kChatTypeClosed, format);
}

void SpriteDazmoraGamePlayers::notifyTotemPayout() {
    if (GamePlayerPane* me = spritePlayersInRoom->getPane(ShellPlayers::useridMe())) me->glow();
}

// A charm counts down with each bet; the player's record tells how far.
void SpriteDazmoraGamePlayers::notifyBetPlaced(int) { updateTotems(ShellPlayers::useridMe()); }

}  // namespace zantalia
