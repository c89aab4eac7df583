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
    if (m_dialog && m_dialog->stage()) return m_dialog->close();
    if (!m_dialog) {
        const auto close = DialogBase2::createDlbClose(Dlb::Function(this, [] { SpriteStage2d::setFocus(nullptr); }));
        const DialogRows rows =
            Plat::current().fSupportsTouchInput()
                ? DialogRows{LS("condo.helpfingers"), 10, LS("condo.helpfingers2")}
                : DialogRows{LS("condo.help"), 10, keys(), 15, LS("condo.help2")};
        m_dialog = make<DialogMessageBox>(LS("condo.helptitle"), rows, DialogBase2::Dlbs{close}, kHelpWidth);
    }
    Container* room = parent()->parent();  // the bar may be larger than what lies there
    const Rect own = bounds(room);
    const double left = own.right() + kBeside;
    m_dialog->show(room, int(left + kHelpWidth / 2), int(own.y + m_dialog->height() / 6));
    // For fingers it has grown meanwhile.
    m_dialog->setX(m_dialog->x() + left - m_dialog->bounds(room).x);
}

}  // namespace zantalia
