#include "client/poker/PokerChipDisplay.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace zantalia {

void PokerChipDisplay::setConstants(double heightMultiplier, double valueMultiplier, double valueAddend,
                                    double leftFactor, double rightFactor, double maxHeight, const Chips& chipValues) {
    heightMultiplier_ = heightMultiplier;
    valueMultiplier_ = valueMultiplier;
    valueAddend_ = valueAddend;
    leftFactor_ = leftFactor;
    rightFactor_ = rightFactor;
    maxHeight_ = maxHeight;
    given_ = chipValues;
    values_.assign(chipValues.rbegin(), chipValues.rend());
}

PokerChipDisplay::Heights PokerChipDisplay::heightsFor(int amount) const {
    const double height = std::trunc(heightMultiplier_ * std::log(valueMultiplier_ * amount + valueAddend_));
    Heights heights{.back = int(std::min(height, maxHeight_)), .left = 0, .right = 0};
    heights.left = int(heights.back * leftFactor_);
    heights.right = int(heights.back * rightFactor_);
    // Fewer chips than places: the stacks lose one in turn.
    int* const turns[] = {&heights.right, &heights.left, &heights.back};
    for (int missing = heights.sum() - amount, i = 0; missing > 0; ++i) {
        if (*turns[i % 3] == 0) continue;
        --*turns[i % 3];
        --missing;
    }
    return heights;
}

// Into the primary value, the largest that still fills all places, and smaller ones for the rest.
void PokerChipDisplay::split(int amount, int target) {
    primaryValue_ = target ? amount / target : 0;
    primary_ = values_.size() - 1;
    const auto fits = std::ranges::find_if(values_, [&](int value) { return value <= primaryValue_; });
    if (fits != values_.end()) {
        primary_ = std::size_t(fits - values_.begin());
        primaryValue_ = *fits;
    }
    counts_.assign(values_.size(), 0);
    int rest = amount;
    for (std::size_t i = primary_; i < values_.size() && rest != 0; ++i) {
        counts_[i] = rest / values_[i];
        rest %= values_[i];
    }
}

// Larger chips for many of the primary ones, until there are as many as places.
void PokerChipDisplay::tradeIn(int target, int& count) {
    if (count == target) return;
    int primaryCount = counts_[primary_];
    for (std::size_t i = 0; i < primary_; ++i) {
        if (values_[i] % primaryValue_) continue;
        const int worth = values_[i] / primaryValue_;
        counts_[i] = (count - target) / (worth - 1);
        primaryCount -= counts_[i] * worth;
        count += counts_[i] - counts_[i] * worth;
        trace_ += "trade " + std::to_string(counts_[i]) + " x " + std::to_string(values_[i]) + "\n";
    }
    const auto most = std::ranges::max_element(counts_);
    if (*most > std::max(0, primaryCount)) {
        primary_ = std::size_t(most - counts_.begin());
        primaryValue_ = values_[primary_];
    }
    counts_[primary_] = primaryCount;
}

void PokerChipDisplay::place(Chips& stack, const char* name, std::size_t position, int value) {
    stack.push_back(value);
    --counts_[position];
    trace_ += std::string(name) + " " + std::to_string(value) + "\n";
}

void PokerChipDisplay::fillSide(Chips& stack, const char* name, int height) {
    for (int i = 0; i < height; ++i) {
        const auto largest = std::ranges::find_if(counts_, [](int count) { return count > 0; });
        if (largest == counts_.end()) return;
        const std::size_t position = std::size_t(largest - counts_.begin());
        place(stack, name, position, position == primary_ ? primaryValue_ : values_[position]);
    }
}

void PokerChipDisplay::calculateChipDisplay(int amount) {
    for (Chips* stack : {&back_, &left_, &right_, &front_}) stack->clear();
    trace_.clear();
    if (values_.empty()) return;
    const Heights heights = heightsFor(amount);
    const int target = heights.sum();
    split(amount, target);
    int count = std::accumulate(counts_.begin(), counts_.end(), 0);
    trace_ += "places " + std::to_string(target) + ", primary " + std::to_string(primaryValue_) + "\n";
    tradeIn(target, count);

    for (int i = target; i < count; ++i) place(front_, "front", primary_, primaryValue_);
    for (int i = 0; i < heights.back; ++i) place(back_, "back", primary_, primaryValue_);
    fillSide(left_, "left", heights.left);
    fillSide(right_, "right", heights.right);
    for (std::size_t i = 0; i < values_.size(); ++i) {
        while (counts_[i] > 0) place(back_, "back", i, values_[i]);
    }
}

void PokerChipDisplay::calculateColors(
    const std::string& bright, const std::string& brightAnti, const std::string& muted, const std::string& mutedAnti,
    const std::string& brightCharcoal, const std::string& mutedCharcoal, const std::string& brightGrey,
    const std::string& mutedGrey) {
    const auto hue = [](const char* pattern, const std::string& x, const std::string& y) {
        std::string color;
        for (; *pattern; ++pattern) color += *pattern == 'X' ? x : y;
        return color;
    };
    std::string below = mutedGrey;
    colors_ = {{brightGrey, mutedGrey}};
    for (const char* pattern : {"XYY", "XXY", "YXY", "YXX", "YYX", "XYX"}) {
        const std::string above = hue(pattern, bright, brightAnti);
        colors_.push_back({above, below});
        below = hue(pattern, muted, mutedAnti);
        colors_.push_back({above, below});
    }
    colors_.push_back({brightCharcoal, below});
    colors_.push_back({brightCharcoal, mutedCharcoal});
}

}  // namespace zantalia
