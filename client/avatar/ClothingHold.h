#pragma once

namespace zantalia {

// While one is there, a figure keeps showing what it did: a change of several steps is at work.
class ClothingHold {
public:
    explicit ClothingHold(int& holds) : holds_(holds) { ++holds_; }
    ~ClothingHold() { --holds_; }
    ClothingHold(const ClothingHold&) = delete;

private:
    int& holds_;
};

}  // namespace zantalia
