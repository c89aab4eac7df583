#pragma once
#include "client/protocol/MsgTag.h"

namespace zantalia {

// To the program that he leaves on, when he signs in on another device.
inline constexpr MsgTag kGoesOnElsewhere = MsgTag::kTagMessageCustomGame29;

}  // namespace zantalia
