#pragma once
#include <vector>

#include "client/core/localization/LString.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Texts one below the other. The one under the pointer is lit, and a tap chooses it.
class HoverList : public runtime::Sprite {
public:
    struct Row {
        FString text;
        Ref<DisplayObject> icon = nullptr;  // before the text, from its upper corner
    };
    struct Look {
        double width, rowHeight, size;
        std::uint32_t color = Colors::Cream, light = Colors::Violet;
    };
    using Chosen = runtime::Callback<void(int row)>;
    HoverList(const Look& look, const std::vector<Row>& rows, const Chosen& onChosen);

    void mark(int row, std::uint32_t color);  // all others in the usual colour

private:
    void light(const Sprite* row);

    const Look look_;
    std::vector<Ref<runtime::Sprite>> rows_;
    Ref<runtime::Sprite> light_;
};

}  // namespace zantalia
