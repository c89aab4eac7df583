#include "client/roomgames/races/RaceDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Mcache.h"
#include "client/prizes/LevelUpDialog.h"
#include "client/roomgames/races/RaceMessages.h"
#include "client/roomgames/races/RaceWidgets.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Palette.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr int kWidth = 480, kHeight = 400, kHeightNoPrize = 170;

RaceResultsDialog::RaceResultsDialog(int place, const Ref<RacePrize>& prize)
    : DialogBase2(kWidth, prize ? kHeight : kHeightNoPrize, {createDlbOkay()}) {
    constexpr double kLogoWidth = 350, kItem = 160, kCoin = 130, kPictureY = 200;
    constexpr runtime::Rect kPanel{16, 112, kWidth - 32, 238};
    layout();
    const auto logo = addChild(makeRaceLogo(kLogoWidth));  // hangs over the frame's upper edge
    logo->setPosition((kWidth - kLogoWidth) / 2, -12);
    const auto write = [this](const FString& text, const char* font, double size, std::uint32_t color, double y) {
        const auto line = TextHelper::buildCenteredLabel({.font = font, .size = size, .color = color}, text, kWidth);
        line->setY(y);
        line->setTouchable(false);
        addChild(line);
    };
    write(FS(LS("races.place").toString() + std::to_string(place)), Klocalefont::BOLD, 36, Colors::Ink, 62);
    if (!prize) return;
    const double size = prize->item() ? kItem : kCoin;
    const auto panel = addChild(make<runtime::Sprite>());
    panel->setTouchable(false);
    panel->setClipRect(kPanel);
    panel->graphics().beginFill(Palette::here(Colors::PlumDeep));
    panel->graphics().drawRoundRect(kPanel.x, kPanel.y, kPanel.width, kPanel.height, 28, 28);
    panel->graphics().endFill();
    addBurst(*panel, {kWidth / 2.0, kPictureY}, 0.74);
    const auto picture = addChild(prize->getImage(size));
    picture->setPosition((kWidth - size) / 2, kPictureY - size / 2);
    write(LS("races.youwin"), Klocalefont::NORMAL, 18, Colors::White, 280);
    write(FS(prize->name()), Klocalefont::BOLD, 28, Colors::White, 303);
}

RaceRoomSelectDialog::RaceRoomSelectDialog(int itemidFlag, bool fFree) : here_(itemidFlag), fFree_(fFree) {
    runtime::Graphics& g = graphics();
    g.beginFill(Colors::Paper);
    g.drawRoundRect(0, 0, 460, 290, 28, 28);
    g.endFill();
    g.beginFill(Colors::Paper);
    g.moveTo(460, 170);
    g.curveTo(470, 210, 505, 216);
    g.curveTo(480, 230, 460, 226);
    g.endFill();
    DrawUtils::fillRoundRect(g, 16, 64, 428, 210, Colors::PlumDeep, 14);
    FilterHelper::setFiltersFor(this, {runtime::Filter::dropShadow(4, 45, 0, 0.5, 8, 8, 1)});

    addChild(makeRaceLogo(300))->setPosition(15, 8);
    const auto title = addChild(TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD, .size = 26, .color = Colors::Gold}, LS("races.choose"), 400));
    title->setPosition(25, 99 - title->height() / 2);
    listen("escape", this, [this] { removeFromParent(); });
    const auto close =
        make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { removeFromParent(); }));
    close->setName("close");
    close->setPosition(430 - close->width(), 10);
    addChild(close);
    const auto mascot = addChild(ArtLibrary::create("Race_Mascot"));
    mascot->setScale(1.6);
    mascot->setPosition(480, 20);

    const std::vector<int> flags(RaceMessages::FlagItemIDs.begin(), RaceMessages::FlagItemIDs.end());
    Mcache::getItemInfo(flags, {this, [this](ParamsGetItemInfo* found) {
                                    if (found) onFlags(*found);
                                }});
}

void RaceRoomSelectDialog::onFlags(const ParamsGetItemInfo& found) {
    constexpr double kElsewhere = 1, kHere = 0.8;
    for (std::size_t i = 0; i < found.rgitem.size(); ++i) {
        if (!found.rgitem[i]) continue;
        const Ref<Item> item = found.rgitem[i]->clone();
        if (fFree_) item->buyPriceCoins_ = 0;
        const int flag = item->getItemID();
        const auto pane = addChild(make<RaceFlagPane>(item));
        pane->setPosition(25 + 140 * double(i), 140);
        pane->setAlpha(flag == here_ ? kHere : kElsewhere);
        pane->setTouchable(flag != here_);
        pane->setButtonMode(true);
        pane->listen("click", this, [this, flag] { choose(flag); });
        if (flag != here_) continue;
        const auto here = addChild(TextHelper::buildCenteredLabel(
            {.font = Klocalefont::NORMAL, .size = TextHelper::legible(12), .color = Colors::Gold},
            LS("races.youarehere"), 120));
        here->setPosition(pane->x() + 5, pane->y() + pane->height() + 3);
        here->setTouchable(false);
    }
}

void RaceRoomSelectDialog::choose(int itemidFlag) {
    setTouchable(false);
    SystemLink::navigateTo(std::string("place/") + RaceMessages::kPlace + "?details=kTagCustomGame5,INTEGER," +
                           std::to_string(itemidFlag));
}

}  // namespace zantalia
