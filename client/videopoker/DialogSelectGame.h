#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Which game the machine plays, and what a credit costs. As an introduction it chooses the first ones when it is
// closed.
class DialogSelectGame : public DialogBase2 {
public:
    using Chosen = runtime::Callback<void(int type, int price)>;
    DialogSelectGame(Chosen functionSelectGame, bool isBettingCoins, bool fIntro);

private:
    void choose(int type, int price);

    Chosen chosen_;
    bool fIntro_, fDone_ = false;
};

}  // namespace zantalia
