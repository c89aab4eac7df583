#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// The kinds of sign that something is loading, 36 x 36 pixels.
class KspriteLoading {
public:
    static const KspriteLoading Wave;
    Ref<runtime::DisplayObject> create(std::uint32_t color = 0) const;

private:
    const char* art_;
    explicit constexpr KspriteLoading(const char* art) : art_(art) {}
};

// Shows one in the middle of a container until it is removed.
class LoadWaiter : public runtime::Shared {
public:
    explicit LoadWaiter(runtime::Container* dob, std::uint32_t color = 0,
                        const KspriteLoading* kspriteLoading = nullptr);
    void remove() { sign_->removeFromParent(); }

private:
    Ref<runtime::DisplayObject> sign_;
};

}  // namespace zantalia
