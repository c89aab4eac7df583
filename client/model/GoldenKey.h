#pragma once
#include "client/core/time/Time.h"
#include "client/model/GoldenKeyPrize.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// The player's key of the moment: found in a room, it opens a chest in its own dungeon for a while. Raises "change"
// when its status does.
class GoldenKey : public runtime::EventDispatcher, public GoldenKeyValues {
public:
    static GoldenKey& getInstance();
    static void reset();  // for the next player

    void setNews(const KeyNews& news);  // tells only of a key picked up of which no answer has told
    void updateStatus(int status);

    bool isAvailable() const { return key_.status == kStatusAvailable; }
    bool isPickedUp() const { return key_.status == kStatusPickedUp; }
    bool isExpired() const { return key_.status == kStatusExpired; }
    bool canClaimPrize(Date serverTime) const;
    std::optional<Long> getKeyID() const { return key_.id == Long() ? std::nullopt : std::optional(key_.id); }
    std::string getTargetDate() const;  // and the time, as the player is told
    Date getStartDate() const { return key_.start; }
    Date getEndDate() const { return key_.end; }

    int getItemID() const { return key_.itemid; }
    const Ref<Item>& getItem() const { return item_; }  // none before a key was read
    std::string getName() const;
    std::string getDungeon() const;  // where it fits; empty: nowhere

    const std::vector<Ref<GoldenKeyPrize>>& getPrizes() const { return prizes_; }
    // Loads what the prizes look like. The callback always comes later.
    void getPrizeItems(const runtime::Callback<void()>& onLoaded = nullptr);

private:
    void makeItem();

    KeyRecord key_{.status = kStatusUnknown};
    Ref<Item> item_;
    std::vector<Ref<GoldenKeyPrize>> prizes_;
};

}  // namespace zantalia
