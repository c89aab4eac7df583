#pragma once
#include "client/account/center/Acsetting.h"
#include "client/account/center/SMessengerAccountCenter.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

class DialogMessageBox;

// Asks for a new name until one is taken, or the player gives up.
class AcsettingActionNameChange : public AcsettingAction {
public:
    static constexpr int NAME_CHANGE_GEM_COST = kGemsForName;
    explicit AcsettingActionNameChange(Ref<SMessengerAccountCenter> smessenger);

private:
    void onPressDialog();
    void showForm(const FString& title, const FString& words);
    void onSubmit();
    void onNameMessage(ParamsNameChange& params);
    int cost() const;

    const Ref<SMessengerAccountCenter> smessenger;
    const Ref<Player> player;
    Ref<LocaleTextField> tfName;  // of the form shown last
    int costShown = 0;            // there
};

}  // namespace zantalia
