#pragma once
#include "client/model/GoldenKeyValues.h"
#include "client/model/Item.h"
#include "runtime/Sprite.h"

namespace zantalia {

// One of the things that the chests of a golden key hold.
class GoldenKeyPrize : public runtime::Shared, public GoldenKeyValues {
public:
    using Ready = runtime::Callback<void(const Ref<runtime::Sprite>& picture)>;

    explicit GoldenKeyPrize(const KeyPrize& prize) : prize_(prize) {}
    int getType() const { return prize_.type; }
    unsigned getCount() const { return unsigned(prize_.count); }
    int getItemID() const { return prize_.itemid; }
    const Ref<Item>& getItem() const { return item_; }  // none until the key has loaded its items
    void setItem(Ref<Item> item) { item_ = std::move(item); }
    bool isSameAs(const KeyPrize& other) const {
        return prize_.type == other.type && prize_.count == other.count && prize_.itemid == other.itemid;
    }

    // What it is, with its name below, in an area 300 wide (client/ui/GoldenKeyPrizeImage.cpp).
    Ref<runtime::Sprite> getImage(std::uint32_t color = 0xFFFFFF, const Ready& onReady = nullptr) const;

private:
    const KeyPrize prize_;
    Ref<Item> item_;
};

}  // namespace zantalia
