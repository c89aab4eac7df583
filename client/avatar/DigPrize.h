#pragma once
#include <string>

#include "client/model/Item.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class MessageBody;
class WorldPerson;

// Somebody digs, and what he finds rises from the hole, when the server has said what it is. Raises "complete".
class DigPrize : public runtime::EventDispatcher {
public:
    static constexpr double kDigTime = 3000, kShowTime = 3000, kLongest = 10000;  // milliseconds

    DigPrize();
    ~DigPrize() override;

    void startDigAnimation(WorldPerson& person, const std::string& animation);
    void readFromMessage(const MessageBody& prize);
    void addToMessage(MessageBody& prize) const;
    void cleanup();

private:
    void onTimer();
    void showPrize();

    WorldPerson* person_ = nullptr;
    std::int32_t itemid_ = 0;
    std::string url_, name_;
    double start_ = 0, shown_ = 0;
    Ref<runtime::Sprite> hole_;
    Ref<runtime::EventDispatcher> file_;
    Ref<runtime::Timer> timer_;
};

}  // namespace zantalia
