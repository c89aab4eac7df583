#pragma once
#include <vector>

#include "client/boot/Kdazmora.h"
#include "client/core/localization/LString.h"
#include "runtime/Callback.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// A category of the casino world's games. Whoever makes another one enters it with that.
class CasinoGameCat {
public:
    using Editions = std::vector<const Kdazmora*>;

    // The icon is a drawing of the program, or a path below the images. Without editions: all that have a casino.
    CasinoGameCat(int value, FString name, std::string icon, FString betTitle = LS("shell.menu.bet_range"),
                  Editions rgkdazmora = {});
    CasinoGameCat(const CasinoGameCat&) = delete;
    bool operator==(const CasinoGameCat& other) const { return this == &other; }

    static CasinoGameCat &kSlots(), &kVideoPoker(), &kPoker(), &kPokerGpu(), &kBlackjack(), &kPool(), &kBingo2(),
        &kBingo2Gpu(), &kSolitaire(), &kTumblegate(), &kLottery();
    static const std::vector<CasinoGameCat*>& all();
    static CasinoGameCat* fromValue(int value);  // the first of that value, or none

    int value() const { return value_; }
    const FString& name() const { return name_; }
    std::string toString() const { return name_.toString(); }
    const FString& getStBetTitle() const { return betTitle_; }
    // One of its games is open for the player.
    bool fUnlockedBackend() const;
    void setFUnlockedBackend() { fUnlocked_ = true; }
    bool fShownInMenu() const;
    std::string getLink() const { return "menu/casino?submenu=cat," + std::to_string(value_); }
    void link() const;
    void makeIcon(const runtime::Callback<void(runtime::Ref<runtime::DisplayObject>)>& callback) const;

private:
    int value_;
    FString name_;
    std::string icon_;
    FString betTitle_;
    Editions rgkdazmora_;
    bool fUnlocked_ = false;
};

}  // namespace zantalia
