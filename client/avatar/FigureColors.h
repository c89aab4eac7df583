#pragma once
#include <cstdint>
#include <string_view>

#include "runtime/Drawing.h"

namespace zantalia {

// The wearer's own colours, 0xRRGGBB. -1: the art's.
struct FigureColors {
    int skin = -1, hair = -1, eye = -1, brow = -1;
    runtime::PixelsPtr skinFill;              // a pattern that lies on the skin
    static constexpr double kFillPixels = 4;  // of it in each unit of the art
    bool operator==(const FigureColors&) const = default;

    // The drawing with these in place of the art's key colours; the same one if it has none. Any thread.
    runtime::DrawingPtr applyTo(const runtime::DrawingPtr& drawing) const;
    std::uint32_t applyTo(std::uint32_t color) const;  // the same for one of the art's colours

    // Only those that the drawings have a use for.
    void keepUsedBy(std::uint32_t channels);
    static std::uint32_t channelsOf(const runtime::Drawing& drawing);
    static constexpr std::uint32_t kNotKnown = ~0u;  // before set()

    // Which colours of the art are the wearer's, and how they are shaded. Comes with the skeleton.
    static void set(std::string_view description);
};

}  // namespace zantalia
