#pragma once
#include <stdexcept>
#include <vector>

#include "client/core/time/Delayer.h"
#include "runtime/Ref.h"

namespace zantalia {

// One value shared by owners that it does not keep alive: it is there while one of them lives.
template <class T>
class WeakrefBase : public runtime::Shared {
public:
    void dispose() {
        owners_.clear();
        value_ = T();
    }

protected:
    void _add(const runtime::Shared* objectOwner, T objectValue) {
        if (!objectOwner) throw std::invalid_argument("Must pass in an owner");
        value_ = std::move(objectValue);
        forgetDead();
        for (const auto& owner : owners_) {
            if (owner == objectOwner) return;
        }
        owners_.emplace_back(objectOwner);
        if (!fWatching_) watch();
    }

    // An empty value when no owner lives.
    const T& _value() {
        forgetDead();
        return value_;
    }

private:
    void forgetDead() {
        std::erase_if(owners_, [](const auto& owner) { return !owner; });
        if (owners_.empty()) value_ = T();
    }
    // Lets the value go soon after its last owner, even when nobody asks.
    void watch() {
        forgetDead();
        fWatching_ = !owners_.empty();
        if (fWatching_) Delayer::call(10000, {this, &WeakrefBase::watch});
    }

    std::vector<runtime::Weak<const runtime::Shared>> owners_;
    T value_{};
    bool fWatching_ = false;
};

}  // namespace zantalia
