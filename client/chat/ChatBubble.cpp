/*
 * Shows what somebody in the room says as a speech bubble that holds spoken lines, whispers or a
 * notice, one kind at a time. A new text goes through reset, the field, fit and a draw of the
 * shape, then appear fades it in and scrolls it. Spoken words leave by a timer that starts after
 * the scroll. Whispers and notices are also kept in whispers_ and system_, and while either holds
 * text, hide brings it back instead of closing the bubble. So whoever ends one of them must empty
 * its store first and call hide afterwards.
 */
#include "client/chat/ChatBubble.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/assets/Emoticons.h"
#include "client/boot/Plat.h"
#include "client/chat/Bubble.h"
#include "client/chat/ChatFormat.h"
#include "client/chat/ChatTextField.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/model/OpenQuestions.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFadeTime = 500, kScrollPerLine = 1000;
static constexpr double kSmallestWidth = 40, kSmallestHeight = 32, kTextMargin = 10;
static constexpr double kSystemHeight = 200;
static constexpr int kReplyWidth = 80;
static constexpr double kSmallestName = 8;
// Spoken lines are counted as entries of lines_, whispers as line breaks in one string, where the
// first break normally ends the name.
static constexpr std::size_t kMostLines = 4, kMostWhispers = 8;

// Escaping comes first. The other way round, the markup put in for the emoticons would be escaped
// as well and appear as text.
static std::string lineMarkup(const std::string& text) {
    return Emoticons::insertEmoticons(HelperString::escapeHtml(text), 3, 4);
}

// The body starts at its full height, so the reset in here moves nothing. The bubble begins
// invisible and transparent, and appear brings it in. The timer runs once per start and never for
// less than 10.
ChatBubble::ChatBubble(int userid, const Kbubbletail* kbubbletail, double tailHeight, double tailOffset, double width,
                       double height, double hideTimeout)
    : userID_(userid),
      bodyWidth_(width),
      maxHeight_(height),
      bodyHeight_(height),
      finalTail_(tailHeight),
      shape_(addChild(make<Bubble>(kbubbletail ? *kbubbletail : Kbubbletail::Bottom, tailHeight, tailOffset))),
      field_(addChild(make<ChatTextField>(width, height + 2))),
      hideTimer_(make<Timer>(std::max(10.0, hideTimeout), 1, Listener(this, [this] { hide(); }))) {
    setName("bubble");
    setMouseEnabled(false);
    SpriteHelper::keepTaps(*shape_);  // while it is a notice; words let them through
    field_->setTouchable(false);
    reset();
    setVisible(false);
    setAlpha(0);
}

// Defined here because the header only declares Bubble and ChatTextField, and here their headers
// are included.
ChatBubble::~ChatBubble() = default;

// --- lines ---

void ChatBubble::show(const std::string& chat, bool fClear, int chatType, const std::string& format) {
    if (chat.empty()) return;
    // Stops the countdown of the previous line, which could otherwise take the new one away early.
    // appear starts it again once the field has scrolled.
    hideTimer_->reset();
    if (chatType == kChatTypeWhisper) return showWhispers(chat);
    if (chatType == kChatTypeSystem) return showSystemChat(chat);
    std::string markup = chat;
    std::uint32_t color = putLine(chat, chatType, format, markup);
    // The exchange stands first so that shown_ is updated whatever the other tests say. A bubble
    // that was hidden, held a whisper or notice, or had another colour starts over; otherwise the
    // line joins those already there.
    const bool fFresh = std::exchange(shown_, Words) != Words || color != shape_->color || !visible();
    if (fFresh) {
        shape_->color = color;
        reset();
        field_->align(TextAlign::Center);
    }
    // It keeps the last few lines only, whoever floods it.
    if (!visible() || fClear || fFresh) lines_.clear();
    lines_.push_back(markup);
    // With a fifth line the first is dropped and the field is written anew from the four that
    // remain, as appending alone can't remove anything. Up to four, appending is enough.
    if (lines_.size() > kMostLines) {
        lines_.pop_front();
        field_->setText(lines_.front());
        for (std::size_t i = 1; i < lines_.size(); ++i) field_->appendText(lines_[i]);
    } else if (lines_.size() > 1) {
        field_->appendText(markup);
    } else {
        field_->setText(markup);
    }
    fit(maxHeight_);
    // The shape hugs the text and stays centred in the body. In a body 108 wide, text 60 wide
    // gives a shape 70 wide that begins at 54 - 35 + 1 = 20; text 20 wide still gets 40.
    double width = std::max(kSmallestWidth, field_->textWidth() + kTextMargin);
    shape_->draw(bodyWidth_ / 2 - width / 2 + 1, 0, width, bodyHeight_);
    field_->setY(bodyHeight_ / 2 - std::min(field_->textHeight() + 4, field_->visibleHeight()) / 2);
    appear();
}

// The bubble's colour for such a line, and the line as markup.
std::uint32_t ChatBubble::putLine(const std::string& chat, int chatType, const std::string& format,
                                  std::string& markup) {
    // For kinds with fixed colours: sets the markup of the line and hands back the colour of the
    // bubble. The player's own format_ is left as it was.
    auto plain = [&](std::uint32_t text, std::uint32_t bubble) {
        field_->resetTextFormat();
        field_->align(TextAlign::Center);
        char tag[32];
        std::snprintf(tag, sizeof tag, "<font color=\"#%06x\">", unsigned(text));
        markup = tag + chat;
        return bubble;
    };
    switch (chatType) {
        case kChatTypeClosed:
            return plain(Colors::Black, kChatBubbleColorClosed);
        case kChatTypeNPC:
            return plain(Colors::White, kChatBubbleColorNPC);
        case kChatTypeNormal:
            break;
        default:
            // Thrown before shown_, lines_ or the shape's colour change. Whispers and notices have
            // their own paths in show and don't come here.
            throw std::invalid_argument("invalid chat bubble type " + std::to_string(chatType));
    }
    // A format stays in force for later lines that bring none. If it can't be read, the line gets
    // the default look on the normal bubble colour.
    if (!format.empty()) format_ = format;
    std::optional<ChatFormat> look = ChatFormat::read(format_);
    markup = look.value_or(ChatFormat()).fontTag() + lineMarkup(chat);
    return look ? look->background : kChatBubbleColorNormal;
}

// --- whispers ---

void ChatBubble::queueWhisperChat(const std::string& chat) {
    // closeRead counts from the latest whisper, so a new one restarts the time needed to read them
    // all.
    whispered_ = Clock::now();
    if (whispers_.empty()) {
        whispers_ = chat;
        // Registered only when the store goes from empty to filled, so one entry covers all
        // whispers until closeWhispers empties it.
        return OpenQuestions::add(OpenQuestions::Whisper, userID_, {this, &ChatBubble::closeWhispers});
    }
    // The name stands there once.
    std::size_t colon = chat.find(':');
    // From "Bob:\nhi" only "hi" is added, since the first whisper was stored whole with its name.
    // Text before a colon that can't be a user name belongs to the message and stays.
    bool fNamed = colon != std::string::npos && HelperString::isValidUserName(chat.substr(0, colon));
    std::string text = HelperString::trim(fNamed ? chat.substr(colon + 1) : chat);
    if (text.empty()) return;
    whispers_ += "\n" + text;
    // The name stays, the oldest line goes.
    if (std::size_t(std::ranges::count(whispers_, '\n')) <= kMostWhispers) return;
    const std::size_t first = whispers_.find('\n');
    // Cuts from the first line break up to the second: "Bob:\na\nb" becomes "Bob:\nb". At least
    // nine breaks exist at this point, so the second is always found.
    whispers_.erase(first, whispers_.find('\n', first + 1) - first);
}

// Takes all that follows the first line break. A store without a break counts as having nothing
// unread.
std::string ChatBubble::unreadWhispers() const {
    const std::size_t name = whispers_.find('\n');
    return name == std::string::npos ? "" : whispers_.substr(name + 1);
}

// Nobody has seen whispers behind a card, a page or somebody else's words, nor where they wait behind a question. What
// she has said to all stands in their place.
void ChatBubble::closeRead(bool fInWindow) {
    // Before that, nobody has read them. The chat window tells of its own after 600 ms.
    const double reading = fInWindow ? 500 : 1000;
    // The button with this name is there only while the whisper box shows. For a whisper 700 ms
    // old, an answer in the chat window closes it, but one given elsewhere doesn't, as that needs
    // 1000 ms.
    const DisplayObject* reply = childByName("reply");
    const bool fSeen = stage() && (reply ? stage()->isReached(*reply) : shown_ != Notice);
    if ((fSeen || fInWindow) && Clock::now() - whispered_ >= reading) closeWhispers();
}

void ChatBubble::showWhispers(const std::string& chat) {
    // An empty text adds nothing and shows again what is stored; showNextQueuedChat relies on
    // this.
    if (!chat.empty()) queueWhisperChat(chat);
    if (whispers_.empty()) return;
    hideTimer_->reset();
    if (!visible() || shown_ != Whispers) reset();
    shown_ = Whispers;
    shape_->color = kChatBubbleColorWhisper;
    field_->resetTextFormat();
    alignLeft();
    field_->replaceText(lineMarkup(whispers_));
    field_->setTextColor(Colors::White);
    colorName(kChatBubbleNameColor);
    auto reply = make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.whisper.reply"),
        Btncontrol::Function(this,
                             [this](MouseEvent& event) {
                                 event.stopPropagation();
                                 this->reply();
                             }),
        kReplyWidth);
    reply->setName("reply");
    fit(maxHeight_);
    // Must follow fit, which sets the body height from the text alone, and come before the box is
    // drawn with the height that includes the button.
    bodyHeight_ += reply->height() + 6;
    drawWhisperBox(reply);
    appear();
}

// A name on a line of its own, small enough to stay on it.
void ChatBubble::colorName(std::uint32_t color) {
    // Reads the text as displayed, not the markup, so that positions match characters. In
    // "Bob:\nhi" the colon is at 3, and the format covers the four characters of "Bob:".
    const std::string& text = field_->text();
    std::size_t colon = text.find(":\n");
    if (colon == std::string::npos || colon == 0 || !HelperString::isValidUserName(text.substr(0, colon))) return;
    const int end = int(colon) + 1;  // such names are plain letters
    TextFormat format = field_->defaultTextFormat();
    format.color = color;
    field_->setTextFormat(format, 0, end);
    // While the colon falls on a later line, the name has wrapped. The size drops by one and is
    // applied again before the next look, because the wrapping depends on it. From 11 it goes no
    // lower than 8, even if the name still wraps.
    while (field_->getLineIndexOfChar(end - 1) > 0 && *format.size > kSmallestName) {
        format.size = *format.size - 1;
        field_->setTextFormat(format, 0, end);
    }
}

void ChatBubble::drawWhisperBox(const Ref<DisplayObject>& reply) {
    // A further whisper can arrive while the box is open, and its old buttons would otherwise stay
    // underneath the new ones.
    removeButtons();
    auto close = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this](MouseEvent& event) {
                                        event.stopPropagation();
                                        closeWhispers();
                                    }));
    // Measured before the cross is scaled to half, so the limit of 20 refers to its full size.
    const bool fLarge = close->width() > 20;
    if (fLarge) bodyHeight_ += 6;
    field_->setY(fLarge ? 6 : 2);
    shape_->drawSquare(0, 0, bodyWidth_, bodyHeight_);
    close->setScale(0.5);
    close->setPosition(bodyWidth_ - close->width() * 5 / 6, -close->height() / 6);
    addChild(close);
    reply->setPosition(bodyWidth_ / 2 - reply->width() / 2, bodyHeight_ - reply->height() - 5);
    addChild(reply);
}

// Opens the whisper chat with this user and counts as having read what he wrote.
void ChatBubble::reply() {
    SystemLink::navigateTo("whisperchat?userid=" + std::to_string(userID_));
    closeWhispers();
}

void ChatBubble::closeWhispers() {
    // Cleared before hide, which would otherwise find them waiting and show them again. If the
    // bubble shows something else, they are just dropped.
    whispers_.clear();
    if (shown_ == Whispers) hide(false);
}

// --- notices ---

void ChatBubble::showSystemChat(const std::string& chat, const Buttons& buttons, const Callback<void()>& onClickClose) {
    // A new text replaces the stored notice together with its buttons and close callback. An empty
    // one shows the stored notice again, as after whispers or spoken words.
    if (!chat.empty()) {
        system_ = chat;
        buttons_ = buttons;
        onClickClose_ = onClickClose;
    }
    if (system_.empty()) return;
    if (!buttons.empty()) buttons_ = buttons;
    // "No" comes where "Reply" was: whoever is about to tap there hasn't read the question yet.
    if (visible() && shown_ == Whispers && stage()) LastTap::of(*stage()).uncovered(bounds(stage()));
    hideTimer_->reset();
    reset();
    shown_ = Notice;
    shape_->color = kChatBubbleColorSystem;
    field_->resetTextFormat();
    alignLeft();
    field_->setText(system_);
    field_->setTextColor(Colors::White);
    colorName(Colors::Green);
    fit(kSystemHeight);
    // Fit leaves room for the text alone, so the height of the buttons is added here, with a gap
    // of 2 for each. drawSystemBox fills that room from below.
    for (const Ref<DisplayObject>& button : buttons_) bodyHeight_ += button->height() + 2;
    drawSystemBox();
    appear();
}

void ChatBubble::drawSystemBox() {
    removeButtons();
    auto close = make<SpriteButton>(
        Plat::current().fSupportsTouchInput() ? Kbutton::CloseX() : Kbutton::CloseXMini(),
        Btncontrol::Function(this, [this](MouseEvent& event) {
            event.stopPropagation();
            // Taken out first so that it runs once, and called last so that a new notice it may
            // open isn't wiped by closeSystem.
            const auto closed = std::exchange(onClickClose_, nullptr);
            closeSystem();
            closed();
        }));
    const bool fLarge = close->width() > 20;
    close->setName("closeNotice");
    // The words begin below the cross, a small one stands out over the corner.
    const double above = fLarge ? close->height() : close->height() / 2;
    bodyHeight_ += above;
    field_->setY(above);
    shape_->drawSquare(0, 0, bodyWidth_, bodyHeight_);
    shape_->setTouchable(true);
    close->setPosition(bodyWidth_ - close->width() * (fLarge ? 1 : 0.6), fLarge ? 0 : -0.4 * close->height());
    addChild(close);
    // Buttons are stacked upwards from the last one. In a body 100 high with two buttons of 20,
    // the last stands at 75 and the first at 53.
    double bottom = bodyHeight_ - 5;
    for (auto button = buttons_.rbegin(); button != buttons_.rend(); ++button) {
        (*button)->setPosition(shape_->bodyWidth() / 2 - (*button)->width() / 2, bottom - (*button)->height());
        bottom -= (*button)->height() + 2;
        (*button)->listen("click", this, &ChatBubble::onButton);
        addChild(*button);
    }
}

void ChatBubble::onButton(Event& event) {
    event.stopPropagation();
    auto button = dynamic_cast<DisplayObject*>(event.currentTarget());
    std::string name = button ? button->name() : "";
    // Emptied before the event goes out. A listener may then show the next notice, and the hide
    // below leaves that one standing.
    system_.clear();
    buttons_.clear();
    dispatchEvent(Event("button:" + name));
    hide(false);
}

void ChatBubble::closeSystem() {
    system_.clear();
    buttons_.clear();
    // A notice that merely waits is dropped without touching what is on show.
    if (shown_ == Notice) hide(false);
}

void ChatBubble::showNextQueuedChat() {
    // A notice goes before whispers; those stay stored and come when it is closed.
    if (!system_.empty()) {
        showSystemChat();
    } else {
        showWhispers({});
    }
}

// --- coming and going ---

void ChatBubble::hide(bool fFadeOut) {
    const bool fAsks = !system_.empty() && shown_ == Notice;
    if (!visible() || fAsks) return;  // a question stays until it is answered
    if (hasQueuedChat()) {
        // Made invisible first so that showWhispers sets the box up from scratch. Showing may
        // start a fade from a half faded bubble, so that is stopped and the opacity set to full.
        setVisible(false);
        showNextQueuedChat();
        if (fade_) fade_->stop();
        setOpacity(1);
    } else if (fFadeOut) {
        fadeTo(0);
    } else {
        if (fade_) fade_->stop();
        setOpacity(0);
        hidden();
    }
}

void ChatBubble::hidden() {
    // Every finished fade ends up here, also one that brought the bubble in. The opacity tells
    // them apart.
    if (alpha() >= 0.5) return;
    hideTimer_->reset();
    setVisible(false);
    aside_ = 0;  // her next words may come elsewhere
    dispatchEvent(Event(HIDE_BUBBLE));
}

void ChatBubble::appear() {
    if (alpha() < 1) fadeTo(1);
    setVisible(true);
    dispatchEvent(Event(DRAW_BUBBLE));
    // Whispers and notices get no countdown. The kind is checked when the scroll ends, since it
    // may have changed by then.
    field_->scroll(kScrollPerLine, {this, [this] {
                                        if (shown_ == Words) hideTimer_->start();
                                    }});
}

void ChatBubble::fadeTo(double alphaEnd) {
    if (fade_) fade_->stop();
    fade_ = make<ValueTween>(
        ValueTween::Function(this, &ChatBubble::setOpacity),
        ValueTween::Function(this,
                             [this](double value) {
                                 setOpacity(value);
                                 hidden();
                             }),
        alpha(), alphaEnd, kFadeTime);
}

void ChatBubble::setOpacity(double alpha) {
    setAlpha(alpha);
    dispatchEvent(Event(UPDATE_BUBBLE));
}

// The lower edge stays where it is.
void ChatBubble::reset() {
    // With y 100, a body of 40 and a full height of 72 at scale 1, y becomes 68 and the lower edge
    // stays at 140. This needs the old bodyHeight_, so it comes before the next line.
    setY(y() + (bodyHeight_ - maxHeight_) * scaleY());
    bodyHeight_ = maxHeight_;
    field_->reset();
    field_->setX(0);
    field_->setWidth(bodyWidth_);
    field_->setHeight(bodyHeight_);
    shape_->setTouchable(false);
    removeButtons();
}

void ChatBubble::alignLeft() {
    constexpr double kEdge = 6;
    field_->align(TextAlign::Left);
    field_->setX(kEdge);
    field_->setWidth(bodyWidth_ - 2 * kEdge);
}

// The shape and the field are the first two children from the constructor on; whatever lies above
// them is a button.
void ChatBubble::removeButtons() {
    while (numChildren() > 2) removeChildAt(2);
}

// Whole lines: half a line can't be read.
void ChatBubble::fit(double limit) {
    constexpr double kAbove = 2;
    const double text = field_->textHeight(), line = text / std::max(1, field_->numLines());
    // With a limit of 72 and six lines of 15, the field gets 2 + 4 * 15 = 62 and the body 72. Two
    // such lines fit whole, and the body shrinks to 40.
    field_->setHeight(text + kAbove > limit ? kAbove + std::floor((limit - kAbove) / line) * line : limit);
    bodyHeight_ = std::min(limit, std::max(field_->textHeight() + kTextMargin, kSmallestHeight));
}

// --- shape ---

double ChatBubble::getActualBubbleWidth() const { return shape_->bodyWidth(); }
double ChatBubble::getTailHeight() const { return shape_->tailHeight; }
const Kbubbletail& ChatBubble::getKbubbletail() const { return *shape_->kbubbletail; }

void ChatBubble::setTailHeight(double height, bool fAnimate) {
    // The same target again leaves a running animation alone. Without animation the call goes on,
    // because the tail may still be on its way there.
    if (height == std::exchange(finalTail_, height) && fAnimate) return;
    if (tail_) tail_->stop();
    const double change = height - shape_->tailHeight;
    if (visible() && fAnimate) {
        // Growing takes 10 per unit and shrinking 20: from 14 to 24 lasts 100, the way back 200.
        tail_ = make<ValueTween>(this, shape_->tailHeight, height, std::abs(change) * (change > 0 ? 10 : 20));
    } else {
        shape_->tailHeight = height;
        if (visible() && change) redraw();
    }
}

void ChatBubble::onTweenUpdate(double value) {
    // Moves in whole units, so steps in between cost no redraw. The body rises by what the tail
    // gains, which keeps the tip in place.
    const double height = int(value), change = height - std::exchange(shape_->tailHeight, height);
    if (change == 0) return;
    redraw();
    setY(y() - change * scaleY());
}

void ChatBubble::setTailOffset(double offset) {
    shape_->tailOffset = offset;
    if (visible()) redraw();
}

void ChatBubble::standOver(const DisplayObject& person, Point head) {
    constexpr double kEdge = 4;
    if (!parent() || !person.stage()) return;
    head = SpriteStage2d::mapCoordToGlobal(&person, head);
    const double scale = matrixTo(stage2d()).a, width = bodyWidth_ * scale;
    const Rect window = SpriteStage2d::window();
    const double middle = head.x + aside_;
    // In a window from 0 to 320, a bubble 108 wide at scale 1 over a head at 30 would begin at -24
    // and is held at 4. The tail then gets 30 - 4 - 54 = -28 from the middle and still points at
    // the head.
    const double left = std::clamp(middle - width / 2, window.x + kEdge, window.right() - width - kEdge);
    const double top = head.y - (bodyHeight_ + shape_->tailHeight) * scale;
    const Point at = SpriteStage2d::mapCoordToLocal(parent(), {left, top});
    setPosition(at.x, at.y);
    const double tail = (head.x - left - width / 2) / scale;
    // Smaller changes are ignored, as each new offset redraws a visible bubble and raises an
    // event.
    if (std::abs(tail - shape_->tailOffset) > 0.5) setTailOffset(tail);
}

Rect ChatBubble::body() const {
    const Matrix toStage = matrixTo(stage2d());
    return {toStage.tx, toStage.ty, bodyWidth_ * toStage.a, bodyHeight_ * toStage.a};
}

void ChatBubble::setAside(double aside) {
    // The distance is in screen units, the tail offset in the bubble's own. At a screen scale of
    // 2, going from 0 to 20 shifts the body by 10 and the tail by -10, so the tip stays put.
    const double by = (aside - std::exchange(aside_, aside)) / matrixTo(stage2d()).a;
    if (by == 0) return;
    setX(x() + by * scaleX());
    setTailOffset(shape_->tailOffset - by);
}

double ChatBubble::readableScale() {
    constexpr double kUsual = ChatFormat::kSmall, kMouse = 1.05, kFinger = 1.15;
    // The fixed factors are lower bounds; where legible text needs more than that, its ratio to
    // the usual size wins.
    return std::max(Plat::current().fSupportsTouchInput() ? kFinger : kMouse, TextHelper::legible(kUsual) / kUsual);
}

void ChatBubble::setKbubbletail(const Kbubbletail& tail) {
    // Only the address is kept, so the tail must outlive its use by the shape.
    shape_->kbubbletail = &tail;
    if (visible()) redraw();
}

void ChatBubble::redraw() {
    shape_->redraw();
    dispatchEvent(Event(DRAW_BUBBLE));
}

}  // namespace zantalia
