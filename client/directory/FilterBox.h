#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class RadioGroup;
class SpriteButtonText;

// Everybody, or only the player's friends; and the way to his own place in the list. Raises "change".
class FilterBox : public runtime::Sprite {
public:
    explicit FilterBox(runtime::Callback<void()> onGotoMe);

    void showFilter(bool fShow);
    bool friendFilter() const;  // never while the choice is hidden
    // From 1; 0: he is not listed.
    void setPlayerRankData(int rank);

private:
    Ref<RadioGroup> radiogroup_;
    Ref<runtime::Sprite> radios_;
    Ref<SpriteButtonText> go_;
    Ref<LocaleTextField> rank_;
};

}  // namespace zantalia
