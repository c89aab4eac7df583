#pragma once
#include "evening/Day.h"

// An evening for several can't be copied: the lines of one of them break once a run, and nobody may be the poorer for
// it: before a line of the script (`fDrop`), or after something that one of them does and before its answer, or before
// the world hears it. When and whose is up to chance; the same seed does the same, and 0 takes any.
bool playBrokenOnce(const Day::Settings& settings, std::int64_t date, const std::string& script, bool fDrop,
                    unsigned seed);
