#pragma once
#include "client/shell/ModuleSlot.h"

namespace zantalia {

// The way from a street into a shop that is a module of its own: it opens over the room.
class ShopDoor : public runtime::Shared {
public:
    explicit ShopDoor(const std::string& address);
    void open();
    void close() { shop_->drop(); }

private:
    Ref<ModuleSlot> shop_;
};

}  // namespace zantalia
