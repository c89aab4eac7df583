#include "localworld/games/SlotRules.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "client/slots/KposType.h"
#include "client/slots/SlotLines.h"
#include "localworld/Plan.h"
#include "runtime/Chance.h"

namespace localworld {

using zantalia::kSlotLines;

namespace {

enum Symbol {
#define POS_TYPE(name, id) k##name = id,
#include "client/slots/PosTypes.def"
#undef POS_TYPE
};

constexpr int kMostFreeSpins = 40, kFreeSpinsPay = 2;

int symbolOf(const std::string& name) {
    static const std::map<std::string, int> symbols = {
#define POS_TYPE(name, id) {#name, id},
#include "client/slots/PosTypes.def"
#undef POS_TYPE
    };
    const auto found = symbols.find(name);
    if (found == symbols.end()) throw std::invalid_argument("No symbol of slot machines: " + name);
    return found->second;
}

bool isWild(int symbol) { return symbol == kWild || symbol == kDoubleWild; }
bool isCard(int symbol) { return symbol >= kAce && symbol <= kTen; }

std::vector<int> numbers(const runtime::Json& list) {
    std::vector<int> found;
    for (const runtime::Json& number : list) found.push_back(int(number.integer()));
    return found;
}

}  // namespace

SlotRules::SlotRules(const runtime::Json& machine)
    : name_(machine["name"].text()),
      dazmoraBets_(machine["dazmoraBets"].text()),
      game_(int(machine["game"].integer())),
      jackpots_(numbers(machine["jackpots"])),
      mixed_(int(machine["mixed"].integer())),
      bonusBy_(symbolOf(machine["bonusBy"].text())),
      bonus_(prizes(machine["bonus"])),
      bonusTimes_(prizes(machine["bonusTimes"])),
      safe_(prizes(machine["safe"])),
      freeSpins_(numbers(machine["freeSpins"])) {
    for (int reel = 0; reel < kReels; ++reel) {
        std::istringstream stops(machine["reels"][reel].text());
        for (std::string name; stops >> name;) reels_[reel].push_back(symbolOf(name));
        if (int(reels_[reel].size()) < kRows) throw std::invalid_argument("A reel of " + name_ + " is too short");
    }
    for (const auto& [name, letter] : machine["letters"].members()) letters_[symbolOf(name)] = letter.text().at(0);
    for (const auto& [name, pays] : machine["lines"].members()) {
        std::array<int, 3>& amounts = lines_[symbolOf(name)];
        for (int i = 0; i < 3; ++i) amounts[i] = int(pays[i].integer());
    }
}

static runtime::Json readSlots(const std::string& content) { return readPlan(content + "/slots.json"); }

SlotStakes SlotStakes::read(const std::string& content) {
    const runtime::Json slots = readSlots(content), &stakes = slots["stakes"], &pot = slots["pot"];
    return {.bets = numbers(stakes["bets"]),
            .shown = int(stakes["shown"].integer()),
            .partOfPurse = int(stakes["partOfPurse"].integer()),
            .potBegins = int(pot["begins"].integer()),
            .potEnds = int(pot["ends"].integer()),
            .potGrowsPercent = int(pot["growsPercent"].integer()),
            .potStakes = pot["stakes"].number()};
}

std::vector<SlotRules> SlotRules::read(const std::string& content) {
    std::vector<SlotRules> machines;
    const runtime::Json all = readSlots(content);
    for (const runtime::Json& machine : all["machines"]) {
        runtime::Json whole = machine;
        for (const runtime::Json& other :
             all["machines"]) {  // it has the same as that one, but for what it says itself
            if (!machine.has("like") || other["name"] != machine["like"]) continue;
            whole = other;
            for (const auto& [name, value] : machine.members()) whole.set(name, value);
        }
        machines.emplace_back(whole);
    }
    return machines;
}

std::vector<SlotRules::Prize> SlotRules::prizes(const runtime::Json& list) {
    std::vector<Prize> found;
    int percent = 0;
    for (const runtime::Json& prize : list) {
        found.push_back({int(prize["pays"].integer()), int(prize["percent"].integer())});
        percent += found.back().percent;
    }
    if (!found.empty() && percent != 100) throw std::invalid_argument("Prizes of a slot machine are not 100 percent");
    return found;
}

std::size_t SlotRules::draw(const std::vector<Prize>& prizes, Chance& chance) {
    int percent = runtime::Chance::below(100, chance);
    std::size_t index = 0;
    while (percent >= prizes[index].percent) percent -= prizes[index++].percent;
    return index;
}

int SlotRules::Spin::pays() const {
    int sum = 0;
    for (const LineWin& win : lines) sum += win.pays * times;
    return sum;
}

int SlotRules::Spin::count(int symbol) const {
    int found = 0;
    for (const auto& reel : window) found += int(std::ranges::count(reel, symbol));
    return found;
}

SlotRules::Play SlotRules::play(Chance& chance, const std::function<bool()>& fPot) const {
    const auto fFalls = [&] { return fPot && fPot(); };
    Play play{.spins = {spin(chance, fFalls())}};
    if (play.spins[0].fBonus) {
        play.bonus = Bonus{bonus_[draw(bonus_, chance)].pays, bonusTimes_[draw(bonusTimes_, chance)].pays};
    }
    int left = play.spins[0].freeSpins, won = left;
    while (left-- > 0) {
        const bool fPotNow = fFalls();
        Spin free = spin(chance, fPotNow);
        while (free.fBonus) free = spin(chance, fPotNow);  // one bonus game a play
        free.times = kFreeSpinsPay;
        free.freeSpins = std::min(free.freeSpins, kMostFreeSpins - won);
        left += free.freeSpins;
        won += free.freeSpins;
        play.spins.push_back(std::move(free));
    }
    return play;
}

SlotRules::Safe SlotRules::crack(Chance& chance) const {
    const std::size_t rank = draw(safe_, chance);
    return {int(rank), safe_[rank].pays};
}

SlotRules::Spin SlotRules::spin(Chance& chance, bool fPot) const {
    Spin spin;
    for (int reel = 0; reel < kReels; ++reel) {
        const std::vector<int>& stops = reels_[reel];
        const std::size_t stop = runtime::Chance::below(stops.size(), chance);
        for (int row = 0; row < kRows; ++row) spin.window[reel][row] = stops[(stop + row) % stops.size()];
    }
    if (fPot) stopOnJackpots(spin, chance);
    for (int line = 0; line < int(kSlotLines.size()); ++line) {
        std::array<int, kReels> symbols;
        for (int reel = 0; reel < kReels; ++reel) symbols[reel] = spin.window[reel][kSlotLines[line][reel]];
        LineWin win = best(symbols);
        win.line = line;
        if (win.pays > 0) spin.lines.push_back(win);
        if (bonusBy_ == kBonusGame && !spin.fBonus &&
            std::all_of(symbols.begin(), symbols.begin() + 3, [](int symbol) { return symbol == kBonusGame; })) {
            spin.fBonus = true;
            spin.bonusLine = line;
        }
    }
    const int scatters = spin.count(kScatter);
    if (scatters < 3) return spin;
    if (bonusBy_ == kScatter) spin.fBonus = true;
    if (!freeSpins_.empty()) spin.freeSpins = freeSpins_[std::min<std::size_t>(scatters - 3, freeSpins_.size() - 1)];
    return spin;
}

void SlotRules::stopOnJackpots(Spin& spin, Chance& chance) const {
    spin.potLine = runtime::Chance::below(int(kSlotLines.size()), chance);
    const std::array<int, kReels>& line = kSlotLines[spin.potLine];
    for (int reel = 0; reel < kReels; ++reel) {
        const std::vector<int>& stops = reels_[reel];
        const std::size_t jackpot = std::ranges::find(stops, int(kJackpot)) - stops.begin();
        for (int row = 0; row < kRows; ++row) {
            spin.window[reel][row] = stops[(jackpot + stops.size() + row - line[reel]) % stops.size()];
        }
    }
}

// From the left. Wild symbols stand for pictures and cards, and a double one doubles.
SlotRules::LineWin SlotRules::best(const std::array<int, kReels>& line) const {
    LineWin best;
    const auto offer = [&](int symbol, int length, int pays) {
        const bool fDouble = std::find(line.begin(), line.begin() + length, int(kDoubleWild)) != line.begin() + length;
        if (symbol != kJackpot && fDouble) pays *= 2;
        if (pays > best.pays) best = {0, symbol, length, pays};
    };
    const auto run = [&](auto&& fits) { return int(std::ranges::find_if_not(line, fits) - line.begin()); };

    const int jackpots = run([](int symbol) { return symbol == kJackpot; });
    if (jackpots >= 2) offer(kJackpot, jackpots, jackpots_[jackpots - 2]);
    // What the first picture is decides, but a row of wild symbols may be worth more by itself.
    const int wild = run(isWild);
    for (int symbol : {int(kAce), wild < kReels ? line[wild] : int(kAce)}) {
        const auto pays = lines_.find(symbol);
        if (pays == lines_.end()) continue;
        const int length = run([&](int other) { return other == symbol || isWild(other); });
        if (length >= 3) offer(symbol, length, pays->second[length - 3]);
    }
    if (run([](int symbol) { return isCard(symbol) || isWild(symbol); }) == kReels) offer(0, kReels, mixed_);
    return best;
}

}  // namespace localworld
