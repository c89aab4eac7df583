#pragma once
#include "client/gpu/ui/Label.h"
#include "client/gpu/ui/SpriteX.h"
#include "client/gpu/ui/StyleBuilder.h"

namespace zantalia {

// Words on paper with a tail.
class StyleSpeechbubble : public Shared {
public:
    Ref<const StyleText> styleText = KstyleText::BodyLarge();
    std::uint32_t colorBackground = 0xFFF8EA;
    double margin = 44;     // around the words
    double widthMax = 900;  // of the words, before they take more lines
};

// The tip of its tail is its origin; the words stand to the right of it, or to the left.
class SpriteSpeechbubble : public runtime::GpuSprite, public Disposable {
public:
    SpriteSpeechbubble(Autocleaner* autocleaner, const Ref<const StyleSpeechbubble>& style, const FString& st,
                       double width = -1, double height = -1, bool fLeft = false);
    void dispose() override;

private:
    Ref<Label> label_;
    AutocleanPlace place_;
};

class BuilderStyleMascot;

// A picture of a figure, and where its mouth is in it.
class StyleMascot : public Shared {
public:
    std::string txname;
    double xMouth = 0, yMouth = 0;
    double pctScaleSource = 1;  // at which the picture is drawn
    Ref<const StyleSpeechbubble> styleSpeechbubble = runtime::make<StyleSpeechbubble>();

    static BuilderStyleMascot build();
    BuilderStyleMascot clone() const;

private:
    StyleMascot() = default;
};

class BuilderStyleMascot : public StyleBuilder<BuilderStyleMascot, StyleMascot> {
public:
    using StyleBuilder::StyleBuilder;

    BuilderStyleMascot& txname(const std::string& txname) { return set(style_.txname, txname); }
    BuilderStyleMascot& mouth(double x, double y) { return set(style_.xMouth, x).set(style_.yMouth, y); }
    BuilderStyleMascot& pctScaleSource(double pctScale) { return set(style_.pctScaleSource, pctScale); }
    BuilderStyleMascot& styleSpeechbubble(const Ref<const StyleSpeechbubble>& style) {
        return set(style_.styleSpeechbubble, style);
    }
};

// A figure on a screen that can speak. Its mouth is its origin, at any scale. Touches go through it.
class SpriteMascot : public SpriteX {
public:
    SpriteMascot(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleMascot>& style, double pctScaleMascot = 1,
                 bool fFlipHorizontal = false);

    // In place of what it said before. The bubble's tail ends so far from the mouth.
    void setSpeech(const FString& st, double dxBubble = 0, double dyBubble = 0, double width = -1, double height = -1);
    void dispose() override;

private:
    const Ref<const StyleMascot> style_;
    const Ref<ImageX> image_;
    Ref<SpriteSpeechbubble> speechbubble_;
};

}  // namespace zantalia
