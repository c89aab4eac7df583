#pragma once
#include <string>
#include <vector>

namespace zantalia {

// Which chips make an amount, in four stacks whose height grows slowly with it.
class PokerChipDisplay {
public:
    using Chips = std::vector<int>;
    struct ChipColor {
        std::string brightColor, mutedColor;
    };

    // The back stack is heightMultiplier * ln(valueMultiplier * amount + valueAddend) chips high, the side stacks are
    // fractions of that. Values run from the smallest to the largest.
    void setConstants(double heightMultiplier, double valueMultiplier, double valueAddend, double leftFactor,
                      double rightFactor, double maxHeight, const Chips& chipValues);
    void calculateChipDisplay(int amount);
    // Two digits a channel: six hues, each over the muted colour of the one before and over its own.
    void calculateColors(const std::string& bright, const std::string& brightAnti, const std::string& muted,
                         const std::string& mutedAnti, const std::string& brightCharcoal,
                         const std::string& mutedCharcoal, const std::string& brightGrey, const std::string& mutedGrey);

    const Chips& backStackArray() const { return back_; }
    const Chips& leftStackArray() const { return left_; }
    const Chips& rightStackArray() const { return right_; }
    const Chips& frontStackArray() const { return front_; }
    const std::string& traceLog() const { return trace_; }
    const Chips& chipValuesArray() const { return given_; }
    const std::vector<ChipColor>& colorArray() const { return colors_; }

private:
    struct Heights {
        int back, left, right;
        int sum() const { return back + left + right; }
    };
    Heights heightsFor(int amount) const;
    void split(int amount, int target);
    void tradeIn(int target, int& count);
    void place(Chips& stack, const char* name, std::size_t position, int value);
    void fillSide(Chips& stack, const char* name, int height);

    double heightMultiplier_ = 0, valueMultiplier_ = 0, valueAddend_ = 0, leftFactor_ = 0, rightFactor_ = 0,
           maxHeight_ = 0;
    Chips given_, values_;  // values_: the largest first
    Chips counts_;          // of each value
    std::size_t primary_ = 0;
    int primaryValue_ = 0;
    Chips back_, left_, right_, front_;
    std::string trace_;
    std::vector<ChipColor> colors_;
};

}  // namespace zantalia
