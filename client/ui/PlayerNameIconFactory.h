#pragma once
#include <cstdint>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class PlayerNameIconFactory {
public:
    // 32 x 32 around (0, 0). The club wears its signs on gold. None for an unknown id.
    static Ref<runtime::DisplayObject> createIconFromId(std::uint32_t id, bool fPlatinum);
};

}  // namespace zantalia
