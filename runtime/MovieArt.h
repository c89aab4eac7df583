#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/Drawing.h"
#include "runtime/TextFormat.h"

namespace runtime {

// What a movie file says, ready to make objects from. Shared by all of them and never changed.

struct ClipData;

struct ArtText {
    std::string text;
    Point size;
    TextFormat format;
    bool fWrap = false;
    bool operator==(const ArtText&) const = default;
};

// One object that a frame shows.
struct ArtItem {
    enum Kind : std::uint8_t { Clip, Button, Shape, Text, Picture };

    Kind kind = Clip;
    bool fVisible = true;
    bool fLayer = false;  // fades as one picture
    double alpha = 1;
    std::string name;
    Matrix matrix;
    std::shared_ptr<const ClipData> clip;  // Clip, Button
    DrawingPtr drawing;                    // Shape
    std::shared_ptr<const ArtText> text;
    std::string picture;               // its address
    Point size;                        // of the picture
    std::shared_ptr<const Path> mask;  // in the object's own space
};

struct KeyFrame {
    enum Tween : std::uint8_t { Hold, Linear, Ease };

    int frame = 1;
    Tween tween = Hold;
    std::string label;
    // Read from the file when the frame is first shown: see content().
    mutable DrawingPtr drawing;  // below the items
    mutable std::vector<ArtItem> items;
    mutable std::function<void(const KeyFrame&)> read;

    const KeyFrame& content() const {
        if (read) std::exchange(read, nullptr)(*this);
        return *this;
    }
};

struct ClipData {
    int totalFrames = 1;
    std::vector<KeyFrame> keys;  // by frame
    std::optional<Rect> grid;
};

}  // namespace runtime
