#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>
#include <random>
#include <source_location>
#include <vector>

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

    // What std::shuffle and the distributions draw from a generator differs with the C++ library. These draw the same
    // everywhere.
    template <class Number, std::uniform_random_bit_generator Source>
    static Number below(Number end, Source& source) {
        constexpr std::uint64_t kLast = Source::max() - Source::min();
        const std::uint64_t count = std::uint64_t(end);
        if constexpr (kLast == std::numeric_limits<std::uint64_t>::max()) {
            unsigned __int128 product;  // its upper half is the number; some lower halves would come once too often
            do product = static_cast<unsigned __int128>(source()) * count;
            while (std::uint64_t(product) < -count % count);
            return Number(product >> 64);
        } else {
            static_assert(kLast < std::numeric_limits<std::uint32_t>::max());
            const std::uint64_t times = kLast / count;
            std::uint64_t drawn;
            do drawn = source() - Source::min();
            while (drawn >= times * count);
            return Number(drawn / times);
        }
    }
    template <std::uniform_random_bit_generator Source>
    static double part(Source& source) {
        constexpr double kNumbers = double(Source::max() - Source::min()) + 1;
        double drawn = double(source() - Source::min()), of = kNumbers;
        if (kNumbers < 1ull << 53) {  // a double can say it more finely
            drawn += double(source() - Source::min()) * kNumbers;
            of *= kNumbers;
        }
        return std::min(drawn / of, 1 - std::numeric_limits<double>::epsilon() / 2);
    }
    // An index into that list, which says how likely each is beside the others.
    template <std::uniform_random_bit_generator Source>
    static std::size_t weighted(const std::vector<double>& weights, Source& source) {
        if (weights.size() < 2) return 0;
        double all = 0, sum = 0;
        for (double weight : weights) all += weight;
        const double drawn = part(source);
        std::size_t index = 0;
        while (index + 1 < weights.size() && (sum += weights[index] / all) < drawn) ++index;
        return index;
    }
    template <class List, std::uniform_random_bit_generator Source>
    static void shuffle(List&& list, Source& source) {
        const std::uint64_t count = std::size(list);
        const auto exchange = [&](std::uint64_t a, std::uint64_t b) {
            std::ranges::swap(list[std::size_t(a)], list[std::size_t(b)]);
        };
        const bool fPairs = count > 0 && (Source::max() - Source::min()) / count >= count;
        for (std::uint64_t i = 1; i < count; ++i) {
            if (!fPairs || (count - i) % 2) {
                exchange(i, below(i + 1, source));
            } else {  // one number has room for two places
                const std::uint64_t both = below((i + 1) * (i + 2), source);
                exchange(i, both / (i + 2));
                exchange(i + 1, both % (i + 2));
                ++i;
            }
        }
    }

    // All series begin anew, and belong to this seed. Until then they come from the device's own randomness.
    static void begin(unsigned seed);
};

}  // namespace runtime
