#include "client/rooms/addons/PoolMenu.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using runtime::make;

PoolMenu::PoolMenu() {
    constexpr double kWidth = 280, kTitle = 48, kRow = 46, kMargin = 16;
    constexpr const char* kGames[] = {"shell.place.name136", "shell.place.name135"};
    const double height = kTitle + kRow * double(std::size(kGames)) + kMargin / 2;
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, height, Colors::PlumDeep, 28);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kWidth, height, Colors::Gold, 28, 1, 2);

    const auto addText = [this](const FString& text, double size, double y) {
        auto field = addChild(make<LocaleTextField>());
        field->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = size, .color = Colors::Cream});
        field->setAutoSize(runtime::TextField::AutoSize::Left);
        field->setText(text);
        field->setPosition(kMargin, y - field->height() / 2);
    };
    addText(LS("poolmenu.title"), 18, kTitle / 2);
    const auto leave = [this] {
        if (parent()) parent()->removeFromParent();
    };
    listen("escape", this, leave);
    auto close = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, leave)));
    close->setName("closeBtnIns");
    close->setPosition(kWidth - close->width() - 8, 8);

    double y = kTitle + kRow / 2;
    for (const char* game : kGames) {
        addText(LS(game), 15, y);
        auto play = addChild(make<SpriteButtonText>(Kbutton::ZTStandard(), LS("shell.place.comingsoon")));
        play->setFEnabled(false);
        play->setPosition(kWidth - kMargin - play->width(), y - play->height() / 2);
        y += kRow;
    }
}

static const Components::Entry<PoolMenu> kPoolMenuModule("pool_menu");

}  // namespace zantalia
