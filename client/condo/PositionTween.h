#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/rooms/Position.h"

namespace zantalia {

// Moves something from one place in a room to another. It goes on for as long as somebody holds it.
class PositionTween : public runtime::Shared {
public:
    using Update = runtime::Callback<void(const Position&)>;

    PositionTween(const Position& start, const Position& end, double duration)
        : start_(start), end_(end), duration_(duration) {}

    void start(Update update, runtime::Callback<void()> complete = nullptr) {
        update_ = std::move(update);
        complete_ = std::move(complete);
        tween_ = runtime::make<ValueTween>(this, 0, 1, duration_);
    }
    void onTweenUpdate(double value) {
        update_({start_.a + value * (end_.a - start_.a), start_.b + value * (end_.b - start_.b),
                 start_.c + value * (end_.c - start_.c)});
    }
    void onTweenEnd(double value) {
        onTweenUpdate(value);
        tween_ = nullptr;
        complete_();
    }

private:
    Position start_, end_;
    double duration_;
    Update update_;
    runtime::Callback<void()> complete_;
    runtime::Ref<ValueTween> tween_;
};

}  // namespace zantalia
