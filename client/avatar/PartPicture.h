#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/avatar/PartArt.h"
#include "runtime/Pixels.h"

namespace runtime {
class Recorder;
}

namespace zantalia {

// All that decides how a part looks: its art, the view, the wearer's colours, and what lies over it or cuts it.
struct PartLook {
    struct Over {
        enum Kind : std::uint8_t { Erase, Keep, Tattoo, Draw };  // takes away, leaves only that, is drawn within it
        Kind kind;
        std::shared_ptr<const PartArt> art;
        bool operator==(const Over&) const = default;
    };

    std::shared_ptr<const PartArt> art;
    int view = 3;
    std::string state;
    FigureColors colors;
    double eyeScale = 1;
    runtime::Point eyeOffset;
    std::vector<Over> over;

    std::uint64_t key() const;
    // With the eyes where they belong.
    std::vector<std::pair<runtime::DrawingPtr, runtime::Matrix>> drawings(const PartArt& from) const;
    // As vectors, sharp at every size. What is made for it must be held until the list is played.
    void record(runtime::Recorder& recorder, std::vector<runtime::DrawingPtr>& held) const;
};

// Parts that move as one, as one finished picture, which the player only turns and places. Drawn beside the program's
// thread, shared by all who look the same.
class PartPicture {
public:
    // How many pixels a unit of the art takes. It goes up in steps, since people grow as they come nearer.
    static int stepFor(double scale);
    // The scales between which a step serves well.
    static double lowest(int step);
    static double highest(int step);

    // The lowest part first. It may not be ready yet.
    static std::shared_ptr<PartPicture> get(const std::vector<PartLook>& looks, int step);

    bool isReady() const { return fReady_; }
    void record(runtime::Recorder& recorder, const runtime::Matrix& place) const;

private:
    static void trim();
    void draw(const std::vector<PartLook>& looks, int step);  // any thread
    std::size_t bytes() const { return pixels_ ? pixels_->bytes() : 0; }

    std::unique_ptr<runtime::Pixels> pixels_;  // none: there is nothing to see
    runtime::Matrix place_;                    // of the pixels in the parts' space
    bool fReady_ = false;
    std::uint64_t lastUse_ = 0;
};

}  // namespace zantalia
