#pragma once
#include "client/core/tweening/Tweener.h"
#include "client/gpu/core/Listeners.h"
#include "client/gpu/ui/SpriteX.h"
#include "client/gpu/ui/StyleScrollbar.h"

namespace runtime {
class GpuStage;
class GpuTouchEvent;
}  // namespace runtime

namespace zantalia {

class Button;

// Shows which part of something long is in view, and scrolls by its thumb. It moves nothing itself: who owns the view
// tells it the lengths, listens to `prop_uScroll`, and passes on when people scroll the content directly. On phones and
// tablets the thumb only shows around a scroll.
class Scrollbar : public SpriteX, public Broadcast {
public:
    // The length is the bar's and what is in view of the content.
    Scrollbar(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleScrollbar>& style, bool fVert,
              double duWidthHeight);

    Listeners* listeners() override { return &listeners_; }

private:
    Listeners listeners_{this};  // before the property that it numbers

public:
    const int prop_uScroll = listeners_.propNext();
    const bool fVert;

    const Ref<const StyleScrollbar>& style() const { return style_; }
    double duVisible() const { return duVisible_; }
    void setDuVisible(double duVisible);
    double duContent() const { return duContent_; }
    void setDuContent(double duContent);
    double uScroll() const { return uScroll_; }
    void set_uScroll(double uScroll, bool fFromUserScrolling);
    double pctScroll() const;
    // While a finger moves the content itself.
    void setFUserCurrentlyTouchScrolling(bool fScrolling);

    // The shell's start says whether bars are those of a phone; otherwise the device does.
    static void initNative(bool fMobile) { fMobileNative_ = fMobile; }
    static void reset() { fMobileNative_ = std::nullopt; }
    void dispose() override;

private:
    static bool fOnlyVisibleDuringScroll();
    void checkStyle() const;
    double uTrackStart() const;
    double duTrack() const;
    double duThumb() const;
    double uThumbMax() const { return duTrack() - duThumb(); }
    double uThumb() const;
    void setUThumb(double uThumb);
    void sizeAndPositionThumb();

    void onThumbTouch(runtime::GpuTouchEvent& event);
    void showThumb();
    void fadeOut();

    struct Drag {
        runtime::Point from;
        double uThumb;
    };

    static inline std::optional<bool> fMobileNative_;
    Ref<const StyleScrollbar> style_;
    Ref<Button> buttonGutter_, buttonThumb_;
    double duVisible_, duContent_ = 0, uScroll_ = 0;
    bool fUserCurrentlyTouchScrolling_ = false;
    std::optional<Drag> drag_;
    Ref<Tweener> tweenerIn_, tweenerOut_;
};

}  // namespace zantalia
