#pragma once
#include "client/core/helpers/Delayer.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/SpriteButton.h"
#include "client/videopoker/Minigame.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/SpritePayTable.h"

namespace zantalia {

// The puppy's machine: five cards, of which the player holds what he likes, and a new one for each of the others. The
// server deals, exchanges and scores.
class VideoPoker : public RoomAddOn {
public:
    VideoPoker();

protected:
    void onReveal() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    enum class State { Idle, Dealing, Holding, Exchanging, Treats };

    // --- choosing the game ---
    void showSelectGameDialog(bool fForceSelection);
    void selectGame(int type, int price);
    void showNotEnoughCoinsDialog();

    // --- a hand ---
    void startHand();
    void exchangeCards();
    void onCards(const Message& reply);
    void showDeal(const std::vector<PlayingCard>& cards, const std::vector<PlayingCard>& held);
    void showExchange(const std::vector<PlayingCard>& cards, const std::vector<PlayingCard>& winners, int result,
                      int won, double progress);
    void showResult(const std::vector<PlayingCard>& winners, int result, int won, double progress);
    void onTreats(const Message& reply);
    void finishTreats();
    void toggleHold(int slot);
    Ref<SpriteCard> deal(int slot, PlayingCard card, double delay);
    void addBlankCards();
    void setState(State state);
    void send(MsgTag kind, int action, const runtime::Callback<void(Message&)>& fill = nullptr);
    void noAnswer();

    bool isBettingCoins() const;
    double balance() const;
    void updateChipsOrCoins(int change);
    void showBalance();
    void say(const std::string& words);

    const VideoPokerGameType* type_ = nullptr;
    int price_ = 0, bet_ = 0;
    double chips_ = 0;  // of who doesn't play for coins
    State state_ = State::Idle;
    std::vector<Ref<SpriteCard>> cards_;
    Ref<runtime::Sprite> row_;
    Ref<SpritePayTable> payTable_;
    Ref<SpritePuppy> puppy_;
    Ref<Minigame> minigame_;
    Ref<SpriteButton> newHand_, draw_;
    Ref<SpriteButtonText> changeGame_;
    Ref<LocaleTextField> balance_, banner_;
    Ref<Cancellable> patience_;
    runtime::Listener coinsChanged_;
};

}  // namespace zantalia
