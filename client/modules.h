#pragma once

namespace zantalia {

// Tells the component factory of all feature modules.
void registerModules();

}  // namespace zantalia
