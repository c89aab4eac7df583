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
    CasinoGameCat(int value, FString name, std::string icon, FString stBetTitle = LS("shell.menu.bet_range"),
                  Editions rgkdazmora = {});
    CasinoGameCat(const CasinoGameCat&) = delete;
    bool operator==(const CasinoGameCat& other) const { return this == &other; }

    static CasinoGameCat &kSlots(), &kVideoPoker(), &kPoker(), &kPokerGpu(), &kBlackjack(), &kPool(), &kBingo2(),
        &kBingo2Gpu(), &kSolitaire(), &kTumblegate(), &kLottery();
    static const std::vector<CasinoGameCat*>& all();
    static CasinoGameCat* fromValue(int value);  // the first of that value, or none

    int value() const { return m_value; }
    const FString& name() const { return m_name; }
    std::string toString() const { return m_name.toString(); }
    const FString& getStBetTitle() const { return m_stBetTitle; }
    // One of its games is open for the player.
    bool fUnlockedBackend() const;
    void setFUnlockedBackend() { m_fUnlocked = true; }
    bool fShownInMenu() const;
    std::string getLink() const { return "menu/casino?submenu=cat," + std::to_string(m_value); }
    void link() const;
    void makeIcon(const runtime::Callback<void(runtime::Ref<runtime::DisplayObject>)>& callback) const;

private:
    int m_value;
    FString m_name;
    std::string m_icon;
    FString m_stBetTitle;
    Editions _rgkdazmora;
    bool m_fUnlocked = false;
};

}  // namespace zantalia
