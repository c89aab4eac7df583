#pragma once
#include <string>

#include "client/assets/ImageLoadHelper.h"
#include "client/core/audio/Ksound.h"

namespace zantalia {

// What the shell and its screens load: modules, dialogs, sounds; and the one loading bar of them all.
class ShellResources {
public:
    // A sound of the shell by its file's name: ShellSettings::kSoundMail.
    static Ref<Ksound> getSound(const std::string& file);
    // Unless the player wants it quiet.
    static void playSound(const std::string& file);

    // A movie or picture, or none when it cannot be had. It comes for as long as the result is held.
    using Loaded = runtime::Callback<void(const Ref<runtime::DisplayObject>& asset)>;
    enum class LoadingBar { None, Shown };
    static Ref<ImageLoadHelper> getExternalAsset(const std::string& url, Loaded onLoaded,
                                                 LoadingBar bar = LoadingBar::None);
    static Ref<ImageLoadHelper> getExternalDialog(const std::string& name, Loaded onLoaded);
    static Ref<ImageLoadHelper> getUpsellDialog(Loaded onLoaded);

    static void showLoadingBar();
    static void hideLoadingBar();
    static bool isLoadingBarVisible();
    static void reset();
};

}  // namespace zantalia
