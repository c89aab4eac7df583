#include "client/payment/DungeonUpsell.h"

#include "client/boot/Plat.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/web/SystemLink.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;

static Ref<runtime::DisplayObject> offer(bool fObsidian) {
    constexpr double kWidth = 268, kButtonWidth = 192, kButtonHeight = 40, kGap = 20;
    auto offer = make<Sprite>();
    auto text = offer->addChild(make<LocaleTextField>());
    text->setDefaultTextFormat({.font = Klocalefont::NORMAL, .size = 14, .color = Colors::Ink});
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(kWidth);
    text->setAutoSize(runtime::TextField::AutoSize::Left);
    text->setText(LS(fObsidian ? "shell.obsidiankey.upsell" : "shell.goldenkey.upsell"));
    if (!Plat::current().fSupportsResidencyPurchase()) return offer;
    const char* link = fObsidian ? "payment/devuzavi" : "payment/upgrade";
    const auto follow = [link, offer = offer.get()] {
        SystemLink::navigateTo(link);
        for (runtime::DisplayObject* dob = offer; dob; dob = dob->parent()) {
            if (auto* box = dynamic_cast<DungeonUpsell*>(dob)) return box->close();
        }
    };
    auto button = offer->addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("shell.goldenkey.subscribe"), Btncontrol::Function(offer, follow), int(kButtonWidth),
        int(kButtonHeight)));
    button->setPosition((kWidth - button->width()) / 2, text->height() + kGap);
    return offer;
}

DungeonUpsell::DungeonUpsell(bool fObsidian)
    : DialogMessageBox(LS(fObsidian ? "shell.place.name157" : "shell.goldenkey.cellar"), DialogRows{offer(fObsidian)},
                       Dlbs(), 300, true) {}

static const ShellDialogs::Entry kDungeonUpsell("DungeonUpsell", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    return make<DungeonUpsell>();
});
static const ShellDialogs::Entry kObsidianUpsell("ObsidianUpsell", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    return make<DungeonUpsell>(true);
});

}  // namespace zantalia
