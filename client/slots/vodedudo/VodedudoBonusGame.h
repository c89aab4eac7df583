#pragma once
#include <vector>

#include "client/core/audio/Ksound.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/slots/BonusGame.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Clip.h"

namespace zantalia {

// Says how many drawers one may open: 10 to 15.
class BonusWheel : public runtime::Sprite {
public:
    static constexpr int kSegments = 18;
    BonusWheel();
    static double angleOf(int segment) { return 20 * segment + 10; }
    static int picksAt(int segment) { return 15 - segment % 6; }  // that stands under the pointer then
};

// A drawer of the cabinet. What it holds is decided when it opens.
class BonusDrawer : public runtime::Sprite {
public:
    enum { kPrizeNone, kPrize25Coin, kPrize50Coins, kPrize100Coins };
    BonusDrawer();
    void fadeIn(double delay);
    // `onOpen` follows once one can read it.
    void open(int prize, int betPerLine, bool fPlaySound, const runtime::Callback<void()>& onOpen = nullptr);
    bool isOpen() const { return fOpen_; }
    int prize() const { return prize_; }
    // The drawer has been paired: what it held flies off, to a point on the same parent.
    void payTo(runtime::Point at);

private:
    Ref<runtime::Clip> art_;
    Ref<DisplayObject> picture_;
    int prize_ = kPrizeNone;
    bool fOpen_ = false;
};

// A wheel says how many drawers one may open; two of a kind pay. The drawers are filled so that they bring just what
// the spin has won.
class VodedudoBonusGame : public BonusGame {
public:
    VodedudoBonusGame();
    void update(const Prize& prize) override;
    bool hasMusic() const override { return false; }

private:
    void spinWheel();
    void showDrawers();
    void pick(std::size_t index);
    void pair(std::size_t index);
    void openTheRest();
    void showPanel();
    void say(const FString& text, double y);

    Ref<BonusWheel> wheel_;
    Ref<DisplayObject> pointer_;
    Ref<runtime::Sprite> cabinet_, panel_;
    Ref<LocaleTextField> help_;
    Ref<SpriteButtonText> spin_;
    std::vector<Ref<BonusDrawer>> drawers_;
    std::vector<int> deck_;
    int picks_ = 0, picked_ = 0;
    double running_ = 0;
    Ref<Ksound> sndSpin_, sndDing_, sndMatch_;
};

}  // namespace zantalia
