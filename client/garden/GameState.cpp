#include "client/garden/GameState.h"

#include "client/boot/Interface.h"
#include "client/condo/CondoInfo.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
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
    text_ = addChild(make<LocaleTextField>());
    text_->setDefaultTextFormat(TextHelper::setFormat(20, Klocalefont::BOLD, Colors::White));
    text_->setAutoSize(TextField::AutoSize::Left);
    setFilters({Filter::dropShadow(2, 45, Colors::Black, 0.7, 3, 3, 1)});
}

void HatchlingScore::update(std::int64_t score) {
    text_->setText(LS("condo.hatch.score", StringUtils::formatInteger(score)));
}

// --- one kind of egg ---

void EggStats::readFromXML(const Xml& egg) {
    itemid_ = egg.integer("itemid");
    url_ = egg["url"];
    urlHatchling_ = egg["hatchling"];
    unlockText_ = egg["text"];
    levelRequired_ = std::max(1, egg.integer("level"));
    isLocked_ = egg["locked"] == "true";
    expPoints_ = egg.integer("exp");
    sound_ = egg["sound"];
    fBonus_ = egg["bonus"] == "true";
    for (const std::string& needed : HelperString::split(egg["hatches"], ',')) {
        const std::vector<std::string> parts = HelperString::split(needed, ':');
        if (parts.size() == 2)
            hatchesRequired_[std::atoi(parts[0].c_str())] = std::uint32_t(std::atoi(parts[1].c_str()));
    }
}

void EggStats::setPacked(int value) {
    profit_ = std::max(profit_, std::uint32_t(value) >> 14);
    numHatched_ = std::max(numHatched_, std::uint32_t(value) & kMostHatched);
}

// --- beginning ---

// In coins.
static int cheapest(const ParamsGetItemInfo& info, const std::vector<int>& ids) {
    int least = std::numeric_limits<int>::max();
    for (const int id : ids) {
        const Item* item = info.getItem(id);
        if (item && !item->isGems()) least = std::min(least, item->getBuyPriceCoins());
    }
    return least == std::numeric_limits<int>::max() ? 0 : least;
}

GameState::GameState(Ref<WorldClientInterface> world, Ref<Container> dialogs)
    : world_(std::move(world)), dialogs_(std::move(dialogs)) {
    world_->listen(WorldEvent::RECEIVED_MESSAGE, this, &GameState::receivedMessage);
    settings_ = world_->getRoomXML().child("Hatchlings");
    levels_ = settings_.child("Levels").children("Level");
    for (const Xml& egg : settings_.child("Eggs").children("Egg")) eggs_.emplace_back().readFromXML(egg);
    requestHighScores();
    const std::vector<int> eggs = getAllPossibleEggs(), nests = getNestsCanBuy();
    std::vector<int> all = eggs;
    std::ranges::copy(nests, std::back_inserter(all));
    const auto described = [=, this](ParamsGetItemInfo* info) {
        if (!info) return;
        priceOfFirst_ = cheapest(*info, nests) + cheapest(*info, eggs);
        std::erase_if(eggs_, [&](EggStats& egg) {
            egg.item_ = info->getItem(egg.itemid_);
            return !egg.item_;
        });
    };
    Mcache::getItemInfo(all, {this, described});
}

GameState::~GameState() = default;

void GameState::destroy() {
    world_->removeEventListener(WorldEvent::RECEIVED_MESSAGE, {this, &GameState::receivedMessage});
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
    world_->ask(*messageWith(MsgTag::kTagMessageHighScores, wish));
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
    rareCounts_ = {};
    std::int64_t exp = 0, profits = 0;
    for (const auto& [user, type, value, name, picture] : scores) {
        if (user != CondoInfo::ownerID()) continue;
        if (type >= 0 && type <= kRareTypeMax) {
            rareCounts_[std::size_t(type)] += value;
        } else if (type == kTotalExp) {
            exp_ = std::max<std::int64_t>(exp_, value);
        } else if (type == kScore) {
            score_ = std::max<std::int64_t>(score_, value);
        } else if (EggStats* egg = getEggStats(type)) {
            egg->setPacked(value);
            exp += egg->getExp();
            profits += egg->profit_;
        }
    }
    if (score_ < profits) {
        score_ = profits;
        post(kScore, int(score_));
    }
    if (exp > exp_ && exp < kMostExpToRepair) {
        Output::error("error, accumExp > m_exp " + std::to_string(exp) + " " + std::to_string(exp_));
        exp_ = exp;
    }
    updateLevel();
    if (std::exchange(dataValid_, true)) announceSince(before);
    dispatchEvent(Event("complete"));
}

void GameState::post(int type, int value) {
    if (!dataValid_) return;
    world_->keep(MsgTag::kTagMessagePostHighScore, PostHighScore(kGameID, type, value, 1, CondoInfo::ownerID()));
}

// --- levels ---

Xml GameState::levelRow(int level) const {
    return level >= 1 && level <= int(levels_.size()) ? levels_[std::size_t(level - 1)] : Xml();
}

void GameState::updateLevel() {
    std::size_t row = 1;
    while (row < levels_.size() && levels_[row].integer("exp") <= exp_) ++row;
    if (levels_.empty()) return;
    level_ = levels_[row - 1].integer("id");
    capacity_ = levels_[row - 1].integer("nests");
}

std::pair<int, int> GameState::expOfLevel() const {
    return {levelRow(level_).integer("exp"), levelRow(level_ + 1).integer("exp")};
}

int GameState::getNestCapacity() const { return dataValid_ ? capacity_ + extraNests_ : 0; }

void GameState::addExp(int amount) {
    const Reached before = reached();
    exp_ += amount;
    if (amount != 0) post(kTotalExp, int(exp_));
    updateLevel();
    announceSince(before);
}

GameState::Reached GameState::reached() { return {level_, capacity_, buyable_ ? *buyable_ : getEggsCanBuy()}; }

// This concerns the garden's owner only, whoever has hatched the egg.
void GameState::announceSince(const Reached& before) {
    if (!dialogs_ || !CondoInfo::isMyCondo()) return;
    const bool fRose = level_ > before.level;
    if (fRose && levelRow(level_)["upgrade_reminder"] == "true") {
        DialogGardenNews::add(
            {"i/furniture/nest_2/item.svg", LS("condo.hatch.news.upgrade"), LS("condo.hatch.news.upgrade.text")});
    }
    if (fRose && capacity_ > before.capacity) {
        DialogGardenNews::add({"i/furniture/nest_place_1/item.svg", LS("condo.hatch.news.room"),
                               LS("condo.hatch.news.room.text", getNestCapacity())});
    }
    const std::vector<int> eggsNow = getEggsCanBuy();
    for (int egg : eggsNow) {
        if (std::ranges::find(before.eggs, egg) == before.eggs.end()) announceEgg(*getEggStats(egg));
    }
    if (fRose) {
        for (const Xml& nest : settings_.child("Nests").children("Nest")) {
            if (nest.integer("level") != level_) continue;
            DialogGardenNews::add({nest["url"], LS("condo.hatch.news.nest", LS(nest["name"])), LS(nest["text"])});
            break;
        }
    }
    buyable_ = eggsNow;
}

void GameState::announceEgg(const EggStats& egg) {
    DialogGardenNews::add({egg.url_, LS("condo.hatch.news.egg", egg.getName()), LS(egg.unlockText_)});
}

// --- what happens in the garden ---

EggStats* GameState::eggOf(const Hatchling& hatchling) {
    int id = hatchling.getEggItemID();
    if (id == 0) id = getEggItemIDForHatchlingURL(hatchling.getItem()->getBaseURL());
    EggStats* egg = id ? getEggStats(id) : nullptr;
    if (!egg) Output::error("ERROR: egg for hatchling not found " + hatchling.getItem()->toXML().write());
    return egg;
}

void GameState::eggHatched(const Hatchling& hatchling) {
    EggStats* egg = eggOf(hatchling);
    if (!egg) return;
    buyable_ = getEggsCanBuy();
    egg->addHatched();
    post(egg->itemid_, egg->packed());
    addExp(int(std::clamp<std::int64_t>(egg->expPoints_, 0, kScoreCap - exp_)));
    incrementRareCount(getRarityType(hatchling.getItem()->getBaseURL()));
    earnVesk(kVeskOfHatch);
    dispatchEvent(Event(CHANGED));
}

void GameState::hatchlingSold(const Hatchling& hatchling) {
    EggStats* egg = eggOf(hatchling);
    if (!egg) return;
    const FurnitureItem& critter = *hatchling.getItem();
    const int profit = critter.buyPriceCoins_ > 0 ? critter.sellPrice_ - critter.buyPriceCoins_ : 0;
    score_ = std::clamp<std::int64_t>(score_ + profit, 0, kScoreCap);
    updateProfit(egg->itemid_, profit);
    post(kScore, int(score_));
    SystemLink::navigateTo("updatetopbar?hatchlings=" + std::to_string(profit));
    dispatchEvent(Event(CHANGED));
}

void GameState::updateProfit(int id, int profit) {
    EggStats* egg = id ? getEggStats(id) : nullptr;
    if (!egg) return;
    egg->addProfit(profit);
    post(id, egg->packed());
}

void GameState::incrementRareCount(int type) {
    if (type != kTypeNotRare) post(type, ++rareCounts_[std::size_t(type)]);
}

void GameState::earnVesk(int amount) {
    activity_ += amount;
    world_->keep(MsgTag::kTagMessageRoomActivity, RoomActivity(CondoInfo::ownerID(), activity_));
}

void GameState::reset() {
    exp_ = 0;
    post(kTotalExp, 0);
    updateLevel();
}

void GameState::unlockEgg(int id) {
    EggStats* egg = getEggStats(id);
    if (!egg) return;
    egg->isLocked_ = false;
    announceEgg(*egg);
}

// --- eggs ---

EggStats* GameState::getEggStats(int egg) {
    auto found = std::ranges::find(eggs_, egg, &EggStats::itemid_);
    return found == eggs_.end() ? nullptr : &*found;
}

// What is bought for gems can be on sale for a while only. An egg that was earned stays so for the visit.
bool GameState::canBuyEgg(EggStats& egg) {
    if (level_ < egg.levelRequired_ || !egg.item_) return false;
    if (egg.isGemEgg() && !egg.item_->isForSale()) return false;
    for (const auto& [other, count] : egg.isLocked_ ? egg.hatchesRequired_ : decltype(egg.hatchesRequired_)()) {
        const EggStats* needed = getEggStats(other);
        if (!needed || needed->numHatched_ < count) return false;
    }
    egg.isLocked_ = false;
    return true;
}

std::vector<int> GameState::getEggsCanBuy(bool fGemEggs) {
    std::vector<int> ids;
    for (EggStats& egg : eggs_) {
        if (canBuyEgg(egg) && (fGemEggs || !egg.isGemEgg())) ids.push_back(egg.itemid_);
    }
    return ids;
}

std::vector<int> GameState::getAllPossibleEggs() const {
    std::vector<int> ids;
    for (const EggStats& egg : eggs_) ids.push_back(egg.itemid_);
    return ids;
}

int GameState::getNextEggToUnlock() {
    for (EggStats& egg : eggs_) {
        if (!egg.isBonusEgg() && !canBuyEgg(egg) && egg.isLocked_) return egg.itemid_;
    }
    return 0;
}

int GameState::getUnlockPoints(int id) const {
    auto egg = std::ranges::find(eggs_, id, &EggStats::itemid_);
    return egg == eggs_.end() ? 0 : levelRow(egg->levelRequired_).integer("exp");
}

double GameState::getUnlockProgress(int id) const {
    auto egg = std::ranges::find(eggs_, id, &EggStats::itemid_);
    if (egg == eggs_.end() || egg->isBonusEgg()) return 0;
    const int from = levelRow(level_).integer("exp"), to = getUnlockPoints(id);
    if (exp_ >= to) return 1;
    return exp_ < from ? 0 : double(exp_ - from) / (to - from);
}

FString GameState::getUnlockText(int id) {
    const FString usual = LS("condo.hatch.shop.nextegg");
    const EggStats* egg = getEggStats(id);
    if (!egg || getUnlockProgress(id) < 1) return usual;
    for (const auto& [other, count] : egg->hatchesRequired_) {
        const EggStats* needed = getEggStats(other);
        if (!needed || needed->numHatched_ >= count) continue;
        return LS("condo.hatch.shop.nextegg.hatch", int(count - needed->numHatched_), needed->getName());
    }
    return usual;
}

Ref<Item> GameState::getEggItem(int id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->item_ : nullptr;
}
int GameState::getExpForEgg(int id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->expPoints_ : 0;
}
std::string GameState::getEggURL(int id) {
    const EggStats* egg = id ? getEggStats(id) : nullptr;
    return egg ? Interface::imagePathOffset() + egg->url_ : "";
}
std::string GameState::getSound(int id) {
    const EggStats* egg = getEggStats(id);
    return egg ? egg->sound_ : "";
}

// The four letters after the underscore tell the kind.
int GameState::getEggItemIDForHatchlingURL(const std::string& url) const {
    constexpr std::string_view kFolder = "/eggs/hatchling_";
    const std::size_t at = url.find(kFolder);
    if (at == std::string::npos) return 0;
    const std::string key = url.substr(at, kFolder.size() + 4);
    auto egg =
        std::ranges::find_if(eggs_, [&](const EggStats& one) { return one.url_.find(key) != std::string::npos; });
    return egg == eggs_.end() ? 0 : egg->itemid_;
}

// --- nests ---

std::vector<int> GameState::getNestsCanBuy() const {
    std::vector<int> ids;
    for (const Xml& nest : settings_.child("Nests").children("Nest")) {
        const int id = nest.integer("itemid");
        if (nest.integer("level") <= level_ && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    return ids;
}

int GameState::getNestUpgradeItem(int id) const {
    constexpr std::size_t kLongestChain = 4;
    for (const Xml& nest : settings_.child("Nests").children("Nest")) {
        std::vector<int> chain{nest.integer("itemid")};
        for (const std::string& next : HelperString::split(nest["upgrades"], ','))
            chain.push_back(std::atoi(next.c_str()));
        chain.push_back(0);
        for (std::size_t i = 0; i < std::min(chain.size() - 1, kLongestChain); ++i) {
            if (chain[i] == id) return chain[i + 1];
        }
    }
    return 0;
}

static Xml capacityRow(const Xml& settings, int id) {
    for (const Xml& row : settings.child("Upgrades").children("Capacity")) {
        if (id == 0 || row.integer("itemid") == id) return row;
    }
    return {};
}

void GameState::setCapacityUpgradeItem(const Ref<FurnitureItem>& item) {
    if (!item) {
        capacityItem_ = nullptr;
        extraNests_ = 0;
        return;
    }
    const Xml row = item->itemID_ ? capacityRow(settings_, item->itemID_) : Xml();
    if (!row || row.integer("nests") <= extraNests_) return;
    capacityItem_ = item;
    extraNests_ = row.integer("nests");
}

int GameState::getCapacityUpgradeItem() const {
    return capacityItem_ ? capacityRow(settings_, capacityItem_->itemID_).integer("upgrade")
                         : capacityRow(settings_, 0).integer("itemid");
}

Ref<SpriteModal> GameState::getStatsDialog() {
    return dataValid_ ? Ref<SpriteModal>(make<DialogStats>(*this)) : nullptr;
}

}  // namespace zantalia
