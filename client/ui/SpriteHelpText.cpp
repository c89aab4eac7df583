/*
 * Builds the question mark with its explanation, labels that carry one, and the dialog that shows
 * refused texts. The button owns its pop-up and the Popover beside it, and both go together in
 * closePopUp(), whichever way the closing starts. The dialog measures each text, strips and
 * colours the marked words, and puts what is too tall into a scrolling pane.
 */
#include "client/ui/SpriteHelpText.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/PopUpMessage.h"
#include "client/ui/Popover.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteButtonHelp::SpriteButtonHelp(FString help, int width, int height)
    : SpriteButton(Kbutton::Question()), help_(std::move(help)), dxWidth_(width), dyHeight_(height) {
    resize(14, 14);
    listen("click", this, &SpriteButtonHelp::open);
}

// Works as a switch: a click while the pop-up is open closes it.
void SpriteButtonHelp::open() {
    if (popUp_) return closePopUp();
    popUp_ = make<PopUpMessage>(dxWidth_, dyHeight_);
    popUp_->show(LS("dialog.button_help"), help_);
    Point at = SpriteStage2d::mapCoordToGlobal(this, {0, 0});
    // Centres the pop-up on the button's origin. Near an edge it would stick out, so it is then
    // pushed back to at least 20 inside the stage.
    popUp_->setPosition(at.x - dxWidth_ / 2.0, at.y - dyHeight_ / 2.0);
    stage2d()->addChild(popUp_);
    constexpr int border = 20;
    SpriteHelper::restrictPosition(
        *popUp_, border, border, int(stage2d()->width()) - border, int(stage2d()->height()) - border);
    popUp_->listen("close", this, &SpriteButtonHelp::closePopUp);
    open_ = make<Popover>(*popUp_, *this, Popover::Function(this, &SpriteButtonHelp::closePopUp));
}

void SpriteButtonHelp::closePopUp() {
    open_ = nullptr;
    // popUp_ is emptied before the removal, so a call that comes in during it finds nothing left
    // to close.
    if (popUp_) std::exchange(popUp_, nullptr)->removeFromParent();
}

Ref<SpriteButtonHelp> SpriteHelpText::spriteButtonHelp(const FString& help, int width, int height) {
    return make<SpriteButtonHelp>(help, width, height);
}

Ref<SpriteLabelWithHelp> SpriteHelpText::spriteLabelWithHelp(
    const FString& label, const FString& help, const TextFormat& textformatStyle, int width, int height, bool fWordWrap,
    bool fMultiline, int dxBtnOffset, int dyBtnOffset, int widthHelp) {
    auto line = make<SpriteLabelWithHelp>();
    line->textfield = TextHelper::addDialogText(*line, label, 0, 0, textformatStyle);
    line->textfield->setAutoSize(TextField::AutoSize::None);
    line->textfield->setMultiline(fMultiline);
    line->textfield->setWordWrap(fWordWrap);
    // No wider than its text, or one that runs to the left would lie under the question mark.
    const double shown = fWordWrap ? width : std::min<double>(width, std::ceil(line->textfield->textWidth()) + 4);
    // With a width of 200 and text 63.4 wide, a field that does not wrap becomes 64 + 4 = 68 wide;
    // a wrapping one keeps all 200.
    line->textfield->setSize(shown, height);
    if (help.length() == 0) return line;
    auto button = spriteButtonHelp(help, widthHelp ? widthHelp : width, height);
    // Follows the measured text but starts no further right than the label's full width, before
    // the offset is added.
    button->setPosition(std::min<double>(width, line->textfield->textWidth()) + dxBtnOffset, dyBtnOffset);
    line->addChild(button);
    return line;
}

// --- refused texts ---

// What is long scrolls, from its first refused word on.
static Ref<DisplayObject> scrolled(const Ref<LocaleTextField>& text, int firstBad, int width, int height) {
    constexpr int kSeenBefore = 40;
    auto pane = make<ScrollableTabPane>(
        width, height, ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .alpha = 0});
    text->setWidth(width - pane->getScrollbarWidth());
    // Measured after the width is set, because the scroll bar takes room and narrower text wraps
    // into more lines.
    text->setHeight(text->textHeight() + 6);
    text->setMouseEnabled(false);
    pane->insert(text);
    pane->updateScrollBar(int(text->height()));
    // Leaves 40 of the text above the word in view: a word at 300 scrolls the pane to 260. Without
    // bounds for that character the pane is not scrolled.
    if (const std::optional<Rect> bad = text->charBounds(firstBad)) pane->scrollTo(int(bad->y) - kSeenBefore);
    return pane;
}

DialogBadWords::DialogBadWords(const FString& subject, const FString& body, const char* title)
    : DialogBase2(415, 0, {make<Dlb>(LS("profile.button.close"))}, LS(title), {.fEnableAutoDialogScaling = true}) {
    constexpr int kMost = 260;
    layout();
    double height = 0;
    for (const FString& text : {subject, body}) {
        if (text.length() == 0) continue;
        auto field = make<LocaleTextField>();
        field->setDefaultTextFormat(Styles::textformatDialogText);
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(dxWidthInner());
        field->setLocaleText(text);
        // Taken before the tags go: in "an <bad>x</bad>" the tag starts at 3, and so does x
        // afterwards. Without a tag it is the length of the whole text.
        const int firstBad = FS(field->text().substr(0, field->text().find("<bad>"))).length();
        markBadWords(*field);
        field->setHeight(field->textHeight() + 6);
        const bool fLong = field->height() > kMost;
        auto shown = addChild(fLong ? scrolled(field, firstBad, dxWidthInner(), kMost) : Ref<DisplayObject>(field));
        shown->setPosition(xLeft(), yTop() + height);
        // A subject 30 high puts the body at 40; a body of 300 scrolls within 260, so the total is
        // 40 + 270 = 310.
        height += (fLong ? kMost : field->height()) + 10;
    }
    resize(-1, int(height), true);
}

// Each round removes one opening and one closing tag, so the loop ends; a tag without a partner
// stays in the text.
void DialogBadWords::markBadWords(TextField& textfield) {
    constexpr std::string_view open = "<bad>", close = "</bad>";
    // find() counts bytes while the field's ranges count characters as FString does, so text
    // beyond ASCII needs this conversion.
    auto unitsBefore = [&](std::size_t byte) { return FS(textfield.text().substr(0, byte)).length(); };
    while (true) {
        std::size_t start = textfield.text().find(open), end = textfield.text().find(close);
        if (start == std::string::npos || end == std::string::npos) return;
        int from = unitsBefore(start), to = unitsBefore(end);
        // The closing tag goes first, which leaves from valid when it lies ahead. In "a
        // <bad>b</bad>" from is 2 and to is 8; removing 8 to 14 and then 2 to 7 leaves "a b".
        textfield.replaceText(to, to + int(close.size()), "");
        if (from < to) textfield.setTextFormat(Styles::textformatEmailBadWord, from, to);
        // A closing tag that stood before the opening one has just moved it 6 to the left.
        if (from > to) from -= int(close.size());
        textfield.replaceText(from, from + int(open.size()), "");
    }
}

// --- drawings ---

Ref<DisplayObject> Asset::createTopBarHighlight() { return ArtLibrary::create("Profile_TopBar_Highlight"); }

Ref<DisplayObject> Asset::createIconCoin() { return ArtLibrary::create("Coin_Med"); }

Ref<Sprite> Asset::createObjectBox(int dx, int dy) {
    auto box = make<Sprite>();
    DrawUtils::fillRoundRect(box->graphics(), 0, 0, dx, dy, 0, 4, 0.25);
    return box;
}

}  // namespace zantalia
