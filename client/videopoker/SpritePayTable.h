#pragma once
#include "client/core/helpers/Delayer.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/ToolTip.h"
#include "client/videopoker/VideoPokerHands.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What each hand pays for one to five credits, and the buttons by which one bets so many. Raises "change" when a bet
// was chosen.
class SpritePayTable : public runtime::Sprite {
public:
    SpritePayTable(const VideoPokerGameType& type, int chipsPerCredit, bool isPlayingWithCoins);

    // In chips; the first one is chosen if none was.
    int getBetAmount();
    void selectBetAmount(int amount);
    void enableChangeBet(bool fEnable) { buttons_->setTouchable(fEnable); }
    // Off, the buttons sink behind the panel.
    void setEnabled(bool fEnabled);
    void highlightButtons(bool fEnable);  // one after the other, to say that they can be pressed
    void highlightHand(const std::string& name);
    void removeHighlight();

private:
    struct Bet {
        Ref<runtime::Sprite> button;
        Ref<runtime::DisplayObject> plain, chosen, lit;
        Ref<TweenHelper> motion;
    };

    void addTexts(bool fMany);
    void addBet(int credits, bool isPlayingWithCoins);
    void addTip(int line);
    void drawLight();
    void colourTexts();
    void pointAt(int line);
    void select(int credits);
    void light(int bet, bool fLit);
    void lightNext();
    void moveButton(Bet& bet, double y);
    static std::string payoutText(int amount);

    const VideoPokerGameType& type_;
    int price_, credits_ = 0, lit_ = 0;
    int lineOver_ = -1, lineWon_ = -1;  // from above
    Ref<runtime::Sprite> buttons_, light_;
    Ref<runtime::DisplayObject> column_;
    std::vector<Bet> bets_;
    Ref<LocaleTextField> names_;
    std::vector<Ref<LocaleTextField>> columns_;
    Ref<ToolTip> tooltip_;
    Ref<Cancellable> chase_;
    double lineHeight_ = 13;
};

}  // namespace zantalia
