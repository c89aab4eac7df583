#pragma once
#include <random>
#include <vector>

#include "client/core/audio/Ksound.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/slots/bonus/BonusGame.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Clip.h"

namespace zantalia {

// A wheel says how many drawers one may open; two of a kind pay. The drawers are filled so that they bring just what
// the spin has won.
class DrawersGame : public BonusGame {
public:
    DrawersGame();
    void update(const Prize& prize) override;

private:
    struct Drawer {
        Ref<runtime::Sprite> holder;
        Ref<runtime::Clip> front;
        Ref<LocaleTextField> label;
        int kind = 0;  // 0 again once it has paid
        bool fOpen = false;
    };
    void spinWheel();
    void showDrawers();
    void pick(std::size_t index);
    void open(Drawer& drawer, bool fPicked);
    void match(Drawer& drawer);
    void showPanel();
    void say(const FString& text);

    std::minstd_rand chance_;
    Ref<runtime::Sprite> wheel_, cabinet_;
    Ref<DisplayObject> pointer_;
    Ref<LocaleTextField> help_, panel_;
    Ref<SpriteButtonText> spin_;
    std::vector<Drawer> drawers_;
    std::vector<int> deck_;
    int picks_ = 0, picked_ = 0;
    double running_ = 0;
    Ref<Ksound> sndSpin_, sndDing_, sndMatch_, sndOpen_;
};

}  // namespace zantalia
