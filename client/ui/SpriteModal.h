#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class SpriteSquareMove;

// How a modal appears.
class Kshowtrans {
public:
    static const Kshowtrans None, ZoomIn;
    void run(runtime::DisplayObject* dob, double dtick = 2000) const { run_(dob, dtick); }

private:
    void (*run_)(runtime::DisplayObject*, double);
    explicit constexpr Kshowtrans(void (*run)(runtime::DisplayObject*, double)) : run_(run) {}
};

// The base of dialogs and pop-ups: lies centred in a parent, or modally over a dark layer on stage2d, as a child of it.
// Raises "close". A class that lays itself out in layout functions calls them at the end of its own constructor.
class SpriteModal : public runtime::Sprite {
public:
    explicit SpriteModal(bool fEnableAutoDialogScaling = false);

    void setCloseAnimation(Ref<SpriteSquareMove> squareMove);
    void show(runtime::Container* dobcParent, int xCenter, int yCenter);
    // Without a parent on stage2d. -1: as large as the parent.
    virtual void showModal(runtime::Container* dobcParent = nullptr, std::uint32_t colorOverlay = 0,
                           double alphaOverlay = 0.5, int widthModal = -1, int heightModal = -1);
    // What belongs to a place, a page or a lesson: it goes with its owner, and doesn't open once that has gone.
    void showFor(runtime::DisplayObject& owner);
    void showModalTransition(const Kshowtrans& kshowtrans, runtime::Container* dobcParent = nullptr,
                             std::uint32_t colorOverlay = 0, double alphaOverlay = 0.5, int widthModal = -1,
                             int heightModal = -1);
    virtual void close();
    void closeSurely();      // also one that fails in its own way to close
    static void closeAll();  // that lie on stage2d

    bool fAllowOpenMultiple = false;
    static int dxStage(), dyStage();  // the modal area of stage2d

protected:
    // The player wants to leave by that key. A parent that listens for it closes all that it holds.
    virtual void onEscape() { close(); }
    bool fClosed() const { return fClosed_; }
    runtime::Container* dobcParent() const { return parentShown_.get(); }
    runtime::Sprite* spriteParentOverlay() const { return overlay_.get(); }

    double scaleFactorX, scaleFactorY;  // the size that it is drawn for

private:
    void fitPortrait();
    void blockInput();
    void unblockInput();
    void takeFocus();
    void giveFocusBack();

    bool fEnableAutoDialogScaling_;
    bool fClosed_ = true;
    bool fClosing_ = false;  // while "close" is raised it still counts as showing
    bool fShown_ = false;
    bool fOwned_ = false;
    runtime::Weak<runtime::DisplayObject> owner_;
    runtime::Weak<runtime::Container> parentShown_;
    Ref<runtime::Sprite> overlay_;
    Ref<SpriteSquareMove> closeAnimation_;
    std::vector<runtime::Weak<runtime::Container>> blocked_;
    runtime::Weak<runtime::DisplayObject> focusBefore_;
};

}  // namespace zantalia
