#pragma once
#include "client/videopoker/SpriteChipsWon.h"
#include "client/videopoker/SpritePuppy.h"

namespace zantalia {

// At its bowl the puppy gets its treats, and pays for each until it has had enough.
class Minigame : public runtime::Sprite {
public:
    using Done = runtime::Callback<void()>;
    using Won = runtime::Callback<void(int chips)>;
    Minigame(Ref<SpritePuppy> puppy, bool isPlayingWithCoins);

    void start(std::vector<int> chipsPerClick, Done onComplete, Won onWonChips);
    void stop();                                       // at once
    bool isOpen() const { return bool(onComplete_); }  // until the puppy has had enough

private:
    void addLogo();
    void addTreats();
    void addInstructions();
    void pick(const Ref<DisplayObject>& treat);
    void throwIntoDish(const Ref<DisplayObject>& treat);
    void landed(DisplayObject* treat);
    void end(const Ref<DisplayObject>& lastTreat);
    void addHeart();

    Ref<SpritePuppy> puppy_;
    Ref<SpriteChipsWon> spriteWon_;
    Ref<runtime::Sprite> spriteLogo_, spriteInstructions_;
    std::vector<Ref<DisplayObject>> treats_, hearts_;
    std::vector<int> chipsPerClick_;
    Done onComplete_;
    Won onWonChips_;
};

}  // namespace zantalia
