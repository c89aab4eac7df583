/*
 * Works out the ladder of amounts a player can raise by and turns texts of the raise panel into
 * buttons for them. Steps growing from the smallest raise are joined with rounded halves of the
 * largest, thirteen at most, each cut to a round figure. A button keeps its selection in the
 * colour of its text alone.
 */
#include "client/poker/PokerRaise.h"

#include <cmath>

#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

static std::int64_t powerOfTen(std::size_t exponent) {
    std::int64_t power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
}

// 12345 becomes 12000 and 2750 becomes 2700, but 4567 becomes 4000.
int roundPokerValue(int coin) {
    constexpr int kWholeThousands = 3000;
    const std::size_t digits = std::to_string(coin).size();
    const std::int64_t unit =
        digits == 4 && coin > kWholeThousands ? 1000 : powerOfTen(std::max<std::size_t>(digits, 2) - 2);
    return int(coin / unit * unit);
}

std::vector<int> computePokerValues(int min, int max) {
    constexpr std::size_t kSteps = 13;
    std::vector<int> base;
    for (std::size_t i = 0; i < kSteps; ++i) {
        const double low = std::trunc(std::ldexp(min, int(i / 2))), high = std::trunc(std::ldexp(min, int(i / 2) + 1));
        const double value = i % 2 ? low + (high - low) / 2 : low;
        base.push_back(roundPokerValue(int(std::min(value, 2147483647.0))));
    }

    const std::string digits = std::to_string(max);
    const std::size_t zeros = digits[0] >= '5' ? digits.size() - 1 : digits.size() - 2;
    const std::int64_t step = digits.size() == 1 && digits[0] < '5' ? 0 : 5 * powerOfTen(zeros);
    std::vector<int> top{max};
    // For 7300 the step is 5000, so the halves are 5000, 2500, 1250 and so on, down to the third
    // base step.
    for (std::int64_t half = step ? (max + step / 2) / step * step : 0; half > base[2]; half /= 2) {
        if (half < max) top.insert(top.begin(), roundPokerValue(int(half)));
    }

    std::vector<int> ladder(base.begin(), base.begin() + 3);
    while (ladder.size() + top.size() < kSteps) {
        const int next = base[ladder.size()];
        ladder.push_back(next);
        std::erase_if(top, [&](int value) { return value <= next; });
    }
    ladder.insert(ladder.end(), top.begin(), top.end());
    // The base steps can outrun the maximum. From 20 to 100 they are cut back to 20, 30, 40, 60,
    // 80, and 100 is put at the end.
    if (ladder.back() > max) {
        while (ladder.size() > 1 && ladder.back() >= max) ladder.pop_back();
        ladder.push_back(max);
    }
    while (!ladder.empty() && ladder.front() < min) ladder.erase(ladder.begin());
    return ladder;
}

ButtonBet::ButtonBet(int value, int index, runtime::TextField& label, Function onClick)
    : value_(value), label_(&label), color_(label.textColor()), click_(std::move(onClick)) {
    constexpr double kWidth = 32, kHeight = 58, kLeft = 17, kTop = 55;
    graphics().beginFill(0, 0);
    graphics().drawRect(0, 0, kWidth, kHeight);
    graphics().endFill();
    setPosition(kWidth * index + kLeft, kTop);
    setButtonMode(true);
    label.setText(TextHelper::abbreviateNumber(value));
    TouchButtonHelper::addClickSound(this);
    listen("click", this, &ButtonBet::onClick);
}

void ButtonBet::onClick() {
    // White marks the selection, which fSelected reads back; other buttons must be unhighlighted
    // by their owner.
    if (label_) label_->setTextColor(Colors::White);
    click_(value_);
}

bool ButtonBet::fSelected() const { return label_ && label_->textColor() == Colors::White; }

void ButtonBet::unhighlight() {
    if (label_) label_->setTextColor(color_);
}

}  // namespace zantalia
