#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/videopoker/CardRow.h"
#include "client/videopoker/DialogSmall.h"
#include "client/videopoker/Minigame.h"
#include "client/videopoker/SpriteEndHand.h"
#include "client/videopoker/SpritePayTable.h"
#include "client/videopoker/VideoPokerTester.h"

namespace zantalia {

// The puppy's machine: five cards, of which the player holds what he likes, and a new one for each of the others. The
// server deals, exchanges and scores.
class VideoPoker : public RoomAddOn {
public:
    VideoPoker();

    // The server plays so many hands by itself and tells what came back: "vpserver 1000", typed by a developer.
    bool startTest(int hands = 100, int betPerHand = 1000, bool fBonus = false);

protected:
    void onStart() override;
    void onReveal() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    enum class State { Waiting, Idle, Dealing, Holding, Exchanging, Treats };
    using Cards = CardRow::Cards;

    // --- choosing the game ---
    void showSelectGameDialog(bool fForceSelection);
    void selectGame(int type, int price);
    void showNotEnoughCoinsDialog();
    void startIntro();
    void endIntro();
    void showHint(const std::string& words, runtime::Point tail, double width);
    void hideHint();

    // --- a hand ---
    void startHand();
    void exchangeCards();
    void onCards(const Message& reply);
    void showDeal(const Cards& cards, const Cards& held);
    void showResult(const Cards& winners, const VideoPokerWinningHand& hand, int won, double progress);
    void showWin(const std::string& hand, int won, runtime::Point middle);
    void endHand(double progress);
    void clearTable();
    void onTreats(const Message& reply);
    void finishTreats();
    void setState(State state);
    void send(MsgTag kind, int action, const runtime::Callback<void(Message&)>& fill = nullptr);
    void noAnswer();
    void startTester();
    void later(double delay, const std::function<void()>& function);  // unless the player has left

    bool isBettingCoins() const;
    double balance() const;
    void updateChipsOrCoins(int change);
    void showBalance();
    void countBalance();
    void addSidebar();
    void bringPuppy();
    Ref<LocaleTextField> addCounter(const char* icon, double y);

    const VideoPokerGameType* type_ = nullptr;
    int price_ = 0, bet_ = 0;
    double chips_ = 0;  // of who doesn't play for coins
    double shownBalance_ = -1;
    State state_ = State::Waiting;
    bool fHintedAtHolds_ = false;
    Ref<runtime::Sprite> machine_, panel_;
    Ref<CardRow> row_;
    Ref<SpriteEndHand> endBar_;
    Ref<SpriteChipsWon> won_;
    Ref<SpritePayTable> payTable_;
    Ref<SpritePuppy> puppy_;
    Ref<Minigame> minigame_;
    Ref<SpriteButton> newHand_, draw_;
    Ref<SpriteButtonText> changeGame_;
    Ref<runtime::Sprite> counters_;
    Ref<LocaleTextField> balance_, vesk_, banner_;
    Ref<DialogSmall> hint_;
    Ref<Cancellable> patience_;
    Ref<VideoPokerTester> tester_;  // it plays in the player's place
    runtime::Listener coinsChanged_;
};

}  // namespace zantalia
