#pragma once
#include <optional>

namespace zantalia {

// What somebody does beside standing in the room: the bubble over his head shows it.
class PlayerActivity {
public:
    static const PlayerActivity kNone, kProfile, kShopping, kPlayingGame, kMobile;

    static constexpr std::optional<PlayerActivity> fromValue(int value) {
        if (value < 1 || value > 5) return std::nullopt;
        return PlayerActivity(value);
    }
    constexpr int value() const { return value_; }
    constexpr bool operator==(const PlayerActivity&) const = default;

private:
    explicit constexpr PlayerActivity(int value) : value_(value) {}
    int value_;
};

inline constexpr PlayerActivity PlayerActivity::kNone{1}, PlayerActivity::kProfile{2}, PlayerActivity::kShopping{3},
    PlayerActivity::kPlayingGame{4}, PlayerActivity::kMobile{5};

}  // namespace zantalia
