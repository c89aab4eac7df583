#include "client/gallery/Gallery.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/NamedValues.h"
#include "client/gallery/WidgetPages.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/Styles.h"
#include "runtime/Files.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

const std::vector<Gallery::Page>& Gallery::pages() {
    static const std::vector<Page> all = {
        {"buttons", buildButtonsPage},
        {"dialogs", buildDialogsPage},
        {"texts", buildTextsPage},
    };
    return all;
}

void Gallery::show(Stage& stage, const std::string& name) {
    const std::string page = name.substr(0, name.find('/'));
    const bool fDazmora = name.ends_with("/dazmora");
    auto found = std::find_if(pages().begin(), pages().end(), [&](const Page& p) { return p.name == page; });
    if (found == pages().end()) throw std::invalid_argument("The gallery has no page \"" + name + "\"");
    if (fDazmora) {
        Kworld::set(Kworld::Dazmora);
        Styles::customizeForWorld(Kworld::Dazmora);
    }
    NamedValues paths;
    paths.set("image", Files::shippedFolder() + "/../content/");
    Interface::init(paths);
    SpriteStage2d::init(&stage, true);
    auto ground = make<Sprite>();
    DrawUtils::fillRect(ground->graphics(), 0, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight,
                        fDazmora ? 0x271A4A : 0xCDBFE4);
    stage2d()->addChild(ground);
    stage2d()->addChild(found->build());
}

}  // namespace zantalia
