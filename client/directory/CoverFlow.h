#pragma once
#include <map>

#include "client/directory/CoverFlowPages.h"

namespace zantalia {

class ListItem;

// Players side by side, five at once.
class CoverFlow : public CoverFlowPages {
public:
    CoverFlow();
    ~CoverFlow() override;

private:
    void renderPlane(int position) override;
    void removePlane(int position) override;
    void shiftToItem(int position, bool fThere) override;

    Ref<runtime::Sprite> strip_;
    std::map<int, Ref<ListItem>> items_;
};

}  // namespace zantalia
