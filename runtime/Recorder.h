#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/DrawList.h"

namespace runtime {

// The commands of a list that draw the letters of a text.
struct DrawnText {
    const DisplayObject* text;
    std::size_t begin, end;
};

// Takes what objects draw, in their own space, and writes it into a list with the place and colour that their parents
// give them.
class Recorder {
public:
    // Of a picture aside from the screen: what changed since the last frame still counts as changed. Ahead: the object
    // is still hidden.
    enum Purpose { Screen, Aside, Ahead };
    explicit Recorder(DrawList& list, Purpose purpose = Screen)
        : list_(list), purpose_(purpose == Screen ? Screen : Aside), fHidden_(purpose == Ahead) {}

    void picture(const Pixels& pixels, const Rect& source, const Matrix& matrix = {}, bool fSmooth = true);
    void picture(const Pixels& pixels, const Matrix& matrix = {}, bool fSmooth = true);
    void picture(const PixelsPtr& pixels, const Matrix& matrix);  // the list holds it
    // Pixel for pixel, its corner at a whole pixel of the target. The list holds it.
    void copy(const PixelsPtr& pixels, int x, int y);
    void shape(const Drawing& drawing, const Matrix& matrix = {});
    // Three vertices a triangle, in the object's own space.
    void triangles(const Pixels& pixels, const std::vector<Vertex>& vertices, bool fSmooth = true);
    // Until end(), only what lies inside is drawn.
    void clip(const Rect& rect) { add(DrawCommand::Clip, matrix_).source = rect; }
    // Until end(), drawn apart and then blended. The bounds matter to BlendMode::Alpha.
    void layer(BlendMode blend, const Rect& bounds) {
        DrawCommand& layer = add(DrawCommand::Layer, matrix_);
        layer.blend = blend;
        layer.source = matrix_ * bounds;
    }
    void end() { add(DrawCommand::End, {}); }
    void object(const DisplayObject& object) { object.record(*this, object.matrix()); }

    // What `draw` records, in other colours.
    template <class F>
    void colored(const ColorTransform& color, F&& draw) {
        if (color.isIdentity()) return draw();
        const ColorTransform before = std::exchange(color_, color_ * color);
        const int indexBefore = std::exchange(colorIndex_, kUnknown);
        draw();
        color_ = before;
        colorIndex_ = indexBefore;
    }

    // Whoever wants to know where texts are drawn gives a place for it. They call wrote(), with count() from before.
    static void noteTexts(std::vector<DrawnText>* texts) { noted() = texts; }
    std::size_t count() const { return list_.commands.size(); }
    void wrote(const DisplayObject& text, std::size_t begin) {
        if (noted() && count() > begin) noted()->push_back({&text, begin, count()});
    }

    // How many pixels of the target a pixel of a filter is.
    void setUnit(double unit) { unit_ = unit; }
    double unit() const { return unit_; }

    const Matrix& matrix() const { return matrix_; }  // own space to the target
    bool isAside() const { return purpose_ == Aside; }
    bool isShapeMask() const { return fShapeMask_; }  // only the outlines count

private:
    friend class DisplayObject;

    static std::vector<DrawnText>*& noted() {
        static std::vector<DrawnText>* texts = nullptr;
        return texts;
    }
    DrawCommand& add(DrawCommand::Kind kind, const Matrix& matrix);
    int color();
    // As if what came after had never been drawn.
    void goBackTo(const Recorder& before, std::size_t count) {
        list_.commands.resize(count);
        matrix_ = before.matrix_;
        color_ = before.color_;
        colorIndex_ = before.colorIndex_;
    }

    DrawList& list_;
    Purpose purpose_;
    bool fHidden_;  // and the next object is drawn all the same
    double unit_ = 1;
    Matrix matrix_;
    ColorTransform color_;
    bool fShapeMask_ = false;
    static constexpr int kUnknown = -2;
    int colorIndex_ = -1;  // of color_ in the list, once something was drawn with it; -1: it changes nothing
};

}  // namespace runtime
