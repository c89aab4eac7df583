#pragma once
#include "client/slots/SlotTheme.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// A small dialog in the look of a machine.
class DialogThemed : public SpriteModal {
protected:
    DialogThemed(const SlotTheme& theme, const FString& title, const FString& text);
    // In a row at its lower right.
    void addButtons(const std::vector<Ref<SpriteButton>>& buttons);

private:
    double width_, height_;
};

// Who is here for the first time.
class DialogWelcome : public DialogThemed {
public:
    DialogWelcome(const SlotTheme& theme, bool fUseCoins);
};

// Comes every 50 plays.
class DialogJackpotTokenUpsell : public DialogThemed {
public:
    DialogJackpotTokenUpsell(const SlotTheme& theme, const runtime::Callback<void()>& buy, double jackpot,
                             int tokensPerGem);
};

// A question closes when its asker leaves the stage.
class SlotDialogs {
public:
    // Without gems it tells where there are some.
    static void confirmTokenBuy(runtime::DisplayObject& asker, int tokens, double jackpot,
                                const runtime::Callback<void()>& buy);
    // Who changes the machine loses his tokens.
    static void confirmChange(runtime::DisplayObject& asker, const runtime::Callback<void()>& change);
    static void popUpNoCoins(runtime::DisplayObject& asker);
    static void askForReview();  // once, or until he has answered
};

}  // namespace zantalia
