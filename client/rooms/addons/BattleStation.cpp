#include "client/rooms/addons/BattleStation.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/model/UIFlag.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::Filter;
using runtime::make;
using runtime::Sprite;
using runtime::TextFormat;

// The rules of dance-offs.
class SpriteHelp : public SpriteModal {
public:
    SpriteHelp() {
        auto back = addChild(ArtLibrary::create("MC_battlestation_help"));
        addText("battlestation.title",
                {.font = Klocalefont::BLACK, .size = 17, .color = Colors::Cream, .align = runtime::TextAlign::Center},
                55, 118, 310);
        double y = 173;
        constexpr double kHeights[] = {66, 51, 81}, kGap = 15;
        for (int i = 0; i < 3; ++i) {
            addText("battlestation.label" + std::to_string(i + 1),
                    {.font = Klocalefont::NORMAL, .size = 16, .color = Colors::Cream}, 106, y, 272);
            y += kHeights[i] + kGap;
        }
        auto close = addChild(make<SpriteButtonText>(
            Kbutton::ZTStandard(), LS("dialog.button_close"), Btncontrol::Function(this, [this] { this->close(); })));
        close->setPosition(back->width() - close->width() - 14, back->height() - close->height() - 7);
    }

private:
    void addText(const std::string& key, const TextFormat& format, double x, double y, double width) {
        auto field = addChild(make<LocaleTextField>());
        field->setDefaultTextFormat(format);
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(width);
        field->setAutoSize(format.align == runtime::TextAlign::Center ? runtime::TextField::AutoSize::Center
                                                                      : runtime::TextField::AutoSize::Left);
        field->setText(LS(key));
        field->setPosition(x, y);
    }
};

void BattleStation::onStart() {
    help_ = make<SpriteHelp>();
    buttons_ = make<Sprite>();
    auto leaders = buttons_->addChild(make<SpriteButtonText>(
        Kbutton::BigSilver(), LS("battlestation.leaders"),
        Btncontrol::Function(this, [] { SystemLink::navigateTo("menu/directory?submenu=Players"); })));
    leaders->setPosition(670, 48);
    auto help = buttons_->addChild(
        make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, &BattleStation::onClickHelp)));
    help->setScale(2);
    FilterHelper::setFiltersFor(help.get(), {Filter::glow(Colors::White, 1, 6, 6)});
    help->setPosition(leaders->x() + leaders->width() - help->width(), leaders->y() + leaders->height() + 10);
    hear(WorldEvent::CARD, {this, &BattleStation::onCard});
}

void BattleStation::onMyEntry() {
    if (buttons_->parent() || !knowsMe()) return;
    addChild(buttons_)->setX(-SpriteStage2d::designWidth / 2);  // add-ons begin in the middle
    if (UIFlag::BattleStationWelcome.fEnabled()) return;
    onClickHelp();
    UIFlag::BattleStationWelcome.setFEnabled(true);
}

// Somebody's card has the room to itself.
void BattleStation::onCard(WorldEvent& event) {
    if (event.getDialog()) {
        cardOf_ = event.getUserID();
    } else if (event.getUserID() == cardOf_) {
        cardOf_ = 0;
    }
    buttons_->setVisible(!cardOf_);
}

void BattleStation::onClickHelp() { help_->showFor(*this); }

static const Components::Entry<BattleStation> kBattleStationModule("battlestation");

}  // namespace zantalia
