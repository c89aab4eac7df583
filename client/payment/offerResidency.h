#pragma once

namespace zantalia {

// To whoever would like to become a resident, or to stay one. A device's store has only gems: there he reads what they
// buy, before he pays for some.
void offerResidency();

}  // namespace zantalia
