#pragma once

namespace zantalia {

// The device's store and the partner whose offers pay gems: the frame asks for them, and only features know them.
void connectPartners();

}  // namespace zantalia
