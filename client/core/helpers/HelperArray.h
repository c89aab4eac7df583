#pragma once
#include <map>
#include <optional>
#include <stdexcept>
#include <vector>

#include "client/core/helpers/RandomSeed.h"

namespace zantalia {

// List operations that the standard library has no short form for.
class HelperArray {
public:
    template <class T>
    static bool compare(const std::vector<T>& rg1, const std::vector<T>& rg2, bool fOrderingMatters) {
        if (rg1.size() != rg2.size()) return false;
        return fOrderingMatters ? rg1 == rg2 : countObjects(rg1) == countObjects(rg2);
    }
    template <class T>
    static std::map<T, int> countObjects(const std::vector<T>& rg) {
        std::map<T, int> counts;
        for (const T& item : rg) ++counts[item];
        return counts;
    }
    // How many items of the first list, each occurrence counted, are in the second.
    template <class T>
    static int countMatchingObjects(const std::vector<T>& rg1, const std::vector<T>& rg2) {
        return int(std::count_if(rg1.begin(), rg1.end(), [&](const T& item) { return contains(rg2, item); }));
    }
    template <class T>
    static std::vector<T> concatArraysWithoutDuplicates(const std::vector<std::vector<T>>& rgrgToCombine) {
        std::vector<T> joined;
        for (const std::vector<T>& rg : rgrgToCombine) {
            for (const T& item : rg) {
                if (!contains(joined, item)) joined.push_back(item);
            }
        }
        return joined;
    }
    template <class T>
    static bool contains(const std::vector<T>& rg, const T& item) {
        return std::find(rg.begin(), rg.end(), item) != rg.end();
    }
    template <class T>
    static bool compareLengths(const std::vector<const std::vector<T>*>& rgrg, bool fIgnoreNullArrays) {
        std::optional<std::size_t> length;
        for (const std::vector<T>* rg : rgrg) {
            if (!rg && !fIgnoreNullArrays) throw std::invalid_argument("Cannot determine length of null array");
            if (rg && rg->size() != length.value_or(rg->size())) return false;
            if (rg) length = rg->size();
        }
        return true;
    }
    // `compare` gives a number below 0 when its first argument comes first.
    template <class T, class Compare>
    static void stableSort(std::vector<T>& rg, Compare compare, bool fAscending) {
        std::stable_sort(rg.begin(), rg.end(), [&](const T& one, const T& other) {
            return compare(one, other) * (fAscending ? 1 : -1) < 0;
        });
    }
    // The same seed gives every client the same order.
    template <class T>
    static void randomize(std::vector<T>& rg, RandomSeed& prandom, int cobjectToSwap = -1) {
        int length = int(rg.size());
        for (int i = cobjectToSwap < 0 ? length : cobjectToSwap; i > 0 && length > 0; --i) {
            int one = prandom.nextIntRange(length), other = prandom.nextIntRange(length);
            std::swap(rg[one], rg[other]);
        }
    }
};

}  // namespace zantalia
