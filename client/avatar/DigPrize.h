#pragma once
#include <string>

#include "client/model/RoomMessages.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class WorldPerson;

// Somebody digs, and what he finds rises from the hole, when the server has said what it is. Raises "complete".
class DigPrize : public runtime::EventDispatcher {
public:
    static constexpr double kDigTime = 3000, kShowTime = 3000, kLongest = 10000;  // milliseconds

    DigPrize();
    ~DigPrize() override;

    void startDigAnimation(WorldPerson& person, const std::string& animation);
    void setPrize(const DigPrizeNews& prize) { prize_ = prize; }
    void cleanup();

private:
    void onTimer();
    void showPrize();

    WorldPerson* person_ = nullptr;
    DigPrizeNews prize_;
    double start_ = 0, shown_ = 0;
    Ref<runtime::Sprite> hole_;
    Ref<runtime::EventDispatcher> file_;
    Ref<runtime::Timer> timer_;
};

}  // namespace zantalia
