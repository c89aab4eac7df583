#pragma once

namespace zantalia {

// What the shell and its screens load: modules, dialogs, sounds; and the one loading bar of them all.
class ShellResources {
public:
    static void showLoadingBar();
    static void setLoadingProgress(double pct);  // closes the bar at 1
    static void hideLoadingBar();
    static bool isLoadingBarVisible();
    static void reset();
};

}  // namespace zantalia
