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
    void onPress();
    void onMove();
    void onRelease();

    Ref<runtime::Sprite> strip_;
    std::map<int, Ref<ListItem>> items_;
    runtime::Weak<runtime::DisplayObject> stage_;  // while the strip is held
    double held_ = 0;
    bool fDragged_ = false;  // so the release chooses nobody
};

}  // namespace zantalia
