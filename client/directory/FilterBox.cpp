#include "client/directory/FilterBox.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

FilterBox::FilterBox(Callback<void()> onGotoMe) : radios_(addChild(make<Sprite>())) {
    constexpr double kScale = 1.3;
    const double line = TextHelper::isOnPhone() ? 29 : 24;
    std::vector<Ref<SpriteRadio>> radios;
    for (const char* key : {"directory.all", "directory.myfriends"}) {
        auto radio = radios_->addChild(make<SpriteRadio>(Kradio::Standard(), LS(key), Colors::Cream, radios.empty()));
        radio->setName(key);
        radio->setY(line * double(radios.size()));
        radios.push_back(radio);
    }
    const double width = TextHelper::isOnPhone() ? radios_->width() : 80;
    DrawUtils::fillRoundRect(radios_->graphics(), -6, -5, width + 12, 2 * line + 8, Colors::PlumDeep, 9, 0.88);
    radiogroup_ = make<RadioGroup>(radios);
    radiogroup_->listen(RadioGroup::SELECTION_CHANGED, this, [this] { dispatchEvent(Event("change")); });
    go_ = addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("directory.go"), Btncontrol::Function(this, [onGotoMe] { onGotoMe(); }), 60, 40));
    go_->setName("gotoMe");
    go_->setPosition(width + 14, 4);
    TextFormat format = TextHelper::setFormat(11, Klocalefont::BOLD, Colors::Cream);
    format.size = TextHelper::legible(11 * kScale) / kScale;
    rank_ = TextHelper::addDialogText(*this, FString::Empty, 0, 0, format);
    setScale(kScale);
    setPlayerRankData(0);
}

void FilterBox::showFilter(bool fShow) { radios_->setVisible(fShow); }

bool FilterBox::friendFilter() const { return radios_->visible() && radiogroup_->getSelectedIndex() == 1; }

void FilterBox::setPlayerRankData(int rank) {
    go_->setVisible(rank > 0);
    rank_->setVisible(rank > 0);
    rank_->setText(LS("directory.rating_message", rank));
    rank_->setPosition(go_->x() + (go_->width() - rank_->width()) / 2, go_->y() - rank_->height());
}

}  // namespace zantalia
