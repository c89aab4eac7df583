#include "client/videopoker/VideoPokerAssets.h"

#include <map>

#include "client/core/audio/Musicman.h"

namespace zantalia {

static constexpr int kAgainAndAgain = 999;

void VideoPokerAssets::playSound(std::string_view name, runtime::Shared* owner) {
    static const std::map<std::string_view, Ref<Ksound>> sounds{
        {"Deal", Ksound::mk("i/audio/games/card.mp3", 1)},
        {"Hold", Ksound::mk("i/audio/games/stop.mp3", 0.8)},
        {"CardFlip", Ksound::mk("i/audio/games/card.mp3", 0.7)},
        {"CardFlipAway", Ksound::mk("i/audio/world/throw.mp3", 0.5)},
        {"PickBet", Ksound::mk("i/audio/games/chips.mp3")},
        {"WinBig", Ksound::mk("i/audio/rewards/quest_done.mp3")},
        {"WinSmall", Ksound::mk("i/audio/money/coin_up.mp3")},
        {"HandOver", Ksound::mk("i/audio/buttons/heavy.mp3", 0.7)},
        {"Minigame", Ksound::mk("i/audio/prize.mp3")},
        {"MoveForward", Ksound::mk("i/world/videopoker/sounds/MoveForward.mp3")},
        {"PickTreat", Ksound::mk("i/audio/games/pop.mp3")},
        {"TreatInDish", Ksound::mk("i/world/videopoker/sounds/TreatInDish.mp3")},
        {"Disappointed", Ksound::mk("i/world/videopoker/sounds/Disappointed.mp3")},
    };
    sounds.at(name)->play(owner);
}

void VideoPokerAssets::playMusic(const Ref<Ksound>& music) { Musicman::pushAndPlayKsound(music, kAgainAndAgain); }

void VideoPokerAssets::stopMusic(const Ref<Ksound>& music) { Musicman::removeMusic(music); }

const Ref<Ksound>& VideoPokerAssets::ksoundBgMusic() { return Ksound::Nil(); }

const Ref<Ksound>& VideoPokerAssets::ksoundBonusMusic() {
    static const Ref<Ksound> music = Ksound::mk("i/world/videopoker/sounds/puppy_bonus_game.mp3", 0.6);
    return music;
}

}  // namespace zantalia
