#pragma once
#include <string>
#include <vector>

namespace runtime {
class Stage;
}

// What one can read in the window in front, in reading order; what is switched off ends with " (off)". Nothing while no
// window is open. Where exactly something stands changes nothing.
std::vector<std::string> wordsInFront(const runtime::Stage& stage);
