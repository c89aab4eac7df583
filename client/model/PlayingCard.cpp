#include "client/model/PlayingCard.h"

#include <charconv>

namespace zantalia {

PlayingCard PlayingCard::read(const std::string& number) {
    int value = kNone;
    const char* end = number.data() + number.size();
    const auto [last, error] = std::from_chars(number.data(), end, value);
    if (error != std::errc() || last != end || value < 0 || value >= kCount) return {};
    return {value};
}

std::string PlayingCard::rankText() const {
    if (number < 0) return "";
    return rank() < Jack ? std::to_string(rank() + 2) : std::string(1, "JQKA"[rank() - Jack]);
}

}  // namespace zantalia
