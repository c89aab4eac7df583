#pragma once
#include "client/avatar/Person.h"

namespace zantalia {

// A copy of a figure as it is now, with a camera of its own: for pictures, and for rooms that show somebody elsewhere.
class PersonSnapshot : public Person {
public:
    explicit PersonSnapshot(const Person& person);

    // Puts the feet where the original's camera sees that point of its room, so much lower, and makes it so large.
    void showAt(runtime::Point room, double down, double scale);
};

}  // namespace zantalia
