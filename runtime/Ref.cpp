#include "runtime/Ref.h"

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

}  // namespace detail
}  // namespace runtime
