#pragma once
#include "client/core/helpers/Time.h"
#include "client/model/GoldenKeyPrize.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class MessageBody;

// The player's key of the moment: found in a room, it opens a chest in its own dungeon for a while. Raises "change"
// when its status does.
class GoldenKey : public runtime::EventDispatcher, public GoldenKeyValues {
public:
    static GoldenKey& getInstance();
    static void reset();  // for the next player

    void readFromMessage(const MessageBody& body);  // tells nobody
    void updateStatus(int status);

    bool isAvailable() const { return status_ == kStatusAvailable; }
    bool isPickedUp() const { return status_ == kStatusPickedUp; }
    bool isExpired() const { return status_ == kStatusExpired; }
    bool canClaimPrize(Date serverTime) const;
    std::optional<Long> getKeyID() const { return keyID_; }
    std::string getTargetDate() const;  // and the time, as the player is told
    Date getStartDate() const { return start_; }
    Date getEndDate() const { return end_; }

    int getItemID() const { return itemID_; }
    const Ref<Item>& getItem() const { return item_; }  // none before a key was read
    std::string getName() const;
    std::string getDungeon() const;  // where it fits; empty: nowhere

    const std::vector<Ref<GoldenKeyPrize>>& getPrizes() const { return prizes_; }
    // Loads what the prizes look like. The callback always comes later.
    void getPrizeItems(const runtime::Callback<void()>& onLoaded = nullptr);

private:
    void makeItem();

    std::optional<Long> keyID_;
    int status_ = kStatusUnknown, itemID_ = 0;
    Ref<Item> item_;
    Date target_ = 0, start_ = 0, end_ = 0;
    std::vector<Ref<GoldenKeyPrize>> prizes_;
};

}  // namespace zantalia
