#pragma once
#include <string>

#include "client/payment/Prod.h"

namespace zantalia {

// What the portal Drummock counts of each player.
struct DrummockStat {
    const char* name;
    const char* getName() const { return name; }

    static const DrummockStat levelAchieved, questsCompleted, currentBattleRating, layersUnlocked, initialized;
};
inline constexpr DrummockStat DrummockStat::levelAchieved{"Level"};
inline constexpr DrummockStat DrummockStat::questsCompleted{"Quests Completed"};
inline constexpr DrummockStat DrummockStat::currentBattleRating{"Current Battle Rating"};
inline constexpr DrummockStat DrummockStat::layersUnlocked{"Layers Unlocked"};
inline constexpr DrummockStat DrummockStat::initialized{"initialized"};

// The game portal Drummock: who the player is there, what it counts of him, and its windows for its own credits.
class DrummockHelper {
public:
    DrummockHelper() = delete;

    static void connect();  // once the player has signed in
    static const std::string& userName();
    static const std::string& userId();
    static const std::string& userToken();
    static bool isGuest();

    static void sendStat(const DrummockStat& stat, int value);
    static void showPaymentDialog(int orderID, Prod& product);
    // Where players get its credits.
    static void showMobileDialog();
    static void showOfferDialog();
};

}  // namespace zantalia
