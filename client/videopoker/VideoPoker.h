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

    const VideoPokerGameType* m_gameType = nullptr;
    RoomDetails m_named;  // by the server
    int m_chipsPerCredit = 0, m_chipsBet = 0;
    double m_chips = 0;   // of who doesn't play for coins
    double m_before = 0;  // what he had when he bet
    State m_state = State::Waiting;
    bool m_fHintedAtHolds = false, m_fCoins = false;
    bool m_fDealSent = false, m_fDealComes = false;  // the latter: though the player has stopped waiting for it
    Ref<runtime::Sprite> m_machine, m_panel;
    Ref<CardRow> m_spriteCardContainer;
    Ref<SpriteEndHand> m_spriteEndHand;
    Ref<SpriteChipsWon> m_spriteWon;
    Ref<SpriteChips> m_spriteChips;
    Ref<SpriteVesk> m_spriteVesk;
    Ref<SpritePayTable> m_spritePayTable;
    Ref<SpritePayouts> m_payouts;  // on phones
    Ref<SpritePuppy> m_puppy;
    Ref<Minigame> m_spriteMinigame;
    Ref<SpriteButton> m_buttonChangeGame;
    Ref<SpriteButton> m_buttonDeal, m_buttonExchange;  // "New Hand", and "Deal" for what isn't held
    Ref<LocaleTextField> m_banner;
    Ref<DialogSmall> m_hint;
    Ref<Cancellable> m_patience, m_warning;
    Ref<VideoPokerTester> m_tester;  // it plays in the player's place
    runtime::Listener m_coinsChanged;
};

}  // namespace zantalia
