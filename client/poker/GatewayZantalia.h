#pragma once
#include <set>
#include <vector>

#include "client/boot/Component.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Sprite.h"

namespace zantalia {

class WorldEvent;
class ZantaliaPokerGameUI;

// The only part of a card table that speaks to the world: it carries the table's messages, seats the people, and has
// the torch, the volcano and the sounds of the room. Raises the events of PokerEvents.h.
class GatewayZantalia : public runtime::EventDispatcher, public IWorldClientInit {
public:
    GatewayZantalia();
    void setUIPoker(ZantaliaPokerGameUI* screen);
    runtime::Sprite& pages() const { return *pages_; }  // that lie over what is said at the table
    void worldClientInit(const Ref<WorldClientInterface>& wci) override;

    void onReceivedMessage(WorldEvent& event);
    void onUserEnter(WorldEvent& event);
    void onUserExit(WorldEvent& event);
    void onUserFix(WorldEvent& event);
    // Hides him until he sits: there is no room to stand.
    void hideStanding(int userid);

    void sendPokerMessage(const std::string& text);
    void setCharacter(int userid, int spot);
    // -1: away with it.
    void setTorch(int spot, const runtime::Callback<void()>& onDone = nullptr);
    void setTorchFrame(int frame);
    void showVolcano();
    void hideExitButton();
    void playAnimation(const std::string& name, int userid);
    void playSound(const std::string& name);
    void addVesk();
    void leaveTable();
    // Nobody sits there any more.
    void clear();

private:
    struct Placed {
        int userid;
        int spot;
    };
    void log(const std::string& line) const;
    void place(int userid, int spot);

    Ref<WorldClientInterface> world_;
    std::string exitRoom_;
    runtime::Weak<ZantaliaPokerGameUI> screen_;
    const Ref<runtime::Sprite> pages_ = runtime::make<runtime::Sprite>();
    int myId_;
    int torchSpot_ = -1;
    std::vector<Placed> placed_;
    int score_ = 0;
    bool fVolcano_ = false;
};

}  // namespace zantalia
