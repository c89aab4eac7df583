#include "client/gallery/Gallery.h"

#include <stdexcept>

#include "client/assets/MoviePictures.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/gallery/AvatarsPage.h"
#include "client/gallery/CorePage.h"
#include "client/gallery/GalleryContent.h"
#include "client/gallery/GpuPage.h"
#include "client/gallery/PlazaPage.h"
#include "client/gallery/RoomPage.h"
#include "client/gallery/WidgetPages.h"
#include "client/roomgames/jobs/bakery/GameMenu.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

namespace zantalia {

using namespace runtime;

const std::vector<Gallery::Page>& Gallery::pages() {
    static const std::vector<Page> all = {
        {"buttons", buildButtonsPage},
        {"dialogs", buildDialogsPage},
        {"texts", buildTextsPage},
        {"lists", buildListsPage},
        {"items", buildItemsPage},
        {"slots", buildSlotsPage},
        {"treats", buildTreatsPage},
        {"buychips", buildBuyChipsPage},
        {"people", buildPeoplePage},
        {"forms", buildFormsPage},
        {"languages", buildLanguagesPage},
        {"letters", buildLettersPage},
        {"translation", buildTranslationPage},
        {"shell", buildShellPage},
        {"chat", buildChatPage},
        {"chatwindow", buildChatWindowPage},
        {"friends", buildFriendsPage},
        {"cards", buildCardsPage},
        {"pictures", buildPicturesPage},
        {"loading", buildLoadingPage},
        {"textures", buildTexturesPage},
        {"gputexts", [] { return GpuPage::show(buildGpuTexts); }},
        {"gpubuttons", [] { return GpuPage::show(buildGpuButtons); }},
        {"gpufigures", [] { return GpuPage::show(buildGpuFigures); }},
        {"gpudialogs", [] { return GpuPage::show(buildGpuDialogs); }},
        {"gpuforms", [] { return GpuPage::show(buildGpuForms); }},
        {"room", [] { return Ref<DisplayObject>(make<RoomPage>()); }},
        {"avatars", [] { return Ref<DisplayObject>(make<AvatarsPage>()); }},
        {"cakegames",
         [] {
             auto menu = make<GameMenu>();
             menu->setPosition(360, 200);
             return Ref<DisplayObject>(menu);
         }},
        {"core", [] { return Ref<DisplayObject>(make<CorePage>()); }},
    };
    return all;
}

// The room and its dialog take the whole window.
static void showPlaza(Stage& stage) {
    auto page = stage.addChild(make<PlazaPage>());
    const auto fit = [page = page.get(), &stage] { page->setSize(stage.stageWidth(), stage.stageHeight()); };
    stage.listen("resize", page, fit);
    fit();
}

// A page and, at the foot, a button for each page.
static void fillStage(const Gallery::Page& shown) {
    stage2d()->removeChildren();
    auto ground = make<Sprite>();
    ground->setVisible(!shown.name.starts_with("gpu"));  // or it would lie over the page
    DrawUtils::fillRect(ground->graphics(), 0, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight,
                        Kworld::current().fDazmora() ? Colors::PlumDeep : 0xCDBFE4);
    stage2d()->addChild(ground);
    stage2d()->addChild(shown.build());
    auto row = stage2d()->addChild(make<Sprite>());
    Layr::List tabs;
    for (const Gallery::Page& page : Gallery::pages()) {
        Btncontrol::Function open(ground, [&page] { Delayer::queue([&page] { fillStage(page); }); });
        auto tab = make<SpriteButtonText>(Kbutton::SmallLowerCase(), FS(page.name), open);
        tab->setFEnabled(page.name != shown.name);
        tabs.push_back(tab);
        tabs.push_back(2);
    }
    Layr::listH(Layr::Left, 0, tabs, row.get());
    row->setScale(std::min(1.0, SpriteStage2d::designWidth / row->width()));
    Layr::centerX(SpriteStage2d::designWidth / 2, row);
    Layr::alignY(Layr::Bottom, SpriteStage2d::designHeight - 2, row);
}

void Gallery::show(Stage& stage, const std::string& name) {
    Plat::init(PlatDevice::Android, {!System::hasTouchScreen(), true});
    if (name == "plaza") return showPlaza(stage);
    const std::string page = name.substr(0, name.find('/'));
    const bool fDazmora = name.ends_with("/dazmora");
    auto found = std::find_if(pages().begin(), pages().end(), [&](const Page& p) { return p.name == page; });
    if (found == pages().end()) throw std::invalid_argument("The gallery has no page \"" + name + "\"");
    if (fDazmora) {
        Kworld::set(Kworld::Dazmora);
        Styles::customizeForWorld(Kworld::Dazmora);
    }
    serveGalleryContent();
    MoviePictures::install();
    SpriteStage2d::init(&stage, true);
    fillStage(*found);
}

}  // namespace zantalia
