#pragma once
#include <string>

#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// What the program offers a slot game of others: it stands in for the game's own server. The game asks for a page, with
// its data written as a form, and gets one text back.
class IEmbeddingHost {
public:
    virtual ~IEmbeddingHost() = default;
    virtual void GameAction(const std::string& game, const std::string& page, const std::string& data) = 0;
    virtual void ReadyForUnload() = 0;
    virtual void PlaceYourBets() = 0;  // the result has been shown
    virtual bool CanAfford(double bet) const = 0;
    virtual void InsufficientFunds() = 0;
};

// What such a game offers the program.
class IEmbeddedGame : public runtime::Shared {
public:
    virtual void InitGame(const std::string& userId, const std::string& language, const std::string& gameCode,
                          const std::string& settings, const std::string& bonusRound) = 0;
    virtual void SetBalance(double coins) = 0;
    virtual void NameMoney(const std::string& name) = 0;  // coins, or what else the balance counts
    virtual void GameActionResult(const std::string& text) = 0;
    virtual void HideButton(const std::string& name) = 0;
    virtual void PushButton(const std::string& name) = 0;
    virtual void BeforeUnload() = 0;  // it ends with ReadyForUnload
};

// A game comes as a drawing, and as nothing else: no code of others ever runs here. The program plays any drawing whose
// parts have the names that MovieSlotGame.h lists. None for a drawing that lacks them.
Ref<IEmbeddedGame> EmbeddedConnect(const Ref<runtime::DisplayObject>& root, IEmbeddingHost& host);

}  // namespace zantalia
