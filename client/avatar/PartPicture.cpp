#include "client/avatar/PartPicture.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "runtime/Hash.h"
#include "runtime/Loop.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

// --- looks ---

std::uint64_t PartLook::key() const {
    FigureColors used = colors;
    std::uint32_t channels = art->channels();
    for (const Over& one : over) channels |= one.art->channels();
    used.keepUsedBy(channels);
    Hash hash;
    hash << art->id();
    for (std::int64_t value :
         {std::int64_t(view), std::int64_t(used.skin), std::int64_t(used.hair), std::int64_t(used.eye),
          std::int64_t(used.brow), std::int64_t(eyeScale * 1000), std::int64_t(eyeOffset.x * 100),
          std::int64_t(eyeOffset.y * 100)}) {
        hash << std::uint64_t(value);
    }
    hash << (used.skinFill ? used.skinFill->version() : 0);
    if (art->hasStates()) hash << state;
    for (const Over& one : over) hash << one.art->id() << int(one.kind);
    return hash.value();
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

static constexpr double kStepsPerDoubling = 3;

static double pixelsPerUnit(int step) { return std::exp2(step / kStepsPerDoubling); }

int PartPicture::stepFor(double scale) {
    return int(std::clamp(std::ceil(kStepsPerDoubling * std::log2(std::max(scale, 0.01))), -4.0, 12.0));
}
double PartPicture::lowest(int step) { return step <= -4 ? 0 : pixelsPerUnit(step - 1) * 0.92; }
double PartPicture::highest(int step) { return step >= 12 ? 1e9 : pixelsPerUnit(step) * 1.04; }

std::shared_ptr<PartPicture> PartPicture::get(const std::vector<PartLook>& looks, int step) {
    Hash key;
    key << step;
    for (const PartLook& look : looks) key << look.key();
    std::shared_ptr<PartPicture>& picture = partPictures()[key.value()];
    const bool fNew = !picture;
    if (fNew) picture = std::make_shared<PartPicture>();
    picture->lastUse_ = ++partPictureUse;
    const std::shared_ptr<PartPicture> result = picture;
    if (fNew) {
        Loop::get().work([result, looks, step] { result->draw(looks, step); },
                         [result] {
                             result->fReady_ = true;
                             partPictureBytes += result->bytes();
                             trim();
                         });
    }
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
        idleBytes += picture->bytes();
    }
    std::sort(idle.begin(), idle.end());
    for (const auto& [use, key] : idle) {
        if (idleBytes <= kIdleBytes / 2) break;
        auto picture = partPictures().find(key);
        const std::size_t bytes = picture->second->bytes();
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
                const std::uint32_t added = kind == PartLook::Over::Draw ? from[x] : scaled(from[x], to[x] >> 24);
                to[x] = added + scaled(to[x], 255 - alpha);
            }
        }
    }
}

static void paintLook(Pixels& target, const PartLook& look, const Matrix& toPixels) {
    const auto paint = [&](Pixels& on, const PartArt& art) {
        for (const auto& [drawing, place] : look.drawings(art)) PixelTools::draw(on, *drawing, toPixels * place);
    };
    if (look.over.empty()) return paint(target, *look.art);
    Pixels own(target.width(), target.height());
    paint(own, *look.art);
    for (const PartLook::Over& over : look.over) {
        Pixels cut(target.width(), target.height());
        paint(cut, *over.art);
        combine(own, cut, over.kind);
    }
    combine(target, own, PartLook::Over::Draw);
}

void PartPicture::draw(const std::vector<PartLook>& looks, int step) {
    const double scale = pixelsPerUnit(step);
    Rect ink;
    for (const PartLook& look : looks) {
        for (const auto& [drawing, place] : look.drawings(*look.art)) ink = ink.united(place * drawing->ink());
    }
    ink = Matrix::scaling(scale, scale) * ink;
    if (ink.isEmpty()) return;
    // A clear border lets turned edges fade out.
    const double left = std::floor(ink.x) - 1, top = std::floor(ink.y) - 1;
    const int width = int(std::ceil(ink.right()) - left) + 1, height = int(std::ceil(ink.bottom()) - top) + 1;
    if (width > 4000 || height > 4000) return;
    const Matrix toPixels = Matrix::translation(-left, -top) * Matrix::scaling(scale, scale);
    pixels_ = std::make_unique<Pixels>(width, height);
    for (const PartLook& look : looks) paintLook(*pixels_, look, toPixels);
    place_ = toPixels.inverse();
}

void PartPicture::record(Recorder& recorder, const Matrix& place) const {
    if (pixels_) recorder.picture(*pixels_, place * place_);
}

}  // namespace zantalia
