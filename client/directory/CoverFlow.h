#pragma once
#include <map>

#include "client/directory/CoverFlowPages.h"

namespace zantalia {

class ListItem;

// Players side by side, five at once. One scrolls, or drags them along.
class CoverFlow : public CoverFlowPages {
public:
    CoverFlow();
    ~CoverFlow() override;

private:
    void renderPlane(int position) override;
    void removePlane(int position) override;
    void shiftToItem(int position, bool fThere) override;
    void onDrag(runtime::MouseEvent& press);
    void onMove();

    Ref<runtime::Sprite> strip_;
    std::map<int, Ref<ListItem>> items_;
    double held_ = 0;
};

}  // namespace zantalia
