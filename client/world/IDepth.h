#pragma once

namespace zantalia {

// What stands among the people of a room. The larger its depth, the farther away it is, and the earlier it is drawn.
class IDepth {
public:
    virtual ~IDepth() = default;
    virtual double getDepth() const = 0;
};

}  // namespace zantalia
