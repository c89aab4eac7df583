#include "client/inventory/outfits/DialogSave.h"

#include "client/avatar/SavedOutfit.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

DialogSave::DialogSave(const Words& words, Named named)
    : DialogBase2(350, words.text.length() ? 170 : 130,
                  {make<Dlb>(LS("profile.outfit.dialog_save.title"), nullptr, false), createDlbCancel()}, words.title,
                  {.fEnableAutoDialogScaling = true}),
      named_(std::move(named)) {
    constexpr int kHeight = 26;
    layout();
    TextFormat format = Styles::textformatDialogText;
    format.size = 14;
    int y = yTop() + 8;
    if (words.text.length()) {
        auto explanation = TextHelper::buildDialogText(words.text, format);
        explanation->setWordWrap(true);
        explanation->setWidth(dxWidthInner());
        addChild(explanation)->setPosition(xLeft(), y);
        y += int(explanation->height()) + 5;
    }
    auto label = addChild(TextHelper::buildDialogText(words.label, format));
    label->setX(xLeft());
    format.color = Styles::textformatTextboxEntry.color;
    entry_ = buildTextEntry(
        int(dxWidthInner() - label->width() - 5), kHeight, false, false, FS(words.initial.toString()), format);
    entry_->setMaxChars(kLongestOutfitName);
    entry_->setName("outfitName");
    addChild(entry_)->setPosition(xLeft() + label->width() + 5, y);
    Layr::alignY(Layr::Center, entry_, {label});
    resize(-1, y + kHeight + 8 - yTop(), true);
    // A phone's keyboard lies over the buttons.
    entry_->listen("keyDown", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == key::Enter) onSave();
    });
    listen("addedToStage", this, [this] {
        SpriteStage2d::setFocus(entry_.get());
        entry_->selectAll();
    });
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogSave::onSave);
}

void DialogSave::onSave() {
    const std::string name = HelperString::trim(entry_->text());
    if (name.empty()) {
        inform(LS("profile.outfit.dialog_save_no_name.title"), LS("profile.outfit.dialog_save_no_name.message"));
        return;
    }
    close();
    named_(name);
}

}  // namespace zantalia
