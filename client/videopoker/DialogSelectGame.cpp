#include "client/videopoker/DialogSelectGame.h"

#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/VideoPokerMessages.h"

namespace zantalia {

using runtime::make;

static constexpr double kPanelWidth = 165, kPanelHeight = 276, kPanelStep = 170, kDialogWidth = 575;

// Cards that tell the game, in two heaps that lean apart.
static Ref<runtime::Sprite> gameIcon(const VideoPokerGameType& type) {
    static const std::vector<int> kCards[] = {{9, 22}, {26, 39}, {12, 25, 38, 51}};
    constexpr double kApart = 44, kInHeap = 14;
    const std::vector<int>& cards = kCards[type.id - 2];
    const int heap = int(cards.size()) / 2;
    auto icon = make<runtime::Sprite>();
    for (int i = 0; i < int(cards.size()); ++i) {
        const bool fRight = i >= heap;
        const auto face = icon->addChild(SpriteCard::buildFace({cards[std::size_t(i)]}));
        face->setScale(0.42);
        face->setRotation(fRight ? 10 : -10);
        face->setPosition((fRight ? kApart : 0) + kInHeap * (i % heap - (heap - 1) / 2.0), fRight ? 0 : 8);
    }
    icon->setTouchable(false);
    return icon;
}

// One game, with a button for each price of a credit.
class DialogSelectGame::SpriteGame : public runtime::Sprite {
public:
    SpriteGame(const VideoPokerGameType& type, bool isBettingCoins, const Chosen& chosen) {
        constexpr double kFirstButton = 104, kNextButton = 55;
        constexpr int kButtonWidth = 140, kButtonHeight = 48, kTwoLines = 1;
        highlight(false);
        addChild(gameIcon(type))->setPosition(40, 12);
        const auto name = addChild(TextHelper::buildCenteredLabel(
            {.font = Klocalefont::BOLD, .size = 15, .color = Colors::White}, FS(type.name), kPanelWidth));
        name->setY(78);
        name->setTouchable(false);
        const Player* me = Pcache::playerMe();
        const std::int64_t coins = me ? me->money.to64() : 0;
        double y = kFirstButton;
        for (const int price : VideoPokerMessages::creditPrices(Kworld::current().fDazmora())) {
            const std::string range = StringUtils::formatInteger(price) + " - " +
                                      StringUtils::formatInteger(VideoPokerMessages::kMostCredits * price);
            const Btncontrol::Function choose(this, [chosen, id = type.id, price] { chosen(id, price); });
            auto button = buildButton(LS(isBettingCoins ? "vpoker.bet.coins" : "vpoker.bet.chips", range), choose,
                                      kButtonWidth, kButtonHeight, kTwoLines);
            const bool fAffordable = !isBettingCoins || price <= coins;
            button->setName("game" + std::to_string(type.id) + "_" + std::to_string(price));
            button->setPosition((kPanelWidth - kButtonWidth) / 2, y);
            button->setFEnabled(fAffordable);
            addChild(button);
            y += kNextButton;
        }
    }

    void highlight(bool fOn) {
        graphics().clear();
        graphics().lineStyle(1, Palette::here(Colors::LilacLight), fOn ? 0.7 : 0.5);
        graphics().beginFill(Palette::here(Colors::LilacLight), fOn ? 0.4 : 0.25);
        graphics().drawRoundRect(0, 0, kPanelWidth, kPanelHeight, 12, 12);
        graphics().endFill();
    }
};

static DialogBaseVideoPoker::Contents contentsOf(const Ref<runtime::Sprite>& panels, bool fFreeChips) {
    constexpr int kRoomForBubble = 60;
    return {LS(fFreeChips ? "vpoker.choose.chips" : "vpoker.choose"), kRoomForBubble, panels};
}

static Ref<runtime::Sprite> panelRow() {
    auto row = make<runtime::Sprite>();
    row->graphics().beginFill(0, 0);
    row->graphics().drawRect(0, 0, 2 * kPanelStep + kPanelWidth, kPanelHeight);
    row->graphics().endFill();
    return row;
}

DialogSelectGame::DialogSelectGame(Chosen onSelectGame, bool isBettingCoins, bool fIntro)
    : DialogSelectGame(std::move(onSelectGame), isBettingCoins, fIntro, panelRow()) {}

DialogSelectGame::DialogSelectGame(Chosen onSelectGame, bool isBettingCoins, bool fIntro,
                                   const Ref<runtime::Sprite>& panels)
    : DialogBaseVideoPoker(
          LS("shell.menu.choose_game_lower"), contentsOf(panels, fIntro && !isBettingCoins), {}, kDialogWidth),
      chosen_(std::move(onSelectGame)),
      fIntro_(fIntro),
      panels_(panels),
      bubble_(make<runtime::Sprite>()),
      description_(make<LocaleTextField>()) {
    double x = 0;
    for (const VideoPokerGameType* type : VideoPokerGameType::all()) {
        const auto panel =
            panels->addChild(make<SpriteGame>(*type, isBettingCoins, Chosen(this, &DialogSelectGame::choose)));
        panel->setX(x);
        // A finger rests on nothing: it taps, and the words stay.
        const bool fFinger = Plat::current().fSupportsTouchInput();
        panel->listen(fFinger ? "click" : "rollOver", this, [this, panel = panel.get(), type] {
            dim_();
            dim_ = {panel, [panel] { panel->highlight(false); }};
            panel->highlight(true);
            describe(type, panel->x() + kPanelWidth / 2);
        });
        if (!fFinger) {
            panel->listen("rollOut", this, [this, panel = panel.get()] {
                panel->highlight(false);
                describe(nullptr, 0);
            });
        }
        x += kPanelStep;
    }
    description_->setDefaultTextFormat(
        {.font = Klocalefont::NORMAL, .size = std::min(TextHelper::legible(13), 15.0), .color = Colors::Ink});
    description_->setWordWrap(true);
    description_->setWidth(2 * kPanelStep + kPanelWidth - 16);
    description_->setAutoSize(runtime::TextField::AutoSize::Left);
    description_->setPosition(8, 6);
    bubble_->addChild(description_);
    bubble_->setTouchable(false);
    bubble_->setVisible(false);
    addChild(bubble_);
}

// Over the panels, with its tail on the one that it speaks of.
void DialogSelectGame::describe(const VideoPokerGameType* type, double x) {
    constexpr double kTail = 12;
    bubble_->setVisible(type);
    if (!type) return;
    description_->setText(type->description.toString() + " " + type->blurb.toString());
    const double height = description_->height() + 12;
    bubble_->graphics().clear();
    bubble_->graphics().beginFill(Colors::White);
    SpriteTextBubble::drawBubble(bubble_->graphics(), 2 * kPanelStep + kPanelWidth, height, x, 6);
    bubble_->graphics().endFill();
    bubble_->setPosition(panels_->x(), panels_->y() - height - kTail + 4);
}

void DialogSelectGame::choose(int type, int price) {
    close();
    chosen_(type, price);
}

void DialogSelectGame::onClickClose() {
    if (!fIntro_) return close();
    choose(VideoPokerGameType::kJacksOrBetter.id, 0);
}

}  // namespace zantalia
