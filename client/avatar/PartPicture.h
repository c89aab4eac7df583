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
        enum Kind : std::uint8_t { Erase, Keep, Tattoo };  // takes away, leaves only that, or is drawn on it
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

// A part as a finished picture, which the player only turns and places. Drawn beside the program's thread, shared by
// all who look the same.
class PartPicture {
public:
    // Pixels to a unit of the art. The sizes go up in steps, since people grow as they come nearer.
    static int stepFor(double scale);
    static bool isStillGood(int step, double scale);

    // It may not be ready yet; then `done` is called when it is.
    static std::shared_ptr<PartPicture> get(const PartLook& look, int step, const runtime::Callback<void()>& done);

    bool isReady() const { return fReady_; }
    int step() const { return step_; }
    void record(runtime::Recorder& recorder) const;

private:
    static void trim();
    void draw(const PartLook& look);  // any thread

    std::unique_ptr<runtime::Pixels> pixels_;  // none: there is nothing to see
    runtime::Matrix place_;                    // of the pixels in the part's space
    int step_ = 0;
    bool fReady_ = false;
    std::uint64_t lastUse_ = 0;
    std::vector<runtime::Callback<void()>> waiting_;
};

}  // namespace zantalia
