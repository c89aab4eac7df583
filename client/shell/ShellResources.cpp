/*
 * Loads sounds, pictures and dialogs for the shell and shows one loading bar for them all. Sounds
 * are kept by file name and reused, while each asset gets a new loader, which the caller must
 * hold. The bar is made at its first showing and then reused until reset() drops it. It doesn't
 * count loads: whichever finishes first with the bar shown closes it for the others too.
 */
#include "client/shell/ShellResources.h"

#include <map>

#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/URLHelper.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/ProgressBar.h"

namespace zantalia {

using runtime::Shared;

static Ref<LoaderProgressBar>& shellLoadingBar() {
    static Ref<LoaderProgressBar> bar;
    return bar;
}

// The same one each time: two letters at once are one sound.
Ref<Ksound> ShellResources::getSound(const std::string& file) {
    static std::map<std::string, Ref<Ksound>> sounds;
    // A new name gives an empty entry, which is filled below. References into a std::map stay
    // valid when others are added.
    Ref<Ksound>& sound = sounds[file];
    if (!sound) sound = Ksound::mk("i/audio/" + file);
    return sound;
}

void ShellResources::playSound(const std::string& file) {
    Shell* shell = ShellSingleton::shell();
    if (shell && ShellSettings::getInstance()->isAudioEnabled()) getSound(file)->play(shell);
}

Ref<ImageLoadHelper> ShellResources::getExternalAsset(const std::string& url, Loaded onLoaded, LoadingBar bar) {
    if (bar == LoadingBar::Shown) showLoadingBar();
    auto done = [onLoaded, bar](ImageLoadHelper& loader, bool) {
        // Closed before the callback runs, so that the callback can start another load with the
        // bar without losing it here.
        if (bar == LoadingBar::Shown) hideLoadingBar();
        onLoaded(loader.getContent(0));
    };
    auto loader = runtime::make<ImageLoadHelper>(
        std::vector<std::string>{URLHelper::urlWithVersion(url)}, nullptr, ImageLoadHelper::Complete(onLoaded, done));
    loader->load();
    return loader;
}

Ref<ImageLoadHelper> ShellResources::getExternalDialog(const std::string& name, Loaded onLoaded) {
    return getExternalAsset(Interface::getPathGameImages() + "dialog/" + name, std::move(onLoaded));
}

Ref<ImageLoadHelper> ShellResources::getUpsellDialog(Loaded onLoaded) {
    return getExternalAsset(ShellSettings::getInstance()->upsellDialogURL(), std::move(onLoaded));
}

void ShellResources::showLoadingBar() {
    // Without a stage there is nowhere to put the bar, so the request is dropped.
    if (!stage2d()) return;
    Ref<LoaderProgressBar>& bar = shellLoadingBar();
    if (!bar) bar = runtime::make<LoaderProgressBar>();
    bar->reset();
    // The middle of the stage, 30 higher: on 800 by 600 that is 400, 270.
    bar->show(nullptr, runtime::Point{stage2d()->width() / 2, stage2d()->height() / 2 - 30});
}

void ShellResources::hideLoadingBar() {
    if (isLoadingBarVisible()) shellLoadingBar()->close();
}

// The bar may exist and be closed; only one with a parent is on show.
bool ShellResources::isLoadingBarVisible() { return shellLoadingBar() && shellLoadingBar()->parent(); }

void ShellResources::reset() {
    // Has to come first, as the bar can't be closed once the reference is gone.
    hideLoadingBar();
    shellLoadingBar().reset();
}

}  // namespace zantalia
