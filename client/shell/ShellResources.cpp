#include "client/shell/ShellResources.h"

#include "client/shell/Shell.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/ProgressBar.h"
#include "client/ui/SpriteStage2d.h"

namespace zantalia {

static Ref<LoaderProgressBar>& shellLoadingBar() {
    static Ref<LoaderProgressBar> bar;
    return bar;
}

Ref<Ksound> ShellResources::getSound(const std::string& file) {
    return Ksound::mk("i/audio/" + file);
}

void ShellResources::playSound(const std::string& file) {
    Shell* shell = ShellSingleton::shell();
    if (shell && ShellSettings::getInstance()->isAudioEnabled()) getSound(file)->play(shell);
}

void ShellResources::showLoadingBar() {
    if (!stage2d()) return;
    Ref<LoaderProgressBar>& bar = shellLoadingBar();
    if (!bar) bar = runtime::make<LoaderProgressBar>();
    bar->reset();
    bar->show(nullptr, runtime::Point{stage2d()->width() / 2, stage2d()->height() / 2 - 30});
}

void ShellResources::setLoadingProgress(double pct) {
    if (isLoadingBarVisible()) shellLoadingBar()->setProgress(pct);
}

void ShellResources::hideLoadingBar() {
    if (isLoadingBarVisible()) shellLoadingBar()->close();
}

bool ShellResources::isLoadingBarVisible() {
    return shellLoadingBar() && shellLoadingBar()->parent();
}

void ShellResources::reset() {
    hideLoadingBar();
    shellLoadingBar().reset();
}

}  // namespace zantalia
