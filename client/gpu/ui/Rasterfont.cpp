/*
 * Loads a raster font in steps: the JSON with the glyph numbers, then the picture file, then its
 * decoding. Each step starts the next, and finish ends the chain with Loaded or Failed and calls
 * those who wait. Metrics are divided by the font size while they are read, but the regions stay
 * in pixels in places_ until the decoded picture can be cut up.
 */
#include "client/gpu/ui/Rasterfont.h"

#include "client/gpu/assets/CacheTexture.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "runtime/Json.h"
#include "runtime/Pictures.h"
#include "runtime/Utf.h"

namespace zantalia {

using namespace runtime;

static std::string rasterfontUrl(const std::string& name, const char* kind) {
    return ManifestTexture::urlImagePathOffset() + "i/assets/fonts/" + name + kind;
}

Ref<Cancellable> Rasterfont::load(Autocleaner* autocleaner, const Callback<void(Rasterfont&)>& onLoaded) {
    auto callback = make<CancellableCallback<Rasterfont&>>(autocleaner, onLoaded);
    if (fLoaded() || fLoadFailed()) {
        // Calls back later here too, so that the caller gets its Cancellable first; self keeps the
        // font alive until then.
        Delayer::queue([self = Ref(this), callback] { callback->doCallback(*self); });
        return callback;
    }
    waiting_.push_back(callback);
    if (state_ == State::None) {
        state_ = State::Loading;
        CacheByteArray::loadBytes(rasterfontUrl(name_, ".json"), {this, &Rasterfont::onGlyphs});
    }
    return callback;
}

void Rasterfont::onGlyphs(const File& file) {
    const Json font = Json::parse(file ? *file : "");
    const double size = font["size"].number();
    // The divisions below need a size above 0.
    if (size <= 0) return finish(State::Failed);
    ascent_ = font["ascent"].number() / size;
    descent_ = font["descent"].number() / size;
    for (const auto& [character, numbers] : font["glyphs"].members()) {
        const auto number = [&numbers = numbers](int i) { return numbers[i].number(); };
        const std::u32string characters = toCharacters(character);
        if (characters.size() != 1) continue;
        const Rect region{number(0), number(1), number(2), number(3)};
        places_.push_back({characters[0], region});
        // At size 50, a region of 20 by 30 with an advance of 25 becomes 0.4 by 0.6 with an
        // advance of 0.5. The texture follows in onPicture.
        glyphs_[characters[0]] = {
            nullptr, {number(4) / size, number(5) / size, region.width / size, region.height / size}, number(6) / size};
    }
    CacheByteArray::loadBytes(rasterfontUrl(name_, ".png"), {this, &Rasterfont::onPictureFile});
}

void Rasterfont::onPictureFile(const File& file) {
    decodePictureLater(file ? *file : "", {this, &Rasterfont::onPicture});
}

void Rasterfont::onPicture(const PixelsPtr& pixels) {
    if (!pixels) return finish(State::Failed);
    const auto all = make<Texture>(pixels);
    for (const Place& place : std::exchange(places_, {})) {
        // An empty region leaves the texture null, while box and advance stay usable.
        if (place.region.isEmpty()) continue;
        glyphs_[place.character].texture = make<SubTexture>(all, SubTexture::Cut{.region = place.region, .frame = {}});
    }
    finish(State::Loaded);
}

void Rasterfont::finish(State state) {
    // A callback may drop the last reference to the font. The list is emptied before the calls, so
    // a callback that loads again does not change it while it is walked.
    const Ref<Rasterfont> keep(this);
    state_ = state;
    for (const auto& callback : std::exchange(waiting_, {})) callback->doCallback(*this);
}

const Rasterfont::Glyph* Rasterfont::glyph(char32_t c) const {
    auto found = glyphs_.find(c);
    return found == glyphs_.end() ? nullptr : &found->second;
}

}  // namespace zantalia
