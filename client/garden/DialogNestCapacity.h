#pragma once
#include "client/garden/GameState.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// There is no room for another nest: where it was to stand, or when one is about to be bought.
class DialogNestCapacity : public DialogMessageBox {
public:
    DialogNestCapacity(bool fBuying, const Ref<GameState>& gameState);

private:
    DialogNestCapacity(const Ref<LocaleTextField>& text, const Ref<GameState>& gameState);
};

}  // namespace zantalia
