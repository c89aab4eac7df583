#pragma once

namespace zantalia {

// Hands to the frame what only a feature can do for it. The feature modules enter themselves (Components::Entry).
void registerModules();

}  // namespace zantalia
