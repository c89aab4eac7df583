#pragma once
#include "client/roomgames/jobs/HoverList.h"

namespace zantalia {

// One text below the other on a dark panel, perhaps with a title and a cross. The room puts it away once somebody has
// chosen.
class Menu : public runtime::Sprite {
public:
    static constexpr double kMarginLeft = 8, kMarginTop = 8;  // around the texts

    Menu(const HoverList::Look& look, const std::vector<HoverList::Row>& menuItems, const HoverList::Chosen& onChosen);
    void addTitle(const FString& title, const runtime::Callback<void()>& onClose);

private:
    void drawGround(double above);

    const HoverList::Look look_;
    const double height_;  // of all rows
};

}  // namespace zantalia
