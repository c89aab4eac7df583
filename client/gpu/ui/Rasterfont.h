#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "client/core/object_cleanup/Cancellable.h"
#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {
class Texture;
}

namespace zantalia {

// Letters in a picture: "i/assets/fonts/NAME.png" beside "NAME.json", which says where each one lies.
class Rasterfont : public Shared {
public:
    explicit Rasterfont(std::string name) : name_(std::move(name)) {}

    const std::string& name() const { return name_; }
    bool fLoaded() const { return state_ == State::Loaded; }
    bool fLoading() const { return state_ == State::Loading; }
    bool fLoadFailed() const { return state_ == State::Failed; }
    // Calls once it is there or could not be had.
    Ref<Cancellable> load(Autocleaner* autocleaner, const runtime::Callback<void(Rasterfont&)>& onLoaded);

    // All lengths are fractions of the font size.
    struct Glyph {
        Ref<runtime::Texture> texture;  // none: nothing to see
        runtime::Rect box;              // from the letter's place on the baseline
        double advance;
    };
    const Glyph* glyph(char32_t c) const;  // none: the font does not have it
    double ascent() const { return ascent_; }
    double descent() const { return descent_; }

private:
    enum class State { None, Loading, Loaded, Failed };
    using File = std::shared_ptr<const std::string>;
    void onGlyphs(const File& file);
    void onPictureFile(const File& file);
    void onPicture(const runtime::PixelsPtr& pixels);
    void finish(State state);

    const std::string name_;
    State state_ = State::None;
    std::vector<Ref<CancellableCallback<Rasterfont&>>> waiting_;
    struct Place {
        char32_t character;
        runtime::Rect region;  // pixels of the picture
    };
    std::vector<Place> places_;  // until the picture is there
    std::unordered_map<char32_t, Glyph> glyphs_;
    double ascent_ = 1, descent_ = 0.2;
};

}  // namespace zantalia
