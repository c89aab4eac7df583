#include "runtime/painter/ShapePainter.h"

#include <cairo.h>

#include <utility>

#include "runtime/painter/Coverage.h"

namespace runtime {

namespace {

using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;
using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Pattern = std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)>;

cairo_matrix_t cairoMatrix(const Matrix& m) { return {m.a, m.b, m.c, m.d, m.tx, m.ty}; }

// Cairo only reads surfaces that are sources.
Surface surfaceOf(const Pixels& pixels) {
    auto* data = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.row(0)));
    return {cairo_image_surface_create_for_data(
                data, CAIRO_FORMAT_ARGB32, pixels.width(), pixels.height(), pixels.width() * 4),
            cairo_surface_destroy};
}

void addPath(cairo_t* cr, const Path& path) {
    cairo_new_path(cr);
    const Point* p = path.points.data();
    Point at;
    for (Path::Verb verb : path.verbs) {
        switch (verb) {
            case Path::Move:
                cairo_move_to(cr, p->x, p->y);
                break;
            case Path::Line:
                cairo_line_to(cr, p->x, p->y);
                break;
            case Path::Quad: {
                Point c1 = at + (p[0] - at) * (2.0 / 3), c2 = p[1] + (p[0] - p[1]) * (2.0 / 3);
                cairo_curve_to(cr, c1.x, c1.y, c2.x, c2.y, p[1].x, p[1].y);
                p += 1;
                break;
            }
            case Path::Cubic:
                cairo_curve_to(cr, p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
                p += 2;
                break;
            case Path::Close: {
                cairo_close_path(cr);
                double x = 0, y = 0;
                cairo_get_current_point(cr, &x, &y);
                at = {x, y};
                continue;
            }
        }
        at = *p++;
    }
}

Pattern patternOf(const Paint& paint) {
    static constexpr cairo_extend_t extends[] = {CAIRO_EXTEND_PAD, CAIRO_EXTEND_REFLECT, CAIRO_EXTEND_REPEAT};
    auto channel = [](std::uint32_t argb, int shift) { return (argb >> shift & 255) / 255.0; };
    if (paint.kind == Paint::Solid) {
        return {cairo_pattern_create_rgba(
                    channel(paint.argb, 16), channel(paint.argb, 8), channel(paint.argb, 0), channel(paint.argb, 24)),
                cairo_pattern_destroy};
    }
    Pattern pattern(nullptr, cairo_pattern_destroy);
    if (paint.kind == Paint::Picture) {
        if (!paint.picture || paint.picture->bytes() == 0) {
            return {cairo_pattern_create_rgba(0, 0, 0, 0), cairo_pattern_destroy};
        }
        pattern.reset(cairo_pattern_create_for_surface(surfaceOf(*paint.picture).get()));
        cairo_pattern_set_filter(pattern.get(), paint.fSmooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    } else {
        pattern.reset(paint.kind == Paint::Linear
                          ? cairo_pattern_create_linear(0, 0, 1, 0)
                          : cairo_pattern_create_radial(std::clamp(paint.focal, -0.99, 0.99), 0, 0, 0, 0, 1));
        for (const GradientStop& s : paint.stops) {
            cairo_pattern_add_color_stop_rgba(pattern.get(), s.offset, channel(s.argb, 16), channel(s.argb, 8),
                                              channel(s.argb, 0), channel(s.argb, 24));
        }
    }
    cairo_pattern_set_extend(pattern.get(), extends[paint.spread]);
    cairo_matrix_t inverse = cairoMatrix(paint.matrix.inverse());
    cairo_pattern_set_matrix(pattern.get(), &inverse);
    return pattern;
}

void applyStroke(cairo_t* cr, const Stroke& stroke, double scale) {
    static constexpr cairo_line_cap_t caps[] = {CAIRO_LINE_CAP_BUTT, CAIRO_LINE_CAP_ROUND, CAIRO_LINE_CAP_SQUARE};
    static constexpr cairo_line_join_t joins[] = {CAIRO_LINE_JOIN_MITER, CAIRO_LINE_JOIN_ROUND, CAIRO_LINE_JOIN_BEVEL};
    cairo_set_line_width(cr, std::max(stroke.width, 1 / scale));  // no line is thinner than a pixel
    cairo_set_line_cap(cr, caps[stroke.cap]);
    cairo_set_line_join(cr, joins[stroke.join]);
    cairo_set_miter_limit(cr, std::max(stroke.miterLimit, 1.0));
}

class FigurePainter {
public:
    FigurePainter(Pixels& target, const Matrix& to, bool fShapeOnly)
        : target_(target),
          to_(to),
          seen_{0, 0, double(target.width()), double(target.height())},
          fShapeOnly_(fShapeOnly) {}
    ~FigurePainter() {
        if (surface_) cairo_surface_flush(surface_.get());
    }

    void paint(const Drawing& drawing) {
        for (std::size_t i = 0; i < drawing.figures().size(); ++i) {
            // Thin lines are drawn wider than they are.
            if ((to_ * drawing.figureInk()[i]).grown(1).intersects(seen_)) paint(drawing.figures()[i]);
        }
    }

private:
    void paint(const Figure& figure) {
        if (!fInGroup_ && isPlain(figure)) return paintPlain(figure);
        cairo_t* cr = cairo();
        if (figure.clip) {
            cairo_save(cr);
            addPath(cr, *figure.clip);
            cairo_set_fill_rule(cr, CAIRO_FILL_RULE_WINDING);
            cairo_clip(cr);
        }
        if (figure.group) {
            cairo_push_group(cr);
            const bool fWasInGroup = std::exchange(fInGroup_, true);
            paint(*figure.group);
            fInGroup_ = fWasInGroup;
            cairo_pop_group_to_source(cr);
            cairo_paint_with_alpha(cr, fShapeOnly_ ? 1 : figure.groupAlpha);
        } else {
            addPath(cr, figure.path);
        }
        if (figure.fill) {
            cairo_set_fill_rule(cr, figure.fEvenOdd ? CAIRO_FILL_RULE_EVEN_ODD : CAIRO_FILL_RULE_WINDING);
            setSource(*figure.fill);
            cairo_fill_preserve(cr);
        }
        if (figure.stroke) {
            setSource(figure.stroke->paint);
            applyStroke(cr, *figure.stroke, to_.scale());
            cairo_stroke(cr);
        }
        if (figure.clip) cairo_restore(cr);
    }

    // In one colour, which needs no Cairo.
    bool isPlain(const Figure& figure) const {
        auto isSolid = [&](const Paint& paint) { return fShapeOnly_ || paint.kind == Paint::Solid; };
        return !figure.clip && !figure.group && (!figure.fill || isSolid(*figure.fill)) &&
               (!figure.stroke || isSolid(figure.stroke->paint));
    }

    void paintPlain(const Figure& figure) {
        if (!coverage_) coverage_ = std::make_unique<Coverage>(target_.width(), target_.height());
        if (surface_) cairo_surface_flush(surface_.get());
        auto color = [&](const Paint& paint) { return fShapeOnly_ ? 0xFF000000 : paint.argb; };
        if (figure.fill && color(*figure.fill) >> 24) {
            coverage_->fill(figure.path, to_);
            coverage_->paint(target_, color(*figure.fill), figure.fEvenOdd);
        }
        if (figure.stroke && color(figure.stroke->paint) >> 24) {
            coverage_->stroke(figure.path, *figure.stroke, to_);
            coverage_->paint(target_, color(figure.stroke->paint), false);
        }
        if (surface_) cairo_surface_mark_dirty(surface_.get());
    }

    cairo_t* cairo() {
        if (context_) return context_.get();
        surface_ = surfaceOf(target_);
        context_.reset(cairo_create(surface_.get()));
        cairo_set_tolerance(context_.get(), 0.1);
        const cairo_matrix_t matrix = cairoMatrix(to_);
        cairo_set_matrix(context_.get(), &matrix);
        return context_.get();
    }

    void setSource(const Paint& paint) {
        if (fShapeOnly_) {
            cairo_set_source_rgba(cairo(), 0, 0, 0, 1);
        } else {
            cairo_set_source(cairo(), patternOf(paint).get());
        }
    }

    Pixels& target_;
    std::unique_ptr<Coverage> coverage_;
    Surface surface_{nullptr, cairo_surface_destroy};
    Context context_{nullptr, cairo_destroy};
    Matrix to_;
    Rect seen_;
    bool fShapeOnly_;
    bool fInGroup_ = false;
};

}  // namespace

void paintShape(Pixels& target, const Drawing& drawing, const Matrix& matrix, int left, int top, bool fShapeOnly) {
    if (target.bytes() == 0 || matrix.determinant() == 0 || !std::isfinite(matrix.determinant())) return;
    FigurePainter(target, Matrix::translation(-left, -top) * matrix, fShapeOnly).paint(drawing);
}

}  // namespace runtime
