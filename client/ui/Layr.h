#pragma once
#include <variant>
#include <vector>

#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Places display objects by their origin, width and height: in rows, columns, wrapping lines and grids, or on a common
// edge. All coordinates are cut to whole numbers on the way. With a container, what is not inside it yet is added.
class Layr {
public:
    enum Krefpt { Top = 0, Bottom = 1, Left = 2, Right = 3, Center = 4 };

    // A coordinate, or an object whose reference point gives it.
    class Refpt {
    public:
        Refpt(double coordinate) : coordinate_(coordinate) {}
        Refpt(int coordinate) : coordinate_(coordinate) {}
        Refpt(const runtime::DisplayObject* dob) : dob_(dob) {}
        template <class T>
        Refpt(const Ref<T>& dob) : dob_(dob.get()) {}

    private:
        friend class Layr;
        const runtime::DisplayObject* dob_ = nullptr;
        double coordinate_ = 0;
    };

    // An object, or a gap of so many pixels. None takes no room.
    class Layp {
    public:
        Layp(int gap) : gap_(gap) {}
        Layp(double gap) : gap_(gap) {}
        Layp(std::nullptr_t) {}
        template <std::derived_from<runtime::DisplayObject> T>
        Layp(T* dob) : dob_(dob) {}
        template <std::derived_from<runtime::DisplayObject> T>
        Layp(const Ref<T>& dob) : dob_(dob) {}

        const Ref<runtime::DisplayObject>& dob() const { return dob_; }
        int width() const { return int(dob_ ? dob_->width() : gap_); }
        int height() const { return int(dob_ ? dob_->height() : gap_); }

    private:
        friend class Layr;
        Ref<runtime::DisplayObject> dob_;
        double gap_ = 0;
    };
    using List = std::vector<Layp>;

    static int getX(Krefpt krefpt, const Refpt& refpt);
    static int getY(Krefpt krefpt, const Refpt& refpt);
    static void setX(runtime::DisplayObject& dob, Krefpt krefpt, int x);
    static void setY(runtime::DisplayObject& dob, Krefpt krefpt, int y);
    static int dxRglayp(const List& rglayp);
    static int dyRglayp(const List& rglayp);

    // Onto a common edge or centre.
    static void alignX(Krefpt krefpt, const Refpt& refpt, const List& rgdob, runtime::Container* dobc = nullptr);
    static void alignY(Krefpt krefpt, const Refpt& refpt, const List& rgdob, runtime::Container* dobc = nullptr);
    static void centerX(const Refpt& refpt, const List& rgdob, runtime::Container* dobc = nullptr);
    static void centerY(const Refpt& refpt, const List& rgdob, runtime::Container* dobc = nullptr);
    static void centerXY(const Refpt& refpt, const List& rgdob, runtime::Container* dobc = nullptr);
    // One object without a list comes to the front of the container.
    template <class T>
        requires std::convertible_to<const T&, Layp>
    static void alignX(Krefpt krefpt, const Refpt& refpt, const T& dob, runtime::Container* dobc = nullptr) {
        alignX(krefpt, refpt, addAlone(dob, dobc));
    }
    template <class T>
        requires std::convertible_to<const T&, Layp>
    static void alignY(Krefpt krefpt, const Refpt& refpt, const T& dob, runtime::Container* dobc = nullptr) {
        alignY(krefpt, refpt, addAlone(dob, dobc));
    }
    template <class T>
        requires std::convertible_to<const T&, Layp>
    static void centerX(const Refpt& refpt, const T& dob, runtime::Container* dobc = nullptr) {
        alignX(Center, refpt, dob, dobc);
    }
    template <class T>
        requires std::convertible_to<const T&, Layp>
    static void centerY(const Refpt& refpt, const T& dob, runtime::Container* dobc = nullptr) {
        alignY(Center, refpt, dob, dobc);
    }
    template <class T>
        requires std::convertible_to<const T&, Layp>
    static void centerXY(const Refpt& refpt, const T& dob, runtime::Container* dobc = nullptr) {
        centerXY(refpt, addAlone(dob, dobc));
    }
    // One after the other; the begin, end or centre of the whole lies on the reference.
    static void listH(Krefpt krefpt, const Refpt& refpt, const List& rglayp, runtime::Container* dobc = nullptr);
    static void listV(Krefpt krefpt, const Refpt& refpt, const List& rglayp, runtime::Container* dobc = nullptr);
    // Lines that wrap: rows within a width, columns within a height.
    static void flowH(int xRef, int yRef, int dxMargin, int dyLinePadding, const List& rglayp,
                      bool fCenterLines = false, runtime::Container* dobc = nullptr);
    static void flowV(int xRef, int yRef, int dyMargin, int dxLinePadding, const List& rglayp,
                      bool fCenterLines = false, runtime::Container* dobc = nullptr);
    // Cells, filled row by row or column by column.
    static void gridH(int xRef, int yRef, int ccol, int dxCell, int dyCell, const List& rgdob, Krefpt krefptX = Left,
                      Krefpt krefptY = Top, runtime::Container* dobc = nullptr);
    static void gridV(int xRef, int yRef, int crow, int dxCell, int dyCell, const List& rgdob, Krefpt krefptX = Left,
                      Krefpt krefptY = Top, runtime::Container* dobc = nullptr);

private:
    template <class Axis>
    static void list(Krefpt krefpt, const Refpt& refpt, const List& rglayp, runtime::Container* dobc);
    template <class Axis>
    static void flow(int ref, int lineRef, int margin, int linePadding, const List& rglayp, bool fCenterLines,
                     runtime::Container* dobc);
    static void cell(int x, int y, int dxCell, int dyCell, const Layp& layp, Krefpt krefptX, Krefpt krefptY,
                     runtime::Container* dobc);
    static void add(const List& rglayp, runtime::Container* dobc);
    static List addAlone(const Layp& layp, runtime::Container* dobc);
};

}  // namespace zantalia
