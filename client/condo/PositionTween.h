#pragma once
#include "client/core/helpers/Position.h"
#include "client/core/tweening/ValueTween.h"

namespace zantalia {

// Moves something from one place in a room to another. It goes on for as long as somebody holds it.
class PositionTween : public runtime::Shared {
public:
    using Update = runtime::Callback<void(const Position&)>;

    PositionTween(const Position& start, const Position& end, double duration)
        : m_start(start), m_end(end), m_duration(duration) {}

    void start(Update update, runtime::Callback<void()> complete = nullptr) {
        m_update = std::move(update);
        m_complete = std::move(complete);
        m_tween = runtime::make<ValueTween>(this, 0, 1, m_duration);
    }
    void onTweenUpdate(double value) {
        m_update({m_start.m_a + value * (m_end.m_a - m_start.m_a), m_start.m_b + value * (m_end.m_b - m_start.m_b),
                  m_start.m_c + value * (m_end.m_c - m_start.m_c)});
    }
    void onTweenEnd(double value) {
        onTweenUpdate(value);
        m_tween = nullptr;
        m_complete();
    }

private:
    Position m_start, m_end;
    double m_duration;
    Update m_update;
    runtime::Callback<void()> m_complete;
    runtime::Ref<ValueTween> m_tween;
};

}  // namespace zantalia
