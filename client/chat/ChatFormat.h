#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"

namespace zantalia {

// How a player wants his lines to look. It travels with each of them: "FFF_LT55,14,ff0000,bold,16777215".
struct ChatFormat {
    static constexpr double kSmall = 11, kMedium = 14, kLarge = 16;  // to choose from
    static constexpr double kSmallest = 8, kLargest = kLarge;        // of what others send

    std::string face = Klocalefont::NORMAL;
    double size = kSmall;
    std::uint32_t color = 0;
    std::string style = "regular";
    std::uint32_t background = Colors::White;

    // None for "" and "null", which say nothing. Whatever others send, the size stays readable and a line a line.
    static std::optional<ChatFormat> read(std::string_view text);
    std::string write() const;
    std::string fontTag() const;  // the beginning of markup in this face, size and colour
    bool operator==(const ChatFormat&) const = default;
};

}  // namespace zantalia
