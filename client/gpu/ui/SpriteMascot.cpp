/*
 * Draws a mascot that can speak through a bubble. The point (0, 0) ties the two together: the
 * mascot's image is shifted so that its mouth lies there, and the bubble is drawn with the tip of
 * its tail at its own origin. The offset passed to setSpeech() is thus the way from mouth to tip,
 * and its sign picks the side. A bubble is sized once, in its constructor, so new speech means a
 * new bubble.
 */
#include "client/gpu/ui/SpriteMascot.h"

#include "runtime/Sprite.h"

namespace zantalia {

using namespace runtime;

// --- bubble ---

// A rounded box whose tail ends at (0, 0), to the left of it.
static void drawSpeechbubble(Graphics& g, const Rect& box) {
    constexpr double kRadius = 48, kTail = 56;
    // The range in which the tail's upper end leaves the straight part of the left edge, clear of
    // both rounded corners.
    const double highest = box.y + kRadius, lowest = box.bottom() - kRadius - kTail;
    // A box from -130 to 70 allows -82 to -34, so the tail starts at the wanted -44.8. One from
    // -65 to 35 is too short and gives -17 and -69. The max() then raises the upper bound to -17,
    // since std::clamp needs its bounds in order.
    const double tail = std::clamp(-kTail * 0.8, highest, std::max(highest, lowest));
    g.moveTo(box.x + kRadius, box.y);
    g.lineTo(box.right() - kRadius, box.y);
    g.curveTo(box.right(), box.y, box.right(), box.y + kRadius);
    g.lineTo(box.right(), box.bottom() - kRadius);
    g.curveTo(box.right(), box.bottom(), box.right() - kRadius, box.bottom());
    g.lineTo(box.x + kRadius, box.bottom());
    g.curveTo(box.x, box.bottom(), box.x, box.bottom() - kRadius);
    g.lineTo(box.x, tail + kTail);
    // Runs to the tip and back up to the edge. The tip is fixed, so the tail stretches to reach it
    // wherever the box lies.
    g.curveTo(box.x * 0.6, tail + kTail * 0.9, 0, 0);
    g.curveTo(box.x * 0.6, tail + kTail * 0.4, box.x, tail);
    g.lineTo(box.x, box.y + kRadius);
    g.curveTo(box.x, box.y, box.x + kRadius, box.y);
}

SpriteSpeechbubble::SpriteSpeechbubble(Autocleaner* autocleaner, const Ref<const StyleSpeechbubble>& style,
                                       const FString& st, double width, double height, bool fLeft)
    : place_(autocleaner, this) {
    constexpr double kTailLength = 60, kShareAboveTail = 0.65;
    const double margin = style->margin;
    const auto text = style->styleText->clone().ktextfit(Ktextfit::WordWrap).finish();
    label_ = make<Label>(autocleaner, st, text, width < 0 ? -1 : std::max(0.0, width - 2 * margin));
    // Without a given width the text runs in one piece until it passes the maximum, and is then
    // wrapped there. This has to precede the box, which is built from the label's final size.
    if (width < 0 && label_->width() > style->widthMax) {
        label_->fAutosizeWidth = false;
        label_->setWidthLayout(style->widthMax);
    }
    // The height is a minimum. Text 60 high with margins of 20 makes a box of 100, which starts at
    // -65, so 65 of it lie above the tip.
    Rect box{kTailLength, 0, label_->width() + 2 * margin, std::max(height, label_->height() + 2 * margin)};
    box.y = -box.height * kShareAboveTail;

    auto paper = addChild(make<Sprite>());
    // The shadow comes first and 10 lower, so that the paper covers it except at its lower edge.
    for (const auto& [color, alpha, drop] :
         {std::tuple(0x1C1338u, 0.25, 10), std::tuple(style->colorBackground, 1.0, 0)}) {
        paper->graphics().beginFill(color, alpha);
        drawSpeechbubble(paper->graphics(), {box.x, box.y + drop, box.width, box.height});
        paper->graphics().endFill();
    }
    // Mirrors the paper about the tip. The text must stay readable, so the label is placed by sum
    // instead: a box from 60 to 300 now spans -300 to -60, and with a margin of 20 the label
    // starts at -280.
    if (fLeft) paper->setScaleX(-1);
    label_->setPosition(fLeft ? -box.right() + margin : box.x + margin, box.y + (box.height - label_->height()) / 2);
    addChild(label_);
}

void SpriteSpeechbubble::dispose() {
    GpuSprite::dispose();
    place_.leave();
}

// --- style ---

BuilderStyleMascot StyleMascot::build() { return BuilderStyleMascot(StyleMascot()); }

// Gives the builder this style to start from, where build() starts from a default one.
BuilderStyleMascot StyleMascot::clone() const { return BuilderStyleMascot(*this); }

// --- mascot ---

SpriteMascot::SpriteMascot(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleMascot>& style,
                           double pctScaleMascot, bool fFlipHorizontal)
    : SpriteX(autocleaner, txman), style_(style), image_(addChild(mkImage(style->txname))) {
    const double scale = pctScaleMascot * style->pctScaleSource;
    image_->setScale(fFlipHorizontal ? -scale : scale, scale);
    // Needs the scale set above, with its sign. At 0.5 a mouth at x = 80 moves the image to -40.
    // Flipped, it moves to +40, and 40 - 80 * 0.5 is again 0.
    image_->setPosition(-style->xMouth * image_->scaleX(), -style->yMouth * scale);
    setTouchable(false);
}

void SpriteMascot::setSpeech(const FString& st, double dxBubble, double dyBubble, double width, double height) {
    // The former bubble is disposed of here, so at most one is shown.
    if (speechbubble_) removeChild(speechbubble_, true);
    // A negative dxBubble puts the bubble to the left of the mouth, with its paper mirrored.
    speechbubble_ =
        addChild(make<SpriteSpeechbubble>(autocleaner(), style_->styleSpeechbubble, st, width, height, dxBubble < 0));
    speechbubble_->setPosition(dxBubble, dyBubble);
}

void SpriteMascot::dispose() {
    SpriteX::dispose();
    speechbubble_ = nullptr;
    Txman::destroyImage(&txman(), *image_);
}

}  // namespace zantalia
