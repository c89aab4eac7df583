#pragma once
#include "runtime/Drawing.h"

namespace runtime {

// How much of each pixel outlines cover, worked out exactly from where their lines run. For shapes in one colour, which
// are most.
class Coverage {
public:
    // Of an area of whole pixels with its first one at (0, 0).
    Coverage(int width, int height);

    void fill(const Path& path, const Matrix& matrix);
    void stroke(const Path& path, const Stroke& stroke, const Matrix& matrix);
    // Puts the colour on what is covered, and starts anew.
    void paint(Pixels& target, std::uint32_t argb, bool fEvenOdd);

private:
    void line(Point from, Point to);
    void lineInside(float x, float y, float toX, float toY);
    void polygon(const Point* points, int count, const Matrix& matrix);
    void join(Point at, Point before, Point after, double radius, const Stroke& stroke, const Matrix& matrix);
    void fan(Point at, Point from, Point to, double radius, const Matrix& matrix);
    void cap(Point at, Point outwards, double radius, const Stroke& stroke, const Matrix& matrix);

    int width_;
    int height_;
    int top_;  // what lines touch
    int left_;
    int bottom_ = 0;
    int right_ = 0;
    std::vector<float> steps_;  // how much coverage grows from each pixel to the next
};

}  // namespace runtime
