#pragma once
#include <vector>

#include "client/world/RoomRequest.h"

namespace zantalia {

// The rooms that the player went through, the present one last.
class WorldHistory {
public:
    // The same room again takes the place of the last entry.
    void addPlace(const RoomRequest& request) {
        if (!places_.empty() && places_.back().room() == request.room()) places_.pop_back();
        places_.push_back(request);
    }
    // None when there are fewer.
    const RoomRequest* getCurrentPlace() const { return fromEnd(1); }
    const RoomRequest* getPreviousPlace() const { return fromEnd(2); }
    void removeLast() {
        if (!places_.empty()) places_.pop_back();
    }
    void clear() { places_.clear(); }

private:
    const RoomRequest* fromEnd(std::size_t back) const {
        return places_.size() < back ? nullptr : &places_[places_.size() - back];
    }
    std::vector<RoomRequest> places_;
};

}  // namespace zantalia
