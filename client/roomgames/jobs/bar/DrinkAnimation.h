#pragma once
#include "client/core/time/Delayer.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

// A fresh drink appears below the machine, flies to its place on the bar and bounces there until it rests.
class DrinkAnimation : public runtime::Shared {
public:
    DrinkAnimation(Ref<RoomObject3D> drink, const Position& from, const Position& to,
                   const runtime::Callback<void()>& onRest);
    ~DrinkAnimation() override;

private:
    void fly();
    void onFrame();
    void end();

    const Ref<RoomObject3D> drink_;
    Position from_;
    const Position to_;
    const runtime::Callback<void()> onRest_;
    Position velocity_;  // a millisecond
    double start_ = 0;
    Ref<Cancellable> waiting_;
};

}  // namespace zantalia
