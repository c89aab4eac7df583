/*
 * Computes positions for display objects and writes them straight to their x and y. Each reference
 * point becomes a share of the object's size (0, 0.5 or 1), and aligning, listing and cells all
 * work from that share. Rows and columns use the same templates, with an axis type that says which
 * coordinate runs along the line and which across it. Objects are added to the container before
 * they are placed, and gaps take up room but are never moved.
 */
#include "client/ui/Layr.h"

#include <stdexcept>

namespace zantalia {

using namespace runtime;

namespace {

// The part of a size that lies before a reference point.
double shareBefore(Layr::Krefpt krefpt, Layr::Krefpt first, Layr::Krefpt last, const char* error) {
    // The caller passes the two ends of its axis, so a point of the other axis, such as Top for a
    // horizontal position, ends in the exception.
    if (krefpt == first) return 0;
    if (krefpt == last) return 1;
    if (krefpt == Layr::Center) return 0.5;
    throw std::invalid_argument(error);
}

// Lets list and flow run from left to right: put moves along the row, putLine sets the row's y,
// and lineSize is the height that the row needs.
struct AcrossAxis {
    static constexpr Layr::Krefpt First = Layr::Left, Last = Layr::Right;
    static int ref(Layr::Krefpt krefpt, const Layr::Refpt& refpt) { return Layr::getX(krefpt, refpt); }
    static int size(const Layr::Layp& layp) { return layp.width(); }
    static double exactSize(const DisplayObject& dob) { return dob.width(); }
    static int lineSize(const Layr::Layp& layp) { return layp.height(); }
    static void put(DisplayObject& dob, int at) { dob.setX(at); }
    static void putLine(DisplayObject& dob, int at) { dob.setY(at); }
};

// The same for columns, with x and y, and width and height, exchanged.
struct DownAxis {
    static constexpr Layr::Krefpt First = Layr::Top, Last = Layr::Bottom;
    static int ref(Layr::Krefpt krefpt, const Layr::Refpt& refpt) { return Layr::getY(krefpt, refpt); }
    static int size(const Layr::Layp& layp) { return layp.height(); }
    static double exactSize(const DisplayObject& dob) { return dob.height(); }
    static int lineSize(const Layr::Layp& layp) { return layp.width(); }
    static void put(DisplayObject& dob, int at) { dob.setY(at); }
    static void putLine(DisplayObject& dob, int at) { dob.setX(at); }
};

}  // namespace

// For a plain coordinate the reference point is not looked at. For an object at x 10 with width
// 101, Center gives 60.5, cut to 60.
int Layr::getX(Krefpt krefpt, const Refpt& refpt) {
    if (!refpt.dob_) return int(refpt.coordinate_);
    return int(refpt.dob_->x() + refpt.dob_->width() * shareBefore(krefpt, Left, Right, "Unknown krefpt"));
}

int Layr::getY(Krefpt krefpt, const Refpt& refpt) {
    if (!refpt.dob_) return int(refpt.coordinate_);
    return int(refpt.dob_->y() + refpt.dob_->height() * shareBefore(krefpt, Top, Bottom, "Unknown krefpt"));
}

// Moves the object so that its reference point lies on x. The result is not cut: centring a width
// of 25 on 100 sets 87.5.
void Layr::setX(DisplayObject& dob, Krefpt krefpt, int x) {
    double share = shareBefore(krefpt, Left, Right, "Unknown krefpt");
    dob.setX(share ? x - dob.width() * share : x);
}

void Layr::setY(DisplayObject& dob, Krefpt krefpt, int y) {
    double share = shareBefore(krefpt, Top, Bottom, "Unknown krefpt");
    dob.setY(share ? y - dob.height() * share : y);
}

int Layr::dxRglayp(const List& rglayp) {
    int all = 0;
    for (const Layp& layp : rglayp) all += layp.width();
    return all;
}

int Layr::dyRglayp(const List& rglayp) {
    int all = 0;
    for (const Layp& layp : rglayp) all += layp.height();
    return all;
}

// An object already in the container is not added again and so keeps its place in the drawing
// order.
void Layr::add(const List& rglayp, Container* dobc) {
    if (!dobc) return;
    for (const Layp& layp : rglayp) {
        if (layp.dob_ && !dobc->contains(layp.dob_.get())) dobc->addChild(layp.dob_);
    }
}

// Adds even an object that is already inside, which brings it to the front. The caller then aligns
// the returned list without a container, as the adding is done.
Layr::List Layr::addAlone(const Layp& layp, Container* dobc) {
    if (dobc && layp.dob_) dobc->addChild(layp.dob_);
    return {layp};
}

void Layr::alignX(Krefpt krefpt, const Refpt& refpt, const List& rgdob, Container* dobc) {
    add(rgdob, dobc);
    // Read once before anything moves, so the goal stays put even if the reference object is
    // itself in the list.
    int x = getX(krefpt, refpt);
    for (const Layp& layp : rgdob) {
        if (layp.dob_) setX(*layp.dob_, krefpt, x);
    }
}

void Layr::alignY(Krefpt krefpt, const Refpt& refpt, const List& rgdob, Container* dobc) {
    add(rgdob, dobc);
    int y = getY(krefpt, refpt);
    for (const Layp& layp : rgdob) {
        if (layp.dob_) setY(*layp.dob_, krefpt, y);
    }
}

void Layr::centerX(const Refpt& refpt, const List& rgdob, Container* dobc) { alignX(Center, refpt, rgdob, dobc); }

void Layr::centerY(const Refpt& refpt, const List& rgdob, Container* dobc) { alignY(Center, refpt, rgdob, dobc); }

void Layr::centerXY(const Refpt& refpt, const List& rgdob, Container* dobc) {
    centerX(refpt, rgdob, dobc);
    // No container here, since centerX has added the objects.
    centerY(refpt, rgdob);
}

template <class Axis>
void Layr::list(Krefpt krefpt, const Refpt& refpt, const List& rglayp, Container* dobc) {
    add(rglayp, dobc);
    int at = Axis::ref(krefpt, refpt);
    // For Left or Top the share is 0 and no total is needed. Otherwise the start is moved back:
    // centred on 100, sizes 30 and 20 with a gap of 10 make 60, so the objects start at 70 and
    // 110.
    if (double share = shareBefore(krefpt, Axis::First, Axis::Last, "Unsupported krefpt")) {
        int total = 0;
        for (const Layp& layp : rglayp) total += Axis::size(layp);
        at = int(at - total * share);
    }
    for (const Layp& layp : rglayp) {
        if (layp.dob_) Axis::put(*layp.dob_, at);
        // The exact size is added and the sum then cut, so each object starts on a whole pixel: 70
        // + 30.5 leads to 100.
        at = int(at + (layp.dob_ ? Axis::exactSize(*layp.dob_) : layp.gap_));
    }
}

void Layr::listH(Krefpt krefpt, const Refpt& refpt, const List& rglayp, Container* dobc) {
    list<AcrossAxis>(krefpt, refpt, rglayp, dobc);
}

void Layr::listV(Krefpt krefpt, const Refpt& refpt, const List& rglayp, Container* dobc) {
    list<DownAxis>(krefpt, refpt, rglayp, dobc);
}

// Collects a line until the next object would pass ref + margin, then lets list place it along the
// axis. The position across the axis is set at once, when an object joins its line.
template <class Axis>
void Layr::flow(int ref, int lineRef, int margin, int linePadding, const List& rglayp, bool fCenterLines,
                Container* dobc) {
    add(rglayp, dobc);
    List line;
    int at = ref, lineAt = lineRef, lineSize = 0;
    bool fAny = false;  // the line holds an object
    // For a centred line the gaps at both ends are dropped, as they would shift the objects off
    // the middle. Otherwise they stay, and a leading gap indents the line.
    auto finish = [&] {
        if (!fCenterLines) return list<Axis>(Axis::First, ref, line, dobc);
        while (!line.empty() && !line.front().dob_) line.erase(line.begin());
        while (!line.empty() && !line.back().dob_) line.pop_back();
        list<Axis>(Center, ref + margin / 2, line, dobc);
    };
    for (const Layp& layp : rglayp) {
        if (layp.dob_) {
            // With a margin of 100, widths of 40 and gaps of 10, the third object would end at 140
            // and so wraps. The first object never wraps, even if it is wider than the margin, so
            // no line is left without an object.
            if (fAny && at + Axis::exactSize(*layp.dob_) > ref + margin) {
                finish();
                line.clear();
                // The tallest object of a row, or the widest of a column, sets the step: heights
                // 20 and 30 with padding 5 put the next row 35 lower.
                lineAt += lineSize + linePadding;
                at = ref;
                lineSize = 0;
            }
            fAny = true;
            Axis::putLine(*layp.dob_, lineAt);
            lineSize = std::max(lineSize, Axis::lineSize(layp));
        }
        line.push_back(layp);
        at += Axis::size(layp);
    }
    // The last line has no object after it to trigger its placing.
    finish();
}

void Layr::flowH(int xRef, int yRef, int dxMargin, int dyLinePadding, const List& rglayp, bool fCenterLines,
                 Container* dobc) {
    flow<AcrossAxis>(xRef, yRef, dxMargin, dyLinePadding, rglayp, fCenterLines, dobc);
}

void Layr::flowV(int xRef, int yRef, int dyMargin, int dxLinePadding, const List& rglayp, bool fCenterLines,
                 Container* dobc) {
    // The lines of a column flow stand side by side, so y is the running reference and x the
    // line's.
    flow<DownAxis>(yRef, xRef, dyMargin, dxLinePadding, rglayp, fCenterLines, dobc);
}

void Layr::cell(int x, int y, int dxCell, int dyCell, const Layp& layp, Krefpt krefptX, Krefpt krefptY,
                Container* dobc) {
    // A gap leaves its cell empty, and its reference points are not checked.
    if (!layp.dob_) return;
    double shareX = shareBefore(krefptX, Left, Right, "Invalid krefpt");
    // The same point is used in the cell and on the object: with x 100, a cell 50 wide and Right,
    // the object's right edge lies on 150. Nothing is scaled, so a larger object sticks out of its
    // cell.
    alignX(krefptX, int(x + dxCell * shareX), {layp}, dobc);
    double shareY = shareBefore(krefptY, Top, Bottom, "Invalid krefpt");
    alignY(krefptY, int(y + dyCell * shareY), {layp}, dobc);
}

void Layr::gridH(int xRef, int yRef, int ccol, int dxCell, int dyCell, const List& rgdob, Krefpt krefptX,
                 Krefpt krefptY, Container* dobc) {
    // At least one column, since the count divides the index below. With 3 columns, index 5 lies
    // in column 2 of row 1, both counted from 0.
    ccol = std::max(ccol, 1);
    for (int i = 0; i < int(rgdob.size()); ++i) {
        cell(xRef + i % ccol * dxCell, yRef + i / ccol * dyCell, dxCell, dyCell, rgdob[i], krefptX, krefptY, dobc);
    }
}

void Layr::gridV(int xRef, int yRef, int crow, int dxCell, int dyCell, const List& rgdob, Krefpt krefptX,
                 Krefpt krefptY, Container* dobc) {
    // Here the count is of rows, and columns fill first: with 3 rows, index 5 lies in row 2 of
    // column 1.
    crow = std::max(crow, 1);
    for (int i = 0; i < int(rgdob.size()); ++i) {
        cell(xRef + i / crow * dxCell, yRef + i % crow * dyCell, dxCell, dyCell, rgdob[i], krefptX, krefptY, dobc);
    }
}

}  // namespace zantalia
