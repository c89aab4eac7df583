#pragma once
#include "client/videopoker/DialogBaseVideoPoker.h"
#include "client/videopoker/VideoPokerHands.h"

namespace zantalia {

// Which game the machine plays, and what a credit costs. As an introduction it chooses the first ones when it is
// closed.
class DialogSelectGame : public DialogBaseVideoPoker {
public:
    using Chosen = runtime::Callback<void(int type, int price)>;
    DialogSelectGame(Chosen onSelectGame, bool isBettingCoins, bool fIntro);

protected:
    void onClickClose() override;

private:
    class SpriteGame;

    DialogSelectGame(Chosen onSelectGame, bool isBettingCoins, bool fIntro, const Ref<runtime::Sprite>& panels);
    void choose(int type, int price);
    void describe(const VideoPokerGameType* type, double x);

    Chosen chosen_;
    runtime::Callback<void()> dim_;  // the game that is described
    bool fIntro_;
    Ref<runtime::Sprite> panels_, bubble_;
    Ref<LocaleTextField> description_;
};

}  // namespace zantalia
