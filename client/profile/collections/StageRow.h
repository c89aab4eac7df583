#pragma once
#include "client/core/localization/LString.h"
#include "client/profile/collections/MessageHandlerQuestOutfit.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A stage: its outfits side by side, and the prize at the end. The function, if there is one, gets an outfit that was
// tapped and isn't whole.
class StageRow : public runtime::Sprite {
public:
    static constexpr int kHeight = 152;
    using Function = runtime::Callback<void(const Coll&)>;
    StageRow(const Stg& stage, int width, const Function& onTap);

    // "5 (coin) a day", in a row.
    static Ref<runtime::Sprite> coinsPerDay(const FString& before, int size);
};

}  // namespace zantalia
