/*
 * Builds filter descriptions, turns blend names into modes and empties a frame's draw list, whose
 * commands refer by index to the arrays beside them.
 */
#include "runtime/DrawList.h"

namespace runtime {

BlendMode blendModeFromName(std::string_view name) {
    static constexpr std::pair<std::string_view, BlendMode> modes[] = {
        {"multiply", BlendMode::Multiply}, {"screen", BlendMode::Screen}, {"overlay", BlendMode::Overlay},
        {"add", BlendMode::Add},           {"erase", BlendMode::Erase},   {"alpha", BlendMode::Alpha},
        {"layer", BlendMode::Layer}};
    // The match is exact and case-sensitive: "Multiply" falls through to Normal, as does "normal",
    // which has no entry.
    for (auto& [text, mode] : modes) {
        if (text == name) return mode;
    }
    return BlendMode::Normal;
}

Filter Filter::glow(std::uint32_t color, double alpha, double blurX, double blurY, double strength, int quality,
                    bool fInner, bool fKnockout) {
    // Distance and angle are fixed at 0, so glows made with equal arguments also compare equal.
    Filter f = dropShadow(0, 0, color, alpha, blurX, blurY, strength, quality, fInner, fKnockout);
    f.kind = Glow;
    return f;
}

Filter Filter::dropShadow(double distance, double angle, std::uint32_t color, double alpha, double blurX, double blurY,
                          double strength, int quality, bool fInner, bool fKnockout) {
    Filter f;
    f.kind = DropShadow;
    f.color = color;
    f.alpha = alpha;
    f.blurX = blurX;
    f.blurY = blurY;
    f.strength = strength;
    f.distance = distance;
    f.angle = angle;
    f.quality = quality;
    f.fInner = fInner;
    f.fKnockout = fKnockout;
    return f;
}

Filter Filter::blur(double blurX, double blurY, int quality) {
    // The kind is left at the struct's default, Blur; changing that default would break this.
    Filter f;
    f.blurX = blurX;
    f.blurY = blurY;
    f.quality = quality;
    return f;
}

Filter Filter::colorMatrix(const std::array<double, 20>& matrix) {
    Filter f;
    f.kind = ColorMatrix;
    f.matrix = matrix;
    return f;
}

// Only lengths scale: by 2, a blur of 4 becomes 8, while angle, strength and quality stay.
Filter Filter::scaled(double by) const {
    Filter f = *this;
    f.blurX *= by;
    f.blurY *= by;
    f.distance *= by;
    return f;
}

// All five go together, since commands index colours, filters and vertices, and may point at
// pictures that only `kept` holds.
void DrawList::clear() {
    commands.clear();
    colors.clear();
    filters.clear();
    vertices.clear();
    kept.clear();
}

}  // namespace runtime
