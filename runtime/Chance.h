#pragma once
#include <random>
#include <source_location>

namespace runtime {

// The program's one source of chance. Each file that asks has a series of its own: a new caller changes nothing for the
// others. On the test clock they are the same in every run. Never for secrets: whoever knows a few numbers knows the
// next one.
class Chance {
public:
    using Caller = std::source_location;

    // From 0 up to, but never, 1.
    static double part(const Caller& by = Caller::current());
    // From the first number up to, but never, the second.
    static double between(double least, double end, const Caller& by = Caller::current()) {
        return least + (end - least) * part(by);
    }
    // A whole number from 0 up to, but never, that one.
    template <class Number>
    static Number below(Number end, const Caller& by = Caller::current()) {
        return Number(double(end) * part(by));
    }
    // Of a list that is not empty.
    template <class List>
    static const auto& oneOf(const List& list, const Caller& by = Caller::current()) {
        return list[below(std::size(list), by)];
    }
    // For what wants a generator.
    static std::minstd_rand& series(const Caller& by = Caller::current());

    // All series begin anew, and belong to this seed. Until then they come from the device's own randomness.
    static void begin(unsigned seed);
};

}  // namespace runtime
