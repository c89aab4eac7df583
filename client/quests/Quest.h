#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/quests/QuestLeg.h"
#include "client/quests/QuestMessages.h"
#include "client/quests/QuestReward.h"

namespace zantalia {

class Player;

// A task that an inhabitant gives: steps, rewards, and how far the player has come. One record for each, in QuestCache.
class Quest : public runtime::Shared, private QuestRecord {
public:
    enum State : int {
        kStateInvalid = -1,  // neither offered nor followed
        kStateUnknown = 0,
        kStateAvailable = 1,
        kStateAccepted = 10,  // not confirmed yet
        kStateInProgress = 11,
        kStateComplete = 20,  // but for the reward
        kStateClosed = 30
    };
    static constexpr int kSaveCharacterQuestID = 12;
    static inline int questidMostRecentAchievement = -1;
    using Rewards = std::vector<Ref<QuestReward>>;

    Quest(int questID, int giver) : QuestRecord{.m_id = questID, .m_giverUserID = giver} {}

    void readFromMessage(const QuestDescription& told);
    // These throw when it is about another quest.
    void readStatusFromMessage(const QuestProgress& progress);
    void readEventFromMessage(const QuestNews& news);

    // --- texts, in the player's language ---
    std::string getTitle() const { return customizeString(m_title); }
    std::string getDescription() const;
    std::string getIntro() const;
    const std::string& getName() const { return m_name; }
    const std::string& getTitleImage() const { return m_titleImage; }
    const std::string& getDescriptionImageURL() const { return m_descriptionImage; }
    std::string getThanks() const;
    // Guests have numbers in place of names: nobody speaks to them with those.
    static std::string nameToSay(const Player& player);
    // The text of that key, or the text itself, with the player's name and the values in their places.
    static std::string customizeString(const std::string& text, const Player* player = nullptr,
                                       const std::vector<std::string>& values = {});

    // --- inhabitants ---
    int getGiver() const { return m_giverUserID; }
    int getGiverLocation() const { return m_giverLocation; }
    const std::string& getGiverThumbnail() const { return m_giverThumbnail; }
    std::string getGiverName() const;  // empty when nobody knows it
    int getRewarder() const { return m_rewarderUserID; }
    const std::vector<int>& getRewarderLocations() const { return m_rewarderLocations; }
    const std::string& getRewarderThumbnail() const { return m_rewarderThumbnail; }
    std::string getRewarderName() const;
    static bool isQuestNPC(int userID);
    static int getNpcUserID(std::string_view name);  // 0: nobody of that name

    // --- legs ---
    const std::vector<Ref<QuestLeg>>& getLegs() const { return m_legs; }
    QuestLeg* getLeg(int index) const { return m_legs.at(std::size_t(index)).get(); }
    int getNumLegs() const { return int(m_legs.size()); }
    QuestLeg* getLegByID(int id) const;
    QuestLeg* getCurrentLeg() const { return m_currentLeg.get(); }
    int getCurrentLegID() const { return m_currentLeg ? m_currentLeg->getID() : 0; }
    void setCurrentLeg(int id) { m_currentLeg = getLegByID(id); }
    void setLeg(int index);
    QuestLeg* getRewardLeg() const;
    std::string getHint() const { return m_currentLeg ? m_currentLeg->getHint() : ""; }

    // --- rewards ---
    const Rewards& getRewards() const { return m_rewards; }
    int getNumRewards() const { return int(m_rewards.size()); }
    QuestReward* getReward(int index) const { return m_rewards.at(std::size_t(index)).get(); }
    QuestReward* getRewardByID(int id) const;
    Rewards getRewardsByID(int id) const;
    int getFirstRewardID() const;  // 2147483647 without rewards
    int getLastRewardID() const;
    bool hasRewardItem(int itemID) const;
    int hasCoinReward() const;  // how many, -1 for none
    void selectReward(int id) { m_selectedRewardID = id; }
    QuestReward* getSelectedReward() const { return getRewardByID(m_selectedRewardID); }
    Rewards getSelectedRewards() const { return getRewardsByID(m_selectedRewardID); }

    // --- state ---
    int getState() const { return m_state; }
    void setState(int state);
    int getStatus() const { return m_status; }
    bool isAvailableToStart() const { return m_state == kStateAvailable; }
    bool isInProgress() const { return m_state >= kStateAccepted && m_state < kStateClosed; }
    bool isCompleteExceptReward() const { return m_state >= kStateComplete && m_state < kStateClosed; }
    bool isDone() const { return m_state >= kStateClosed; }
    bool isDetailsAvailable() const { return !m_name.empty(); }
    bool hasDetails() const { return !m_title.empty(); }

    int getID() const { return m_id; }
    bool isMain() const { return m_isMain; }
    bool isAutoStart() const { return m_isAutoStart; }
    int getMinimumLevel() const { return m_minLevel; }
    bool isLegsInOrder() const { return m_legsInOrder; }
    int getGameID() const { return m_gameID; }
    int questidPreceding() const { return m_questidPreceding; }
    double getTimeCompleted() const { return m_timeCompleted; }
    std::string toString() const;

private:
    void readLeg(const QuestLegRecord& told);
    void readReward(const QuestRewardRecord& told);
    void readLegProgress(const LegProgress& progress, int& lowestOpen);
    void requireID(int id) const;
    void finishLegs(bool fRewardLeg);

    int m_giverLocation = 0;
    std::vector<int> m_rewarderLocations;
    std::string m_giverThumbnail, m_rewarderThumbnail;

    std::vector<Ref<QuestLeg>> m_legs;
    Ref<QuestLeg> m_currentLeg;
    Rewards m_rewards;
    int m_selectedRewardID = 0;

    int m_state = kStateUnknown;
    int m_status = -1;
    double m_timeCompleted = 0;
};

}  // namespace zantalia
