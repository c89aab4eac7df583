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

    void start(std::vector<int> chipsPerClick, Done onComplete, Won functionWonChips);
    void stop();                                                // at once
    bool isOpen() const { return bool(m_functionOnComplete); }  // until the puppy has had enough

private:
    void addLogo();
    void addTreats();
    void addInstructions();
    void pick(const Ref<DisplayObject>& treat);
    void throwIntoDish(const Ref<DisplayObject>& treat);
    void landed(DisplayObject* treat);
    void end(const Ref<DisplayObject>& lastTreat);
    void addHeart();

    Ref<SpritePuppy> m_puppy;
    Ref<SpriteChipsWon> m_spriteWon;
    Ref<runtime::Sprite> m_spriteLogo, m_spriteInstructions;
    std::vector<Ref<DisplayObject>> m_treats, m_hearts;
    std::vector<int> m_chipsPerClick;
    Done m_functionOnComplete;
    Won m_functionWonChips;
};

}  // namespace zantalia
