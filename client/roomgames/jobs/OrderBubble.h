#pragma once
#include "client/roomgames/jobs/JobRoom.h"
#include "runtime/Timer.h"

namespace zantalia {

// What somebody would like to have, in a cloud beside his head. It reddens while he waits.
class OrderBubble : public runtime::Sprite {
public:
    // Two pictures, for the right and for the left of a head, and how often the cloud reddens a little.
    struct Look {
        std::string left, right;
        double fadesEvery;  // milliseconds
        int fadesBy;
    };
    OrderBubble(JobRoom& room, int userid, const Look& look);
    ~OrderBubble() override;

    void show();
    void startFading(double from = 0);
    double ColorOffSet() const { return offset_; }
    // None: a tap does nothing.
    void arm(const runtime::Callback<void()>& onClick);
    void remove();

private:
    void follow();
    void fade();
    void load(const std::string& file, const Ref<runtime::Sprite>& side);

    JobRoom& room_;
    const int userid_;
    const Look look_;
    Ref<runtime::Sprite> left_, right_;
    Ref<RoomObject> holder_;
    Ref<runtime::Timer> fading_;
    double offset_ = 0;
    runtime::Callback<void()> onClick_;
};

}  // namespace zantalia
