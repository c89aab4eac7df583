#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Clip.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ZantaliaLoader2;

// The world's logo in its sizes. It ships with the program and is there before any server answers; partners' editions
// have their own on the content server.
class KlogoWorld {
public:
    static const KlogoWorld logo400x120, logo800x240, watermark, logoModule;
    std::string art() const { return art_; }  // its name in the library
    // Calls on the next frame, or once the partner's has come.
    void load(const runtime::Callback<void(Ref<runtime::DisplayObject>)>& onComplete,
              const runtime::Callback<void()>& onError = nullptr) const;

private:
    const char* art_;
    void create(const runtime::Callback<void(Ref<runtime::DisplayObject>)>& onComplete,
                const runtime::Callback<void()>& onError) const;
    explicit constexpr KlogoWorld(const char* art) : art_(art) {}
};

// What shows while the world loads: the logo, a tip and a bar.
class SplashScreen : public runtime::Sprite {
public:
    SplashScreen();
    void setProgress(double value);  // 0 to 1

private:
    void addTip();
    void layout();

    Ref<runtime::DisplayObject> logo_;
    Ref<ZantaliaLoader2> bar_;
    Ref<runtime::Clip> comet_;  // of the sister world: it crosses the sky meanwhile
    Ref<LocaleTextField> tip_;
};

}  // namespace zantalia
