#pragma once
#include <optional>
#include <string>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Clip.h"
#include "runtime/Xml.h"

namespace zantalia {

struct LoadedFile;
class ValueTween;

// What kind of ad is wanted.
struct AdType {
    static constexpr int kNone = -1, kInternal = 0, kExternal = 1, kInternalNoUpsell = 2, kHelper = 3, kGemCentral = 4;
};

// The program's own pictures, as "config/ads.xml" lists them.
struct InternalAd {
    std::string file;  // empty: a tip in its place
    bool playToCompletion = false, small = false, upsell = false;
    int weight = 1;

    std::string address() const;
    static void init(const runtime::Callback<void()>& onReady = nullptr);
    static void read(const runtime::Xml& xml);
    static InternalAd getRandomAd(bool fWithoutUpsell, bool fSmall);  // before the list has come: a tip
};

// What the program shows by itself while one changes rooms: the logo with a tip, which is finished at once, or one of
// its pictures. Raises "AdStarted" and "adFinished".
class ZantaliaAd : public runtime::Sprite {
public:
    static constexpr char AD_STARTED[] = "AdStarted", AD_FINISHED[] = "adFinished";
    static constexpr double kWidth = 600, kHeight = 300, kSmallHeight = 175, kMinPlayTime = 3000;

    // Its middle is at the given point.
    ZantaliaAd(double x, double y, int type);
    ~ZantaliaAd() override;
    static void reset();  // the next one is the first of a run

    void hide();
    bool isFinished() const { return pctComplete_ >= 1; }
    double getPercentComplete() const { return pctComplete_; }
    void onTweenUpdate(double value);
    void onTweenEnd(double value) { onTweenUpdate(value); }

private:
    void begin();
    void showTip();
    void addTip(double y, double width);
    void onPicture(const LoadedFile& file);
    void onTick();
    void finish();
    void fadeIn();

    const double x_, y_;
    const int type_;
    InternalAd ad_;
    Ref<runtime::DisplayObject> logo_;
    Ref<runtime::Clip> picture_;
    Ref<LocaleTextField> text_;
    Ref<ValueTween> fade_;
    double pctComplete_ = 0, started_ = 0;
};

}  // namespace zantalia
