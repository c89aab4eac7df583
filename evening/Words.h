#pragma once
#include <string>
#include <vector>

namespace runtime {
class Stage;
}

// What one can read in the window in front, in reading order; what is switched off ends with " (off)". Nothing while no
// window is open. Where exactly something stands changes nothing.
std::vector<std::string> wordsInFront(const runtime::Stage& stage);
// Of that, only what he can press, or could if it weren't switched off.
std::vector<std::string> keysInFront(const runtime::Stage& stage);
