/*
 * Turns display objects into pictures, puts localized text into art, and adds reactions to the
 * pointer and grey filters. Texts are found by object name, and each field or button gets its text
 * through the helper for its kind. Three of the pointer effects share whileUnderPointer(), which
 * ties their listeners to the time the object spends on the stage.
 */
#include <stdexcept>

#include "client/boot/Kenv.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Bitmap.h"
#include "runtime/PixelTools.h"
#include "runtime/StateButton.h"

namespace zantalia {

using namespace runtime;

// --- making ---

Ref<Sprite> SpriteHelper::createSprite(std::string name, double x, double y, double width, double height) {
    auto sprite = make<Sprite>();
    sprite->setName(std::move(name));
    sprite->setPosition(x, y);
    sprite->setWidth(width);
    sprite->setHeight(height);
    return sprite;
}

Ref<Sprite> SpriteHelper::addSprite(Container& parent, std::string name, double x, double y, double width,
                                    double height) {
    return parent.addChild(createSprite(std::move(name), x, y, width, height));
}

std::shared_ptr<Pixels> SpriteHelper::buildBitmapdata(
    const DisplayObject& dob, int width, int height, bool fTransparency) {
    // A negative size stands for the object's own, cut to whole pixels. The drawing is scaled to
    // match: an object 80 wide asked for at 40 is drawn at 0.5, and one of 50.7 is squeezed into
    // 50.
    double fullWidth = dob.width(), fullHeight = dob.height();
    if (width < 0) width = int(fullWidth);
    if (height < 0) height = int(fullHeight);
    auto pixels = std::make_shared<Pixels>(width, height, fTransparency ? 0 : 0xFFFFFFFF);
    pixels->setOpaque(!fTransparency);
    // Without a size there is nothing to draw, and the scale would divide by zero; the pixels then
    // keep their plain fill.
    if (fullWidth > 0 && fullHeight > 0)
        PixelTools::draw(*pixels, dob, Matrix::scaling(width / fullWidth, height / fullHeight));
    return pixels;
}

void SpriteHelper::addAsBitmap(Container& dobParent, const DisplayObject& dob, int x, int y) {
    auto bitmap = make<Bitmap>(buildBitmapdata(dob), true);
    bitmap->setPosition(x, y);
    dobParent.addChild(bitmap);
}

void SpriteHelper::replaceAsBitmap(DisplayObject& dob) {
    if (!dob.parent()) throw std::logic_error("Replaced display object must be on the display list");
    auto bitmap = make<Bitmap>(buildBitmapdata(dob), true);
    bitmap->setPosition(dob.x(), dob.y());
    // addChild puts the bitmap above its siblings, not at the old index. The object leaves last,
    // because its place and parent are needed until then.
    dob.parent()->addChild(bitmap);
    dob.removeFromParent();
}

// --- texts of art ---

void SpriteHelper::setTextByName(DisplayObject* dob, std::string_view name, std::string_view text) {
    // A name that is not found, or that belongs to something other than a field or button, changes
    // nothing.
    DisplayObject* found = getByName(dob, name);
    if (auto* field = dynamic_cast<TextField*>(found)) {
        LocaleTextField::replaceTextField(field, FS(text));
    } else if (auto* button = dynamic_cast<StateButton*>(found)) {
        ButtonUtils::setButtonText(*button, FS(text));
    }
}

void SpriteHelper::setLocalizedText(DisplayObject* dob, const std::map<std::string, std::string>& mp_dobname_stkey) {
    for (const auto& [name, key] : mp_dobname_stkey) setTextByName(dob, name, GlobalStringResources::getString(key));
}

void SpriteHelper::replaceTextWithLocalizedStrings(DisplayObject* dob) {
    static const char* const signatures[] = {
        "inbox_messages_dazmora_welcome_new_players_signature", "inbox_messages_dazmora_charm_party_signature"};
    visitAllChildren(dob, [&](DisplayObject* one) {
        auto* field = dynamic_cast<TextField*>(one);
        // The field's name serves as the key into the string bundle, so a field without one keeps
        // its text.
        if (!field || field->name().empty()) return;
        bool fPemberlit =
            Kenv::current() == Kenv::Pemberlit &&
            std::find(std::begin(signatures), std::end(signatures), field->name()) != std::end(signatures);
        LocaleTextField::replaceTextField(field, LS(fPemberlit ? "inbox_messages_pemberlit_signature" : field->name()));
    });
}

// --- under the pointer ---

void SpriteHelper::keepTaps(DisplayObject& dob, int priority) {
    for (const char* type : {"mouseDown", "click"}) {
        // Ancestors no longer hear the event, while other listeners on the object itself still do.
        // The priority sets this one's turn among them.
        dob.addEventListener(type, {&dob, [](Event& event) { event.stopPropagation(); }}, false, priority);
    }
}

// Listens while the object is on the stage, and from now on when it has a parent already.
static void whileUnderPointer(DisplayObject* dob, std::function<void()> over, std::function<void()> out,
                              std::function<void()> attached = nullptr) {
    // Both listeners are made once and copied into the lambdas, so that the removal names the same
    // ones that were added.
    Listener onOver(dob, [over] { over(); }), onOut(dob, [out] { out(); });
    auto attach = [dob, onOver, onOut, attached] {
        // Runs before the listeners are added, which lets an effect note the object's state while
        // the pointer has not yet changed it.
        if (attached) attached();
        dob->addEventListener("rollOver", onOver);
        dob->addEventListener("rollOut", onOut);
    };
    dob->listen("addedToStage", dob, attach);
    dob->listen("removedFromStage", dob, [dob, onOver, onOut] {
        dob->removeEventListener("rollOver", onOver);
        dob->removeEventListener("rollOut", onOut);
    });
    if (dob->parent()) attach();
}

// Multiplies red, green and blue and leaves alpha alone. Rolling out sets the default transform,
// not the one from before, so a lasting tint does not outlive the first pass of the pointer.
void SpriteHelper::addHighlightEventListeners(DisplayObject* dob, double pctBrightness) {
    whileUnderPointer(
        dob, [=] { dob->setColorTransform({pctBrightness, pctBrightness, pctBrightness, 1, 0, 0, 0, 0}); },
        [=] { dob->setColorTransform({}); });
}

// Rolling out empties the whole filter list, including filters that were set elsewhere.
void SpriteHelper::addGlowEventListeners(DisplayObject* dob, double valueGlow, std::uint32_t color) {
    whileUnderPointer(
        dob, [=] { FilterHelper::setFiltersFor(dob, {Filter::glow(color, 1, valueGlow, valueGlow)}); },
        [=] { dob->setFilters({}); });
}

void SpriteHelper::addScaleListeners(DisplayObject* dob, double pctScale, double xRegPoint, double yRegPoint) {
    // Shared, because the lambdas capture by value: the attach step writes the unscaled size and
    // shift() reads it later.
    auto size = std::make_shared<Point>();
    auto shift = [=](double sign) {
        double width = dob->width(), height = dob->height();
        // Guards the divisions by width and height below.
        if (width <= 0 || height <= 0) return;
        dob->setX(dob->x() + sign * (width / 2 - xRegPoint) * dob->scaleX() * (width - size->x) / (4 * width));
        dob->setY(dob->y() + sign * (height / 2 - yRegPoint) * dob->scaleY() * (height - size->y) / (4 * height));
    };
    whileUnderPointer(
        dob,
        [=] {
            dob->setScale(dob->scaleX() * pctScale, dob->scaleY() * pctScale);
            shift(-1);
        },
        [=] {
            // Must come before the scale goes back, or the width would equal the noted size and
            // the shift would be 0. At 100 wide, scale 1 and the defaults, rolling over moves x by
            // 60 * 1.2 * 20 / 480 = 3 to the left, and this moves it 3 back.
            shift(1);
            dob->setScale(dob->scaleX() / pctScale, dob->scaleY() / pctScale);
        },
        [=] { *size = {dob->width(), dob->height()}; });
}

// These listeners stay on for good, on the stage or off it, unlike those of whileUnderPointer().
void SpriteHelper::addMouseOverFilters(DisplayObject* dob, const std::vector<Filter>& rgfilter) {
    dob->listen("rollOver", dob, [=] { FilterHelper::setFiltersFor(dob, rgfilter); });
    dob->listen("rollOut", dob, [=] { dob->setFilters({}); });
}

void SpriteHelper::desaturate(DisplayObject* dob, double pctLum, double pctSat) {
    constexpr double r = 0.212671, g = 0.71516, b = 0.072169;  // how bright the eye sees each colour
    // Each row blends a channel with the common brightness. At pctSat 1 t is 0 and colours are
    // merely scaled by pctLum; at 0 the three rows are equal, so pure red 255 becomes about 54 in
    // every channel.
    double s = pctSat, t = 1 - pctSat, l = pctLum;
    FilterHelper::setFiltersFor(
        dob,
        {Filter::colorMatrix(
            {(s + t * r) * l,
             t * g * l,
             t * b * l,
             0,
             0,  //
             t * r * l,
             (s + t * g) * l,
             t * b * l,
             0,
             0,  //
             t * r * l,
             t * g * l,
             (s + t * b) * l,
             0,
             0,  //
             0,
             0,
             0,
             1,
             0})});
}

void SpriteHelper::makeGray(DisplayObject* dob) {
    constexpr double r = 0.2225, g = 0.7169, b = 0.0606;
    // Adds to the filters already there, where desaturate() replaces them. The three weights sum
    // to 1, so white stays white.
    std::vector<Filter> filters = dob->filters();
    filters.push_back(Filter::colorMatrix({r, g, b, 0, 0, r, g, b, 0, 0, r, g, b, 0, 0, 0, 0, 0, 1, 0}));
    FilterHelper::setFiltersFor(dob, std::move(filters));
}

}  // namespace zantalia
