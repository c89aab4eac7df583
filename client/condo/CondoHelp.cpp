#include "client/condo/CondoHelp.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHelpWidth = 290, kBeside = 30;

CondoHelp::CondoHelp() {
    addChild(make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, [this] { onClick(); })));
}

Ref<DisplayObject> CondoHelp::keys() {
    const Ref<DisplayObject> art = ArtLibrary::create("rotate_instructions");
    const std::pair<const char*, const char*> labels[] = {
        {"Left", "condo.rotateleft"},
        {"Right", "condo.rotateright"},
        {"Up", "condo.scaleup"},
        {"Down", "condo.scaledown"}};
    for (const auto& [name, key] : labels) SpriteHelper::setTextByName(art.get(), name, LS(key).toString());
    return art;
}

void CondoHelp::onClick() {
    if (dialog_ && dialog_->stage()) return dialog_->close();
    if (!dialog_) {
        const auto close = DialogBase2::createDlbClose(Dlb::Function(this, [] { SpriteStage2d::setFocus(nullptr); }));
        const DialogRows rows =
            Plat::current().fSupportsTouchInput()
                ? DialogRows{LS("condo.helpfingers"), 10, LS("condo.helpfingers2")}
                : DialogRows{LS("condo.help"), 10, keys(), 15, LS("condo.help2")};
        dialog_ = make<DialogMessageBox>(LS("condo.helptitle"), rows, DialogBase2::Dlbs{close}, kHelpWidth);
    }
    Container* room = parent()->parent();  // the bar may be larger than what lies there
    const Rect own = bounds(room);
    const double left = own.right() + kBeside;
    dialog_->show(room, int(left + kHelpWidth / 2), int(own.y + dialog_->height() / 6));
    // For fingers the box has grown meanwhile.
    dialog_->setX(dialog_->x() + left - dialog_->bounds(room).x);
}

}  // namespace zantalia
