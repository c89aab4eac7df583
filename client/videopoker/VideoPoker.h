#pragma once
#include "client/protocol/PlaceMessages.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/videopoker/CardRow.h"
#include "client/videopoker/DialogSmall.h"
#include "client/videopoker/Minigame.h"
#include "client/videopoker/SpriteChips.h"
#include "client/videopoker/SpriteEndHand.h"
#include "client/videopoker/SpritePayTable.h"
#include "client/videopoker/VideoPokerTester.h"

namespace zantalia {

// The puppy's machine, Bo & Biscuit: five cards, of which the player holds what he likes, and a new one for each of the
// others. The server deals, exchanges and scores.
class VideoPoker : public RoomAddOn {
public:
    VideoPoker();

    // The server plays so many hands by itself and tells what came back: "vpserver 1000", typed by a developer.
    bool startTest(int hands = 100, int betPerHand = 1000, bool fBonus = false);

protected:
    void onStart() override;
    void onReveal() override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    static constexpr double kPatienceWithServer = 10000;
    static constexpr double kPatienceForPaid = 150000;  // for longer than the program tries to come back
    enum class State { Waiting, Idle, Dealing, Holding, Exchanging, Minigame };
    using Cards = CardRow::Cards;

    // --- choosing the game ---
    void onTownStatus(const TownStatus& status);
    RoomDetails details() const;
    void showSelectGameDialog(bool fForceSelection);
    void selectGame(int gameType, int chipsPerCredit);
    void changeGame();
    void showPayouts();
    void showNotEnoughCoinsDialog();
    void startIntro();
    void endIntro();
    void showHint(const FString& text, runtime::Point tail, double width);
    void hideHint();

    // --- a hand ---
    void startHand();
    void askForCards();
    void exchangeCards();
    void onCards(const VideoPokerCards& reply);
    void showDeal(const VideoPokerHand& hand);
    void showResult(const VideoPokerHand& hand, double minigameProgress);
    void showWin(const VideoPokerWinningHand& winningHand, int chipsWon, runtime::Point middle);
    void updateMinigame(double minigameProgress);
    void clearTable();
    void askForTreats();
    void startMinigame(const VideoPokerTreats& reply);
    void onMinigameComplete();
    void setState(State state);
    void send(MsgTag kind, const VideoPokerWish& wish);
    void noAnswer();
    void startTester();
    void await(double patience = kPatienceWithServer);
    Ref<Cancellable> later(double delay, const std::function<void()>& function);  // unless the player has left

    bool isBettingCoins() const;
    double balance() const;
    void updateChipsOrCoins(int change);
    void updateChips();
    void addSidebar();
    void addCounters();  // of coins or chips, and what shows either
    void checkCounters();
    void bringPuppy();

    const VideoPokerGameType* gameType_ = nullptr;
    RoomDetails named_;  // by the server
    int chipsPerCredit_ = 0, chipsBet_ = 0;
    double chips_ = 0;   // of who doesn't play for coins
    double before_ = 0;  // what he had when he bet
    State state_ = State::Waiting;
    bool fHintedAtHolds_ = false, fCoins_ = false;
    bool fDealSent_ = false, fDealComes_ = false;  // the latter: though the player has stopped waiting for it
    Ref<runtime::Sprite> machine_, panel_;
    Ref<CardRow> spriteCardContainer_;
    Ref<SpriteEndHand> spriteEndHand_;
    Ref<SpriteChipsWon> spriteWon_;
    Ref<SpriteChips> spriteChips_;
    Ref<SpriteVesk> spriteVesk_;
    Ref<SpritePayTable> spritePayTable_;
    Ref<SpritePayouts> payouts_;  // on phones
    Ref<SpritePuppy> puppy_;
    Ref<Minigame> spriteMinigame_;
    Ref<SpriteButton> buttonChangeGame_;
    Ref<SpriteButton> buttonDeal_, buttonExchange_;  // "New Hand", and "Deal" for what isn't held
    Ref<LocaleTextField> banner_;
    Ref<DialogSmall> hint_;
    Ref<Cancellable> patience_, warning_;
    Ref<VideoPokerTester> tester_;  // it plays in the player's place
    runtime::Listener coinsChanged_;
};

}  // namespace zantalia
