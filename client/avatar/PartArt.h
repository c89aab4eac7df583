#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/avatar/FigureColors.h"
#include "runtime/Callback.h"

namespace runtime {
struct ClipData;
}

namespace zantalia {

// What one part of an item is drawn with: six views, some of them with several looks ("shut" eyes, an "open" hand).
// Never changed once it is made, so that workers may draw from it. (0, 0) is the marker that the part hangs from.
class PartArt {
public:
    struct Piece {
        runtime::DrawingPtr drawing;
        runtime::Matrix place;
        bool fEye = false;  // its own middle is at (0, 0)
        bool fHead = false;
    };
    using Pieces = std::vector<Piece>;
    using Done = runtime::Callback<void(std::shared_ptr<const PartArt>)>;

    // Fetched and read once for all who hold it, beside the program's thread. None when there is no such art.
    static void load(const std::string& url, const Done& done);
    // Makes way for other files: what nobody waits for any more isn't fetched, unless it has begun to come.
    static void dropUnwanted();
    // Any thread may call these.
    static std::shared_ptr<const PartArt> read(std::string_view file, const std::string& url);
    static std::shared_ptr<const PartArt> read(const runtime::ClipData& clip);

    // A state that this view doesn't have gives its first one.
    const Pieces& pieces(int view, std::string_view state = {}) const;
    bool hasStates() const { return fStates_; }
    std::uint64_t id() const { return id_; }
    std::uint32_t channels() const;  // of the wearer's colours that it has a use for
    // Whether nothing of the other one shows when this one lies on it.
    bool covers(const PartArt& other, int view) const;
    runtime::Rect bounds(int view) const;
    runtime::Rect headBounds(int view) const;  // of what is called "head" in a costume; empty without
    bool contains(int view, runtime::Point p) const;

private:
    struct Look {
        std::string state;
        Pieces pieces;
    };
    // Which squares of one unit the art touches, and which it fills. Columns are bits.
    struct Cover {
        static constexpr int kLeft = -32, kTop = -64, kRows = 128;
        std::vector<std::uint64_t> touched, filled;
        bool fFits = false;
    };
    struct View {
        std::vector<Look> looks;
        Cover cover;  // of art without states
    };
    const View& view(int number) const;

    void finish();
    static Cover coverOf(const Pieces& pieces);

    std::vector<View> views_;
    bool fStates_ = false;
    mutable std::atomic<std::uint32_t> channels_ = FigureColors::kNotKnown;
    std::uint64_t id_ = 0;
};

}  // namespace zantalia
