#include "client/prizes/UpsellDialog2.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Tracking.h"
#include "client/model/Props.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

LowVeskDialog::LowVeskDialog() {
    setTouchable(false);
    addChild(TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 28, .color = Colors::White},
                                            LS("prizewheel.lowvesk.title"), PrizeDispenser::kFrameWidth));
    auto text = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = 16, .color = Colors::White}, LS("prizewheel.lowvesk.text"), 300);
    text->setPosition((PrizeDispenser::kFrameWidth - 300) / 2, 60);
    addChild(text);
}

// On a phone both the words and the place to tap grow around their middle.
static void enlarge(DisplayObject& skip) {
    constexpr double kSize = 13.5;
    const double scale = TextHelper::legible(kSize) / kSize, width = skip.width(), height = skip.height();
    skip.setScale(scale);
    skip.setPosition(skip.x() - (scale - 1) * width / 2, skip.y() - (scale - 1) * height / 2);
}

UpsellDialog2::UpsellDialog2() {
    const bool fTouch = Plat::current().fSupportsTouchInput();
    if (!fTouch && Props::Social::fFacebookCompatible()) {
        panels_.push_back({"dialog/upsell/facebook", 418, "upsell.btn_link", "account/promotions", "UpsellFacebook"});
    }
    if (!fTouch) {
        panels_.push_back({"dialog/upsell/become_resident", 380, "upsell.upgrade", "payment/upsell", "UpsellResident"});
    }
    panels_.push_back({"dialog/upsell/get_gems", 380, "upsell.btn_go", "menu/gems", "UpsellGems"});
    panels_.push_back(
        {"dialog/upsell/invite_friends", 380, "upsell.btn_invite", "profile/friends.invite", "UpsellInviteFriends"});
    index_ = Chance::below(panels_.size());
    DrawUtils::fillRect(graphics(), 0, 0, PrizeDispenser::kFrameWidth, PrizeDispenser::kFrameHeight, Colors::PlumDeep);
}

void UpsellDialog2::loadUpsell() {
    isLoaded_ = false;
    removeChildren();
    index_ = (index_ + 1) % panels_.size();
    const std::string url = Interface::getPathGameImages() + panels_[index_].url + ".svg?v=" + Version::getVersion();
    loader_ =
        make<ImageLoadHelper>(std::vector{url}, nullptr, ImageLoadHelper::Complete(this, &UpsellDialog2::onLoaded));
    loader_->load();
}

void UpsellDialog2::onLoaded() {
    const Ref<DisplayObject> movie = loader_->getContent(0);
    if (!movie) return;
    addChild(movie);
    addButtons();
    if (auto* parts = dynamic_cast<Container*>(movie.get())) setTexts(*parts);
    isLoaded_ = true;
}

void UpsellDialog2::addButtons() {
    const Panel& panel = panels_[index_];
    auto button = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS(panel.label), Btncontrol::Function(this, &UpsellDialog2::onClick), 180, 52);
    button->setPosition(panel.x, 385);
    addChild(button);
    if (!skip_) {
        skip_ = make<Sprite>();
        skip_->setName("skipOffer");
        DrawUtils::fillRect(skip_->graphics(), 0, 0, 80, 20, 0, 0);
        skip_->setButtonMode(true);
        skip_->listen("click", this, &UpsellDialog2::hide);
    }
    skip_->setScale(1);
    skip_->setPosition(panel.x + 40, 448);
    enlarge(*skip_);
    addChild(skip_);
}

void UpsellDialog2::setTexts(Container& movie) {
    static constexpr const char* kLeaning[] = {"become", "resident", "getmore", "invite", "getgems"};
    for (int i = movie.numChildren() - 1; i >= 0; --i) {
        auto* field = dynamic_cast<TextField*>(movie.childAt(i));
        if (!field || field->name().empty()) continue;
        const std::string name = field->name();
        const bool fLeaning = std::ranges::find(kLeaning, name) != std::end(kLeaning);
        auto text =
            LocaleTextField::replaceTextField(field, LS("upsell." + name), fLeaning ? Klocalefont::BLACK_OBLIQUE : "");
        if (name != "skip") {
            text->setDefaultTextFormat({.size = TextHelper::legible(text->defaultTextFormat().size.value_or(0))});
            text->setLocaleText(LS("upsell." + name));
            continue;
        }
        enlarge(*text);
        text->listen("click", this, &UpsellDialog2::hide);
    }
}

void UpsellDialog2::onClick() {
    track("click");
    SystemLink::navigateTo(panels_[index_].link);
    hide();
}

void UpsellDialog2::hide() {
    if (!parent()) return;
    removeFromParent();
    loadUpsell();
}

void UpsellDialog2::track(const std::string& verb) const {
    TrackPath({TrackPath::kPrizeCentral, Trk{panels_[index_].track}, Trk{verb}}).send();
}

}  // namespace zantalia
