#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The street behind the puppy's shelf. Clouds drift over its sky.
class PuppyBackground : public runtime::Sprite {
public:
    PuppyBackground();

private:
    struct Cloud {
        Ref<runtime::DisplayObject> picture;
        double x = 0, speed = 0, since = 0;  // where it began, how fast it is, and when that was
    };
    void start(Cloud& cloud, double x);
    void drift();

    Ref<runtime::Sprite> sky_;
    std::vector<Cloud> clouds_;
    double next_ = 0;  // when another one may come
};

}  // namespace zantalia
