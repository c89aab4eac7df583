#pragma once
#include <vector>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class Shell;

// The layer of the shell's large dialogs: one at a time, over a world that stands still. Its origin is the middle of
// the stage. Whatever is added to it takes the place of what was there.
class ShellDialogContainer : public runtime::Sprite {
public:
    static Ref<ShellDialogContainer> initInstance(Shell& shell);
    static ShellDialogContainer* getInstance();  // none before the shell
    static void reset();

    explicit ShellDialogContainer(Shell& shell);

    // With a darkness, what lies behind is covered and takes no clicks.
    void addChildAtXY(const Ref<runtime::DisplayObject>& dialog, double x, double y, double screenAlpha = 0,
                      bool fReplaceWorld = false);
    void addChildCentered(const Ref<runtime::DisplayObject>& dialog);
    // Empties the layer and lets the world go on.
    void clear();
    bool fClearing() const { return fClearing_; }
    // What the last dialog took the place of.
    runtime::DisplayObject* getPrevious() const { return previous_.get(); }

    // Over everything beside it, until the next clear().
    void moveToTopOfDisplayList();
    // Stays below the layer when it comes back from the top.
    void addDobToBeBelowUs(runtime::DisplayObject* object) { below_.emplace_back(object); }
    // Beside the dialog, without disturbing it.
    void addSpriteButton(const Ref<runtime::DisplayObject>& button);

private:
    void onAdded(runtime::Event& event);
    void onRemoved(runtime::Event& event);
    void replaceOthers(runtime::DisplayObject* dialog);
    void drawScreen(double alpha);
    void returnFromTop();

    runtime::Weak<Shell> shell_;
    Ref<runtime::DisplayObject> previous_;
    std::vector<runtime::Weak<runtime::DisplayObject>> below_;
    int indexBefore_ = -1;  // in the parent, while it is on top
    bool fClearing_ = false;
    bool fReplacing_ = false;
};

}  // namespace zantalia
