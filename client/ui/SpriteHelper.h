#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "client/core/tweening/Easing.h"
#include "client/ui/Colors.h"
#include "runtime/Callback.h"
#include "runtime/Sprite.h"

namespace runtime {
class Bitmap;
}

namespace zantalia {

using runtime::Ref;

// Operations on display objects that the classic screens share.
class SpriteHelper {
public:
    using DisplayObject = runtime::DisplayObject;
    using Container = runtime::Container;
    using Sprite = runtime::Sprite;
    using DisplayObjects = std::vector<Ref<DisplayObject>>;

    // --- trees ---
    static void removeIfPresent(const DisplayObjects& rgdob);
    static void addChildren(Container& dobc, const DisplayObjects& rgdob);
    static void removeAllChildren(Container& dobc) { dobc.removeChildren(); }
    static void bringToTop(DisplayObject& sprite);
    // Itself first, then what it holds; a visit may replace the object it gets.
    static void visitAllChildren(DisplayObject* dob, const std::function<void(DisplayObject*)>& visit);
    static DisplayObjects getAllByName(DisplayObject* dob, std::string_view name, DisplayObjects rgdobResult = {});
    static DisplayObject* getByName(DisplayObject* dob, std::string_view name);
    template <class T>
    static T* getByName(DisplayObject* dob, std::string_view name) {
        return dynamic_cast<T*>(getByName(dob, name));
    }
    static bool isOrHasAncestors(const DisplayObject* dob, const DisplayObjects& rgdobAncestor);
    static bool isOrHasAncestor(const DisplayObject* dob, const DisplayObject* dobAncestor);
    // None when one has no parent; the 2D stage when they share none.
    static Container* getCommonAncestor(const DisplayObject* dobA, const DisplayObject* dobB);
    static double computeEffectiveAlpha(const DisplayObject* dob);
    static int computeNumberOfAncestors(const DisplayObject* dob);
    static void recuseSetBitmapSmoothing(Container& dobc, bool fSmooth);
    static bool mouseOverSprite(const DisplayObject* sprite, bool shapeFlag = true);
    static void setTabbingUnderStage(bool fEnabled);
    // The program's fonts on every text of art.
    static void fixupFontsFromNative(DisplayObject* dobToFixup, bool fSetDefaultTextFormat = true,
                                     bool useRegisteredFonts = false);

    // --- making ---
    static Ref<Sprite> createSprite(std::string name, double x, double y, double width, double height);
    static Ref<Sprite> addSprite(Container& parent, std::string name, double x, double y, double width, double height);
    static std::shared_ptr<runtime::Pixels> buildBitmapdata(
        const DisplayObject& dob, int width = -1, int height = -1, bool fTransparency = true);
    static void addAsBitmap(Container& dobParent, const DisplayObject& dob, int x, int y);
    static void replaceAsBitmap(DisplayObject& dob);

    // --- texts of art ---
    static void setTextByName(DisplayObject* dob, std::string_view name, std::string_view text);
    static void setLocalizedText(DisplayObject* dob, const std::map<std::string, std::string>& mp_dobname_stkey);
    // Every text that has a name shows what the string bundle has under it.
    static void replaceTextWithLocalizedStrings(DisplayObject* dob);

    // --- under the pointer ---
    // What lies behind it has no part in presses and taps on it.
    static void keepTaps(DisplayObject& dob, int priority = 0);
    static void addHighlightEventListeners(DisplayObject* dob, double pctBrightness = 2);
    static void addGlowEventListeners(DisplayObject* dob, double valueGlow = 14, std::uint32_t color = Colors::White);
    static void addScaleListeners(DisplayObject* dob, double pctScale = 1.2, double xRegPoint = 0,
                                  double yRegPoint = 0);
    static void addMouseOverFilters(DisplayObject* dob, const std::vector<runtime::Filter>& rgfilter);
    static void desaturate(DisplayObject* dob, double pctLum = 1, double pctSat = 0);
    static void makeGray(DisplayObject* dob);

    // --- size and place ---
    // The scale that was set, 0 for an object without size.
    static double scaleToFit(DisplayObject& dob, double dxTarget, double dyTarget, bool fUseImageBounds = false,
                             bool fCenter = false);
    static double scaleToFitTween(DisplayObject& dob, double dxTarget, double dyTarget, bool fUseImageBounds = false,
                                  double duration = 300, EasingFunction easingFunction = nullptr, double delay = 0,
                                  bool removeOnComplete = false, runtime::Callback<void()> onComplete = nullptr);
    static void shrinkToFit(DisplayObject& dob, int width, int height, double scaleCurrent = 1);
    // True when it had to move. The rectangle is in the 2D stage.
    static bool restrictPosition(DisplayObject& dob, int xsLeft, int ysTop, int xsRight, int ysBottom);
    static void centerUsingImageBounds(DisplayObject& dob, int xCenter, int yCenter);
    static void centerXUsingImageBounds(DisplayObject& dob, int xCenter);
    static void centerYUsingImageBounds(DisplayObject& dob, int yCenter);
    static void alignRightUsingImageBounds(DisplayObject& dob, int xRight);
    static void centerX(DisplayObject& dobToCenter, const DisplayObject& dobCenteredOn);
    // Takes the object's place; turns and scales it about its centre.
    static Ref<Sprite> placeInCenteredSprite(const Ref<DisplayObject>& dob);
    // Keeps its place and size on the screen.
    static void moveToContainer(DisplayObject* dob, Container* dobcDest);
    // Larger dialogs on touch devices, now or whenever they open.
    static void enableDialogScaling(DisplayObject* dob);
    static void ensureWithinSafeRegion(DisplayObject& dob);
    // A dark cover, with a hole that points at something.
    static Ref<Sprite> buildCoverupSprite(
        std::optional<runtime::Rect> rcToCover = std::nullopt, std::optional<runtime::Rect> rcExpose = std::nullopt,
        bool fEnableExposedArea = false, std::uint32_t color = 0, double alpha = 0.85);
};

}  // namespace zantalia
