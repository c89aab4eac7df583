#include "client/quests/Quest.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <stdexcept>

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LString.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestMessages.h"

namespace zantalia {

static constexpr int kNone = std::numeric_limits<int>::max();

// --- what the server says ---

void Quest::readFromMessage(const QuestDescription& told) {
    static_cast<QuestRecord&>(*this) = told;
    if (giverUserID_ == 0) giverUserID_ = rewarderUserID_;
    if (giverThumbnail_.empty()) giverThumbnail_ = "i/players/group96/user" + std::to_string(giverUserID_);
    for (const QuestLegRecord& leg : told.legs) readLeg(leg);
    rewards_.clear();
    for (const QuestRewardRecord& reward : told.rewards) readReward(reward);
    if (!told.giverPlaces.empty()) giverLocation_ = told.giverPlaces.back();
    for (const int place : told.rewarderPlaces) {
        if (!std::ranges::count(rewarderLocations_, place)) rewarderLocations_.push_back(place);
    }
}

void Quest::readLeg(const QuestLegRecord& told) {
    Ref<QuestLeg> leg(getLegByID(told.id_));
    if (!leg) legs_.push_back(leg = runtime::make<QuestLeg>(told.id_));
    leg->readFromMessage(told);
    if (state_ == kStateClosed || (state_ == kStateComplete && !leg->isReward())) {
        leg->setStatus(QuestStatus::kAchieved);
    }
}

// A reward that nobody can read costs the player only that one.
void Quest::readReward(const QuestRewardRecord& told) {
    Ref<QuestReward> reward;
    try {
        reward = QuestReward::readFromMessage(told);
    } catch (const std::runtime_error& error) {
        return Output::warn(error.what());
    }
    if (reward->getCount() < 1) return;
    for (const Ref<QuestReward>& known : rewards_) {
        if (reward->getItemID() == 0 || known->getItemID() != reward->getItemID()) continue;
        if (known->getID() == reward->getID()) return known->setCount(known->getCount() + 1);
    }
    rewards_.push_back(reward);
}

void Quest::requireID(int id) const {
    if (id != id_) throw std::invalid_argument("Quest ID mismatch");
}

void Quest::readStatusFromMessage(const QuestProgress& progress) {
    requireID(progress.id);
    status_ = progress.status;
    isAutoStart_ = progress.fAutoStart;
    isMain_ = progress.fMain;
    timeCompleted_ = double(progress.done);
    if (state_ == kStateInvalid) return;
    switch (status_) {
        case QuestStatus::kReceived:
        case QuestStatus::kStarted:
            setState(kStateInProgress);
            break;
        case QuestStatus::kAchieved:
            setState(kStateComplete);
            break;
        case QuestStatus::kCompleted:
            setState(kStateClosed);
            break;
        default:
            return Output::trace("Error: invalid quest status " + std::to_string(status_));
    }
    int lowestOpen = kNone;
    for (const LegProgress& leg : std::views::reverse(progress.legs)) readLegProgress(leg, lowestOpen);
    if (const auto& giver = progress.giver) {
        giverUserID_ = giver->userid;
        giverThumbnail_ = giver->thumbnail;
    }
    if (const auto& rewarder = progress.rewarder) {
        rewarderUserID_ = rewarder->userid;
        rewarderThumbnail_ = rewarder->thumbnail;
    }
}

// The open leg with the smallest id is the one to work on.
void Quest::readLegProgress(const LegProgress& progress, int& lowestOpen) {
    const int id = progress.id;
    Ref<QuestLeg> leg(getLegByID(id));
    if (!leg) legs_.insert(legs_.begin(), leg = runtime::make<QuestLeg>(id));
    leg->setStatus(state_ == kStateClosed ? int(QuestStatus::kCompleted) : progress.status);
    if (leg->isDone() || id >= lowestOpen) return;
    currentLeg_ = leg;
    lowestOpen = id;
}

void Quest::readEventFromMessage(const QuestNews& news) {
    requireID(news.id);
    gameID_ = news.gameID;
    QuestLeg* leg = getLegByID(news.leg);
    switch (news.action) {
        case QuestAction::kActivated:
            state_ = std::max<int>(state_, kStateInProgress);
            break;
        case QuestAction::kLegStarted:
            if (leg) leg->setDone(false);
            currentLeg_ = leg;
            break;
        case QuestAction::kLegCompleted:
            if (leg) leg->setDone();
            state_ = std::max<int>(state_, kStateInProgress);
            break;
        case QuestAction::kCompletedExceptReward:
            finishLegs(false);
            state_ = kStateComplete;
            currentLeg_ = getRewardLeg();
            break;
        case QuestAction::kCompleted:
            finishLegs(true);
            state_ = kStateClosed;
            break;
    }
}

void Quest::finishLegs(bool fRewardLeg) {
    for (const Ref<QuestLeg>& leg : legs_) {
        if (fRewardLeg || !leg->isReward()) leg->setDone();
    }
}

void Quest::setState(int state) {
    state_ = state;
    if (state == kStateClosed) {
        finishLegs(true);
        currentLeg_ = nullptr;
    } else if (state == kStateComplete) {
        finishLegs(false);
    }
}

// --- texts ---

// Whoever has nothing of his own to say says what all say.
std::string Quest::getThanks() const {
    const std::string own = "quest." + name_ + ".thanks", text = customizeString(own, Pcache::playerMe());
    return text == own ? LS("quest.thanks").toString() : text;
}

std::string Quest::nameToSay(const Player& player) {
    return player.isGuest ? LS("quest.guest").toString() : player.getName();
}

std::string Quest::customizeString(const std::string& text, const Player* player,
                                   const std::vector<std::string>& values) {
    static constexpr std::string_view kPlayer = "{player}";
    if (text.empty()) return text;
    std::string words = GlobalStringResources::getString(text, values);
    if (!player) return words;
    const std::string name = nameToSay(*player);
    for (std::size_t at = 0; (at = words.find(kPlayer, at)) != words.npos; at += name.size()) {
        words.replace(at, kPlayer.size(), name);
    }
    return words;
}

std::string Quest::getDescription() const { return customizeString(description_, Pcache::playerMe()); }
std::string Quest::getIntro() const { return customizeString(intro_, Pcache::playerMe()); }

// --- inhabitants ---

std::string Quest::getGiverName() const { return NpcProperties::getName(giverUserID_); }
std::string Quest::getRewarderName() const { return NpcProperties::getName(rewarderUserID_); }
bool Quest::isQuestNPC(int userid) { return !NpcProperties::getName(userid).empty(); }
int Quest::getNpcUserID(std::string_view name) { return NpcProperties::getUserID(name); }

// --- legs and rewards ---

QuestLeg* Quest::getLegByID(int id) const {
    auto found = std::ranges::find(legs_, id, &QuestLeg::getID);
    return found == legs_.end() ? nullptr : found->get();
}

QuestLeg* Quest::getRewardLeg() const {
    auto found = std::ranges::find_if(legs_, &QuestLeg::isReward);
    return found == legs_.end() ? nullptr : found->get();
}

void Quest::setLeg(int index) {
    currentLeg_ = index >= 0 && index < getNumLegs() ? legs_[std::size_t(index)] : nullptr;
}

QuestReward* Quest::getRewardByID(int id) const {
    auto found = std::ranges::find(rewards_, id, &QuestReward::getID);
    return found == rewards_.end() ? nullptr : found->get();
}

Quest::Rewards Quest::getRewardsByID(int id) const {
    Rewards rewards;
    std::ranges::copy_if(rewards_, std::back_inserter(rewards), [&](const auto& r) { return r->getID() == id; });
    return rewards;
}

int Quest::getFirstRewardID() const {
    int first = kNone;
    for (const Ref<QuestReward>& reward : rewards_) first = std::min(first, reward->getID());
    return first;
}

int Quest::getLastRewardID() const {
    int last = 0;
    for (const Ref<QuestReward>& reward : rewards_) last = std::max(last, reward->getID());
    return last;
}

bool Quest::hasRewardItem(int itemID) const {
    return std::ranges::any_of(rewards_, [&](const auto& reward) { return reward->getItemID() == itemID; });
}

int Quest::hasCoinReward() const {
    for (const Ref<QuestReward>& reward : rewards_) {
        if (reward->getCategory() == "m") return int(reward->getCount());
    }
    return -1;
}

std::string Quest::toString() const {
    return "Quest " + std::to_string(id_) + " " + std::to_string(status_) + " " + std::to_string(state_) + " leg " +
           (currentLeg_ ? currentLeg_->toString() : "null") + " level " + std::to_string(minLevel_);
}

}  // namespace zantalia
