#include "client/assets/ArtLibrary.h"
#include "client/gallery/WidgetPages.h"
#include "client/slots/SlotLines.h"
#include "client/slots/SpriteGraphicalNumber.h"
#include "client/slots/reels/SpriteReels.h"
#include "client/slots/vodedudo/VodedudoBonusGame.h"
#include "client/slots/vodedudo/VodedudoBonusSafeCracker.h"
#include "client/slots/ziziruraz/ZizirUrazBonusGameMobile.h"
#include "client/ui/SpriteStage2d.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

namespace {

// What reels can do beyond our machines: symbols of several rows, a symbol that takes a whole reel, things before them,
// golden numbers. A tap stops them quickly.
class SampleReels : public Sprite {
public:
    explicit SampleReels(TallPieces tall) {
        auto symbols = make<ReelPositionMap>("ZizirUraz_Reel2", 94, 85);
        symbols->putPos(KposType::Ace, {"ZizirUraz_Pos_Tuna2", "ZizirUraz_Pos_Tower2", "ZizirUraz_Pos_Tower3"});
        symbols->putPos(KposType::King, {"ZizirUraz_Pos_Octopus2"});
        symbols->putPos(KposType::Queen, {"ZizirUraz_Pos_Shrimp2"});
        auto lines = make<SpritePaylines>(98, 94, 85);
        lines->addPayline(kSlotLines[0], 0, 0x0083FF);
        reels_ = addChild(
            make<SpriteReels>(symbols, lines, 5, SpriteReels::Options{.tall = tall, .wildReel = "ZizirUraz_WildReel"}));
        const Column samples = {&KposType::Ace, &KposType::King, &KposType::Ace, &KposType::Queen, &KposType::Ace};
        for (int reel = 0; reel < 5; ++reel) reels_->setReel(reel, samples);
        reels_->listen(SpriteReels::SPIN_COMPLETE, this, &SampleReels::onComplete);
        reels_->setReelSpeed(SpriteReels::kSpeedRegular, tall == TallPieces::Always ? 250 : 500);
        auto star = ArtLibrary::create("Icon_Score");
        star->setPosition(240, -9);
        reels_->addForegroundElement(star);
        listen("click", this, [this] { reels_->setQuickStop(true); });
        won_ = addChild(make<SpriteGraphicalNumber>(0, 34, SpriteGraphicalNumber::Options{.fAlwaysPlus = true}));
        won_->setY(262);
        spin();
    }

private:
    void spin() {
        static constexpr const KposType* kTypes[] = {&KposType::Ace, &KposType::King, &KposType::Queen};
        reels_->paylines().clearWinningPaylines();
        reels_->setQuickStop(false);
        reels_->animateSpin();
        for (int reel = 0; reel < 5; ++reel) {
            Column column;
            for (int row = 0; row < ReelPositionMap::kRows; ++row) column.push_back(kTypes[Chance::below(5) % 3]);
            column[1] = &KposType::Ace;
            reels_->setReelAs(reel, column);
        }
        reels_->animateReelStop(std::vector<int>(5, SpriteReels::kSpeedRegular));
    }
    void onComplete() {
        DataPayline win;
        win.amount = 100 * (1 + Chance::below(20));
        win.patternLength = 5;
        reels_->setWildReel(Chance::below(5));
        reels_->clearWildReelsNextSpin();
        reels_->paylines().setPaylineAsWon(win);
        reels_->animateWinningPaylines();
        won_->setValue(double(win.amount));
        Delayer::call(4000, {this, &SampleReels::spin});
    }

    Ref<SpriteReels> reels_;
    Ref<SpriteGraphicalNumber> won_;
};

}  // namespace

// The games that a slot machine brings now and then, each of which begins anew when it is over, and sample reels.
Ref<DisplayObject> buildSlotsPage() {
    auto page = make<Sprite>();
    const auto add = [&](const Ref<BonusGame>& game, const BonusGame::Prize& prize, double x, double y) {
        game->setScale(0.46);
        game->setPosition(x, y);
        const auto begin = [page = page.get(), game = game.get(), prize] {
            page->addChild(game);
            game->update(prize);
            game->animateIn();
            // What the safe explains would lie over the page.
            if (Ref<SpriteModal> help = as<SpriteModal>(stage2d()->children().back())) help->close();
        };
        game->onOver = {page, begin};
        begin();
    };
    add(make<ZizirUrazBonusGameMobile>(), {.winnings = 1500, .multiplier = 2, .betPerLine = 10}, 5, 40);
    add(make<VodedudoBonusGame>(), {.winnings = 1750, .betPerLine = 10}, 335, 40);
    add(make<VodedudoBonusSafeCracker>(), {.winnings = 15000, .betPerLine = 10, .jackpot = 15000, .rank = 2}, 665, 40);
    double x = 5;
    for (const TallPieces tall : {TallPieces::Always, TallPieces::LockInOnly}) {
        page->addChild(make<SampleReels>(tall))->setPosition(x, 310);
        x += 496;
    }
    return page;
}

}  // namespace zantalia
