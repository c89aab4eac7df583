#include "client/roomgames/jobs/JobSign.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

JobSign::JobSign(const FString& text, const runtime::Callback<void()>& onClick) {
    const Ref<DisplayObject> board = addChild(ArtLibrary::create("Prompt"));
    if (auto* field = SpriteHelper::getByName<runtime::TextField>(board.get(), "text")) {
        const double middle = field->y() + field->height() / 2;
        text_ = LocaleTextField::replaceTextField(field, text);
        text_->setAutoSize(runtime::TextField::AutoSize::Center);
        text_->setYCenter(middle);
    }
    setButtonMode(true);
    setMouseChildren(false);
    listen("click", this, [onClick](runtime::Event& event) {
        event.stopPropagation();
        onClick();
    });
}

}  // namespace zantalia
