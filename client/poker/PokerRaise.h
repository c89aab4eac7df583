#pragma once
#include <cstdint>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The steps between the smallest and the largest raise.

// Down to a round figure: two digits count.
std::int32_t roundPokerValue(std::int32_t coin);
// Roughly doubling, with half steps between, and round halves of the largest at the end.
std::vector<std::int32_t> computePokerValues(std::int32_t coinMin, std::int32_t coinAllIn);

// One of them: makes a text of the raise panel a button.
class ButtonBet : public runtime::Sprite {
public:
    using Function = runtime::Callback<void(std::int32_t value)>;
    ButtonBet(std::int32_t value, int index, runtime::TextField& label, Function onClick = nullptr);

    void onClick();
    bool fSelected() const;
    void unhighlight();
    std::int32_t getValue() const { return value_; }

private:
    std::int32_t value_;
    runtime::Weak<runtime::TextField> label_;
    std::uint32_t color_;
    Function click_;
};

}  // namespace zantalia
