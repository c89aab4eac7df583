/*
 * Shows one notice and takes it through its life. show() throws away the old content, builds the
 * new one from the top down while height_ grows, and starts the timer. When that runs out, the
 * notice fades to faint, waits a little, fades to nothing and leaves its parent; a click or the
 * close button goes straight to the last fade. Fades share fade_ and stop the timer, while moves
 * have a tween of their own and can run beside them. The owner must add the notice to a parent, as
 * without one it does not fade.
 */
#include "client/menus/ToasterMessage.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/StringUtils.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"
#include "runtime/InputEvents.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kSlowFade = 1500, kFastFade = 500, kPause = 200, kFaint = 0.25;
static constexpr double kCloseRoom = 25, kMargin = 12, kIconWidth = 32, kIconHeight = 36, kGap = 6, kLetters = 13.5;

// Runs once per start. The 1000 is only a first value, since show() sets the real delay.
ToasterMessage::ToasterMessage() : time_(make<Timer>(1000, 1, Listener(this, &ToasterMessage::startFadeOut))) {
    setName("toast");
    setMouseEnabled(false);
}

Ref<LocaleTextField> ToasterMessage::makeToasterTextField(std::uint32_t color) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = kLetters, .color = color});
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setMouseEnabled(false);
    return field;
}

// The link given with the toast goes before one in its words, and of those the first counts.
std::string ToasterMessage::linkOf(const Toast& toast) {
    if (!toast.link.empty()) return toast.link;
    const FString& words = toast.text;
    const std::string markup = words.isLocalized() ? words.toHtml() : words.toString();  // a name in it is no link
    constexpr std::string_view kBegin = "<a href=\"";
    const std::size_t begin = markup.find(kBegin);
    if (begin == markup.npos) return {};
    const std::size_t link = begin + kBegin.size();
    // If the tag begins at 4, the address begins at 4 + 9 = 13, and a closing quote at 17 gives 4
    // characters. Without a closing quote the rest of the text is taken.
    return markup.substr(link, markup.find('"', link) - link);
}

void ToasterMessage::show(const Toast& toast, double duration) {
    link_ = linkOf(toast);
    onLink_ = toast.onLink;
    fDone_ = false;
    // A fade still running would pull the alpha down again after it is set to 1.
    if (fade_) fade_->stop(false, true);
    setAlpha(1);
    removeChildren();
    auto face = addChild(make<Sprite>());
    face->setMouseChildren(false);
    face->setButtonMode(!link_.empty() || bool(onLink_));
    face->listen("click", this, &ToasterMessage::onClick);
    auto background = face->addChild(ArtLibrary::create("Toast_Background"));
    if (toast.color) DrawUtils::setColor(*background, toast.color);

    const bool fCloses = !Plat::current().fSupportsTouchInput();  // a finger dismisses a notice by touching it
    // The words may reach to 195 beside a close button, else to 208.
    height_ = addContent(*face, toast, kWidth - (fCloses ? kCloseRoom : kMargin));
    const bool fReward = !toast.coinReward.empty() && toast.coinReward != "0";
    // Stacked below the content and centred. A strip 200 wide and 42 high under content of 50
    // stands at (10, 50) and takes height_ to 98.
    for (const Ref<DisplayObject>& below : {fReward ? makeReward(toast.coinReward) : nullptr, toast.button}) {
        if (!below) continue;
        below->setPosition((kWidth - below->width()) / 2, height_);
        // These are children of the notice and not of its face, so a click on them hides it
        // without following the link.
        addChild(below)->listen("click", this, [this] { hide(); });
        setMeant(*below, Meant::Covered);  // a tap beside it does the same
        height_ += below->height() + kGap;
    }
    // Only now is the full height known.
    background->setWidth(kWidth);
    background->setHeight(height_);
    // Added last, to lie above the face.
    if (fCloses) addCloseButton();
    time_->reset();
    time_->setDelay(duration);
    time_->start();
}

// With an icon, the words begin at 12 + 32 + 6 = 50. Words 60 high give a bottom of 74 and stand
// at y 7. A picture without words may take up to 196 by 200 and is centred in the notice.
double ToasterMessage::addContent(Container& face, const Toast& toast, double right) {
    Ref<DisplayObject> image = toast.image;
    if (!image && ArtLibrary::has(toast.icon)) image = ArtLibrary::create(toast.icon);
    const bool fText = toast.text.length() > 0;
    double x = kMargin, bottom = kHeight;
    if (image) {
        face.addChild(image);
        SpriteHelper::scaleToFit(*image, fText ? kIconWidth : kWidth - 2 * kMargin, fText ? kIconHeight : 200);
        x += (fText ? kIconWidth : image->width()) + kGap;
        bottom = std::max(bottom, image->height() + 10);
    }
    if (fText) {
        auto text = face.addChild(makeToasterTextField());
        // The width comes before the height is read, since the wrapping decides how many lines
        // there are.
        text->setWidth(right - x);
        text->setHtmlText(toast.text);
        bottom = std::max(bottom, text->height() + 14);
        text->setPosition(x, (bottom - text->height()) / 2);
    }
    // The picture waits for the words, which may have pushed the bottom further down.
    if (image) {
        const double middle = fText ? kMargin + kIconWidth / 2 : kWidth / 2;
        SpriteHelper::centerUsingImageBounds(*image, int(middle), int(bottom / 2));
    }
    return bottom;
}

void ToasterMessage::addCloseButton() {
    constexpr double kInset = 5, kCross = 18;
    auto button = make<ShapedButton>("Toast_Close", Btncontrol::Function(this, [this](MouseEvent& event) {
                                         // The click ends here and doesn't reach the parents of
                                         // the button.
                                         event.stopPropagation();
                                         hide();
                                     }));
    button->setName("closeToast");
    // At x 197, just right of where the words end.
    button->setPosition(kWidth - kInset - kCross, kInset);
    addChild(button);
}

Ref<DisplayObject> ToasterMessage::makeReward(const std::string& coins) const {
    auto strip = make<Sprite>();
    DrawUtils::fillRoundRect(strip->graphics(), 0, 0, kWidth - 20, 42, Colors::Ink, 9, 0.6);
    auto bag = strip->addChild(ArtLibrary::create("Toast_CoinBag"));
    SpriteHelper::centerUsingImageBounds(*bag, 26, 21);
    auto amount = TextHelper::buildDialogText(
        FS(StringUtils::AddCommasToNumber(coins)), TextHelper::setFormat(18, Klocalefont::BLACK, Colors::Gold));
    amount->setPosition(54, 9);
    strip->addChild(amount);
    // The strip is only for show and takes no clicks itself.
    strip->setTouchable(false);
    return strip;
}

// --- its life ---

void ToasterMessage::onClick() {
    // Marks the notice as done and starts its fade before the link or callback runs. If there is a
    // link, onLink_ isn't called.
    hide();
    if (!link_.empty()) {
        SystemLink::navigateTo(link_);
    } else {
        onLink_();
    }
}

void ToasterMessage::moveTo(double y, double duration, double delay) {
    if (move_) move_->stop(false, true);
    move_ = make<TweenHelper>(Ref<DisplayObject>(this), "y", this->y(), y, duration, EasingSine::easeOut);
    move_->start(delay);
}

void ToasterMessage::fadeTo(double alpha, double duration, double delay) {
    // Once a fade begins, the time must not run out in the middle of it; isStanding() turns false
    // with this too.
    time_->reset();
    if (fade_) fade_->stop(false, true);
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", this->alpha(), alpha, duration, Easing::linear);
    fade_->start(delay, false, {this, &ToasterMessage::onFaded});
}

void ToasterMessage::startFadeOut() {
    if (parent()) fadeTo(kFaint, kSlowFade);
}

// Each fade ends here. After the slow one the alpha is 0.25, so a second follows to 0, and then
// the notice is removed. The limit of 0.2 must stay below kFaint, or the notice would vanish after
// the first fade.
void ToasterMessage::onFaded() {
    if (alpha() < 0.2) return removeFromParent();
    fadeTo(0, kFastFade, kPause);
}

void ToasterMessage::hide(double duration) {
    // Set even without a parent, when there is nothing to fade.
    fDone_ = true;
    if (parent()) fadeTo(0, duration);
}

}  // namespace zantalia
