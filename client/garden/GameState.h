#pragma once
#include <array>

#include "client/condo/FurnitureItem.h"
#include "client/garden/EggStats.h"
#include "client/protocol/PlainMessages.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Hatchling;
class LocaleTextField;
class SpriteModal;
class WorldClientInterface;
class WorldEvent;

// Over the garden: how much its owner has earned with critters.
class HatchlingScore : public runtime::Sprite {
public:
    HatchlingScore();
    void update(std::int64_t score);

private:
    Ref<LocaleTextField> text_;
};

// How a better nest was paid for.
struct ParamsNestUpgrade {
    int rank, itemidUpgraded;
    Ref<Item> itemUpgradedTo;
    Kserror kserror;
};

// How far a garden's owner has come: his level, what each kind of egg has brought, and what he may buy. The rules stand
// in the garden's description, the progress is kept by the server. Before that has told it, nothing is sent.
class GameState : public runtime::EventDispatcher {
public:
    static constexpr int kGameID = kGardenGame;
    static constexpr char CAPACITY_BOUGHT[] = "capacityBought", CHANGED[] = "changed";
    enum RowType { kTypeNotRare, kTypeRareWhite, kTypeRareBlack, kTypeMutant, kTotalExp, kScore };
    static constexpr int kRareTypeMax = 3;
    static constexpr std::int64_t kScoreCap = 2147483647;

    GameState(Ref<WorldClientInterface> world, Ref<runtime::Container> dialogs);
    ~GameState() override;
    void destroy();
    static int getRarityType(std::string_view url);

    // --- what happens in the garden ---
    void eggHatched(const Hatchling& hatchling);
    void hatchlingSold(const Hatchling& hatchling);
    void earnVesk(int amount);
    void addExp(int amount);
    void updateProfit(int egg, int profit);
    void incrementRareCount(int type);
    void reset();             // for developers
    void unlockEgg(int egg);  // for developers

    // --- how far he is ---
    bool isKnown() const { return dataValid_; }
    int getLevel() const { return level_; }
    std::int64_t getExp() const { return exp_; }
    std::int64_t getScore() const { return score_; }
    int getRareCount(int type) const { return rareCounts_[std::size_t(type)]; }
    int getNestCapacity() const;
    std::pair<int, int> expOfLevel() const;  // at which this level began, and the next one begins; 0: none

    // --- eggs ---
    std::vector<int> getEggsCanBuy(bool fGemEggs = true);
    std::vector<int> getAllPossibleEggs() const;
    int getNextEggToUnlock();
    int getUnlockPoints(int egg) const;
    double getUnlockProgress(int egg) const;
    FString getUnlockText(int egg);  // also what is still to hatch when all points are there
    EggStats* getEggStats(int egg);
    Ref<Item> getEggItem(int egg);
    int getExpForEgg(int egg);
    std::string getEggURL(int egg);
    std::string getSound(int egg);
    int getEggItemIDForHatchlingURL(const std::string& url) const;
    const std::vector<EggStats>& eggs() const { return eggs_; }

    // --- nests ---
    int priceOfFirst() const { return priceOfFirst_; }  // coins for the cheapest nest with the cheapest egg
    std::vector<int> getNestsCanBuy() const;
    int getNestUpgradeItem(int nest) const;
    void setCapacityUpgradeItem(const Ref<FurnitureItem>& item);
    int getCapacityUpgradeItem() const;
    bool canUpgradeNestCapacity() const { return getCapacityUpgradeItem() != 0; }
    const Ref<FurnitureItem>& getCapacityItem() const { return capacityItem_; }

    runtime::Container& dialogs() const { return *dialogs_; }  // over the garden, and gone with it
    Ref<SpriteModal> getStatsDialog();

private:
    void receivedMessage(WorldEvent& event);
    void readHighScores(const std::vector<HighScore>& scores);
    void requestHighScores();
    void post(int type, int value);
    void updateLevel();
    bool canBuyEgg(EggStats& egg);
    EggStats* eggOf(const Hatchling& hatchling);
    runtime::Xml levelRow(int level) const;
    struct Reached {
        int level, capacity;
        std::vector<int> eggs;
    };
    Reached reached();
    void announceSince(const Reached& before);
    void announceEgg(const EggStats& egg);

    Ref<WorldClientInterface> world_;
    Ref<runtime::Container> dialogs_;
    runtime::Xml settings_;
    std::vector<runtime::Xml> levels_;
    std::vector<EggStats> eggs_;
    int level_ = 1, capacity_ = 0, extraNests_ = 0;
    std::int64_t exp_ = 0, score_ = 0;
    std::array<int, kRareTypeMax + 1> rareCounts_{};
    int priceOfFirst_ = 0;
    Ref<FurnitureItem> capacityItem_;
    bool dataValid_ = false;
    std::optional<std::vector<int>> buyable_;  // as far as their news was told
    int activity_ = 0;
};

}  // namespace zantalia
