#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/videopoker/VideoPokerHands.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What each hand pays for one to five credits, and the buttons by which one bets so many.
class SpritePayTable : public runtime::Sprite {
public:
    SpritePayTable(const VideoPokerGameType& type, int chipsPerCredit);

    // In chips; the first one is chosen if none was.
    int getBetAmount();
    void selectBetAmount(int amount);
    void enableChangeBet(bool fEnable) { buttons_->setTouchable(fEnable); }
    void highlightHand(const std::string& name);
    void removeHighlight();

private:
    void select(int credits);
    static std::string payoutText(int amount);

    const VideoPokerGameType& type_;
    int price_, credits_ = 0;
    Ref<runtime::Sprite> buttons_, light_;
    Ref<runtime::DisplayObject> column_;
    std::vector<Ref<runtime::Sprite>> bets_;
    Ref<LocaleTextField> names_;
    std::vector<Ref<LocaleTextField>> columns_;
    double lineHeight_ = 13;
};

}  // namespace zantalia
