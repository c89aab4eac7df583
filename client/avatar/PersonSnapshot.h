#pragma once
#include "client/avatar/Person.h"

namespace zantalia {

// A copy of a figure as it is now, with a camera of its own: for pictures, and for rooms that show somebody elsewhere.
class PersonSnapshot : public Person {
public:
    explicit PersonSnapshot(const Person& person);

    // Its feet where the camera of the original sees that point of its room, so much lower and so large.
    void showAt(runtime::Point room, double down, double scale);
};

}  // namespace zantalia
