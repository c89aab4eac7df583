#pragma once
#include <map>
#include <vector>

#include "client/core/time/Delayer.h"
#include "client/slots/multislot/IEmbeddedGame.h"
#include "runtime/Clip.h"
#include "runtime/Movie.h"
#include "runtime/TextField.h"

namespace zantalia {

class ArtFile;

// Symbols of a hosted game that fly by and then stand.
class MovieReel : public runtime::Sprite {
public:
    MovieReel(const runtime::MoviePtr& movie, std::string symbols, const runtime::Rect& window);
    void spin();
    void stop(const std::string& letters, const Callback<void()>& done);
    void light(int row);  // -1: none of them, -2: all

private:
    void fill(const std::string& letters);
    void onFrame();
    void move();

    runtime::MoviePtr movie_;
    std::string symbols_;
    double rowHeight_;
    Ref<runtime::Sprite> strip_;
    double started_ = 0;
    bool fTurns_ = false;
};

// Plays a slot game that is only a drawing. What it looks for in there, by name:
//   symbols   "A", "B" and so on
//   boxes     "reel1" to "reel5": three symbols high
//   buttons   "btn_Spin", "btn_Less", "btn_More", "btn_Lobby"
//   texts     "balance", what it counts ("money"), "bet", "won", "message"
// The drawing of its bonus round has "pick1" and so on, "btn_Keep", "btn_Double" and the texts "prize" and "message".
// Words come from the game's language file, numbers from the server.
class MovieSlotGame : public IEmbeddedGame {
public:
    static bool isPlayable(const runtime::Clip& root);
    MovieSlotGame(const Ref<runtime::Clip>& root, IEmbeddingHost& host);
    ~MovieSlotGame() override;

    void InitGame(const std::string& userId, const std::string& language, const std::string& gameCode,
                  const std::string& settings, const std::string& bonusRound) override;
    void SetBalance(double coins) override;
    void NameMoney(const std::string& name) override { say("money", name); }
    void GameActionResult(const std::string& text) override;
    void HideButton(const std::string& name) override;
    void PushButton(const std::string& name) override;
    void BeforeUnload() override;

private:
    using Form = std::map<std::string, std::string>;
    enum class Asked { Nothing, Init, Words, Spin, Bonus };

    void ask(Asked what, const std::string& data);
    void button(runtime::Container& root, const std::string& name, const Callback<void()>& pressed);
    void say(const std::string& field, const std::string& text);
    std::string word(const std::string& key) const;
    bool canAffordBet() const { return host_->CanAfford(double(coins_[iCoins_]) * lines_); }
    void showBet();
    void changeBet(int by);
    void onInit(const Form& details);
    void spin();
    void spinNow();
    void onSpin(const Form& result);
    void onReelsStand();
    void goOn(bool fWon);
    void showHits();
    void endSpin();

    void openBonus();
    void showBonus();
    void onBonus(const Form& result);
    void closeBonus();

    Ref<runtime::Clip> root_;
    IEmbeddingHost* host_;
    std::string code_, symbols_ = "A";
    std::vector<Ref<MovieReel>> reels_;
    std::map<std::string, std::string> words_;
    Asked asked_ = Asked::Nothing;
    std::vector<int> coins_{1};  // that one may put on a line
    std::size_t iCoins_ = 0;
    int lines_ = 1;
    bool fReady_ = false, fSpinning_ = false;
    Form result_;
    Ref<Cancellable> next_;

    Ref<ArtFile> bonusFile_;
    Ref<runtime::Clip> bonus_;
};

}  // namespace zantalia
