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

    Quest(int questID, int giver) : QuestRecord{.id_ = questID, .giverUserID_ = giver} {}

    void readFromMessage(const QuestDescription& told);
    // These throw when it is about another quest.
    void readStatusFromMessage(const QuestProgress& progress);
    void readEventFromMessage(const QuestNews& news);

    // --- texts, in the player's language ---
    std::string getTitle() const { return customizeString(title_); }
    std::string getDescription() const;
    std::string getIntro() const;
    const std::string& getName() const { return name_; }
    const std::string& getTitleImage() const { return titleImage_; }
    const std::string& getDescriptionImageURL() const { return descriptionImage_; }
    std::string getThanks() const;
    // Guests have numbers in place of names: nobody speaks to them with those.
    static std::string nameToSay(const Player& player);
    // The text of that key, or the text itself, with the player's name and the values in their places.
    static std::string customizeString(const std::string& text, const Player* player = nullptr,
                                       const std::vector<std::string>& values = {});

    // --- inhabitants ---
    int getGiver() const { return giverUserID_; }
    int getGiverLocation() const { return giverLocation_; }
    const std::string& getGiverThumbnail() const { return giverThumbnail_; }
    std::string getGiverName() const;  // empty when nobody knows it
    int getRewarder() const { return rewarderUserID_; }
    const std::vector<int>& getRewarderLocations() const { return rewarderLocations_; }
    const std::string& getRewarderThumbnail() const { return rewarderThumbnail_; }
    std::string getRewarderName() const;
    static bool isQuestNPC(int userid);
    static int getNpcUserID(std::string_view name);  // 0: nobody of that name

    // --- legs ---
    const std::vector<Ref<QuestLeg>>& getLegs() const { return legs_; }
    QuestLeg* getLeg(int index) const { return legs_.at(std::size_t(index)).get(); }
    int getNumLegs() const { return int(legs_.size()); }
    QuestLeg* getLegByID(int id) const;
    QuestLeg* getCurrentLeg() const { return currentLeg_.get(); }
    int getCurrentLegID() const { return currentLeg_ ? currentLeg_->getID() : 0; }
    void setCurrentLeg(int id) { currentLeg_ = getLegByID(id); }
    void setLeg(int index);
    QuestLeg* getRewardLeg() const;
    std::string getHint() const { return currentLeg_ ? currentLeg_->getHint() : ""; }

    // --- rewards ---
    const Rewards& getRewards() const { return rewards_; }
    int getNumRewards() const { return int(rewards_.size()); }
    QuestReward* getReward(int index) const { return rewards_.at(std::size_t(index)).get(); }
    QuestReward* getRewardByID(int id) const;
    Rewards getRewardsByID(int id) const;
    int getFirstRewardID() const;  // 2147483647 without rewards
    int getLastRewardID() const;
    bool hasRewardItem(int itemID) const;
    int hasCoinReward() const;  // how many, -1 for none
    void selectReward(int id) { selectedRewardID_ = id; }
    QuestReward* getSelectedReward() const { return getRewardByID(selectedRewardID_); }
    Rewards getSelectedRewards() const { return getRewardsByID(selectedRewardID_); }

    // --- state ---
    int getState() const { return state_; }
    void setState(int state);
    int getStatus() const { return status_; }
    bool isAvailableToStart() const { return state_ == kStateAvailable; }
    bool isInProgress() const { return state_ >= kStateAccepted && state_ < kStateClosed; }
    bool isCompleteExceptReward() const { return state_ >= kStateComplete && state_ < kStateClosed; }
    bool isDone() const { return state_ >= kStateClosed; }
    bool isDetailsAvailable() const { return !name_.empty(); }
    bool hasDetails() const { return !title_.empty(); }

    int getID() const { return id_; }
    bool isMain() const { return isMain_; }
    bool isAutoStart() const { return isAutoStart_; }
    int getMinimumLevel() const { return minLevel_; }
    bool isLegsInOrder() const { return legsInOrder_; }
    int getGameID() const { return gameID_; }
    int questidPreceding() const { return questidPreceding_; }
    double getTimeCompleted() const { return timeCompleted_; }
    std::string toString() const;

private:
    void readLeg(const QuestLegRecord& told);
    void readReward(const QuestRewardRecord& told);
    void readLegProgress(const LegProgress& progress, int& lowestOpen);
    void requireID(int id) const;
    void finishLegs(bool fRewardLeg);

    int giverLocation_ = 0;
    std::vector<int> rewarderLocations_;
    std::string giverThumbnail_, rewarderThumbnail_;

    std::vector<Ref<QuestLeg>> legs_;
    Ref<QuestLeg> currentLeg_;
    Rewards rewards_;
    int selectedRewardID_ = 0;

    int state_ = kStateUnknown;
    int status_ = -1;
    double timeCompleted_ = 0;
};

}  // namespace zantalia
