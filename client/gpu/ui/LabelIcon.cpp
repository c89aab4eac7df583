/*
 * Puts an icon and a text label together as one sprite and fits the pair into a given size by
 * shrinking both alike. The base constructor makes both parts, lays them out in a row or a stack
 * and, if a width or height is given, scales and centres them through a temporary group. The
 * derived classes turn their value, an FString or a number, into the label's string, at
 * construction and again in their setters. For currencies the icon's texture is chosen from the
 * text size before the base is built.
 */
#include "client/gpu/ui/LabelIcon.h"

#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/ui/HelperDob.h"
#include "client/gpu/ui/Ktypeface.h"

namespace zantalia {

using namespace runtime;

// The label gets at most one limit: its width in a stack, its height in a row.
LabelIconBase::LabelIconBase(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon,
                             const std::string& st, const Ref<const StyleText>& styleText, const Layout& layout)
    : txman_(&txman),
      icon_(txman.createImage(txnameIcon)),
      label_(make<LabelString>(autocleaner, st, styleText, layout.fVertLayout ? layout.widthLayout : -1,
                               layout.fVertLayout ? -1 : layout.heightLayout, layout.fPreferRasterFont)) {
    const double width = layout.widthLayout, height = layout.heightLayout;
    if (width < 0 && height < 0) {
        layOut(*this, layout);
        return;
    }
    // The group takes the scaling for icon and label together, so that their sizes and the gap
    // between them keep their proportions.
    auto group = make<GpuSprite>();
    layOut(*group, layout);
    HelperDob::shrinkToFit(*group, width, height);
    addChild(group);
    if (width >= 0) Layr::centerX(width / 2, group);
    if (height >= 0) Layr::centerY(height / 2, group);
    // Both parts leave the group before it is removed, since they have to outlive it as children
    // of this sprite.
    HelperDob::moveToParent(*icon_, *this);
    HelperDob::moveToParent(*label_, *this);
    removeChild(group, true);
}

void LabelIconBase::layOut(Container& group, const Layout& layout) {
    const Layr::List parts{icon_, layout.duIconSpacing, label_};
    if (layout.fVertLayout) {
        Layr::listV(Layr::Top, 0, parts, &group);
        Layr::centerX(group.width() / 2, Layr::List{icon_, label_});
    } else {
        Layr::listH(Layr::Left, 0, parts, &group);
        Layr::centerY(group.height() / 2, Layr::List{icon_, label_});
    }
}

void LabelIconBase::dispose() {
    GpuSprite::dispose();
    label_->dispose();
    // The image goes back through the Txman that made it, so txman_ is cleared after this call.
    Txman::destroyImage(txman_, *icon_);
    txman_ = nullptr;
}

LabelIcon::LabelIcon(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon, const FString& st,
                     const Ref<const StyleText>& styleText, double widthLayout, double heightLayout,
                     double duIconSpacing, bool fVertLayout, bool fPreferRasterFont)
    : LabelIconBase(autocleaner, txman, txnameIcon, st.toString(), styleText,
                    {widthLayout, heightLayout, duIconSpacing, fVertLayout, fPreferRasterFont}),
      st_(st) {}

void LabelIcon::setSt(const FString& st) {
    st_ = st;
    label().setSt(st.toString());
}

// styleText must not be null: its numformat is read here, before the base constructor runs.
LabelIconNumber::LabelIconNumber(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon, double value,
                                 const Ref<const StyleText>& styleText, double widthLayout, double heightLayout,
                                 double duIconSpacing, bool fVertLayout, bool fPreferRasterFont)
    : LabelIconBase(autocleaner, txman, txnameIcon, LabelNumber::formatNumber(value, styleText->numformat), styleText,
                    {widthLayout, heightLayout, duIconSpacing, fVertLayout, fPreferRasterFont}),
      value_(value) {}

void LabelIconNumber::setValue(double value) {
    value_ = value;
    label().setSt(LabelNumber::formatNumber(value, label().styleText()->numformat));
}

// --- currencies ---

static const Ref<const StyleText>& styleTextOfCurrency() {
    static const auto style =
        StyleText::build()
            .ktypeface(Ktypeface::AllerRegular)
            .size(60)
            .color(0xFFFFFF)
            .numformat(Knumformat::Integer)
            .finish();
    return style;
}

// The lambda picks the icon before the base is built, so it works on the parameter; styleText_ is
// not there yet. A null style is replaced by the shared one.
LabelCurrency::LabelCurrency(Autocleaner* autocleaner, Txman& txman, const Icons& icons, double value,
                             const Ref<const StyleText>& styleText, bool fPreferRasterFont)
    : LabelIconNumber(
          autocleaner, txman,
          [&] {
              const double size = (styleText ? styleText : styleTextOfCurrency())->size;
              for (const char* icon : {icons.small, icons.medium, icons.large}) {
                  // The icon has to be strictly higher than the text. At size 60, heights of 40,
                  // 60 and 80 give the large icon; if none is above 60, super is taken unmeasured.
                  if (ManifestTexture::getHeight(icon) > size) return icon;
              }
              return icons.super;
          }(),
          value, styleText ? styleText : styleTextOfCurrency(), -1, -1, 0, false, fPreferRasterFont),
      styleText_(styleText ? styleText : styleTextOfCurrency()) {}

// The names must run from the smallest icon to the largest, because the base stops at the first
// one that is high enough.
LabelCoin::LabelCoin(Autocleaner* autocleaner, Txman& txman, double coin, const Ref<const StyleText>& styleText,
                     bool fPreferRasterFont)
    : LabelCurrency(autocleaner, txman,
                    {TxShared::Icons.coin_small, TxShared::Icons.coin_medium, TxShared::Icons.coin_large,
                     TxShared::Icons.coin_super},
                    coin, styleText, fPreferRasterFont) {}

LabelGem::LabelGem(Autocleaner* autocleaner, Txman& txman, int gem, const Ref<const StyleText>& styleText,
                   bool fPreferRasterFont)
    : LabelCurrency(
          autocleaner, txman,
          {TxShared::Icons.gem_small, TxShared::Icons.gem_medium, TxShared::Icons.gem_large, TxShared::Icons.gem_super},
          gem, styleText, fPreferRasterFont) {}

}  // namespace zantalia
