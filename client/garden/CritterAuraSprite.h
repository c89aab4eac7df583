#pragma once
#include "client/assets/SADLoader.h"

namespace zantalia {

class Tweener;

// The light behind a critter in a good nest. It breathes.
class CritterAuraSprite : public SADLoader {
public:
    CritterAuraSprite(const std::string& url, double alpha);
    ~CritterAuraSprite() override;
    // Behind the critter, inside the picture that holds both.
    void attachToObject(const runtime::DisplayObject& critter, runtime::Container& picture);

private:
    Ref<Tweener> breath_;
};

}  // namespace zantalia
