#pragma once
#include <string>

#include "client/core/audio/Ksound.h"

namespace zantalia {

// What the shell and its screens load: modules, dialogs, sounds; and the one loading bar of them all.
class ShellResources {
public:
    // A sound of the shell by its file's name: ShellSettings::kSoundMail.
    static Ref<Ksound> getSound(const std::string& file);
    // Unless the player wants it quiet.
    static void playSound(const std::string& file);

    static void showLoadingBar();
    static void setLoadingProgress(double pct);  // closes the bar at 1
    static void hideLoadingBar();
    static bool isLoadingBarVisible();
    static void reset();
};

}  // namespace zantalia
