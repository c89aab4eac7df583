/*
 * Walks and changes trees of display objects, downwards through the children or upwards through
 * the parents. visitAllChildren() carries the operations that touch a whole subtree, while the
 * questions about ancestors climb until there is no parent left. No state is kept here; some
 * operations reach for the global 2D stage.
 */
#include "client/ui/SpriteHelper.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleFont.h"
#include "runtime/Bitmap.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

void SpriteHelper::removeIfPresent(const DisplayObjects& rgdob) {
    for (const Ref<DisplayObject>& dob : rgdob) {
        if (dob) dob->removeFromParent();
    }
}

void SpriteHelper::addChildren(Container& dobc, const DisplayObjects& rgdob) {
    for (const Ref<DisplayObject>& dob : rgdob) dobc.addChild(dob);
}

// The object must have a parent, which is used unchecked.
void SpriteHelper::bringToTop(DisplayObject& sprite) {
    sprite.parent()->setChildIndex(&sprite, sprite.parent()->numChildren() - 1);
}

// The reference keeps the object alive when a visit takes it out of the tree, and the walk then
// goes on into its own children. The count is read anew at each step. A visit that removes an
// object without putting another in its place makes the next sibling slip by.
void SpriteHelper::visitAllChildren(DisplayObject* dob, const std::function<void(DisplayObject*)>& visit) {
    Ref<DisplayObject> keep(dob);
    visit(dob);
    auto* dobc = dynamic_cast<Container*>(dob);
    for (int i = 0; dobc && i < dobc->numChildren(); ++i) visitAllChildren(dobc->childAt(i), visit);
}

SpriteHelper::DisplayObjects SpriteHelper::getAllByName(
    DisplayObject* dob, std::string_view name, DisplayObjects rgdobResult) {
    visitAllChildren(dob, [&](DisplayObject* one) {
        if (one->name() == name) rgdobResult.emplace_back(one);
    });
    return rgdobResult;
}

// Searches in the order of visitAllChildren() but stops at the first match, so a parent wins over
// a child of the same name.
DisplayObject* SpriteHelper::getByName(DisplayObject* dob, std::string_view name) {
    if (dob->name() == name) return dob;
    auto* dobc = dynamic_cast<Container*>(dob);
    for (int i = 0; dobc && i < dobc->numChildren(); ++i) {
        if (DisplayObject* found = getByName(dobc->childAt(i), name)) return found;
    }
    return nullptr;
}

bool SpriteHelper::isOrHasAncestors(const DisplayObject* dob, const DisplayObjects& rgdobAncestor) {
    for (; dob; dob = dob->parent()) {
        if (std::find(rgdobAncestor.begin(), rgdobAncestor.end(), dob) != rgdobAncestor.end()) return true;
    }
    return false;
}

bool SpriteHelper::isOrHasAncestor(const DisplayObject* dob, const DisplayObject* dobAncestor) {
    while (dob && dob != dobAncestor) dob = dob->parent();
    // Ends on null when the ancestor was not met, which gives false; a null ancestor therefore
    // gives false too.
    return dob;
}

// The search starts at the parents, so neither object is itself the answer: when A holds B, the
// result is A's parent.
Container* SpriteHelper::getCommonAncestor(const DisplayObject* dobA, const DisplayObject* dobB) {
    if (!dobA->parent() || !dobB->parent()) return nullptr;
    for (Container* up = dobA->parent(); up; up = up->parent()) {
        if (isOrHasAncestor(dobB->parent(), up)) return up;
    }
    return stage2d();
}

// Multiplies all the way up: an object at 0.5 in a parent at 0.5 gives 0.25.
double SpriteHelper::computeEffectiveAlpha(const DisplayObject* dob) {
    double alpha = 1;
    for (; dob; dob = dob->parent()) alpha *= dob->alpha();
    return alpha;
}

int SpriteHelper::computeNumberOfAncestors(const DisplayObject* dob) {
    int count = 0;
    while ((dob = dob->parent())) ++count;
    return count;
}

void SpriteHelper::recuseSetBitmapSmoothing(Container& dobc, bool fSmooth) {
    visitAllChildren(&dobc, [&](DisplayObject* dob) {
        if (auto* bitmap = dynamic_cast<Bitmap*>(dob)) bitmap->setSmoothing(fSmooth);
    });
}

bool SpriteHelper::mouseOverSprite(const DisplayObject* sprite, bool shapeFlag) {
    // The pointer is read from the sprite's own stage, so one that is off the stage counts as not
    // hit.
    return sprite && sprite->stage() && sprite->hitTestPoint(sprite->stage()->pointer(), shapeFlag);
}

void SpriteHelper::setTabbingUnderStage(bool fEnabled) {
    if (!stage2d()) return;
    // Starts at the children, so the stage's own setting stays as it is.
    for (const Ref<DisplayObject>& child : stage2d()->children()) {
        visitAllChildren(child.get(), [&](DisplayObject* dob) {
            if (auto* dobc = dynamic_cast<Container*>(dob)) dobc->setTabChildren(fEnabled);
        });
    }
}

void SpriteHelper::fixupFontsFromNative(DisplayObject* dobToFixup, bool fSetDefaultTextFormat,
                                        bool useRegisteredFonts) {
    visitAllChildren(dobToFixup, [&](DisplayObject* dob) {
        auto* field = dynamic_cast<TextField*>(dob);
        if (!field) return;
        field->setSelectable(false);
        std::string font = field->textFormat().font.value_or("");
        // Starts empty and is given just a font, not the field's size or colour.
        TextFormat format;
        format.font =
            Klocalefont::fLT65Bold(font) ? Klocalefont::BOLD
            : useRegisteredFonts && LocaleFont::doesFontExist(font)
                ? font
                : Klocalefont::NORMAL;
        format = LocaleFont::ensureValidFont(format);
        if (fSetDefaultTextFormat) field->setDefaultTextFormat(format);
        field->setTextFormat(format);
    });
}

}  // namespace zantalia
