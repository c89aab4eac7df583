#pragma once
#include <string>

#include "client/gpu/assets/CacheTexture.h"
#include "runtime/GpuSprite.h"
#include "runtime/Json.h"

namespace zantalia {

// A figure of bones with pieces of one texture on them, in its first pose. What the animation's file says:
//     {"name": "cat", "armatures": [{"name": "sitting",
//        "bones": [{"name": "body", "parent": "", "x": 0, "y": 0, "rotation": 0, "scaleX": 1, "scaleY": 1}],
//        "slots": [{"name": "tail", "bone": "body", "piece": "tail", "x": 8, "y": 3, ...}]}]}
//     {"pieces": [{"name": "tail", "x": 0, "y": 0, "width": 20, "height": 30}]}
// Angles are in degrees, lengths in units. Pieces turn about their middle; later slots lie in front.
class Armature : public runtime::GpuSprite {
public:
    Armature(const Ref<TextureSubExtended>& texture, const runtime::Json& armature, const runtime::Json& pieces);

    // The piece on that slot, or none.
    runtime::GpuImage* slot(std::string_view name) const;
};

}  // namespace zantalia
