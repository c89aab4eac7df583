/*
 * Declares labels that pair an icon with a text, a number or an amount of coins or gems.
 * LabelIconBase owns both parts and their layout, while the derived classes keep the value in its
 * own type and pass the formatted string to label(). Setters reach just the label, so the icon
 * chosen at construction stays, for currencies too.
 */
#pragma once
#include "client/gpu/assets/Txman.h"
#include "client/gpu/ui/Label.h"

namespace zantalia {

// An icon beside a text, or above it. Both are laid out once, made smaller if they must be: a longer text later grows
// to the right.
class LabelIconBase : public runtime::GpuSprite, public Disposable {
public:
    double xIcon() const { return icon_->x(); }
    double yIcon() const { return icon_->y(); }
    double widthIcon() const { return icon_->width(); }
    double heightIcon() const { return icon_->height(); }
    void dispose() override;

protected:
    // The derived constructors fill this by position, so the order of the fields counts: swapping
    // the two flags would still compile and exchange their meaning.
    struct Layout {
        double widthLayout = -1, heightLayout = -1;  // below 0: as long as icon and text
        double duIconSpacing = 0;
        bool fVertLayout = false;
        bool fPreferRasterFont = false;
    };
    LabelIconBase(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon, const std::string& st,
                  const Ref<const StyleText>& styleText, const Layout& layout);
    LabelString& label() const { return *label_; }

private:
    // The group is this sprite itself if both sizes are below 0, otherwise a temporary one that
    // can be scaled.
    void layOut(runtime::Container& group, const Layout& layout);

    // Weak, so that a label does not keep the manager alive; dispose needs it to give the icon
    // back.
    runtime::Weak<Txman> txman_;
    Ref<ImageX> icon_;
    Ref<LabelString> label_;
};

class LabelIcon : public LabelIconBase {
public:
    LabelIcon(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon, const FString& st,
              const Ref<const StyleText>& styleText, double widthLayout = -1, double heightLayout = -1,
              double duIconSpacing = 0, bool fVertLayout = false, bool fPreferRasterFont = false);

    const FString& st() const { return st_; }
    void setSt(const FString& st);

private:
    FString st_;
};

class LabelIconNumber : public LabelIconBase {
public:
    LabelIconNumber(Autocleaner* autocleaner, Txman& txman, const std::string& txnameIcon, double value,
                    const Ref<const StyleText>& styleText, double widthLayout = -1, double heightLayout = -1,
                    double duIconSpacing = 0, bool fVertLayout = false, bool fPreferRasterFont = false);

    double value() const { return value_; }
    // Formats with the numformat of the label's style, the same as at construction.
    void setValue(double value);

private:
    double value_ = 0;
};

// Takes the smallest icon that is higher than its text.
class LabelCurrency : public LabelIconNumber {
public:
    const Ref<const StyleText>& styleText() const { return styleText_; }

protected:
    // From the smallest to the largest; super is the fallback when no other is higher than the
    // text.
    struct Icons {
        const char *small, *medium, *large, *super;
    };
    LabelCurrency(Autocleaner* autocleaner, Txman& txman, const Icons& icons, double value,
                  const Ref<const StyleText>& styleText, bool fPreferRasterFont);

private:
    // The style in use, which is the shared currency style if the caller gave none.
    Ref<const StyleText> styleText_;
};

class LabelCoin : public LabelCurrency {
public:
    LabelCoin(Autocleaner* autocleaner, Txman& txman, double coin, const Ref<const StyleText>& styleText = nullptr,
              bool fPreferRasterFont = false);
    void setCoin(double coin) { setValue(coin); }
};

class LabelGem : public LabelCurrency {
public:
    LabelGem(Autocleaner* autocleaner, Txman& txman, int gem, const Ref<const StyleText>& styleText = nullptr,
             bool fPreferRasterFont = false);
    void setGem(int gem) { setValue(gem); }
};

}  // namespace zantalia
