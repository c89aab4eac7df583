#pragma once
#include <algorithm>
#include <iterator>

#include "client/ui/Colors.h"

namespace zantalia {

// Of the answers to a talk's question, which count from 1: beside the question and beside the names.
inline constexpr std::uint32_t kAnswerColors[] = {
    Colors::ChatRoomAnswer1, Colors::ChatRoomAnswer2, Colors::ChatRoomAnswer3, Colors::ChatRoomAnswer4};
inline std::uint32_t answerColor(int answer) {
    return kAnswerColors[std::clamp(answer, 1, int(std::size(kAnswerColors))) - 1];
}

}  // namespace zantalia
