#pragma once
#include <map>

#include "client/core/tweening/ValueTween.h"
#include "client/directory/CoverFlowPages.h"

namespace zantalia {

class Camera3D;
class CoverFlowPlane;
class SpriteCondoDisplay;

// Homes and clubhouses as pictures in space: one in front, the others on edge in a row to its left and right.
class CoverFlow3D : public CoverFlowPages {
public:
    CoverFlow3D();
    ~CoverFlow3D() override;

private:
    void renderPlane(int position) override;
    void removePlane(int position) override;
    void shiftToItem(int position, bool fThere) override;
    void move(double part);
    void onClick(int position);

    Ref<runtime::Sprite> paperBase_;
    Ref<Camera3D> camera_;
    std::map<int, Ref<CoverFlowPlane>> planes_;
    Ref<SpriteCondoDisplay> spCondoDisplay_;
    Ref<ValueTween> moving_;
};

}  // namespace zantalia
