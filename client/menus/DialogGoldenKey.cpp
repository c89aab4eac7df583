#include "client/menus/DialogGoldenKey.h"

#include "client/model/GoldenKey.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kKeyDialogWidth = 400, kKeyDialogHeight = 280, kKeyPicture = 100;

DialogGoldenKey::DialogGoldenKey(const Taken& taken)
    : DialogBase2(kKeyDialogWidth, kKeyDialogHeight, {make<Dlb>(LS("shell.goldenkey.take"))},
                  LS("shell.goldenkey.title", GoldenKey::getInstance().getName()), {.fEnableAutoDialogScaling = true}) {
    layout();
    const GoldenKey& key = GoldenKey::getInstance();
    auto picture = addChild(make<SpriteLoader>(kKeyPicture, kKeyPicture, key.getItem()->getInventoryImageURL()));
    picture->setPosition(xCenter() - kKeyPicture / 2, yTop() + 12);
    TextFormat format = TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink);
    format.align = TextAlign::Center;
    auto text = TextHelper::buildDialogText(LS("shell.goldenkey.text", key.getTargetDate()), format);
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(dxWidthInner());
    text->setMouseEnabled(false);
    text->setPosition(xLeft(), picture->y() + kKeyPicture + 10);
    addChild(text);
    rgdlb[0]->listen(
        EventDlbClick::DLB_CLICK, this, [taken, picture = picture.get()] { taken(Ref<DisplayObject>(picture)); });
}

}  // namespace zantalia
