/*
 * Shows a room's people beside what they said, in two scrolling panes that one parent sizes.
 * People arrive as a list of ids and their rows are rebuilt from scratch, while lines are appended
 * to a single text field, with a parallel queue of lengths that turns a tapped character back into
 * its speaker. Sizes flow downwards: the window, the expanded state or a setter changes the
 * parent's width and height, and layout() passes them on to the panes. Colour fields take effect
 * only once updateColors() is called.
 */
#include "client/chat/SpriteChatUI.h"

#include "client/boot/Plat.h"
#include "client/chat/AnswerColors.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Utf.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/MiniProfile.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPlayersWidth = 104, kPlayerHeight = 30;
static constexpr double kBelowTopBar = 28;
static constexpr int kUnusedRoom = 22;  // that a pane leaves below its content

static double textSize(double size) { return Plat::current().fSupportsTouchInput() ? size + 2 : size; }

// The colours of the rooms' settings, seen by lamplight.
static std::uint32_t eveningColor(std::uint32_t color) {
    // Each channel is mixed alone, 85% plum and 15% of the room's colour: 40 and 200 give 34 + 30
    // = 64. The weights add up to 1, so no channel spills into the next.
    std::uint32_t result = 0;
    for (int shift : {0, 8, 16}) {
        double plum = Colors::PlumDeep >> shift & 0xFF, other = color >> shift & 0xFF;
        result |= std::uint32_t(plum * 0.85 + other * 0.15) << shift;
    }
    return result;
}

void placeCardAt(MiniProfile& card, Point at) {
    constexpr double kTopBar = 40, kBottomBar = 46, kEdge = 4;
    if (!card.parent()) return;
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp does
    // not allow, when the card is larger than the stage. On a stage 800 wide, a card of 200 gets x
    // from 4 to 596.
    at.x = std::clamp(at.x, kEdge, std::max(kEdge, stage2d()->width() - card.width() - kEdge));
    at.y = std::clamp(at.y, kTopBar, std::max(kTopBar, stage2d()->height() - kBottomBar - card.height()));
    // Clamping is done in stage coordinates, so the change to the parent's own comes last.
    at = SpriteStage2d::mapCoordToLocal(card.parent(), at);
    card.setPosition(at.x, at.y);
}

static ScrollableTabPane::Options paneOptions(std::uint32_t color) {
    return {
        .fScroll = true, .topMargin = 4, .color = color, .alpha = 0.7, .styScroll = StyScrollBar::Profile3ScrollBar()};
}

// --- people ---

ChatPlayerList::ChatPlayerList(int width, int height, OpenCard openCard)
    : ScrollableTabPane(width, height, paneOptions(Colors::Ink)), openCard_(std::move(openCard)) {
    setName("players");
}

void ChatPlayerList::setPlayers(const std::vector<int>& players) {
    // The same ids in the same order keep their rows, so a changed name alone is not picked up
    // here.
    if (players == players_) return;
    players_ = players;
    build();
}

void ChatPlayerList::setAnswers(std::map<int, int> answers) {
    answers_ = std::move(answers);
    build();
}

void ChatPlayerList::updateColors() {
    setBackgroundColor(eveningColor(colorListbox), alphaBackground);
    // The rows take colorPlayer when they are built, so a new colour needs new rows.
    build();
}

void ChatPlayerList::build() {
    clear();
    double y = 0;
    for (int userid : players_) {
        std::string name = ShellPlayers::getPlayerName(userid);
        // Somebody without a name gets no row and leaves no gap, as y grows only for rows that are
        // inserted.
        if (name.empty()) continue;
        auto row = make<Sprite>();
        DrawUtils::fillRect(row->graphics(), 0, 0, paneWidth_, kPlayerHeight, 0, 0);
        double left = 6;
        if (auto answer = answers_.find(userid); answer != answers_.end()) {
            row->graphics().beginFill(answerColor(answer->second));
            // The dot covers x from 6 to 16, which is why the name then starts at 18 instead of 6.
            row->graphics().drawCircle(11, kPlayerHeight / 2.0, 5);
            row->graphics().endFill();
            left = 18;
        }
        bool fMe = userid == ShellPlayers::useridMe();
        auto label = make<LocaleTextField>(paneWidth_ - left - 8);
        // A negative colorPlayer means that none was set; then the player's own name stands out in
        // gold.
        label->setDefaultTextFormat(TextHelper::setFormat(
            13.5, Klocalefont::BOLD,
            colorPlayer >= 0 ? std::uint32_t(colorPlayer)
            : fMe            ? Colors::GoldLight
                             : Colors::Cream));
        label->setAutoSize(TextField::AutoSize::Left);
        label->setReduceFontSizeToFit(true);
        label->setText(FS(name));
        label->setPosition(left, (kPlayerHeight - label->height()) / 2);
        row->addChild(label);
        row->setMouseChildren(false);
        row->setButtonMode(true);
        row->setY(y);
        const auto beside = [row = row.get()](MiniProfile& card) {
            const Point corner = SpriteStage2d::mapCoordToGlobal(row, {0, 0});
            // The card goes to the left of the row with 8 between them; placeCardAt pushes it back
            // when that would leave the stage.
            placeCardAt(card, {corner.x - card.width() - 8, corner.y});
        };
        row->listen("click", this, [this, userid, beside] { openCard_(userid, CardPlacer(this, beside)); });
        insert(row);
        y += kPlayerHeight;
    }
    // Three rows make 90, less 22 is 68; an empty list gives 0 rather than a negative height.
    updateScrollBar(std::max(0, int(y) - kUnusedRoom));
}

// --- lines ---

ChatLineList::ChatLineList(int width, int height)
    : ScrollableTabPane(width, height, paneOptions(Colors::PlumDeep)), field_(make<TextField>()) {
    setName("lines");
    field_->setDefaultTextFormat(TextHelper::setFormat(textSize(14), Klocalefont::NORMAL, Colors::Cream));
    field_->setDefaultTextFormat({.leading = 3});
    field_->setMultiline(true);
    field_->setWordWrap(true);
    field_->setAutoSize(TextField::AutoSize::Left);
    // The list itself takes the tap and asks the field which character lies there.
    field_->setMouseEnabled(false);
    field_->setX(4);
    insert(field_);
    listen("click", this, &ChatLineList::onTap);
    setSize(width, height);
}

void ChatLineList::updateColors() { setBackgroundColor(eveningColor(colorBackground), alphaBackground); }

void ChatLineList::setSize(int width, int height) {
    // Asked before anything changes, because the new width wraps the text anew and moves the end.
    // A reader who has scrolled up is not pulled down.
    const bool fAtEnd = isAtEnd();
    scrollBar_->setX(width - scrollBar_->width());
    resize(width, height);
    field_->setWidth(width - scrollBar_->width() - 8);
    fit(fAtEnd);
}

void ChatLineList::addLine(const std::string& name, const std::string& text, const ChatType& type) {
    // No userid goes with the line, so onTap ignores its name.
    addLines({{name.empty() ? "" : name + ": ", text, &type}});
}

void ChatLineList::addLines(const std::vector<Line>& lines) {
    const bool fAtEnd = isAtEnd();
    for (const Line& line : lines) append(line);
    fit(fAtEnd);
}

void ChatLineList::clearLines() {
    field_->setText("");
    lengths_.clear();
    fit(true);
}

void ChatLineList::append(const Line& line) {
    const int begin = field_->length(), first = begin ? 1 : 0;  // the break before it
    field_->appendText((begin ? "\n" : "") + line.name + line.text);
    field_->setTextFormat({.color = line.type->colorMessage(), .bold = false}, begin, field_->length());
    const int name = utf16Length(line.name);
    // Must follow the format of the whole line, which would otherwise paint over the name.
    if (name) field_->setTextFormat({.color = line.type->colorName(), .bold = true}, begin, begin + first + name);
    lengths_.push_back({field_->length() - begin, first + name, line.userid});
    if (lengths_.size() <= kMaxLines) return;
    // Takes the oldest line and the break after it. That break was counted in the next line, so
    // its two lengths shrink by one, as 8 and 5 become 7 and 4; otherwise later taps would be
    // matched one character off.
    field_->replaceText(0, lengths_.front().line + 1, "");
    lengths_.pop_front();
    lengths_.front().line -= 1;
    lengths_.front().name -= 1;
}

void ChatLineList::onTap(MouseEvent& event) {
    if (!onName) return;
    int at = field_->charAtPoint(field_->globalToLocal(event.stagePosition()));
    if (at < 0) return;
    // Walks from the oldest line, taking off each length until the position falls inside one. With
    // the two lines above, character 8 becomes 2 in the second, which is below 5 and so on the
    // name.
    for (const Length& length : lengths_) {
        if (at < length.line) {
            if (at < length.name && length.userid > 0)
                onName(length.userid, SpriteStage2d::mapCoordToGlobal(this, {0, mouseY()}));
            return;
        }
        at -= length.line;
    }
}

void ChatLineList::fit(bool fToEnd) {
    // The scroll range has to be renewed first, since duScrollMax() is read from it.
    updateScrollBar(std::max(0, int(field_->height()) - kUnusedRoom));
    if (fToEnd) scrollTo(scroller_->duScrollMax());
}

// --- both ---

SpriteChatUI::SpriteChatUI(double width, double widthExpanded, OpenCard openCard)
    : spritePlayers(make<ChatPlayerList>(kPlayersWidth, 240, std::move(openCard))),
      spriteChatLog(make<ChatLineList>(int(width) - kPlayersWidth, 240)),
      width_(width),
      widthNormal_(width),
      widthExpanded_(widthExpanded) {
    setName("chatLog");
    addChild(spriteChatLog);
    addChild(spritePlayers);
    layout();
}

void SpriteChatUI::addLine(int, const std::string& name, const std::string& text, const ChatType& type) {
    spriteChatLog->addLine(name, text, type);
}

void SpriteChatUI::updatePlayers() { spritePlayers->setPlayers(ShellPlayers::getPlayersInRoom()); }

void SpriteChatUI::showPlayers(bool fShow) {
    fShowPlayers_ = fShow;
    layout();
}

void SpriteChatUI::setExpanded(bool fExpanded) {
    if (fExpanded == fExpanded_) return;
    fExpanded_ = fExpanded;
    width_ = fExpanded ? widthExpanded_ : widthNormal_;
    layout();
    // Sent after the layout, so that listeners read the new width; asking for the present state
    // sends nothing.
    dispatchEvent(Event("resize"));
}

void SpriteChatUI::enableUserResize(bool fWidth, bool fHeight) {
    fResizeWidth_ = fWidth;
    fResizeHeight_ = fHeight;
}

void SpriteChatUI::open(Sprite& window, Container& content) {
    // Only one window is followed at a time, and opening in the same one again does not listen
    // twice.
    if (window_) window_->removeEventListener("resize", {this, &SpriteChatUI::follow});
    window_ = &window;
    window.listen("resize", this, &SpriteChatUI::follow);
    setPosition(0, 0);
    content.addChild(this);
    // Needs the parent set just above, as follow() does nothing without one.
    follow();
}

void SpriteChatUI::follow() {
    // While expanded, the width comes from widthExpanded_ and the window's changes are ignored.
    if (!window_ || !parent() || fExpanded_) return;
    double top = parent()->y();  // of the content in its window
    width_ = window_->width();
    // A window 300 high whose content starts at 30 leaves 270; below 40 it does not shrink.
    height_ = std::max(40.0, window_->height() - top);
    layout();
}

void SpriteChatUI::setWidth(double width) {
    width_ = width;
    layout();
}

void SpriteChatUI::setHeight(double height) {
    height_ = height;
    layout();
}

void SpriteChatUI::layout() {
    spritePlayers->setVisible(fShowPlayers_);
    // With the people hidden, the lines take their room: at width 500 they are 396 wide from x
    // 104, or 500 from 0.
    double left = fShowPlayers_ ? kPlayersWidth : 0;
    // Over the whole room, it begins below the top bar.
    const double top = fExpanded_ ? kBelowTopBar : 0;
    spritePlayers->setY(top);
    if (fShowPlayers_) spritePlayers->resize(kPlayersWidth, int(height_ - top));
    spriteChatLog->setPosition(left, top);
    spriteChatLog->setSize(int(width_ - left), int(height_ - top));
}

}  // namespace zantalia
