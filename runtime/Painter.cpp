#include "runtime/Painter.h"

#include <cairo.h>

#include <filesystem>
#include <stdexcept>

#include "runtime/painter/Scene.h"

namespace runtime {

struct Painter::State {
    Scene scene;
    Shown shown;
    std::uint64_t version = 0;  // of the target that shows it
    std::uint32_t background = 0;
    std::vector<Rect> changed;
};

Painter::Painter() : state_(std::make_unique<State>()) {}
Painter::~Painter() = default;

static Box all(const Pixels& pixels) { return {0, 0, pixels.width(), pixels.height()}; }

void Painter::paint(const DrawList& list, Pixels& target, std::uint32_t background) {
    State& s = *state_;
    if (target.version() != s.version || background != s.background) s.shown = {};
    s.background = background;
    std::vector<Box> changed;
    s.scene.prepare(list, 0, std::uint32_t(list.commands.size()), {}, all(target));
    s.scene.draw(target, 0, 0, {false, background}, &s.shown, &changed);
    if (!changed.empty()) target.touch();
    s.version = target.version();
    s.changed.clear();
    for (const Box& b : changed)
        s.changed.push_back({double(b.x0), double(b.y0), double(b.width()), double(b.height())});
    keptPictures().trim();
}

const std::vector<Rect>& Painter::changedAreas() const { return state_->changed; }

void drawAhead(const DrawList& list, int width, int height, double until) {
    Scene scene;
    scene.prepare(list, 0, std::uint32_t(list.commands.size()), {}, {0, 0, width, height});
    scene.makeAllPictures(width, height, until);
}

void drawOver(const DrawList& list, Pixels& target) {
    Scene scene;
    scene.prepare(list, 0, std::uint32_t(list.commands.size()), {}, all(target));
    scene.draw(target, 0, 0, {true, 0});
    target.touch();
}

Pixels drawn(const DrawList& list, int width, int height, std::uint32_t background) {
    Pixels target(width, height, background);
    drawOver(list, target);
    return target;
}

void savePng(const Pixels& pixels, const std::string& file) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
    auto* data = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.row(0)));
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        data, CAIRO_FORMAT_ARGB32, pixels.width(), pixels.height(), pixels.width() * 4);
    cairo_status_t status = cairo_surface_write_to_png(surface, file.c_str());
    cairo_surface_destroy(surface);
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(file + ": " + cairo_status_to_string(status));
}

}  // namespace runtime
