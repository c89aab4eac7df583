#pragma once
#include <string>

namespace runtime {

// From now on a program that crashes says so on standard error, with `built` and the calls that led there. Then it dies
// by that signal, as it would have.
void tellCrashes(const std::string& built);
// Crashes are told in an open log, too. It may be closed meanwhile.
void tellCrashesIn(int log);

}  // namespace runtime
