#pragma once
#include <cstddef>

namespace runtime {

// Asks the other cores to give up the memory of the element so far behind this one, which will be written soon. Whoever
// fills a list that all cores have read would otherwise wait for each of its lines.
template <class T>
void willWrite(const T& element, int ahead) {
    const char* at = reinterpret_cast<const char*>(&element) + sizeof(T) * ahead;
    for (std::size_t line = 0; line < sizeof(T); line += 64) {
#ifdef __x86_64__
        asm volatile("prefetchw %0" : : "m"(at[line]));  // compilers write this for newer processors only
#else
        __builtin_prefetch(at + line, 1);
#endif
    }
}

}  // namespace runtime
