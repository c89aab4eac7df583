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
    if (m_giverUserID == 0) m_giverUserID = m_rewarderUserID;
    if (m_giverThumbnail.empty()) m_giverThumbnail = "i/players/group96/user" + std::to_string(m_giverUserID);
    for (const QuestLegRecord& leg : told.legs) readLeg(leg);
    m_rewards.clear();
    for (const QuestRewardRecord& reward : told.rewards) readReward(reward);
    if (!told.giverPlaces.empty()) m_giverLocation = told.giverPlaces.back();
    for (const int place : told.rewarderPlaces) {
        if (!std::ranges::count(m_rewarderLocations, place)) m_rewarderLocations.push_back(place);
    }
}

void Quest::readLeg(const QuestLegRecord& told) {
    Ref<QuestLeg> leg(getLegByID(told.m_id));
    if (!leg) m_legs.push_back(leg = runtime::make<QuestLeg>(told.m_id));
    leg->readFromMessage(told);
    if (m_state == kStateClosed || (m_state == kStateComplete && !leg->isReward())) {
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
    for (const Ref<QuestReward>& known : m_rewards) {
        if (reward->getItemID() == 0 || known->getItemID() != reward->getItemID()) continue;
        if (known->getID() == reward->getID()) return known->setCount(known->getCount() + 1);
    }
    m_rewards.push_back(reward);
}

void Quest::requireID(int id) const {
    if (id != m_id) throw std::invalid_argument("Quest ID mismatch");
}

void Quest::readStatusFromMessage(const QuestProgress& progress) {
    requireID(progress.id);
    m_status = progress.status;
    m_isAutoStart = progress.fAutoStart;
    m_isMain = progress.fMain;
    m_timeCompleted = double(progress.done);
    if (m_state == kStateInvalid) return;
    switch (m_status) {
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
            return Output::trace("Error: invalid quest status " + std::to_string(m_status));
    }
    int lowestOpen = kNone;
    for (const LegProgress& leg : std::views::reverse(progress.legs)) readLegProgress(leg, lowestOpen);
    if (const auto& giver = progress.giver) {
        m_giverUserID = giver->userid;
        m_giverThumbnail = giver->thumbnail;
    }
    if (const auto& rewarder = progress.rewarder) {
        m_rewarderUserID = rewarder->userid;
        m_rewarderThumbnail = rewarder->thumbnail;
    }
}

// The open leg with the smallest id is the one to work on.
void Quest::readLegProgress(const LegProgress& progress, int& lowestOpen) {
    const int id = progress.id;
    Ref<QuestLeg> leg(getLegByID(id));
    if (!leg) m_legs.insert(m_legs.begin(), leg = runtime::make<QuestLeg>(id));
    leg->setStatus(m_state == kStateClosed ? int(QuestStatus::kCompleted) : progress.status);
    if (leg->isDone() || id >= lowestOpen) return;
    m_currentLeg = leg;
    lowestOpen = id;
}

void Quest::readEventFromMessage(const QuestNews& news) {
    requireID(news.id);
    m_gameID = news.gameID;
    QuestLeg* leg = getLegByID(news.leg);
    switch (news.action) {
        case QuestAction::kActivated:
            m_state = std::max<int>(m_state, kStateInProgress);
            break;
        case QuestAction::kLegStarted:
            if (leg) leg->setDone(false);
            m_currentLeg = leg;
            break;
        case QuestAction::kLegCompleted:
            if (leg) leg->setDone();
            m_state = std::max<int>(m_state, kStateInProgress);
            break;
        case QuestAction::kCompletedExceptReward:
            finishLegs(false);
            m_state = kStateComplete;
            m_currentLeg = getRewardLeg();
            break;
        case QuestAction::kCompleted:
            finishLegs(true);
            m_state = kStateClosed;
            break;
    }
}

void Quest::finishLegs(bool fRewardLeg) {
    for (const Ref<QuestLeg>& leg : m_legs) {
        if (fRewardLeg || !leg->isReward()) leg->setDone();
    }
}

void Quest::setState(int state) {
    m_state = state;
    if (state == kStateClosed) {
        finishLegs(true);
        m_currentLeg = nullptr;
    } else if (state == kStateComplete) {
        finishLegs(false);
    }
}

// --- texts ---

// Whoever has nothing of his own to say says what all say.
std::string Quest::getThanks() const {
    const std::string own = "quest." + m_name + ".thanks", text = customizeString(own, Pcache::playerMe());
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

std::string Quest::getDescription() const { return customizeString(m_description, Pcache::playerMe()); }
std::string Quest::getIntro() const { return customizeString(m_intro, Pcache::playerMe()); }

// --- inhabitants ---

std::string Quest::getGiverName() const { return NpcProperties::getName(m_giverUserID); }
std::string Quest::getRewarderName() const { return NpcProperties::getName(m_rewarderUserID); }
bool Quest::isQuestNPC(int userID) { return !NpcProperties::getName(userID).empty(); }
int Quest::getNpcUserID(std::string_view name) { return NpcProperties::getUserID(name); }

// --- legs and rewards ---

QuestLeg* Quest::getLegByID(int id) const {
    auto found = std::ranges::find(m_legs, id, &QuestLeg::getID);
    return found == m_legs.end() ? nullptr : found->get();
}

QuestLeg* Quest::getRewardLeg() const {
    auto found = std::ranges::find_if(m_legs, &QuestLeg::isReward);
    return found == m_legs.end() ? nullptr : found->get();
}

void Quest::setLeg(int index) {
    m_currentLeg = index >= 0 && index < getNumLegs() ? m_legs[std::size_t(index)] : nullptr;
}

QuestReward* Quest::getRewardByID(int id) const {
    auto found = std::ranges::find(m_rewards, id, &QuestReward::getID);
    return found == m_rewards.end() ? nullptr : found->get();
}

Quest::Rewards Quest::getRewardsByID(int id) const {
    Rewards rewards;
    std::ranges::copy_if(m_rewards, std::back_inserter(rewards), [&](const auto& r) { return r->getID() == id; });
    return rewards;
}

int Quest::getFirstRewardID() const {
    int first = kNone;
    for (const Ref<QuestReward>& reward : m_rewards) first = std::min(first, reward->getID());
    return first;
}

int Quest::getLastRewardID() const {
    int last = 0;
    for (const Ref<QuestReward>& reward : m_rewards) last = std::max(last, reward->getID());
    return last;
}

bool Quest::hasRewardItem(int itemID) const {
    return std::ranges::any_of(m_rewards, [&](const auto& reward) { return reward->getItemID() == itemID; });
}

int Quest::hasCoinReward() const {
    for (const Ref<QuestReward>& reward : m_rewards) {
        if (reward->getCategory() == "m") return int(reward->getCount());
    }
    return -1;
}

std::string Quest::toString() const {
    return "Quest " + std::to_string(m_id) + " " + std::to_string(m_status) + " " + std::to_string(m_state) + " leg " +
           (m_currentLeg ? m_currentLeg->toString() : "null") + " level " + std::to_string(m_minLevel);
}

}  // namespace zantalia
