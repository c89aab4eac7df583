#pragma once
#include <array>
#include <optional>

#include "client/core/localization/LString.h"
#include "client/ui/TouchButtonHelper.h"
#include "runtime/Sprite.h"
#include "runtime/StateButton.h"
#include "runtime/TextFormat.h"

namespace zantalia {

using runtime::Ref;
// A button whose looks come from the art.
using ArtButton = runtime::StateButton;

class ToolTip;

// A link whose text may be cut; then the whole text shows under the pointer.
class SimpleButtonWithTooltip : public ArtButton {
public:
    using ArtButton::ArtButton;
    Ref<ToolTip> tooltip;
};

// Labels, colours and sizes the looks of art buttons.
class ButtonUtils {
public:
    using Function = TouchButtonHelper::Function;
    using TextFormat = runtime::TextFormat;
    using ThreeColors = std::array<int, 3>;  // of up, over and down; -1 for none

    static Ref<ArtButton> addButton(runtime::Container& parent, const Ref<ArtButton>& button, const FString& text,
                                    int x, int y);
    static Ref<ArtButton> buildButton(const Ref<ArtButton>& button, const std::optional<FString>& text = std::nullopt,
                                      const std::optional<TextFormat>& textformat = std::nullopt,
                                      Function onClick = nullptr, bool fScale9Grid = false, int width = -1);
    static Ref<SimpleButtonWithTooltip> buildHyperlink(
        const FString& text, Function onClick = nullptr, const std::optional<TextFormat>& format = std::nullopt,
        const std::optional<TextFormat>& formatOver = std::nullopt, std::optional<std::uint32_t> color = std::nullopt,
        std::optional<std::uint32_t> colorOver = std::nullopt, int width = -1, bool fMultiline = false);

    static void setButtonText(ArtButton& button, const FString& text = FString::Empty, bool fCenter = true);
    static void setButtonColor(ArtButton& button, const ThreeColors& colors);
    static void setButtonTextColor(ArtButton& button, const ThreeColors& colors);
    static void setButtonFont(ArtButton& button, const std::string& font, int size = 0);
    static void setButtonTextFormat(ArtButton& button, const TextFormat& textformat);
    static void setButtonSize(ArtButton& button, int width, int height = 0);
    static void setButtonScale9Grid(ArtButton& button, std::optional<runtime::Rect> grid = std::nullopt);
    static void setColor(runtime::DisplayObject* state, int color);  // of its first drawing; -1 clears it
};

}  // namespace zantalia
