#pragma once

namespace zantalia {

// What a connection is for, as its first message says.
class Role {
public:
    static const Role kNone, kPending, kGameBoard, kGameWrapper, kTown, kInfo;
    constexpr int getValue() const { return value_; }

private:
    constexpr explicit Role(int value) : value_(value) {}
    int value_;
};

inline constexpr Role Role::kNone{0}, Role::kPending{1}, Role::kGameBoard{2}, Role::kGameWrapper{3}, Role::kTown{4},
    Role::kInfo{5};

}  // namespace zantalia
