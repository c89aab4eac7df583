#include "client/videopoker/DialogSelectGame.h"

#include "client/boot/Kworld.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/VideoPokerHands.h"
#include "client/videopoker/VideoPokerMessages.h"

namespace zantalia {

using runtime::make;

// Two cards that tell the game, leaning apart.
static Ref<runtime::Sprite> gameIcon(const VideoPokerGameType& type) {
    static constexpr int kCards[][2] = {{9, 22}, {26, 39}, {12, 25}};
    auto icon = make<runtime::Sprite>();
    for (int i = 0; i < 2; ++i) {
        const auto face = icon->addChild(SpriteCard::buildFace({kCards[type.id - 2][i]}));
        face->setScale(0.42);
        face->setRotation(-10 + 20 * i);
        face->setPosition(44.0 * i, i ? 0 : 8);
    }
    return icon;
}

DialogSelectGame::DialogSelectGame(Chosen functionSelectGame, bool isBettingCoins, bool fIntro)
    : DialogBase2(590, 420, {}, LS("shell.menu.choose_game_lower"), {.fCloseX = true}),
      chosen_(std::move(functionSelectGame)),
      fIntro_(fIntro) {
    layout();
    constexpr double kPanel = 180;
    const Player* me = Pcache::playerMe();
    const std::int64_t coins = me ? me->money.to64() : 0;
    const auto addText = [&](const std::string& text, double x, double y, double width, double size) {
        const auto label = TextHelper::buildCenteredLabel(
            {.font = Klocalefont::BOLD, .size = size, .color = Colors::Ink}, FS(text), width);
        label->setPosition(x, y);
        label->setTouchable(false);
        addChild(label);
    };
    double x = 20;
    for (const VideoPokerGameType* type : VideoPokerGameType::all()) {
        auto panel = make<runtime::Sprite>();
        panel->graphics().beginFill(Colors::LilacLight);
        panel->graphics().drawRoundRect(0, 0, kPanel, 318, 20, 20);
        panel->graphics().endFill();
        panel->setPosition(x, 72);
        addChild(panel);
        ToolTip::addTooltipToObject(panel.get(), FS(type->description + " " + type->blurb));
        const auto icon = gameIcon(*type);
        icon->setPosition(x + 46, 88);
        icon->setTouchable(false);
        addChild(icon);
        addText(type->name, x, 162, kPanel, 15);
        double y = 192;
        for (const int price : VideoPokerMessages::creditPrices(Kworld::current().fDazmora())) {
            const std::string label = StringUtils::formatInteger(price) + " - " + StringUtils::formatInteger(5 * price);
            auto button = make<SpriteButtonText>(
                Kbutton::Standard(), FS(label),
                Btncontrol::Function(this, [this, id = type->id, price] { choose(id, price); }), 150);
            button->setName("game" + std::to_string(type->id) + "_" + std::to_string(price));
            button->setPosition(x + 15, y);
            const bool fAffordable = !isBettingCoins || price <= coins;
            button->setFEnabled(fAffordable);
            button->setAlpha(fAffordable ? 1 : 0.4);
            addChild(button);
            y += 48;
        }
        addText(isBettingCoins ? "COINS" : "CHIPS", x, y + 2, kPanel, 12);
        x += kPanel + 5;
    }
    addEventListener("close", {this, [this] {
                                   if (fIntro_ && !fDone_) choose(0, 0);
                               }});
}

void DialogSelectGame::choose(int type, int price) {
    if (std::exchange(fDone_, true)) return;
    close();
    chosen_(type ? type : VideoPokerGameType::kJacksOrBetter.id, price);
}

}  // namespace zantalia
