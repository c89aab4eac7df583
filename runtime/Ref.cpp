#include "runtime/Ref.h"

#include <stdexcept>
#include <unordered_map>

#include "runtime/Crash.h"

namespace runtime {

Shared::~Shared() {
    endLife();
    if (life_) detail::dropLife(life_);
}

void Shared::endLife() const {
    if (life_) life_->alive = false;
}

namespace detail {

void release(const Shared* object) {
    if (--object->count_ > 0) return;
    object->endLife();
    object->count_ = 1 << 30;  // a Ref made by the destructor must not delete again
    delete object;
}

Life* holdLife(const Shared* object) {
    if (!object->life_) object->life_ = new Life;
    ++object->life_->holders;
    return object->life_;
}

void dropLife(Life* life) {
    if (--life->holders == 0) delete life;
}

// Names who called, as after a crash. Each is looked up once: that takes longest, and it may be in every frame.
void throwNothingThere() {
    constexpr int kMost = 16;
    static thread_local std::unordered_map<void*, std::string> names;
    const std::vector<void*> calls = callers(kMost);
    std::string text = "nothing is there";
    for (std::size_t i = 1; i < calls.size(); ++i) {
        std::string& name = names[calls[i]];
        if (name.empty()) name = placeOf(calls[i]);
        text += "\n\tat " + name;
    }
    throw std::logic_error(text);
}

}  // namespace detail
}  // namespace runtime
