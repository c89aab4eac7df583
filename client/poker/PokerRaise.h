#pragma once
#include <cstdint>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The steps between the smallest and the largest raise.

// Down to a round figure: two digits count.
int roundPokerValue(int coin);
// Roughly doubling, with half steps between, and round halves of the largest at the end.
std::vector<int> computePokerValues(int coinMin, int coinAllIn);

// One of them: makes a text of the raise panel a button.
class ButtonBet : public runtime::Sprite {
public:
    using Function = runtime::Callback<void(int value)>;
    ButtonBet(int value, int index, runtime::TextField& label, Function onClick = nullptr);

    void onClick();
    bool fSelected() const;
    void unhighlight();
    int getValue() const { return value_; }

private:
    int value_;
    runtime::Weak<runtime::TextField> label_;
    std::uint32_t color_;
    Function click_;
};

}  // namespace zantalia
