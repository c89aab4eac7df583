#include "client/rooms/RadioSelector.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia {

using runtime::make;

static constexpr double kWidth = 236, kTitle = 38, kRow = 30, kMargin = 14;
static constexpr double kTop = 70;  // below the bar of the shell

RadioSelector::RadioSelector() {
    setName("radio_selector");
    setVisible(false);
    SpriteHelper::keepTaps(*this);  // nobody walks to where the panel hangs
}

void RadioSelector::setStations(const std::vector<RadioStation>& stations, const Choice& onChoice) {
    choice_ = onChoice;
    removeChildren();
    graphics().clear();
    const double height = kTitle + kRow * double(stations.size() + 1) + kMargin;
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, height, Colors::PlumDeep, 28, 0.96);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kWidth, height, Colors::Gold, 28, 1, 2);

    auto title = addChild(make<LocaleTextField>());
    title->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = 16, .color = Colors::Cream});
    title->setAutoSize(runtime::TextField::AutoSize::Left);
    title->setText(LS("room.radio.title"));
    title->setPosition(kMargin, 9);
    auto closeX = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, &RadioSelector::close)));
    closeX->setPosition(kWidth - closeX->width() - 8, 8);
    listen("escape", this, &RadioSelector::close);

    group_ = make<RadioGroup>();
    const auto add = [&](const FString& name) {
        auto radio = addChild(make<SpriteRadio>(Kradio::Standard(), name, Colors::Cream));
        radio->setPosition(kMargin, kTitle + kRow * group_->getNumButtons());
        group_->addToGroup(radio);
    };
    for (const RadioStation& station : stations) add(LS(station.name));
    add(LS("room.radio.off"));
    group_->listen(RadioGroup::SELECTION_CHANGED, this, &RadioSelector::onSelection);
}

void RadioSelector::playStation(int index) {
    if (group_ && index >= 0 && index < group_->getNumButtons()) group_->selectByIndex(index);
}

void RadioSelector::onSelection() {
    const int chosen = group_->getSelectedIndex();
    if (chosen >= 0) choice_(chosen < group_->getNumButtons() - 1 ? chosen : -1);
}

void RadioSelector::showUI() {
    if (visible() || !parent()) return setVisible(false);
    parent()->addChild(this);  // over what came later
    const runtime::Point seen =
        SpriteStage2d::mapCoordToLocal(parent(), runtime::Point{(SpriteStage2d::designWidth - kWidth) / 2, kTop});
    setPosition(seen.x, seen.y);
    setVisible(true);
}

static const Components::Entry<RadioSelector> kRadioSelectorModule("radio_selector");

}  // namespace zantalia
