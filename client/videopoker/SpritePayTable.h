#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/ToolTip.h"
#include "client/videopoker/SpritePayouts.h"
#include "client/videopoker/VideoPokerHands.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What each hand pays for one to five credits, and the buttons by which one bets so many. Raises "change" when a bet
// was chosen.
class SpritePayTable : public runtime::Sprite {
public:
    SpritePayTable(const VideoPokerGameType& gameType, int chipsPerCredit, bool isPlayingWithCoins);

    // In chips; the first one is chosen if none was.
    int getBetAmount();
    void selectBetAmount(int amount);
    void enableChangeBet(bool fEnable) { buttonRow_->setTouchable(fEnable); }
    // Off, the buttons sink behind the panel.
    void setEnabled(bool fEnabled);
    void highlightButtons(bool fEnable);  // one after the other, to say that they can be pressed
    void highlightHand(const VideoPokerWinningHand& winningHand);
    void removeHighlight();
    void showBeside(const Ref<SpritePayouts>& payouts);  // the same for the chosen bet, larger

private:
    struct SpriteBet {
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
    void selectBet(int credits);
    void light(int bet, bool fLit);
    void onTimer();
    void moveButton(SpriteBet& bet, double y);
    static std::string payoutText(int amount);

    const VideoPokerGameType& gameType_;
    const std::vector<VideoPokerWinningHand>& hands_;
    int chipsPerCredit_, credits_ = 0, lit_ = 0;
    int lineMouseOver_ = -1, lineWinner_ = -1;  // from above
    int creditsWinner_ = 0;                     // the bet that has won: he may choose another one after that
    Ref<runtime::Sprite> buttonRow_, spriteHighlight_;
    Ref<runtime::DisplayObject> selectedColumn_;
    std::vector<SpriteBet> buttons_;
    Ref<LocaleTextField> tfWinningHands_;
    std::vector<Ref<LocaleTextField>> payoutColumns_;
    Ref<SpritePayouts> payouts_;
    Ref<ToolTip> tooltip_;
    Ref<Cancellable> timerHighlight_;
    double lineHeight_ = 13;
};

}  // namespace zantalia
