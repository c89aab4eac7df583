#pragma once
#include <deque>
#include <set>
#include <span>

#include "client/condo/FurnitureItem.h"
#include "client/condo/HomeMessages.h"
#include "client/garden/GameState.h"
#include "client/garden/HatchlingEvent.h"
#include "client/garden/NestFurnitureObject.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class Condo;
class SpriteModal;
namespace garden {
class Tutorial;
}

// Runs the critter game of a garden: puts every egg and critter into its nest, talks with the server about placing,
// hatching and selling, and opens the shops and dialogs.
class HatchlingManager : public runtime::Shared {
public:
    explicit HatchlingManager(Condo& condo);
    ~HatchlingManager() override;
    void destroy();
    // As usual, white, black or odd: a row type of the game's state.
    static int getRarityType(const FurnitureItem& item) { return GameState::getRarityType(item.getBaseURL()); }

    // --- the home's furniture ---
    void updateFurniture(const std::vector<Ref<FurnitureItem>>& items);
    void updateItemStatus(FurnitureItem& item);
    bool addNest(const Ref<NestFurnitureObject>& nest);
    void removeNest(NestFurnitureObject& nest);

    // --- the server's answers ---
    void createHatchling(int status, int itemid, int rank);
    void completeHatch(int rank, int status);
    static std::set<int>& hatching();  // ranks that it has not answered for, in any garden

    // --- what the player opens ---
    void shopForNest();
    void showStats();
    bool doCheat(const std::string& command);

private:
    using Items = std::vector<Ref<FurnitureItem>>;

    // What helps in the garden, while it stands at home.
    static constexpr int kOneClickBuyItems[] = {27451, 2029099}, kOneClickPrepareItems[] = {2031301},
                         kFriendHatchItems[] = {kFriendsGate}, kQuickSellItems[] = {2034151},
                         kOmniHatchItems[] = {2035447};

    // HatchlingManager.cpp
    bool standsHere(std::span<const int> helpers) const;
    void checkIntegrity(const Items& nests, const Items& critters, const Items& eggs);
    void deleteRemoved();
    bool canAddNest(const FurnitureItem& nest);
    int getNumPreparedNests() const;
    int getNumPlacedNests() const;
    Ref<NestFurnitureObject> objectOf(const FurnitureItem& nest) const;
    Ref<FurnitureItem> nestWith(int rank) const;
    std::vector<Ref<Hatchling>> activeHatchlings() const;
    bool addHatchlingToNest(NestFurnitureObject& nest);
    void setNestState(NestFurnitureObject& nest, int state);
    void combine(const Ref<FurnitureItem>& nest, const FurnitureItem& egg);
    void onLost(const std::string& connectionType);
    void endLostHatches();
    void endLeftHatches();
    void listenToNest(NestFurnitureObject& nest, bool fOn);
    void showScore();
    void updateRights();
    void updateStates();
    void onGameState();
    void animateNests();

    // HatchlingTrade.cpp
    void handleHatchlingEvent(HatchlingEvent& event);
    void onAddEgg(NestFurnitureObject& nest);
    void onHatch(const NestFurnitureObject& nest);
    void onSell(const Ref<NestFurnitureObject>& nest);
    void onBuy(const Ref<NestFurnitureObject>& nest);
    void onPrepare();
    void onBuyEgg(NestFurnitureObject& nest, const Ref<Item>& egg);
    void onUpgradeNest(const Ref<FurnitureItem>& nest, const ParamsNestUpgrade& upgrade);
    void onConfirmSell(const std::vector<Ref<Hatchling>>& sold);
    void onNestBought(const Ref<Item>& item);
    bool teachWithOwnNest();
    void endOneClickBuying();

    void onRoomReveal();
    void startTutorial();
    void finishTutorial();

    Condo* condo_;
    Ref<GameState> gameState_;
    Ref<HatchlingScore> score_;
    Ref<garden::Tutorial> tutorial_;
    std::deque<Ref<FurnitureItem>> nestQueue_;  // combined, and not answered
    Items nests_, critters_;
    bool listReceived_ = false, canHatch_ = false;
    Ref<runtime::Timer> updateTimer_, animationTimer_, tutorialTimer_;
    runtime::Weak<SpriteModal> saleDialog_;
    double lastSound_ = 0, lastLook_;
};

}  // namespace zantalia
