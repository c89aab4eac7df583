#include "client/payment/ArtOffer.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

ArtOffer::ArtOffer(const std::string& art, Point size, Texts texts) : size_(size), texts_(std::move(texts)) {
    loader_ = ShellResources::getExternalDialog(art + ".svg", {this, &ArtOffer::onLoaded});
}

void ArtOffer::onLoaded(const Ref<DisplayObject>& content) {
    if (!stage()) return;  // another dialog has taken its place
    const auto art = as<Container>(content);
    if (!art) {
        hide();
        return ShellSingleton::shell()->showDialog("upsell");
    }
    for (const auto& [name, key] : texts_) {
        DisplayObject* part = SpriteHelper::getByName(art.get(), name);
        if (auto* field = dynamic_cast<TextField*>(part)) LocaleTextField::replaceTextField(field, LS(key));
        if (auto* button = dynamic_cast<ArtButton*>(part)) ButtonUtils::setButtonText(*button, LS(key));
    }
    addChild(art);
    art->setPosition(std::floor(-size_.x / 2), std::floor(-size_.y / 2));
    connect(*art);
}

void ArtOffer::connect(Container& art) {
    const auto on = [&](const char* name, const Listener& listener) {
        if (DisplayObject* button = SpriteHelper::getByName(&art, name)) button->addEventListener("click", listener);
    };
    on("upgradeButton", {this, [this] {
                             SystemLink::navigateTo("payment/upgrade");
                             hide();
                         }});
    on("closeButton", {this, [this] { hide(); }});
}

static ArtOffer::Texts beachTexts() {
    ArtOffer::Texts texts = {
        {"become_text", "beachupsell.title1"},
        {"beach_text", "beachupsell.title2"},
        {"upgradeButton", "upsell.upgrade"},
        {"closeButton", "upsell.notnow"}};
    for (int i = 0; i <= 10; ++i) texts["text" + std::to_string(i)] = "beachupsell.text" + std::to_string(i);
    return texts;
}
BeachUpsell::BeachUpsell() : ArtOffer("upsell/beach_upsell", {641, 481}, beachTexts()) {}

void CaddelowUpsell::connect(Container& art) {
    constexpr double kCrossX = 345, kCrossY = -267;
    art.setButtonMode(true);
    art.listen("click", this, [this] {
        const std::string site = ShellSettings::getInstance()->partnerURL();
        if (!site.empty()) URLHelper::openWindow(site + "/gold");
        hide();
    });
    auto close = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { hide(); })));
    close->setName("closeDialog");
    close->setPosition(kCrossX, kCrossY);
}

template <class Offer>
static Ref<DisplayObject> makeOffer(Shell&, int) {
    return make<Offer>();
}
static const ShellDialogs::Entry kPark("ParkUpsell", &makeOffer<SohoParkUpsell>),
    kCaddelow("caddelowUpsell", &makeOffer<CaddelowUpsell>),
    kBeach("BeachUpsell", [](Shell&, int) -> Ref<DisplayObject> {
        if (!Plat::current().fSupportsResidencyPurchase()) return nullptr;
        return make<BeachUpsell>();
    });

}  // namespace zantalia
