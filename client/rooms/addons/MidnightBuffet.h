#pragma once
#include <map>

#include "client/model/Item.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "runtime/Timer.h"

namespace zantalia {

class WorldEvent;

// What the counters offer, by their names: read from the room's description.
struct BuffetItems {
    explicit BuffetItems(const runtime::Xml& room);
    std::vector<int> getItemIDs(const std::string& counter, bool fFemale) const;

    std::map<std::string, std::vector<int>> itemsMale, itemsFemale;
};

// The Midnight Buffet, a kitchen whose food one wears for a while. Its host talks when somebody comes, and when he is
// tapped. Nobody walks through the counters: they stand on a line, and people before it are drawn in front.
class MidnightBuffet : public RoomAddOn {
public:
    MidnightBuffet();
    ~MidnightBuffet() override;

protected:
    void onStart() override;
    void onReveal() override;
    void onMyExit() override;
    void onEntry(int userid) override { stepBefore(userid); }
    void onAction(const std::string& target) override;
    void onMessage(const Message& message) override;

private:
    void startChat();
    void onTalkTimer();
    void showChat(int line);
    void openCounter(const std::string& counter);
    void onBuyItem(const Ref<Item>& item);
    void onCharacterChanged(WorldEvent& event);
    void onWalkStart(WorldEvent& event);
    void stepBefore(int userid);

    std::unique_ptr<BuffetItems> items_;
    Ref<runtime::Timer> talk_;
    Ref<AddOnBubble> bubble_;
    std::map<int, int> ranks_;  // of what was bought, by its id
    Ref<Item> eaten_;           // is being put on
};

}  // namespace zantalia
