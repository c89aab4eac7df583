#include "client/core/time/Delayer.h"
#include "client/gallery/WidgetPages.h"
#include "client/videopoker/DialogBuyChips.h"
#include "client/videopoker/Minigame.h"
#include "client/videopoker/PuppyBackground.h"
#include "client/videopoker/VideoPokerAssets.h"

namespace zantalia {

using namespace runtime;

static void feed(const Ref<SpritePuppy>& puppy, Minigame* game) {
    constexpr double kPause = 7000;
    const auto again = [puppy, game] { Delayer::call(kPause, {game, [puppy, game] { feed(puppy, game); }}); };
    puppy->setProgress(1);
    game->start({120, 45, 85}, {game, again}, {game, [](int) {}});
}

// The puppy's treats, three of which pay. The game begins anew when it is over.
Ref<DisplayObject> buildTreatsPage() {
    auto page = make<Sprite>();
    page->addChild(make<PuppyBackground>());
    const auto puppy = page->addChild(make<SpritePuppy>());
    puppy->setPosition(0, 24);
    feed(puppy, page->addChild(make<Minigame>(puppy, true)).get());
    page->setClipRect(Rect{0, 0, VideoPokerAssets::kWidth, VideoPokerAssets::kHeight});
    page->setPosition(145, 60);
    return page;
}

// Chips for coins, for somebody with few and with none, and for nothing.
Ref<DisplayObject> buildBuyChipsPage() {
    auto page = make<Sprite>();
    const auto add = [&](const char* text, bool fForCoins, double coins, int x) {
        const std::vector<int> amounts{500, 1000, 5000};
        make<DialogBuyChips>(FS(text), amounts, fForCoins, coins, DialogBuyChips::Bought())->show(page.get(), x, 250);
    };
    add("How many chips would you like?", true, 1200, 170);
    add("How many chips would you like?", true, 20, 500);
    add("How many chips would you like?", false, 0, 830);
    return page;
}

}  // namespace zantalia
