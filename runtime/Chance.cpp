#include "runtime/Chance.h"

#include <map>
#include <optional>
#include <string>

namespace runtime {

namespace {

struct AllChance {
    std::optional<unsigned> seed;
    std::map<std::string, std::minstd_rand, std::less<>> series;
};
AllChance& allChance() {
    static auto& all = *new AllChance;  // objects that end with the program may still ask
    return all;
}

// The same with every compiler.
unsigned numberOf(std::string_view text, unsigned seed) {
    for (const char c : text) seed = (seed ^ static_cast<unsigned char>(c)) * 16777619u;
    return seed;
}

}  // namespace

std::minstd_rand& Chance::series(const Caller& by) {
    AllChance& all = allChance();
    std::string_view file = by.file_name();
    file.remove_prefix(file.rfind('/') + 1);  // how much of the path it has depends on the build
    const auto known = all.series.find(file);
    if (known != all.series.end()) return known->second;
    const unsigned seed = all.seed ? numberOf(file, *all.seed) : std::random_device()();
    return all.series.emplace(file, seed).first->second;
}

double Chance::part(const Caller& by) {
    constexpr double kFirst = std::minstd_rand::min(), kLast = std::minstd_rand::max();
    return (series(by)() - kFirst) / (kLast - kFirst + 1);
}

void Chance::begin(unsigned seed) { allChance() = {seed, {}}; }

}  // namespace runtime
