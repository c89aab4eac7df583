#include "client/payment/SpriteUpsell.h"

#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Player.h"
#include "client/payment/SpriteBonusOffer.h"
#include "client/payment/offerResidency.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/Shade.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using namespace runtime;

static bool fUpsellShown = false;

// From the menus and notices, to whom it may be of interest.
static const ShellDialogs::Entry kUpsellDialog("upsell", [](Shell& shell, int) -> Ref<DisplayObject> {
    ShellDialogContainer& layer = *ShellDialogContainer::getInstance();
    const Ref<Player> me = shell.getMe();
    if (!Plat::current().fSupportsResidencyPurchase()) {
        offerResidency();
    } else if (layer.numChildren() == 0 && !me->isGuest && !me->isMember && shell.getUI().isNavigationEnabled()) {
        auto upsell = make<SpriteUpsell>();
        upsell->setName("shell.upsell");
        upsell->show(layer, 0, 0, ShellSettings::getInstance()->upsellBonusGems());
    }
    return nullptr;
});

bool SpriteUpsell::hasShown() { return fUpsellShown; }
void SpriteUpsell::resetShown() { fUpsellShown = false; }

static const PlayerReset::Entry kForgetUpsell(&SpriteUpsell::resetShown);

SpriteUpsell::SpriteUpsell() = default;
SpriteUpsell::~SpriteUpsell() = default;

void SpriteUpsell::show(Container& parent, int x, int y, bool fBonus) {
    at_ = {double(x), double(y)};
    parent.addChild(this);
    setPosition(x, y);
    fUpsellShown = true;
    if (fBonus) {
        bonus_ = make<SpriteBonusOffer>();
        bonus_->setPosition(360, 10);
    }
    if (art_) return build();
    loader_ = ShellResources::getUpsellDialog({this, &SpriteUpsell::onArt});
}

void SpriteUpsell::showModal(bool fBonus) {
    overlay_ = make<Shade>();
    listen("escape", this, &SpriteUpsell::hide);
    show(*stage2d(), int(stage2d()->width() / 2), int(stage2d()->height() / 2), fBonus);
}

void SpriteUpsell::onArt(const Ref<DisplayObject>& art) {
    if (!art) return hide();
    art_ = art;
    build();
    dispatchEvent(Event("complete"));
}

void SpriteUpsell::build() {
    removeChildren();
    const Point size = {art_->width(), art_->height()};
    setPosition(at_.x - size.x / 2, at_.y - size.y / 2);
    if (overlay_) {
        overlay_->setPosition(-x(), -y());
        addChild(overlay_);
    }
    addChild(art_);
    if (bonus_) addChild(bonus_);
    auto upgrade = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("upsell.button"),
        Btncontrol::Function(this,
                             [this] {
                                 hide();
                                 SystemLink::navigateTo("payment/upgrade");
                             }),
        180, 52);
    upgrade->narrowTo(size.x - 412 - 20);
    upgrade->setPosition(412, 430);
    addChild(upgrade);
    auto close = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { hide(); }));
    close->setName("closeDialog");
    close->setPosition(size.x - close->width() - 25, 13);
    addChild(close);
    buildTexts(static_cast<Container&>(*art_));
}

void SpriteUpsell::buildTexts(Container& art) {
    for (int i = art.numChildren() - 1; i >= 0; --i) {
        auto field = dynamic_cast<TextField*>(art.childAt(i));
        if (!field || field->name().empty() || dynamic_cast<LocaleTextField*>(field)) continue;
        const std::string name = field->name();
        const bool fContext = name == "text0" && context_.length() > 0;
        auto text = LocaleTextField::replaceTextField(field, fContext ? context_ : FString(LS("upsell." + name)));
        if (name == "skip") text->listen("click", this, [this] { hide(); });
    }
}

}  // namespace zantalia
