#pragma once
#include <map>

#include "client/core/helpers/RandomSeed.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "runtime/Pixels.h"

namespace zantalia {

class DiveSelectionUI;
class PoolPerson;

// What the room's description says of its pool.
struct PoolPlan {
    explicit PoolPlan(const runtime::Xml& room);

    int diveVesk;  // what a dive adds to the meter
    bool fToxic, fResidentsOnly;
    std::string exit;                        // for those who may not stay
    Position boardMin, boardMax;             // where one walks on the diving board
    Position diveFinish;                     // where divers come up
    int surfaceY, surfaceMinY, surfaceMaxY;  // of the water, in the room's picture; 0: it has no such edge
    runtime::Rect diveMask;
};

// Lowtide Beach, with a pool: people sink to their heads in it, and dive from the board. In the toxic one they turn
// green.
class Beach : public RoomAddOn {
public:
    Beach();
    ~Beach() override;

    // --- for the swimmers ---
    const PoolPlan& plan() const { return *plan_; }
    enum Water { kDry = 0, kWater = 1, kDeep = 2 };  // nobody stops where it is deep
    int isPointInWater(runtime::Point stage);
    double getRandom() { return random_.getRandom(); }  // the same on every screen
    void colorPerson(int userid);
    runtime::Point getCharacterScreenLocation(int userid) const;  // in the add-on's own space

    using People = std::vector<PersonInfo>;
    using Group = std::optional<std::vector<int>>;  // none until the server has named it
    // Where only residents swim, they may bring their friends.
    static bool mayStay(int me, const People& people, const Group& group);

protected:
    void onStart() override;
    void onMyExit() override;
    void onMyEntry() override;
    void onEntry(int userid) override;
    void onAction(const std::string& target) override;
    void onMessage(const Message& message) override;

private:
    PoolPerson* find(int userid) const;
    bool isToxic(int userid) const;
    std::string greenSkin() const;
    void enableDivingBoard(bool fEnable);
    void light(bool fOn);
    void fallDown();
    void chooseDive();
    void dive(const std::string& animation);
    void readPeople(const People& people);
    void onVisible(int userid);
    void onChanged(int userid);

    std::unique_ptr<PoolPlan> plan_;
    std::map<int, Ref<PoolPerson>> poolUsers_;
    Group group_;
    int veskPoints_ = 0;
    std::shared_ptr<runtime::Pixels> collision_;  // the water, painted; once it was asked for
    Ref<DiveSelectionUI> ui_;
    RandomSeed random_;
};

}  // namespace zantalia
