#pragma once
#include <string>
#include <vector>

namespace runtime {

// From now on a program that crashes says so on standard error, with `built` and the calls that led there. Then it dies
// by that signal, as it would have.
void tellCrashes(const std::string& built);
// Crashes are told in an open log, too. It may be closed meanwhile.
void tellCrashesIn(int log);

// The calls that led to this one, the latest first, beginning in who asks. None where the device can't tell.
std::vector<void*> callers(int most);
std::string placeOf(void* call);  // as a crash tells it
// The name that the compiler gave it; none when it isn't known.
const char* functionOf(void* call);

}  // namespace runtime
