#pragma once
#include <array>
#include <optional>

#include "client/protocol/Fields.h"
#include "client/slots/KposType.h"

namespace zantalia {

// Amounts by what was won.
class DataPayout {
public:
    enum Type { TYPE_COINS = 1, TYPE_JACKPOT, TYPE_BONUS_GAME, TYPE_SPINS, TYPE_RETENTION };

    DataPayout(double coins = 0, double jackpotCoins = 0, double bonusGames = 0, double freeSpins = 0,
               double retentionBonus = 0)
        : amounts_{coins, jackpotCoins, bonusGames, freeSpins, retentionBonus} {}

    void updateValue(int type, double value) { setValue(type, getValue(type) + value); }
    void setValue(int type, double value) {
        if (isType(type)) amounts_[type - 1] = value;
    }
    double getValue(int type) const { return isType(type) ? amounts_[type - 1] : 0; }
    int getTotal() const;  // free spins and pearls count like coins
    void add(const DataPayout& payout);
    void clear() { amounts_.fill(0); }
    std::string toString() const;

private:
    static bool isType(int type) { return type >= TYPE_COINS && type <= TYPE_RETENTION; }
    std::array<double, 5> amounts_;
};

// What a line or a set of symbols brought.
struct SlotWin {
    int type = DataPayout::TYPE_COINS;
    std::int64_t amount = 0;

    DataPayout winnings() const {
        DataPayout payout;
        payout.setValue(type, double(amount));
        return payout;
    }
};

struct DataPayline : SlotWin {
    int id = 0;  // of the machine's lines, from 0
    int patternLength = 0;
    std::optional<int> symbol = {};

    const KposType* slotPos() const { return symbol.value_or(0) > 0 ? &KposType::fromID(*symbol) : nullptr; }
    void fields(const auto& field) {
        field(Tag::kTagID, id, Tag::kTagType, type, Tag::kDBLongCoins, amount, Tag::kTagSize, patternLength);
        field(Tag::kTagPosition, symbol);
    }
};

struct DataScatter : SlotWin {
    struct Location {
        int x = 0, y = 0;  // reel and row
        void fields(const auto& field) { field(Tag::kTagX, x, Tag::kTagY, y); }
    };
    std::vector<Location> locations;

    void fields(const auto& field) {
        field(Tag::kTagType, type, Tag::kDBLongCoins, amount);
        field.anyTag(Tag::kTagPosition, locations);
    }
};

// Symbols that the machine changed. Where, says a list of reels and one of rows.
struct DataReelMod {
    std::string reels, positions;
    int symbol = 0, count = 0;
    void fields(const auto& field) {
        field(Tag::kTagX, reels, Tag::kTagY, positions, Tag::kTagType, symbol, Tag::kTagSize, count);
    }
};

// One reel as it travels: its number and its symbols' numbers, "4,1,9".
struct DataReel {
    int id = 0;
    std::string symbols;
    void fields(const auto& field) { field(Tag::kTagID, id, Tag::kTagDetails, symbols); }
    // By number. One that comes again replaces the earlier one; reels that a list leaves out are empty.
    static std::vector<Column> columns(const std::vector<DataReel>& reels);
};

// One spin: what the reels show, and what it brought.
struct DataSpinResult {
    int multiplier = 0;
    std::optional<std::string> multislot = {};  // for an outside game, which reads it itself
    std::vector<DataReel> rgreel;
    std::vector<DataPayline> winningPaylines;
    std::vector<DataScatter> winningScatters;
    std::vector<DataReelMod> reelMods;

    std::vector<Column> reels() const { return DataReel::columns(rgreel); }
    void fields(const auto& field) {
        field(Tag::kTagPowerBar, multiplier, Tag::kTagDetails, multislot, Tag::kTagGameState, rgreel);
        field(Tag::kTagResult, winningPaylines, Tag::kTagGroup, winningScatters, Tag::kTagChange, reelMods);
    }
};

}  // namespace zantalia
