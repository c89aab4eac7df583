#pragma once
#include "client/model/GoldenKeyValues.h"
#include "client/model/Item.h"
#include "runtime/Sprite.h"

namespace zantalia {

class MessageBody;

// One of the things that the chests of a golden key hold.
class GoldenKeyPrize : public runtime::Shared, public GoldenKeyValues {
public:
    using Ready = runtime::Callback<void(const Ref<runtime::Sprite>& picture)>;

    void readFromMessage(const MessageBody& body);
    int getType() const { return type_; }
    unsigned getCount() const { return count_; }
    int getItemID() const { return itemID_; }
    const Ref<Item>& getItem() const { return item_; }  // none until the key has loaded its items
    void setItem(Ref<Item> item) { item_ = std::move(item); }
    bool isSameAs(const GoldenKeyPrize& other) const {
        return type_ == other.type_ && count_ == other.count_ && itemID_ == other.itemID_;
    }
    std::string toString() const;

    // What it is, with its name below, in an area 300 wide (client/ui/GoldenKeyPrizeImage.cpp).
    Ref<runtime::Sprite> getImage(std::uint32_t color = 0xFFFFFF, const Ready& onReady = nullptr) const;

private:
    int type_ = 0, itemID_ = 0;
    unsigned count_ = 0;
    Ref<Item> item_;
};

}  // namespace zantalia
