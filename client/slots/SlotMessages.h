#pragma once
#include "client/protocol/Sreq.h"
#include "client/slots/SpinResult.h"

namespace zantalia {

// What the slot machines mean by the tags that each game has for itself.
struct TagSlotMachine {
    static constexpr Tag JackpotWinnings = Tag::kTagCustomGame1, CurrentProgressive = Tag::kTagCustomGame2,
                         TournamentCredits = Tag::kTagCustomGame3, TournamentScore = Tag::kTagCustomGame4;
};

// What one may bet a line in a tournament, where everybody plays for the same: by its fee.
std::vector<int> betsOfTournament(double fee);

// A machine: its reels, what it pays, what one may bet.
struct SlotMachineDetails {
    struct FullReelEntry {
        int reel = 0, position = 0, symbol = 0;
        void fields(const auto& field) {
            field(Tag::kTagID, reel, Tag::kTagPosition, position, Tag::kTagValue, symbol);
        }
    };

    Kserror error = Kserror::Success;
    int gameID = 0;
    std::int64_t progressiveJackpot = 0;
    std::string details;
    std::vector<DataReel> samples;
    std::vector<FullReelEntry> fullReelEntries;
    std::string betRangesText;
    std::int64_t tournamentScore = 0;
    int tournamentCredits = 0;
    int retention = 0;  // pearls from earlier visits
    static constexpr int kPearlsForSafe = 20, kPearlsTaken = 10;

    void fields(const auto& field) {
        field(Tag::kTagStatus, error, Tag::kTagGameID, gameID);
        field(TagSlotMachine::CurrentProgressive, progressiveJackpot, Tag::kTagData, details);
        field(Tag::kTagGroup, samples, Tag::kTagGameState, fullReelEntries, Tag::kTagMoney, betRangesText);
        field(TagSlotMachine::TournamentScore, tournamentScore, TagSlotMachine::TournamentCredits, tournamentCredits);
        field(Tag::kTagPowerBar, retention);
    }

    std::vector<Column> reelSamples() const { return DataReel::columns(samples); }
    int numReels() const { return int(reelSamples().size()); }
    std::vector<std::vector<int>> fullReels() const;  // for developers; 0 where no entry is
    std::vector<std::vector<int>> betRanges() const;  // "1,2,3|10,20,30"
};
using SretvalGetSlotMachineDetails = SretvalOf<SlotMachineDetails>;

// tourney: 0 for none.
RECORD(SlotMachineWish, (int, gameID, kTagGameID), (int, betRange, kTagLevel),
       (std::int64_t, tourney, kDBContestID, ifSet))

class SreqGetSlotMachineDetails : public SreqFor<SretvalGetSlotMachineDetails> {
public:
    explicit SreqGetSlotMachineDetails(const SlotMachineWish& wish)
        : SreqFor(MsgTag::kTagMessageGetSlotMachineDetails, Ksocket::Town, Repeat::AfterReconnect) {
        write(wish);
    }
};

// A present for a jackpot: its kind, and whose charm it was.
struct JackpotBenefit {
    int type = 0, userId = 0, charmId = 0;
    std::int64_t id = 0;
    void fields(const auto& field) {
        field(Tag::kDBType, type, Tag::kDBID, id, Tag::kDBUserId, userId, Tag::kDBItemID, charmId);
    }
};

// What a play brought: the spin that was paid for, then the free ones that it won.
struct SlotMachinePlay {
    static constexpr int kBigWin = 10;  // so many stakes: the machine makes a feast of it, and people cheer

    Kserror error = Kserror::Success;
    std::int64_t coinTotal = 0, progressiveJackpot = 0;
    std::optional<std::string> debugResult = {};  // developers' replies have this in place of spins
    std::vector<DataSpinResult> spinResults;
    std::optional<JackpotBenefit> benefit = {};
    std::int64_t benefitCoins = 0;
    std::int64_t tournamentScore = 0;
    int tournamentCredits = 0;

    void fields(const auto& field) {
        field(Tag::kTagStatus, error, Tag::kDBCoins, coinTotal);
        field(TagSlotMachine::CurrentProgressive, progressiveJackpot, Tag::kTagDetails, debugResult);
        field(Tag::kTagResult, spinResults, Tag::kDBJackpotTokens, benefit, Tag::kDBLongCoins, benefitCoins);
        field(TagSlotMachine::TournamentScore, tournamentScore, TagSlotMachine::TournamentCredits, tournamentCredits);
    }

    int numPlays() const { return int(spinResults.size()); }
    std::int64_t jackpotId() const { return benefit ? benefit->id : 0; }
    std::int64_t jackpotCoins() const { return benefit ? benefitCoins : 0; }
};
using SretvalPlaySlotMachine = SretvalOf<SlotMachinePlay>;

RECORD(SlotMachineBet, (int, gameID, kTagGameID), (int, paylines, kTagDetails), (int, betPerLine, kTagMoney),
       (bool, fPlayingForProgressive, kTagSpecial), (int, debugPulls, kTagTotal))

class SreqPlaySlotMachine : public SreqFor<SretvalPlaySlotMachine> {
public:
    explicit SreqPlaySlotMachine(const SlotMachineBet& bet)
        : SreqFor(MsgTag::kTagMessagePlaySlotMachine, Ksocket::Town) {
        write(bet);
    }
};

struct JackpotTokens {
    Kserror error = Kserror::Success;
    int tokens = 0;
    void fields(const auto& field) { field(Tag::kTagStatus, error, Tag::kTagToken, tokens); }
};
using SretvalBuyJackpotTokens = SretvalOf<JackpotTokens>;

inline constexpr int TOKENS_PER_GEM = 20;
RECORD(BuyJackpotTokens, (int, numTokens, kTagToken), (int, priceGems, kDBGems), (int, gameID, kTagGameID))

class SreqBuyJackpotTokens : public SreqFor<SretvalBuyJackpotTokens> {
public:
    explicit SreqBuyJackpotTokens(const BuyJackpotTokens& wish)
        : SreqFor(MsgTag::kTagMessageBuyJackpotTokens, Ksocket::Town) {
        write(wish);
    }
};

// What lies between a spin and its end. The answer has the fields of its action, the others are absent.
struct SlotPowerUp {
    enum Action { kBonusGame = 1, kLottery, kKeep, kDoubleOrNothing };

    Kserror error = Kserror::Success;
    int action = 0;
    std::optional<std::int64_t> coins = {};  // won
    std::optional<int> kind = {};            // of the winnings: a type of DataPayout
    std::optional<int> multiplier = {};
    std::optional<std::int64_t> jackpot = {};  // that the safe shows
    std::optional<int> prizeRank = {};
    std::optional<std::int64_t> coinTotal = {};
    std::optional<std::string> details = {};  // for an outside game

    void fields(const auto& field) {
        field(Tag::kTagStatus, error, Tag::kTagAction, action, Tag::kDBLongCoins, coins, Tag::kTagBonus, kind);
        field(Tag::kTagPowerBar, multiplier, Tag::kTagSize, jackpot, Tag::kTagDuration, prizeRank);
        field(Tag::kDBCoins, coinTotal, Tag::kTagDetails, details);
    }
};

RECORD(SlotPowerUpWish, (int, gameID, kTagGameID), (int, action, kTagAction))

}  // namespace zantalia
