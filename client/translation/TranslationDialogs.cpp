#include "client/translation/TranslationDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/diag/SpriteOutput.h"
#include "client/translation/TranslateUtils.h"
#include "client/ui/Drag.h"
#include "client/ui/Dragger.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using namespace runtime;

void addDragThumb(DialogBase2& dialog) {
    constexpr int kThumbWidth = 60, kThumbHeight = 16;
    auto thumb = make<Sprite>();
    thumb->graphics().beginFill(0, 0);
    thumb->graphics().drawRect(0, 0, kThumbWidth, kThumbHeight);
    auto rest = thumb->addChild(ArtLibrary::create("Drag_Thumb"));
    auto held = thumb->addChild(ArtLibrary::create("Drag_Thumb_MouseOver"));
    held->setVisible(false);
    const auto light = [rest = rest.get(), held = held.get()](bool fOver) {
        rest->setVisible(!fOver);
        held->setVisible(fOver);
    };
    thumb->listen("rollOver", thumb.get(), [light] { light(true); });
    thumb->listen("rollOut", thumb.get(), [light] { light(false); });
    Drag::follow(*thumb, {.begin = {&dialog, [&dialog] { dialog.startDrag(); }},
                          .end = {&dialog, [&dialog] { dialog.stopDrag(); }}});
    thumb->setMouseChildren(false);
    thumb->setButtonMode(true);
    thumb->setName("thumb");
    thumb->setPosition((dialog.width() - kThumbWidth) / 2, 3);
    dialog.addChild(thumb);
}

void addCornerButtons(DialogBase2& dialog, const char* help, int helpWidth, Btncontrol::Function onX) {
    constexpr int kSize = 24;
    const auto add = [&](const Ref<Kbutton>& look, int fromRight, Btncontrol::Function onClick) {
        auto button = make<SpriteButton>(look, std::move(onClick), kSize, kSize);
        button->setPosition(dialog.width() - fromRight, 7);
        return dialog.addChild(button);
    };
    const auto showHelp = [help, helpWidth] {
        auto box = make<DialogMessageBox>(LS("translate.help"), LS(help), DialogBase2::Dlbs{}, helpWidth, true);
        box->setName(TranslateUtils::kDoNotColor);
        box->showModal();
    };
    if (help) add(Kbutton::Question(), 2 * kSize + 16, {&dialog, showHelp})->setName("help");
    if (!onX) onX = {&dialog, [&dialog] { dialog.close(); }};
    add(Kbutton::CloseXMini(), kSize + 10, std::move(onX))->setName("closeX");
}

std::string languageLine(const std::string& locale) {
    return LS("translate.language", LS("account.language." + locale)).toString();
}

bool showsKeys() { return SpriteOutput::enabled(); }

}  // namespace zantalia
