#pragma once

#include "runtime/Callback.h"

namespace zantalia {

// Each emote has a short sound of its own.
class KsoundEmote {
public:
    // Calls back when the picture is to show: the sound begins then. At once for what has none.
    static void playSoundFromId(int itemid, const runtime::Callback<void()>& onShow);
};

}  // namespace zantalia
