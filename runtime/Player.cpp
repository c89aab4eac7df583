/*
 * Carries out a command list one step at a time with cairo and paintShape(), and saves pictures as
 * PNG. PlainPlayer works recursively: play() draws each command into an empty picture and merges
 * that into the target, and group() calls play() again for what lies between an opening command
 * and its end. Both hand back the index to go on from, so openings and ends must pair up. Cairo
 * works directly in the memory of the pixels.
 */
#include "runtime/Player.h"

#include <cairo.h>

#include <stdexcept>

#include "runtime/ShapePainter.h"

namespace runtime {

// Defined before the destructor, because unique_ptr needs the whole type to delete it.
struct Player::State {};

Player::Player() = default;
Player::~Player() = default;

namespace {

std::uint32_t transformed(const ColorTransform& t, std::uint32_t pixel) {
    std::uint32_t argb = unpremultiplied(pixel);
    // Offsets count on the scale of 0 to 255: 200 * 0.5 + 10 + 0.5 becomes 110. Clamping comes
    // before the cast, which isn't defined for negative results.
    auto channel = [&](int shift, double factor, double offset) {
        return std::uint32_t(std::clamp((argb >> shift & 255) * factor + offset + 0.5, 0.0, 255.0)) << shift;
    };
    return premultiplied(channel(24, t.alpha, t.alphaOffset) | channel(16, t.red, t.redOffset) |
                         channel(8, t.green, t.greenOffset) | channel(0, t.blue, t.blueOffset));
}

// One command after the other, each layer a picture as large as the target.
class PlainPlayer {
public:
    PlainPlayer(const DrawList& list) : list_(list) {}

    std::size_t play(Pixels& target, std::size_t at = 0) {
        while (at < list_.commands.size()) {
            const DrawCommand& c = list_.commands[at++];
            if (c.kind == DrawCommand::End || c.kind == DrawCommand::MaskEnd) break;
            Pixels part(target.width(), target.height());
            if (c.kind == DrawCommand::Picture) {
                picture(part, c);
            } else if (c.kind == DrawCommand::Shape) {
                paintShape(part, *c.drawing, c.matrix);
            } else if (c.kind != DrawCommand::Triangles) {
                at = group(part, c, at);
            }
            if (c.color >= 0) {
                for (int i = 0; i < int(part.bytes() / 4); ++i) {
                    // Clear pixels are left out, so an alpha offset doesn't make the empty part of
                    // the picture visible.
                    if (part.row(0)[i]) part.row(0)[i] = transformed(list_.colors[c.color], part.row(0)[i]);
                }
            }
            merge(target, part, c.blend, nullptr);
        }
        return at;
    }

private:
    std::size_t group(Pixels& part, const DrawCommand& c, std::size_t at) {
        Pixels mask(part.width(), part.height());
        if (c.kind == DrawCommand::Layer) return play(part, at);
        if (c.kind == DrawCommand::Clip) {
            Path path;
            path.rect(c.source);
            Drawing rect({{path, Paint::solid(0xFF000000), true, std::nullopt, nullptr}});
            paintShape(mask, c.drawing ? *c.drawing : rect, c.matrix);
        } else {
            // The mask's commands come first and stop at MaskEnd; the next play() goes on behind
            // it to the End of the group.
            at = play(mask, at);
        }
        Pixels inside(part.width(), part.height());
        at = play(inside, at);
        merge(part, inside, BlendMode::Normal, &mask);
        return at;
    }

    static cairo_surface_t* surface(const Pixels& pixels) {
        // Shares the memory without a copy, so the pixels must outlive the surface.
        auto* data = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.row(0)));
        return cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, pixels.width(), pixels.height(),
                                                   pixels.width() * 4);
    }

    static void merge(Pixels& target, const Pixels& part, BlendMode blend, const Pixels* mask) {
        // Indexed by the value of BlendMode, so the order must follow that enum.
        static constexpr cairo_operator_t operators[] = {
            CAIRO_OPERATOR_OVER, CAIRO_OPERATOR_MULTIPLY, CAIRO_OPERATOR_SCREEN,  CAIRO_OPERATOR_OVERLAY,
            CAIRO_OPERATOR_ADD,  CAIRO_OPERATOR_DEST_OUT, CAIRO_OPERATOR_DEST_IN, CAIRO_OPERATOR_OVER};
        cairo_surface_t *to = surface(target), *from = surface(part), *through = mask ? surface(*mask) : nullptr;
        cairo_t* cr = cairo_create(to);
        cairo_set_operator(cr, operators[int(blend)]);
        cairo_set_source_surface(cr, from, 0, 0);
        if (through) {
            // Only the mask's alpha counts, not its colours.
            cairo_mask_surface(cr, through, 0, 0);
        } else {
            cairo_paint(cr);
        }
        cairo_destroy(cr);
        cairo_surface_destroy(to);
        cairo_surface_destroy(from);
        if (through) cairo_surface_destroy(through);
    }

    static void picture(Pixels& part, const DrawCommand& c) {
        Path path;
        path.rect({0, 0, c.source.width, c.source.height});
        Paint paint;
        paint.kind = Paint::Picture;
        paint.fSmooth = c.fSmooth;
        // Brings the source's corner to 0, 0, where the path starts: with a source at 32, 16,
        // picture pixel 32, 16 is painted there.
        paint.matrix = Matrix::translation(-c.source.x, -c.source.y);
        // A pointer without ownership: the picture has to live until the list is played.
        paint.picture = PixelsPtr(PixelsPtr(), c.pixels);
        paintShape(part, Drawing({{path, paint, true, std::nullopt, nullptr}}), c.matrix);
    }

    const DrawList& list_;
};

}  // namespace

void Player::play(const DrawList& list, Pixels& target, std::uint32_t background) {
    std::fill_n(target.row(0), target.bytes() / 4, background);
    PlainPlayer(list).play(target);
    // The drawing above wrote straight into memory, which leaves the version as it was.
    target.touch();
}

Pixels drawn(const DrawList& list, int width, int height, std::uint32_t background) {
    Pixels target(width, height);
    Player().play(list, target, background);
    return target;
}

void savePng(const Pixels& pixels, const std::string& file) {
    auto* data = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.row(0)));
    cairo_surface_t* surface = cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, pixels.width(),
                                                                   pixels.height(), pixels.width() * 4);
    cairo_status_t status = cairo_surface_write_to_png(surface, file.c_str());
    cairo_surface_destroy(surface);
    // Checked after the surface is destroyed, so that throwing doesn't leak it.
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(file + ": " + cairo_status_to_string(status));
}

}  // namespace runtime
