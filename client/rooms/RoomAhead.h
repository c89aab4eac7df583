#pragma once
#include <vector>

#include "client/assets/ArtFile.h"
#include "client/assets/LoadHelper.h"

namespace zantalia {

// Brings a room's art to the device before anybody enters it. Works while somebody holds it.
class RoomAhead : public runtime::Shared {
public:
    explicit RoomAhead(const std::string& room);

private:
    void onDescription(LoadHelper& file);

    std::string url_;
    Ref<LoadHelper> description_;
    std::vector<Ref<ArtFile>> art_;
};

}  // namespace zantalia
