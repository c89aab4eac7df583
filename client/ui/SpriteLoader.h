#pragma once
#include "client/assets/Qloadmgr.h"
#include "client/ui/KspriteLoading.h"

namespace zantalia {

// A box that shows a sign of loading, or any other place holder, until its picture is there. One that never comes
// leaves the place holder.
class SpriteLoader : public runtime::Sprite {
public:
    struct Options {
        bool fOutline = false;
        const KspriteLoading* kspriteLoading = nullptr;  // Wave
        std::uint32_t colorLoading = 0;
        Ref<runtime::DisplayObject> dobDefault = {};  // in the place of a sign
        std::string urlAlternative = {};              // when the first cannot be had
        bool fBitmapClip = false;                     // an animation, drawn once
        runtime::Callback<void(SADLoader&)> onLoaded = {};
        Ref<Qloadmgr> qloadmgr = {};  // its own, unless given
        bool fScaleToFit = true;
        bool fCenter = true;
    };
    SpriteLoader(int width, int height, const std::string& url, Options options);
    SpriteLoader(int width, int height, const std::string& url) : SpriteLoader(width, height, url, Options()) {}

    const Ref<SADLoader>& loader() const { return loader_; }  // none until it has loaded
    bool fMissing() const { return fMissing_; }               // there is no such picture

private:
    void load(const std::string& url);
    void onLoaded(QloaderAsset& qloader);
    void onError();
    void showBitmapClip();
    void showPicture();

    int dxWidth_, dyHeight_;
    Options options_;
    Ref<runtime::DisplayObject> placeholder_;
    Ref<SADLoader> loader_;
    bool fMissing_ = false;
};

}  // namespace zantalia
