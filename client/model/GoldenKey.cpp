#include "client/model/GoldenKey.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/Mcache.h"
#include "client/protocol/MessageBody.h"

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

GoldenKey& GoldenKey::getInstance() {
    return *goldenKey();
}
void GoldenKey::reset() {
    goldenKey() = make<GoldenKey>();
}

void GoldenKey::readFromMessage(const MessageBody& body) {
    prizes_.clear();
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kDBGoldenKeyPrizes) {
            prizes_.push_back(make<GoldenKeyPrize>());
            prizes_.back()->readFromMessage(*child);
        }
        if (child->getTag() != Tag::kDBGoldenKeys) continue;
        keyID_ = child->getLong(Tag::kDBKeyID);
        status_ = child->getInteger(Tag::kDBStatus);
        itemID_ = child->getInteger(Tag::kDBItemID);
        target_ = child->getLong(Tag::kDBTarget).to64();
        start_ = child->getLong(Tag::kDBStart).to64();
        end_ = child->getLong(Tag::kDBEnd).to64();
    }
    makeItem();
}

// A picture at once; the server's own record of the item may come later.
void GoldenKey::makeItem() {
    if (itemID_ <= 0 || (item_ && item_->getItemID() == itemID_)) return;
    item_ = make<Item>(itemID_);
    item_->setNameBase(kindOfKey(itemID_).name);
    item_->setURL(Interface::imagePathOffset() + "i/avatars/ministores/shell/throw/" + kindOfKey(itemID_).picture);
    Mcache::getItemInfo({itemID_}, {this, [this](ParamsGetItemInfo* params) {
                                        for (const Ref<Item>& item : params ? params->rgitem : Item::List()) {
                                            if (item && item->getItemID() == itemID_) item_ = item;
                                        }
                                    }});
}

void GoldenKey::getPrizeItems(const Callback<void()>& onLoaded) {
    std::vector<std::int32_t> ids;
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
    if (std::exchange(status_, status) != status) dispatchEvent(Event("change"));
}

bool GoldenKey::canClaimPrize(Date serverTime) const {
    return isPickedUp() && start_ <= serverTime && serverTime < end_;
}

std::string GoldenKey::getTargetDate() const {
    return Time::formatDate(target_) + ", " + Time::formatTime(target_);
}

std::string GoldenKey::getName() const {
    return item_ ? item_->getName() : kindOfKey(itemID_).name;
}
std::string GoldenKey::getDungeon() const {
    return kindOfKey(itemID_).dungeon;
}

}  // namespace zantalia
