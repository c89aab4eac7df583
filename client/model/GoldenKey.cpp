#include "client/model/GoldenKey.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/Mcache.h"

namespace zantalia {

using namespace runtime;

namespace {

struct KindOfKey {
    int itemID;
    const char *name, *picture, *dungeon;
};
constexpr KindOfKey kKindsOfKey[] = {
    {GoldenKey::kGoldenKey, "Golden Key", "key", "districts/nevermore/goldenkey_dungeon"},
    {GoldenKey::kDiamondKey, "Crystal Key", "key_crystal", "districts/nevermore/crystalkey_dungeon"},
    {GoldenKey::kObsidianKey, "Obsidian Key", "key_obsidian", "districts/nevermore/obsidian_dungeon"},
    {GoldenKey::kVeskKey, "Vesk Key", "key", ""},
};

const KindOfKey& kindOfKey(int itemID) {
    for (const KindOfKey& kind : kKindsOfKey) {
        if (kind.itemID == itemID) return kind;
    }
    return kKindsOfKey[0];
}

Ref<GoldenKey>& goldenKey() {
    static auto& key = *new Ref<GoldenKey>(make<GoldenKey>());
    return key;
}

const PlayerReset::Entry kForgetKey(&GoldenKey::reset);

}  // namespace

GoldenKey& GoldenKey::getInstance() { return *goldenKey(); }
void GoldenKey::reset() { goldenKey() = make<GoldenKey>(); }

void GoldenKey::setNews(const KeyNews& news) {
    prizes_.clear();
    for (const KeyPrize& prize : news.prizes) prizes_.push_back(make<GoldenKeyPrize>(prize));
    const bool fLay = isAvailable() && news.key && news.key->id == key_.id;
    if (news.key) key_ = *news.key;
    makeItem();
    if (fLay && isPickedUp()) dispatchEvent(Event("change"));
}

// A picture at once; the server's own record of the item may come later.
void GoldenKey::makeItem() {
    if (key_.itemid <= 0 || (item_ && item_->getItemID() == key_.itemid)) return;
    item_ = make<Item>(key_.itemid);
    item_->setNameBase(kindOfKey(key_.itemid).name);
    item_->setURL(Interface::imagePathOffset() + "i/avatars/ministores/shell/throw/" + kindOfKey(key_.itemid).picture);
    Mcache::getItemInfo({key_.itemid}, {this, [this](ParamsGetItemInfo* params) {
                                            for (const Ref<Item>& item : params ? params->rgitem : Item::List()) {
                                                if (item && item->getItemID() == key_.itemid) item_ = item;
                                            }
                                        }});
}

void GoldenKey::getPrizeItems(const Callback<void()>& onLoaded) {
    std::vector<int> ids;
    for (const Ref<GoldenKeyPrize>& prize : prizes_) {
        if (prize->getItemID()) ids.push_back(prize->getItemID());
    }
    const auto received = [this, onLoaded](ParamsGetItemInfo* answer) {
        for (const Ref<GoldenKeyPrize>& prize : prizes_) {
            prize->setItem(nullptr);
            for (const Ref<Item>& item : answer ? answer->rgitem : Item::List()) {
                if (item && item->getItemID() == prize->getItemID()) prize->setItem(item);
            }
        }
        onLoaded();
    };
    Mcache::getItemInfo(ids, {this, received});
}

void GoldenKey::updateStatus(int status) {
    if (std::exchange(key_.status, status) != status) dispatchEvent(Event("change"));
}

bool GoldenKey::canClaimPrize(Date serverTime) const {
    return isPickedUp() && key_.start <= serverTime && serverTime < key_.end;
}

std::string GoldenKey::getTargetDate() const {
    return Time::formatDate(key_.target) + ", " + Time::formatTime(key_.target);
}

std::string GoldenKey::getName() const { return item_ ? item_->getName() : kindOfKey(key_.itemid).name; }
std::string GoldenKey::getDungeon() const { return kindOfKey(key_.itemid).dungeon; }

}  // namespace zantalia
