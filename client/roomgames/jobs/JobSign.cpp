/*
 * Builds a sign from the "Prompt" art, swaps its text field for a localized one with letters sized
 * to the board, and hands taps to the given callback.
 */
#include "client/roomgames/jobs/JobSign.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

static constexpr double kLetters = 14.5, kLargest = 18;  // that has room on the board

JobSign::JobSign(const FString& text, const runtime::Callback<void()>& onClick) {
    const Ref<DisplayObject> board = addChild(ArtLibrary::create("Prompt"));
    if (auto* field = SpriteHelper::getByName<runtime::TextField>(board.get(), "text")) {
        // Measured before the field is replaced: the new one sizes itself to its text, so it has
        // to be centered here again at the end.
        const double middle = field->y() + field->height() / 2;
        text_ = LocaleTextField::replaceTextField(field, text);
        const double size = std::min(TextHelper::legible(kLetters), kLargest);
        text_->setDefaultTextFormat({.size = size});
        text_->setTextFormat({.size = size});
        text_->setAutoSize(runtime::TextField::AutoSize::Center);
        text_->setYCenter(middle);
    }
    setButtonMode(true);
    setMouseChildren(false);
    listen("click", this, [onClick](runtime::Event& event) {
        // The tap ends here and doesn't go on to the sign's parents.
        event.stopPropagation();
        onClick();
    });
}

}  // namespace zantalia
