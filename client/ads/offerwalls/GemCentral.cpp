#include "client/ads/offerwalls/GemCentral.h"

#include "client/ads/offerwalls/GemProviders.h"
#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/model/Purse.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"

namespace zantalia {

using namespace runtime;

static constexpr const char* kManifest = "features/gem_center/manifest";
static constexpr double kWidth = 2800, kHeight = 1680, kMargin = 80;
static constexpr double kTileWidth = 650, kTileHeight = 450, kGap = 20;
static constexpr double kGemsTop = 20, kGemsHeight = 150;
static constexpr std::size_t kColumns = 4;  // and as many top offers
static constexpr double kFewTilesScale = 1.5;
static constexpr std::uint32_t kLight = 0xFFF4DF;

// --- the way there ---

static Ref<DisplayObject> openGemCentral(Shell& shell, int) {
    static Weak<GemCentralModule> shown;               // for as long as its dialog
    if (shown && shell.visible()) shown->showModal();  // he had called it off, and waits after all
    if (shown) return nullptr;
    ComponentFactory::createComponent(
        Interface::getPathOffset() + "games/info/gemcentral_gpu", nullptr,
        {&shell, [](const Ref<DisplayObject>& made) {
             auto module = as<GemCentralModule>(made);
             if (!module || shown) return;
             shown = module;
             module->showModal();
             module->open();
         }});
    return nullptr;
}
static const ShellDialogs::Entry kGemCentral("gemcentral", &openGemCentral);

static Ref<DisplayObject> openOddJobs(Shell& shell, int) {
    const Ref<Player> me = shell.getMe();
    OfferWallLauncher::showWall("tapjoy", Pcache::useridMe(), me && me->isMale() ? "m" : "f");
    return nullptr;
}
static const ShellDialogs::Entry kOddJobs("oddjobs", &openOddJobs);

GemCentralModule::GemCentralModule() : DialogMessageBox(LS("gem_central.title"), LS("dialog.loading_text")) {}

void GemCentralModule::open() {
    SpriteGpu::getInst(
        {this, [this](SpriteGpu& root) { root.addChild(make<DialogGemCentralGpu>(Ref<GemCentralModule>(this))); }});
}

// --- the dialog ---

static Ref<GpuSprite> emptyContent() { return make<GpuSprite>(); }

DialogGemCentralGpu::DialogGemCentralGpu(const Ref<GemCentralModule>& module)
    : Dialog(nullptr, KstyleDialog::Standard(), emptyContent(), kWidth, kHeight, LS("gem_central.title")),
      module_(module) {
    setName("gemCentral");
    setPosition(130, 60);
    ManifestTexture::load(this, kManifest, {this, &DialogGemCentralGpu::onManifest});
}

void DialogGemCentralGpu::onManifest() {
    fArt_ = true;
    if (!module_->stage()) return close();  // he didn't want to wait
    central_ = make<MavGemCentral>();
    layOut();
    // A partner may pay meanwhile.
    Purse::changed().registerObserver({this, [this] {
                                           if (fHidesShell_ && gems_) showGems();
                                       }});
    module_->close();
    if (Shell* shell = ShellSingleton::shell()) shell->setVisible(false);
    fHidesShell_ = true;
    // What opens there, from a notice for instance, would open unseen.
    auto* windows = ShellDialogContainer::getInstance();
    windows->listen("added", this, [this, windows](Event& event) {
        if (event.targetAs<runtime::DisplayObject>()->parent() == windows) close();
    });
}

void DialogGemCentralGpu::dispose() {
    Dialog::dispose();
    if (std::exchange(fArt_, false)) ManifestTexture::unload(kManifest);  // or it is still on its way
    if (!std::exchange(fHidesShell_, false)) return;
    if (Shell* shell = ShellSingleton::shell()) shell->setVisible(true);
    SystemLink::navigateTo("gemcentral-close");
}

void DialogGemCentralGpu::layOut() {
    const auto& providers = central_->rgmavGemProvider();
    spriteContent()->removeChildren();
    if (providers.empty()) {
        auto style = StyleText::build().ktypeface(Ktypeface::AllerBold).size(60).centerXY().finish();
        spriteContent()->addChild(mkLabel(LS("fx.gem_central.no_offers"), style, kWidth, kHeight));
        return;
    }
    constexpr double kFirst = 260, kBelowHeading = 90, kOthers = 630;
    addGems();
    addDivider();
    // Two tiles would be lost in a corner: they are larger, before a picture.
    const bool fFew = providers.size() <= 2;
    const double scale = fFew ? kFewTilesScale : 1, step = (kTileWidth + kGap) * scale;
    const double left = fFew ? (kWidth - double(providers.size()) * step + kGap) / 2 : kMargin;
    const double top = fFew ? kFirst + 200 : kFirst;
    if (fFew) spriteContent()->addChild(mkImage("features/gem_center/evening"))->setPosition(kMargin, kFirst);
    const std::uint32_t ink = fFew ? kLight : Palette::here(Colors::PlumLight);
    addHeading("fx.gem_central.top_offers", left, top, ink);
    if (providers.size() > kColumns) addHeading("fx.gem_central.other_offers", left, top + kOthers, ink);
    for (std::size_t i = 0; i < providers.size(); ++i) {
        const std::size_t row = i < kColumns ? 0 : i / kColumns - 1;
        const double others = i < kColumns ? 0 : kOthers + double(row) * (kTileHeight + kGap);
        Ref<Button> tile = makeTile(*providers[i]);
        tile->setScale(scale);
        tile->setPosition(left + double(i % kColumns) * step, top + kBelowHeading + others);
        spriteContent()->addChild(tile);
    }
}

void DialogGemCentralGpu::addGems() {
    buy_ = mkButtonIconText(style()->styleButtonBuy, "shared/icons/gem_large", LS("fx.gem_central.buy_gems"), -1,
                            kGemsHeight, {this, &DialogGemCentralGpu::buyGems});
    buy_->setPosition(kWidth - kMargin - buy_->width(), kGemsTop);
    showGems();
    spriteContent()->addChild(buy_);
}

void DialogGemCentralGpu::showGems() {
    constexpr double kFrameHeight = 140, kFrameSpare = 116;
    if (gems_) gems_->removeFromParent(true);
    gems_ = make<GpuSprite>();
    spriteContent()->addChildAt(gems_, 0);
    const auto words = KstyleText::T1()->clone().ktypeface(Ktypeface::AllerRegular).color(kLight).finish();
    const Player* me = Pcache::playerMe();
    auto label = mkLabel(LS("fx.gem_central.your_gems"), words);
    auto icon = mkImage("shared/icons/gem_medium");
    auto count = mkLabel(FS(StringUtils::formatInteger(me ? me->getGems() : 0)), words);
    const double content = label->width() + 30 + icon->width() + 6 + count->width();
    auto frame = mkSlice9(
        "shared/ui/dialogs/standard/grooved_window", make<Slice9>(50, 40, 50, 40), content + kFrameSpare, kFrameHeight);
    double x = buy_->x() - 100 - content;
    frame->setPosition(x - kFrameSpare / 2, kGemsTop + (kGemsHeight - kFrameHeight) / 2);
    gems_->addChild(frame);
    for (const auto& [part, gap] : {std::pair<Ref<DisplayObject>, double>{label, 30}, {icon, 6}, {count, 0}}) {
        part->setPosition(x, kGemsTop + (kGemsHeight - part->height()) / 2);
        gems_->addChild(part);
        x += part->width() + gap;
    }
}

void DialogGemCentralGpu::addDivider() {
    constexpr double kBelowGems = 200;
    auto left = mkImage("shared/ui/dialogs/standard/top_divider");
    auto right = mkImage("shared/ui/dialogs/standard/top_divider");
    left->setPosition(kWidth / 2 - left->width(), kBelowGems);
    right->setPosition(kWidth / 2 + right->width(), kBelowGems);
    right->setScaleX(-right->scaleX());
    spriteContent()->addChild(left);
    spriteContent()->addChild(right);
}

void DialogGemCentralGpu::addHeading(const char* key, double x, double y, std::uint32_t color) {
    auto style = StyleText::build().ktypeface(Ktypeface::AllerBold).size(50).color(color).finish();
    auto heading = mkLabel(LS(key), style);
    heading->setPosition(x, y);
    spriteContent()->addChild(heading);
}

// The button on the tile shows what happens to the whole tile.
Ref<Button> DialogGemCentralGpu::makeTile(MavGemProvider& provider) {
    constexpr double kInset = 40, kGoHeight = 110;
    constexpr int kShortName = 14;
    auto content = make<GpuSprite>();
    content->addChild(mkQuad(kTileWidth, kTileHeight, 0, 0));
    auto logo = mkImage(provider.stProviderIcon());
    logo->setPosition(kInset, kInset);
    content->addChild(logo);

    const auto look =
        StyleButtonTx::build()
            .txnameUp("features/gem_center/buttons/go_up")
            .txnameOver("features/gem_center/buttons/go_over")
            .txnameDown("features/gem_center/buttons/go_down")
            .slice(make<Slice9>(30, 30, 30, 30))
            .styleText(KstyleText::B3()->clone().centerXY().finish())
            .margins(30, 0, 30, 14)
            .centerXY()
            .finish();
    auto go = mkButtonIconText(look, "shared/icons/gem_small", LS("fx.gem_central.go"), -1, kGoHeight);
    go->setTouchable(false);  // the whole tile takes the touch
    go->setPosition(kTileWidth - kInset - go->width(), kTileHeight - kInset - go->height());
    content->addChild(go);

    const FString title = provider.stProviderName();
    const auto size = title.length() < kShortName ? KstyleText::T2() : KstyleText::T3();
    const auto words = size->clone().ktypeface(Ktypeface::AllerRegular).ktextfit(Ktextfit::Shrink).color(kLight);
    auto name = mkLabel(title, words.finish(), go->x() - 1.5 * kInset);
    name->setPosition(kInset, kTileHeight - kInset - 30 - name->height());
    content->addChild(name);

    const auto tile =
        StyleButtonTx::build()
            .txnameUp("features/gem_center/buttons/item_up")
            .slice(make<Slice9>(30, 30, 30, 30))
            .pctMouseZoom(0.05)
            .finish();
    auto button =
        mkButton(tile, content, kTileWidth, kTileHeight, {&provider, [&provider] { provider.showOfferWall(); }});
    button->listen(
        "touch", go, [go = go.get(), button = button.get()] { go->setKbuttonstate(button->kbuttonstate()); });
    button->setName("gemProvider" + std::to_string(provider.providerId()));
    return button;
}

void DialogGemCentralGpu::buyGems() {
    close();
    Shell* shell = ShellSingleton::shell();
    if (shell && Kenv::current() == Kenv::Farrowline) return shell->showDialog("buygems", 1);
    SystemLink::navigateTo("payment/buygems");
}

static const Components::Entry<GemCentralModule> kGemCentralModule("gemcentral_gpu");

}  // namespace zantalia
