#pragma once
#include "client/ui/ToolTip.h"
#include "runtime/Xml.h"

namespace zantalia {

// A dive to choose, as a small button with its picture.
class MovesButton : public runtime::Sprite {
public:
    MovesButton(const std::string& animation, const std::string& icon);
};

// The dives that a room offers. One leaves it only head first, or with the knees up.
class DiveSelectionUI : public runtime::Sprite {
public:
    using Chosen = runtime::Callback<void(const std::string& animation)>;
    DiveSelectionUI(const runtime::Xml& room, const Chosen& onChosen);

private:
    Ref<ToolTip> tooltip_;
};

}  // namespace zantalia
