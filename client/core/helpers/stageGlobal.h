#pragma once
#include "runtime/Stage.h"

namespace zantalia {

// The root of everything shown, in window pixels. None before SpriteStage2d::init.
runtime::Stage* stageGlobal();

}  // namespace zantalia
