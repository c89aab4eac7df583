#include "client/garden/GameState.h"

#include "client/boot/Interface.h"
#include "client/condo/CondoInfo.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/diag/Output.h"
#include "client/garden/DialogGardenNews.h"
#include "client/garden/DialogStats.h"
#include "client/garden/Hatchling.h"
#include "client/model/Mcache.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMostRows = 60;
static constexpr int kVeskOfHatch = 250;
// More than what is missing by chance was lost on purpose.
static constexpr std::int64_t kMostExpToRepair = 300;

// --- the score ---

HatchlingScore::HatchlingScore() {
    setTouchable(false);
    m_text = addChild(make<LocaleTextField>());
    m_text->setDefaultTextFormat(TextHelper::setFormat(20, "FFF_LT65Bold", Colors::White));
    m_text->setAutoSize(TextField::AutoSize::Left);
    setFilters({Filter::dropShadow(2, 45, Colors::Black, 0.7, 3, 3, 1)});
}

void HatchlingScore::update(std::int64_t score) {
    m_text->setText(LS("condo.hatch.score", StringUtils::formatInteger(score)));
}

// --- one kind of egg ---

void EggStats::readFromXML(const Xml& egg) {
    m_itemid = egg.integer("itemid");
    m_url = egg["url"];
    m_urlHatchling = egg["hatchling"];
    m_unlockText = egg["text"];
    m_levelRequired = std::max(1, egg.integer("level"));
    m_isLocked = egg["locked"] == "true";
    m_expPoints = egg.integer("exp");
    m_sound = egg["sound"];
    m_fBonus = egg["bonus"] == "true";
    for (const std::string& needed : HelperString::split(egg["hatches"], ',')) {
        const std::vector<std::string> parts = HelperString::split(needed, ':');
        if (parts.size() == 2)
            m_hatchesRequired[std::atoi(parts[0].c_str())] = std::uint32_t(std::atoi(parts[1].c_str()));
    }
}

void EggStats::setPacked(std::int32_t value) {
    m_profit = std::max(m_profit, std::uint32_t(value) >> 14);
    m_numHatched = std::max(m_numHatched, std::uint32_t(value) & kMostHatched);
}

// --- beginning ---

// In coins.
static int cheapest(const ParamsGetItemInfo& info, const std::vector<std::int32_t>& ids) {
    int least = std::numeric_limits<int>::max();
    for (const std::int32_t id : ids) {
        const Item* item = info.getItem(id);
        if (item && !item->isGems()) least = std::min(least, item->getBuyPriceCoins());
    }
    return least == std::numeric_limits<int>::max() ? 0 : least;
}

GameState::GameState(Ref<WorldClientInterface> world, Ref<Container> dialogs)
    : m_world(std::move(world)), m_dialogs(std::move(dialogs)) {
    m_world->listen(WorldEvent::RECEIVED_MESSAGE, this, &GameState::receivedMessage);
    m_settings = m_world->getRoomXML().child("Hatchlings");
    m_levels = m_settings.child("Levels").children("Level");
    for (const Xml& egg : m_settings.child("Eggs").children("Egg")) m_eggs.emplace_back().readFromXML(egg);
    requestHighScores();
    const std::vector<std::int32_t> eggs = getAllPossibleEggs(), nests = getNestsCanBuy();
    std::vector<std::int32_t> all = eggs;
    std::ranges::copy(nests, std::back_inserter(all));
    const auto described = [=, this](ParamsGetItemInfo* info) {
        if (!info) return;
        m_priceOfFirst = cheapest(*info, nests) + cheapest(*info, eggs);
        std::erase_if(m_eggs, [&](EggStats& egg) {
            egg.m_item = info->getItem(egg.m_itemid);
            return !egg.m_item;
        });
    };
    Mcache::getItemInfo(all, {this, described});
}

GameState::~GameState() = default;

void GameState::destroy() {
    m_world->removeEventListener(WorldEvent::RECEIVED_MESSAGE, {this, &GameState::receivedMessage});
}

int GameState::getRarityType(std::string_view url) {
    return url.find("hatch9") != url.npos   ? kTypeMutant
           : url.find("hatch8") != url.npos ? kTypeRareBlack
           : url.find("hatch7") != url.npos
               ? kTypeRareWhite
               : kTypeNotRare;
}

// --- the server's memory ---

void GameState::requestHighScores() {
    HighScoresWish wish{.gameID = kGameID, .most = kMostRows};
    if (!CondoInfo::isMyCondo()) wish.of = ListedPlayers{{{CondoInfo::ownerID()}}};
    m_world->ask(*messageWith(MsgTag::kTagMessageHighScores, wish));
}

void GameState::receivedMessage(WorldEvent& event) {
    const Ref<Message>& message = event.getMessage();
    if (!message || message->getTag() != MsgTag::kTagMessageHighScores) return;
    const auto known = readRecord<HighScores>(*message);
    if (known.gameID == kGameID) readHighScores(known.scores);
}

// Nothing of it goes back: what was sold or hatched here just now may not have reached the server yet.
void GameState::readHighScores(const std::vector<HighScore>& scores) {
    const Reached before = reached();
    m_rareCounts = {};
    std::int64_t exp = 0, profits = 0;
    for (const auto& [user, type, value, name, picture] : scores) {
        if (user != CondoInfo::ownerID()) continue;
        if (type >= 0 && type <= kRareTypeMax) {
            m_rareCounts[std::size_t(type)] += value;
        } else if (type == kTotalExp) {
            m_exp = std::max<std::int64_t>(m_exp, value);
        } else if (type == kScore) {
            m_score = std::max<std::int64_t>(m_score, value);
        } else if (EggStats* egg = getEggStats(type)) {
            egg->setPacked(value);
            exp += egg->getExp();
            profits += egg->m_profit;
        }
    }
    if (m_score < profits) {
        m_score = profits;
        post(kScore, std::int32_t(m_score));
    }
    if (exp > m_exp && exp < kMostExpToRepair) {
        Output::error("error, accumExp > m_exp " + std::to_string(exp) + " " + std::to_string(m_exp));
        m_exp = exp;
    }
    updateLevel();
    if (std::exchange(m_dataValid, true)) announceSince(before);
    dispatchEvent(Event("complete"));
}

void GameState::post(int type, std::int32_t value) {
    if (!m_dataValid) return;
    m_world->keep(MsgTag::kTagMessagePostHighScore, PostHighScore(kGameID, type, value, 1, CondoInfo::ownerID()));
}

// --- levels ---

Xml GameState::levelRow(int level) const {
    return level >= 1 && level <= int(m_levels.size()) ? m_levels[std::size_t(level - 1)] : Xml();
}

void GameState::updateLevel() {
    std::size_t row = 1;
    while (row < m_levels.size() && m_levels[row].integer("exp") <= m_exp) ++row;
    if (m_levels.empty()) return;
    m_level = m_levels[row - 1].integer("id");
    m_capacity = m_levels[row - 1].integer("nests");
}

std::pair<int, int> GameState::expOfLevel() const {
    return {levelRow(m_level).integer("exp"), levelRow(m_level + 1).integer("exp")};
}

int GameState::getNestCapacity() const { return m_dataValid ? m_capacity + m_extraNests : 0; }

void GameState::addExp(int amount) {
    const Reached before = reached();
    m_exp += amount;
    if (amount != 0) post(kTotalExp, std::int32_t(m_exp));
    updateLevel();
    announceSince(before);
}

GameState::Reached GameState::reached() { return {m_level, m_capacity, m_buyable ? *m_buyable : getEggsCanBuy()}; }

// It concerns the garden's owner, whoever has hatched the egg.
void GameState::announceSince(const Reached& before) {
    if (!m_dialogs || !CondoInfo::isMyCondo()) return;
    const bool fRose = m_level > before.level;
    if (fRose && levelRow(m_level)["upgrade_reminder"] == "true") {
        DialogGardenNews::add(
            {"i/furniture/nest_2/item.svg", LS("condo.hatch.news.upgrade"), LS("condo.hatch.news.upgrade.text")});
    }
    if (fRose && m_capacity > before.capacity) {
        DialogGardenNews::add({"i/furniture/nest_place_1/item.svg", LS("condo.hatch.news.room"),
                               LS("condo.hatch.news.room.text", getNestCapacity())});
    }
    const std::vector<std::int32_t> eggsNow = getEggsCanBuy();
    for (std::int32_t egg : eggsNow) {
        if (std::ranges::find(before.eggs, egg) == before.eggs.end()) announceEgg(*getEggStats(egg));
    }
    if (fRose) {
        for (const Xml& nest : m_settings.child("Nests").children("Nest")) {
            if (nest.integer("level") != m_level) continue;
            DialogGardenNews::add({nest["url"], LS("condo.hatch.news.nest", LS(nest["name"])), LS(nest["text"])});
            break;
        }
    }
    m_buyable = eggsNow;
}

void GameState::announceEgg(const EggStats& egg) {
    DialogGardenNews::add({egg.m_url, LS("condo.hatch.news.egg", egg.getName()), LS(egg.m_unlockText)});
}

// --- what happens in the garden ---

EggStats* GameState::eggOf(const Hatchling& hatchling) {
    std::int32_t id = hatchling.getEggItemID();
    if (id == 0) id = getEggItemIDForHatchlingURL(hatchling.getItem()->getBaseURL());
    EggStats* egg = id ? getEggStats(id) : nullptr;
    if (!egg) Output::error("ERROR: egg for hatchling not found " + hatchling.getItem()->toXML().write());
    return egg;
}

void GameState::eggHatched(const Hatchling& hatchling) {
    EggStats* egg = eggOf(hatchling);
    if (!egg) return;
    m_buyable = getEggsCanBuy();
    egg->addHatched();
    post(egg->m_itemid, egg->packed());
    addExp(int(std::clamp<std::int64_t>(egg->m_expPoints, 0, kScoreCap - m_exp)));
    incrementRareCount(getRarityType(hatchling.getItem()->getBaseURL()));
    earnVesk(kVeskOfHatch);
    dispatchEvent(Event(CHANGED));
}

void GameState::hatchlingSold(const Hatchling& hatchling) {
    EggStats* egg = eggOf(hatchling);
    if (!egg) return;
    const FurnitureItem& critter = *hatchling.getItem();
    const int profit = critter.m_buyPriceCoins > 0 ? critter.m_sellPrice - critter.m_buyPriceCoins : 0;
    m_score = std::clamp<std::int64_t>(m_score + profit, 0, kScoreCap);
    updateProfit(egg->m_itemid, profit);
    post(kScore, std::int32_t(m_score));
    SystemLink::navigateTo("updatetopbar?hatchlings=" + std::to_string(profit));
    dispatchEvent(Event(CHANGED));
}

void GameState::updateProfit(std::int32_t id, int profit) {
    EggStats* egg = id ? getEggStats(id) : nullptr;
    if (!egg) return;
    egg->addProfit(profit);
    post(id, egg->packed());
}

void GameState::incrementRareCount(int type) {
    if (type != kTypeNotRare) post(type, ++m_rareCounts[std::size_t(type)]);
}

void GameState::earnVesk(int amount) {
    m_activity += amount;
    m_world->keep(MsgTag::kTagMessageRoomActivity, RoomActivity(CondoInfo::ownerID(), m_activity));
}

void GameState::reset() {
    m_exp = 0;
    post(kTotalExp, 0);
    updateLevel();
}

void GameState::unlockEgg(std::int32_t id) {
    EggStats* egg = getEggStats(id);
    if (!egg) return;
    egg->m_isLocked = false;
    announceEgg(*egg);
}

// --- eggs ---

EggStats* GameState::getEggStats(std::int32_t egg) {
    auto found = std::ranges::find(m_eggs, egg, &EggStats::m_itemid);
    return found == m_eggs.end() ? nullptr : &*found;
}

// What is bought for gems can be on sale for a while only. An egg that was earned stays so for the visit.
bool GameState::canBuyEgg(EggStats& egg) {
    if (m_level < egg.m_levelRequired || !egg.m_item) return false;
    if (egg.isGemEgg() && !egg.m_item->isForSale()) return false;
    for (const auto& [other, count] : egg.m_isLocked ? egg.m_hatchesRequired : decltype(egg.m_hatchesRequired)()) {
        const EggStats* needed = getEggStats(other);
        if (!needed || needed->m_numHatched < count) return false;
    }
    egg.m_isLocked = false;
    return true;
}

std::vector<std::int32_t> GameState::getEggsCanBuy(bool fGemEggs) {
    std::vector<std::int32_t> ids;
    for (EggStats& egg : m_eggs) {
        if (canBuyEgg(egg) && (fGemEggs || !egg.isGemEgg())) ids.push_back(egg.m_itemid);
    }
    return ids;
}

std::vector<std::int32_t> GameState::getAllPossibleEggs() const {
    std::vector<std::int32_t> ids;
    for (const EggStats& egg : m_eggs) ids.push_back(egg.m_itemid);
    return ids;
}

std::int32_t GameState::getNextEggToUnlock() {
    for (EggStats& egg : m_eggs) {
        if (!egg.isBonusEgg() && !canBuyEgg(egg) && egg.m_isLocked) return egg.m_itemid;
    }
    return 0;
}

int GameState::getUnlockPoints(std::int32_t id) const {
    auto egg = std::ranges::find(m_eggs, id, &EggStats::m_itemid);
    return egg == m_eggs.end() ? 0 : levelRow(egg->m_levelRequired).integer("exp");
}

double GameState::getUnlockProgress(std::int32_t id) const {
    auto egg = std::ranges::find(m_eggs, id, &EggStats::m_itemid);
    if (egg == m_eggs.end() || egg->isBonusEgg()) return 0;
    const int from = levelRow(m_level).integer("exp"), to = getUnlockPoints(id);
    if (m_exp >= to) return 1;
    return m_exp < from ? 0 : double(m_exp - from) / (to - from);
}

FString GameState::getUnlockText(std::int32_t id) {
    const FString usual = LS("condo.hatch.shop.nextegg");
    const EggStats* egg = getEggStats(id);
    if (!egg || getUnlockProgress(id) < 1) return usual;
    for (const auto& [other, count] : egg->m_hatchesRequired) {
        const EggStats* needed = getEggStats(other);
        if (!needed || needed->m_numHatched >= count) continue;
        return LS("condo.hatch.shop.nextegg.hatch", int(count - needed->m_numHatched), needed->getName());
    }
    return usual;
}

Ref<Item> GameState::getEggItem(std::int32_t id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->m_item : nullptr;
}
int GameState::getExpForEgg(std::int32_t id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->m_expPoints : 0;
}
std::string GameState::getEggURL(std::int32_t id) {
    const EggStats* egg = id ? getEggStats(id) : nullptr;
    return egg ? Interface::imagePathOffset() + egg->m_url : "";
}
std::string GameState::getSound(std::int32_t id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->m_sound : "";
}

// The four letters after the underscore tell the kind.
std::int32_t GameState::getEggItemIDForHatchlingURL(const std::string& url) const {
    constexpr std::string_view kFolder = "/eggs/hatchling_";
    const std::size_t at = url.find(kFolder);
    if (at == std::string::npos) return 0;
    const std::string key = url.substr(at, kFolder.size() + 4);
    auto egg =
        std::ranges::find_if(m_eggs, [&](const EggStats& one) { return one.m_url.find(key) != std::string::npos; });
    return egg == m_eggs.end() ? 0 : egg->m_itemid;
}

// --- nests ---

std::vector<std::int32_t> GameState::getNestsCanBuy() const {
    std::vector<std::int32_t> ids;
    for (const Xml& nest : m_settings.child("Nests").children("Nest")) {
        const std::int32_t id = nest.integer("itemid");
        if (nest.integer("level") <= m_level && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    return ids;
}

std::int32_t GameState::getNestUpgradeItem(std::int32_t id) const {
    constexpr std::size_t kLongestChain = 4;
    for (const Xml& nest : m_settings.child("Nests").children("Nest")) {
        std::vector<std::int32_t> chain{nest.integer("itemid")};
        for (const std::string& next : HelperString::split(nest["upgrades"], ','))
            chain.push_back(std::atoi(next.c_str()));
        chain.push_back(0);
        for (std::size_t i = 0; i < std::min(chain.size() - 1, kLongestChain); ++i) {
            if (chain[i] == id) return chain[i + 1];
        }
    }
    return 0;
}

static Xml capacityRow(const Xml& settings, std::int32_t id) {
    for (const Xml& row : settings.child("Upgrades").children("Capacity")) {
        if (id == 0 || row.integer("itemid") == id) return row;
    }
    return {};
}

void GameState::setCapacityUpgradeItem(const Ref<FurnitureItem>& item) {
    if (!item) {
        m_capacityItem = nullptr;
        m_extraNests = 0;
        return;
    }
    const Xml row = item->m_itemID ? capacityRow(m_settings, item->m_itemID) : Xml();
    if (!row || row.integer("nests") <= m_extraNests) return;
    m_capacityItem = item;
    m_extraNests = row.integer("nests");
}

std::int32_t GameState::getCapacityUpgradeItem() const {
    return m_capacityItem ? capacityRow(m_settings, m_capacityItem->m_itemID).integer("upgrade")
                          : capacityRow(m_settings, 0).integer("itemid");
}

Ref<SpriteModal> GameState::getStatsDialog() {
    return m_dataValid ? Ref<SpriteModal>(make<DialogStats>(*this)) : nullptr;
}

}  // namespace zantalia
