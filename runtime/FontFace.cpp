#include "runtime/FontFace.h"

#include <cairo.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <set>
#include <utility>

namespace runtime {

namespace {

constexpr double kSlant = 0.2;
constexpr std::size_t kKeptTexts = 8192;
constexpr std::size_t kKeptMasks = 8192;

hb_draw_funcs_t* outlineFunctions() {
    static hb_draw_funcs_t* functions = [] {
        hb_draw_funcs_t* f = hb_draw_funcs_create();
        hb_draw_funcs_set_move_to_func(
            f, [](auto*, void* path, auto*, float x, float y, void*) { static_cast<Path*>(path)->moveTo({x, y}); },
            nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(
            f, [](auto*, void* path, auto*, float x, float y, void*) { static_cast<Path*>(path)->lineTo({x, y}); },
            nullptr, nullptr);
        hb_draw_funcs_set_quadratic_to_func(
            f,
            [](auto*, void* path, auto*, float cx, float cy, float x, float y, void*) {
                static_cast<Path*>(path)->quadTo({cx, cy}, {x, y});
            },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            f,
            [](auto*, void* path, auto*, float c1x, float c1y, float c2x, float c2y, float x, float y, void*) {
                static_cast<Path*>(path)->cubicTo({c1x, c1y}, {c2x, c2y}, {x, y});
            },
            nullptr, nullptr);
        hb_draw_funcs_set_close_path_func(
            f, [](auto*, void* path, auto*, void*) { static_cast<Path*>(path)->close(); }, nullptr, nullptr);
        hb_draw_funcs_make_immutable(f);
        return f;
    }();
    return functions;
}

std::shared_ptr<Pixels> decodeGlyph(hb_blob_t* png) {
    struct Source {
        const char* data;
        unsigned left;
    } source;
    source.data = hb_blob_get_data(png, &source.left);
    cairo_surface_t* surface = cairo_image_surface_create_from_png_stream(
        [](void* closure, unsigned char* to, unsigned length) {
            Source& from = *static_cast<Source*>(closure);
            if (length > from.left) return CAIRO_STATUS_READ_ERROR;
            std::memcpy(to, from.data, length);
            from.data += length;
            from.left -= length;
            return CAIRO_STATUS_SUCCESS;
        },
        &source);
    std::shared_ptr<Pixels> pixels;
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS &&
        cairo_image_surface_get_format(surface) == CAIRO_FORMAT_ARGB32) {
        int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
        pixels = std::make_shared<Pixels>(width, height);
        for (int y = 0; y < height; ++y) {
            std::memcpy(pixels->row(y),
                        cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface), width * 4);
        }
    }
    cairo_surface_destroy(surface);
    return pixels;
}

void tracePath(cairo_t* cairo, const Path& path) {
    const Point* p = path.points.data();
    Point last;
    for (Path::Verb verb : path.verbs) {
        switch (verb) {
            case Path::Move:
                cairo_move_to(cairo, p[0].x, p[0].y);
                break;
            case Path::Line:
                cairo_line_to(cairo, p[0].x, p[0].y);
                break;
            case Path::Quad: {
                const Point one = last + (p[0] - last) * (2 / 3.0), two = p[1] + (p[0] - p[1]) * (2 / 3.0);
                cairo_curve_to(cairo, one.x, one.y, two.x, two.y, p[1].x, p[1].y);
                break;
            }
            case Path::Cubic:
                cairo_curve_to(cairo, p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
                break;
            case Path::Close:
                cairo_close_path(cairo);
                continue;
        }
        p += verb == Path::Cubic ? 3 : verb == Path::Quad ? 2 : 1;
        last = p[-1];
    }
}

std::shared_ptr<Pixels> halved(const Pixels& from) {
    auto to = std::make_shared<Pixels>((from.width() + 1) / 2, (from.height() + 1) / 2);
    for (int y = 0; y < to->height(); ++y) {
        const std::uint32_t* rows[] = {from.row(2 * y), from.row(std::min(2 * y + 1, from.height() - 1))};
        for (int x = 0; x < to->width(); ++x) {
            int next = std::min(2 * x + 1, from.width() - 1);
            std::uint32_t odd = 0x00020002, even = 0x00020002;  // alpha and green, red and blue: sums of four
            for (const std::uint32_t* row : rows) {
                for (std::uint32_t pixel : {row[2 * x], row[next]}) {
                    odd += pixel >> 8 & 0x00FF00FF;
                    even += pixel & 0x00FF00FF;
                }
            }
            to->row(y)[x] = (odd >> 2 & 0x00FF00FF) << 8 | (even >> 2 & 0x00FF00FF);
        }
    }
    return to;
}

// Once for all faces in it. None when it can't be read.
hb_blob_t* fontFile(const std::string& path) {
    static auto& files = *new std::unordered_map<std::string, hb_blob_t*>;
    auto [entry, fNew] = files.try_emplace(path, nullptr);
    if (fNew) entry->second = hb_blob_create_from_file(path.c_str());
    if (hb_blob_get_length(entry->second)) return entry->second;
    files.erase(entry);
    return nullptr;
}

// What the device was asked for.
struct {
    std::set<std::string> asked, coming;
    int missed = 0;
    std::vector<std::function<void()>> whenMore;
} wanted;

}  // namespace

const FontFace* FontFace::open(const std::string& file, int number, bool fSlant) {
    static auto& faces = *new std::unordered_map<std::string, const FontFace*>;  // kept to the end
    auto [entry, fNew] = faces.try_emplace(file + '#' + std::to_string(number) + (fSlant ? "/" : ""), nullptr);
    if (!fNew) return entry->second;
    hb_blob_t* blob = wanted.coming.contains(file) ? nullptr : fontFile(file);
    if (!blob) {
        if (isComing(file)) faces.erase(entry);
        return nullptr;
    }
    hb_face_t* data = hb_face_create(blob, number);
    if (hb_face_get_glyph_count(data) == 0) {
        hb_face_destroy(data);
        return nullptr;
    }
    auto* face = new FontFace;
    face->file_ = file;
    face->font_ = hb_font_create(data);
    unsigned count = 0;
    hb_blob_t* table = hb_face_reference_table(data, HB_TAG('P', 'a', 'r', 't'));
    const char* numbers = hb_blob_get_data(table, &count);
    if (count == hb_face_get_glyph_count(data)) face->parts_ = {numbers, count};
    hb_blob_destroy(table);  // the file stays mapped
    face->em_ = hb_face_get_upem(data);
    face->fColored_ = hb_ot_color_has_png(data);
    face->fSlant_ = fSlant;
    if (face->fColored_) hb_font_set_ppem(face->font_, 0xFFFF, 0xFFFF);  // the biggest pictures
    hb_position_t ascent, descent;
    if (hb_ot_metrics_get_position(face->font_, HB_OT_METRICS_TAG_HORIZONTAL_CLIPPING_ASCENT, &ascent) &&
        hb_ot_metrics_get_position(face->font_, HB_OT_METRICS_TAG_HORIZONTAL_CLIPPING_DESCENT, &descent)) {
        face->ascent_ = ascent / face->em_;
        face->descent_ = descent / face->em_;
    }
    hb_face_destroy(data);
    return entry->second = face;
}

bool FontFace::has(char32_t c) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(font_, c, &glyph);
}

const std::shared_ptr<const FontFace::Glyphs>& FontFace::shape(std::u32string_view text, bool fRightToLeft) const {
    auto& kept = shaped_[fRightToLeft];
    if (kept.size() > kKeptTexts) kept.clear();
    auto& result = kept[std::u32string(text)];
    if (result) return result;

    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(
        buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, fRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_shape(font_, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    auto glyphs = std::make_shared<Glyphs>(count);
    const float unit = float(1 / em_);
    for (unsigned i = 0; i < count; ++i) {
        (*glyphs)[i] = {infos[i].codepoint, int(infos[i].cluster), positions[i].x_advance * unit,
                        positions[i].x_offset * unit, -positions[i].y_offset * unit};
    }
    result = std::move(glyphs);
    return result;
}

hb_font_t* FontFace::partWith(std::uint32_t glyph) const {
    if (parts_.empty()) return font_;
    const char number = parts_[glyph];
    hb_font_t*& part = opened_[number];
    if (part) return part;
    const std::string file = file_ + "." + std::to_string(std::uint8_t(number));
    std::error_code error;
    if (!std::filesystem::exists(file, error)) {
        isComing(file);
        return nullptr;
    }
    hb_face_t* data = hb_face_create(fontFile(file), 0);
    part = hb_font_create(data);
    hb_face_destroy(data);
    if (fColored_) hb_font_set_ppem(part, 0xFFFF, 0xFFFF);
    return part;
}

// Glyphs keep their order there, behind the sign for a missing one.
std::uint32_t FontFace::numberInPart(std::uint32_t glyph) const {
    if (parts_.empty() || glyph == 0) return glyph;
    return std::uint32_t(1 + std::count(parts_.begin() + 1, parts_.begin() + glyph, parts_[glyph]));
}

// Asks for it once.
bool FontFace::isComing(const std::string& file) {
    if (wanted.asked.insert(file).second && fetch(file)) wanted.coming.insert(file);
    const bool fComing = wanted.coming.contains(file);
    wanted.missed += fComing;
    return fComing;
}

int FontFace::numMissed() { return wanted.missed; }

void FontFace::whenMore(std::function<void()> showAnew) { wanted.whenMore.push_back(std::move(showAnew)); }

void FontFace::came(const std::string& file) {
    wanted.coming.erase(file);
    for (const auto& showAnew : std::exchange(wanted.whenMore, {})) showAnew();
}

const Path& FontFace::outline(std::uint32_t glyph) const {
    static const Path none;
    auto [entry, fNew] = outlines_.try_emplace(glyph);
    if (!fNew) return entry->second;
    hb_font_t* part = partWith(glyph);
    if (!part) {
        outlines_.erase(entry);
        return none;
    }
    Path path;
#if HB_VERSION_ATLEAST(7, 0, 0)
    hb_font_draw_glyph(part, numberInPart(glyph), outlineFunctions(), &path);
#else
    hb_font_get_glyph_shape(part, numberInPart(glyph), outlineFunctions(), &path);
#endif
    entry->second.add(path, Matrix{1 / em_, 0, fSlant_ ? kSlant / em_ : 0, -1 / em_, 0, 0});
    return entry->second;
}

std::size_t FontFace::MaskHash::operator()(const MaskKey& key) const {
    std::size_t hash = key.glyph * 4 + key.phase;
    for (float size : {key.x, key.y}) hash = hash * 0x9E3779B97F4A7C15 + std::hash<float>()(size);
    return hash;
}

std::shared_ptr<const FontFace::Mask> FontFace::mask(std::uint32_t glyph, float pixelsPerEmX, float pixelsPerEmY,
                                                     int phase) const {
    if (masks_.size() > kKeptMasks) masks_.clear();
    if (!isHere(glyph)) return std::make_shared<Mask>();
    std::shared_ptr<const Mask>& kept = masks_[{glyph, pixelsPerEmX, pixelsPerEmY, phase}];
    if (kept) return kept;
    auto mask = std::make_shared<Mask>();
    kept = mask;
    if (outline(glyph).isEmpty()) return mask;
    Path path;
    path.add(outline(glyph), {pixelsPerEmX, 0, 0, pixelsPerEmY, phase * 0.25, 0});
    const Rect box = path.bounds();
    mask->left = int(std::floor(box.x));
    mask->top = int(std::floor(box.y));
    mask->width = int(std::ceil(box.right())) - mask->left;
    mask->height = int(std::ceil(box.bottom())) - mask->top;
    const int stride = cairo_format_stride_for_width(CAIRO_FORMAT_A8, mask->width);
    std::vector<std::uint8_t> rows(std::size_t(stride) * mask->height);
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(rows.data(), CAIRO_FORMAT_A8, mask->width, mask->height, stride);
    cairo_t* cairo = cairo_create(surface);
    cairo_translate(cairo, -mask->left, -mask->top);
    tracePath(cairo, path);
    cairo_fill(cairo);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    mask->coverage.resize(std::size_t(mask->width) * mask->height);
    for (int y = 0; y < mask->height; ++y) {
        std::copy_n(rows.data() + y * stride, mask->width, mask->coverage.data() + y * mask->width);
    }
    return mask;
}

const std::vector<FontFace::Picture>& FontFace::pictures(std::uint32_t glyph) const {
    static const std::vector<Picture> none;
    auto [entry, fNew] = pictures_.try_emplace(glyph);
    std::vector<Picture>& pictures = entry->second;
    if (!fNew) return pictures;
    hb_font_t* part = partWith(glyph);
    if (!part) {
        pictures_.erase(entry);
        return none;
    }
    const std::uint32_t number = numberInPart(glyph);
    hb_blob_t* png = hb_ot_color_glyph_reference_png(part, number);
    std::shared_ptr<Pixels> pixels = hb_blob_get_length(png) ? decodeGlyph(png) : nullptr;
    hb_blob_destroy(png);
    hb_glyph_extents_t e;
    if (!pixels || !hb_font_get_glyph_extents(part, number, &e)) return pictures;
    Rect box{e.x_bearing / em_, -e.y_bearing / em_, e.width / em_, -e.height / em_};
    pictures.push_back({pixels, box});
    while (pixels->height() > 12) {
        pixels = halved(*pixels);
        pictures.push_back({pixels, box});
    }
    return pictures;
}

FontFace::Picture FontFace::picture(std::uint32_t glyph, double pixelsPerEm) const {
    const std::vector<Picture>& all = pictures(glyph);
    if (all.empty()) return {};
    std::size_t best = 0;
    while (best + 1 < all.size() && all[best + 1].pixels->height() >= all[0].box.height * pixelsPerEm) ++best;
    return all[best];
}

}  // namespace runtime
