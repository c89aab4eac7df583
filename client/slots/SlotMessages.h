#pragma once
#include "client/protocol/Sreq.h"
#include "client/slots/SpinResult.h"

namespace zantalia {

// What the slot machines mean by the tags that each game has for itself.
struct TagSlotMachine {
    static constexpr Tag JackpotWinnings = Tag::kTagCustomGame1, CurrentProgressive = Tag::kTagCustomGame2,
                         TournamentCredits = Tag::kTagCustomGame3, TournamentScore = Tag::kTagCustomGame4;
};

// A machine: its reels, what it pays, what one may bet.
struct SlotMachineDetails {
    struct FullReelEntry {
        std::int32_t reel = 0, position = 0, symbol = 0;
        void fields(const auto& field) {
            field(Tag::kTagID, reel);
            field(Tag::kTagPosition, position);
            field(Tag::kTagValue, symbol);
        }
    };

    Kserror error = Kserror::Success;
    std::int32_t gameID = 0;
    std::int64_t progressiveJackpot = 0;
    std::string details;
    std::vector<DataReel> samples;
    std::vector<FullReelEntry> fullReelEntries;
    std::string betRangesText;
    std::int64_t tournamentScore = 0;
    std::int32_t tournamentCredits = 0;
    std::int32_t retention = 0;  // pearls from earlier visits

    void fields(const auto& field) {
        field(Tag::kTagStatus, error);
        field(Tag::kTagGameID, gameID);
        field(TagSlotMachine::CurrentProgressive, progressiveJackpot);
        field(Tag::kTagData, details);
        field(Tag::kTagGroup, samples);
        field(Tag::kTagGameState, fullReelEntries);
        field(Tag::kTagMoney, betRangesText);
        field(TagSlotMachine::TournamentScore, tournamentScore);
        field(TagSlotMachine::TournamentCredits, tournamentCredits);
        field(Tag::kTagPowerBar, retention);
    }

    std::vector<Column> reelSamples() const { return DataReel::columns(samples); }
    int numReels() const { return int(reelSamples().size()); }
    std::vector<std::vector<std::int32_t>> fullReels() const;  // for developers; 0 where no entry is
    std::vector<std::vector<std::int32_t>> betRanges() const;  // "1,2,3|10,20,30"
};
using SretvalGetSlotMachineDetails = SretvalOf<SlotMachineDetails>;

class SreqGetSlotMachineDetails : public SreqFor<SretvalGetSlotMachineDetails> {
public:
    // 0: no tournament.
    SreqGetSlotMachineDetails(int gameID, int betRange, std::int64_t tourney);
};

// A present for a jackpot: its kind, and whose charm it was.
struct JackpotBenefit {
    std::int32_t type = 0, userId = 0, charmId = 0;
    std::int64_t id = 0;
    void fields(const auto& field) {
        field(Tag::kDBType, type);
        field(Tag::kDBID, id);
        field(Tag::kDBUserId, userId);
        field(Tag::kDBItemID, charmId);
    }
};

// What a play brought: the spin that was paid for, then the free ones that it won.
struct SlotMachinePlay {
    Kserror error = Kserror::Success;
    std::int64_t coinTotal = 0, progressiveJackpot = 0;
    std::optional<std::string> debugResult = {};  // developers' replies have this in place of spins
    std::vector<DataSpinResult> spinResults;
    std::optional<JackpotBenefit> benefit = {};
    std::int64_t benefitCoins = 0;
    std::int64_t tournamentScore = 0;
    std::int32_t tournamentCredits = 0;

    void fields(const auto& field) {
        field(Tag::kTagStatus, error);
        field(Tag::kDBCoins, coinTotal);
        field(TagSlotMachine::CurrentProgressive, progressiveJackpot);
        field(Tag::kTagDetails, debugResult);
        field(Tag::kTagResult, spinResults);
        field(Tag::kDBJackpotTokens, benefit);
        field(Tag::kDBLongCoins, benefitCoins);
        field(TagSlotMachine::TournamentScore, tournamentScore);
        field(TagSlotMachine::TournamentCredits, tournamentCredits);
    }

    int numPlays() const { return int(spinResults.size()); }
    std::int64_t jackpotId() const { return benefit ? benefit->id : 0; }
    std::int64_t jackpotCoins() const { return benefit ? benefitCoins : 0; }
};
using SretvalPlaySlotMachine = SretvalOf<SlotMachinePlay>;

class SreqPlaySlotMachine : public SreqFor<SretvalPlaySlotMachine> {
public:
    SreqPlaySlotMachine(int gameID, int paylines, int betPerLine, bool fPlayingForProgressive, int debugPulls = 1);
};

struct JackpotTokens {
    Kserror error = Kserror::Success;
    std::int32_t tokens = 0;
    void fields(const auto& field) {
        field(Tag::kTagStatus, error);
        field(Tag::kTagToken, tokens);
    }
};
using SretvalBuyJackpotTokens = SretvalOf<JackpotTokens>;

class SreqBuyJackpotTokens : public SreqFor<SretvalBuyJackpotTokens> {
public:
    SreqBuyJackpotTokens(int numTokens, int priceGems, int gameID);
};

// What lies between a spin and its end. The answer has the fields of its action, the others are absent.
struct SlotPowerUp {
    enum Action { kBonusGame = 1, kLottery, kKeep, kDoubleOrNothing };

    Kserror error = Kserror::Success;
    std::int32_t action = 0;
    std::optional<std::int64_t> coins = {};  // won
    std::optional<std::int32_t> kind = {};   // of the winnings: a type of DataPayout
    std::optional<std::int32_t> multiplier = {};
    std::optional<std::int64_t> jackpot = {};  // that the safe shows
    std::optional<std::int32_t> prizeRank = {};
    std::optional<std::int64_t> coinTotal = {};
    std::optional<std::string> details = {};  // for an outside game

    void fields(const auto& field) {
        field(Tag::kTagStatus, error);
        field(Tag::kTagAction, action);
        field(Tag::kDBLongCoins, coins);
        field(Tag::kTagBonus, kind);
        field(Tag::kTagPowerBar, multiplier);
        field(Tag::kTagSize, jackpot);
        field(Tag::kTagDuration, prizeRank);
        field(Tag::kDBCoins, coinTotal);
        field(Tag::kTagDetails, details);
    }
};

}  // namespace zantalia
