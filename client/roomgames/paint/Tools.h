#pragma once
#include <string>

namespace zantalia {

// What one can do to the slate, by the names that texts, buttons and the pointer go by.
struct Tools {
    static constexpr char BOMB[] = "bomb", BUCKET[] = "bucket", CANNON[] = "cannon", ERASER[] = "erase",
                          LINE[] = "lines", MARKER[] = "marker", NARROWBRUSH[] = "narrowbrush", RESETTER[] = "resetter",
                          SPRAYCAN[] = "spraycan", WIDEBRUSH[] = "widebrush";
    // Still being tried out: only developers have them, and no picture keeps them.
    static constexpr char SHOWER[] = "shower", SPEEDBOOST[] = "speedboost", GRAVITYUP[] = "up", GRAVITYDOWN[] = "down";

    // Its drawing.
    static std::string iconOf(const std::string& tool);
};

}  // namespace zantalia
