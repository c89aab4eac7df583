#include "client/avatar/PartPicture.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "runtime/Loop.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

// --- looks ---

static void mix(std::uint64_t& hash, std::uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15;
    hash ^= hash >> 29;
}

std::uint64_t PartLook::key() const {
    FigureColors used = colors;
    std::uint32_t channels = art->channels();
    for (const Over& one : over) channels |= one.art->channels();
    used.keepUsedBy(channels);
    std::uint64_t hash = 1;
    mix(hash, art->id());
    for (std::int64_t value : {std::int64_t(view), std::int64_t(used.skin), std::int64_t(used.hair),
                               std::int64_t(used.eye), std::int64_t(used.brow), std::int64_t(eyeScale * 1000),
                               std::int64_t(eyeOffset.x * 100), std::int64_t(eyeOffset.y * 100)}) {
        mix(hash, std::uint64_t(value));
    }
    mix(hash, used.skinFill ? used.skinFill->version() : 0);
    mix(hash, art->hasStates() ? std::hash<std::string>()(state) : 0);
    for (const Over& one : over) {
        mix(hash, one.art->id());
        mix(hash, one.kind);
    }
    return hash;
}

std::vector<std::pair<DrawingPtr, Matrix>> PartLook::drawings(const PartArt& from) const {
    std::vector<std::pair<DrawingPtr, Matrix>> drawings;
    for (const PartArt::Piece& piece : from.pieces(view, state)) {
        Matrix place = piece.place;
        if (piece.fEye) {  // both away from the middle, or towards it
            const double side = view == 1 || view == 5 ? 0 : place.tx < 0 ? -1 : 1;
            place = Matrix::translation(side * eyeOffset.x, eyeOffset.y) * place * Matrix::scaling(eyeScale, eyeScale);
        }
        drawings.emplace_back(colors.applyTo(piece.drawing), place);
    }
    return drawings;
}

void PartLook::record(Recorder& recorder, std::vector<DrawingPtr>& held) const {
    static constexpr BlendMode modes[] = {BlendMode::Erase, BlendMode::Alpha, BlendMode::Normal};
    const auto add = [&](const PartArt& from) {
        for (auto& [drawing, place] : drawings(from)) {
            recorder.shape(*drawing, place);
            held.push_back(drawing);
        }
    };
    if (over.empty()) return add(*art);
    const Rect bounds = art->bounds(view).grown(2);
    recorder.layer(BlendMode::Layer, bounds);
    add(*art);
    for (const Over& one : over) {
        recorder.layer(modes[one.kind], bounds);
        add(*one.art);
        recorder.end();
    }
    recorder.end();
}

// --- pictures ---

static constexpr std::size_t kIdleBytes = 24 << 20;  // of pictures that nobody shows just now

static std::unordered_map<std::uint64_t, std::shared_ptr<PartPicture>>& partPictures() {
    static auto& pictures = *new std::unordered_map<std::uint64_t, std::shared_ptr<PartPicture>>;
    return pictures;
}
static std::size_t partPictureBytes = 0;
static std::uint64_t partPictureUse = 0;

static double pixelsPerUnit(int step) {
    return std::exp2(step / 2.0);
}

int PartPicture::stepFor(double scale) {
    return int(std::clamp(std::ceil(2 * std::log2(std::max(scale, 0.01))), -3.0, 8.0));
}

bool PartPicture::isStillGood(int step, double scale) {
    return step == stepFor(scale) || (scale <= pixelsPerUnit(step) * 1.05 && scale > pixelsPerUnit(step) * 0.6);
}

std::shared_ptr<PartPicture> PartPicture::get(const PartLook& look, int step, const Callback<void()>& done) {
    std::uint64_t key = look.key();
    mix(key, std::uint64_t(step + 100));
    std::shared_ptr<PartPicture>& picture = partPictures()[key];
    const bool fNew = !picture;
    if (fNew) {
        picture = std::make_shared<PartPicture>();
        picture->step_ = step;
    }
    picture->lastUse_ = ++partPictureUse;
    if (!picture->fReady_ && done) picture->waiting_.push_back(done);
    const std::shared_ptr<PartPicture> result = picture;
    if (!fNew) return result;
    Loop::get().work([result, look] { result->draw(look); },
                     [result] {
                         result->fReady_ = true;
                         partPictureBytes += result->pixels_ ? result->pixels_->bytes() : 0;
                         trim();
                         for (const auto& callback : std::exchange(result->waiting_, {})) callback();
                     });
    return result;
}

// Somebody may turn back any moment, so what was shown last stays for a while.
void PartPicture::trim() {
    static std::size_t next = kIdleBytes;
    if (partPictureBytes < next) return;
    std::vector<std::pair<std::uint64_t, std::uint64_t>> idle;  // by last use
    std::size_t idleBytes = 0;
    for (const auto& [key, picture] : partPictures()) {
        if (picture.use_count() > 1 || !picture->fReady_) continue;
        idle.emplace_back(picture->lastUse_, key);
        idleBytes += picture->pixels_ ? picture->pixels_->bytes() : 0;
    }
    std::sort(idle.begin(), idle.end());
    for (const auto& [use, key] : idle) {
        if (idleBytes <= kIdleBytes / 2) break;
        auto picture = partPictures().find(key);
        const std::size_t bytes = picture->second->pixels_ ? picture->second->pixels_->bytes() : 0;
        idleBytes -= bytes;
        partPictureBytes -= bytes;
        partPictures().erase(picture);
    }
    next = partPictureBytes + kIdleBytes / 2;
}

static void combine(Pixels& target, const Pixels& over, PartLook::Over::Kind kind) {
    const auto scaled = [](std::uint32_t pixel, std::uint32_t by) {  // by: 0 to 255
        const std::uint32_t rb = (pixel & 0x00FF00FF) * by + 0x00800080,
                            ag = (pixel >> 8 & 0x00FF00FF) * by + 0x00800080;
        return ((rb + (rb >> 8 & 0x00FF00FF)) >> 8 & 0x00FF00FF) | ((ag + (ag >> 8 & 0x00FF00FF)) & 0xFF00FF00);
    };
    for (int y = 0; y < target.height(); ++y) {
        std::uint32_t* to = target.row(y);
        const std::uint32_t* from = over.row(y);
        for (int x = 0; x < target.width(); ++x) {
            const std::uint32_t alpha = from[x] >> 24;
            if (kind == PartLook::Over::Keep) {
                to[x] = scaled(to[x], alpha);
            } else if (kind == PartLook::Over::Erase) {
                to[x] = scaled(to[x], 255 - alpha);
            } else if (alpha) {
                to[x] = scaled(from[x], to[x] >> 24) + scaled(to[x], 255 - alpha);
            }
        }
    }
}

void PartPicture::draw(const PartLook& look) {
    const double scale = pixelsPerUnit(step_);
    const Matrix enlarged = Matrix::scaling(scale, scale);
    const auto drawings = look.drawings(*look.art);
    Rect ink;
    for (const auto& [drawing, place] : drawings) ink = ink.united(enlarged * place * drawing->ink());
    if (ink.isEmpty()) return;
    // A clear border lets turned edges fade out.
    const double left = std::floor(ink.x) - 1, top = std::floor(ink.y) - 1;
    const int width = int(std::ceil(ink.right()) - left) + 1, height = int(std::ceil(ink.bottom()) - top) + 1;
    if (width > 4000 || height > 4000) return;
    const Matrix toPixels = Matrix::translation(-left, -top) * enlarged;
    pixels_ = std::make_unique<Pixels>(width, height);
    for (const auto& [drawing, place] : drawings) PixelTools::draw(*pixels_, *drawing, toPixels * place);
    for (const PartLook::Over& over : look.over) {
        Pixels cut(width, height);
        for (const auto& [drawing, place] : look.drawings(*over.art)) {
            PixelTools::draw(cut, *drawing, toPixels * place);
        }
        combine(*pixels_, cut, over.kind);
    }
    place_ = toPixels.inverse();
}

void PartPicture::record(Recorder& recorder) const {
    if (pixels_) recorder.picture(*pixels_, place_);
}

}  // namespace zantalia
