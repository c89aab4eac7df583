#pragma once
#include <algorithm>
#include <iterator>

#include "client/ui/Colors.h"

namespace zantalia {

// Of the answers to a talk's question, which count from 1: beside the question and beside the names.
inline std::uint32_t answerColor(int answer) {
    constexpr std::uint32_t kColors[] = {
        Colors::ChatRoomAnswer1, Colors::ChatRoomAnswer2, Colors::ChatRoomAnswer3, Colors::ChatRoomAnswer4};
    return kColors[std::clamp(answer, 1, int(std::size(kColors))) - 1];
}

}  // namespace zantalia
