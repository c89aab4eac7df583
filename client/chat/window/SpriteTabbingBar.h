#pragma once
#include <array>

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Btncontrol.h"

namespace runtime {
class TextField;
}

namespace zantalia {

class ChatModule;
class DragBar;
class SpriteChat;

// The row above the pane of the chat window: a key for each tab, and one that closes it. Its origin is the pane's upper
// left corner.
class SpriteTabbingBar : public runtime::Sprite {
public:
    SpriteTabbingBar(ChatModule& module, SpriteChat& window, const runtime::Container& art);
    void close();

    void updateWhisperCounter(unsigned count);
    void hideDragPetition();
    void showDragPetition();
    double widthOfArt() const { return artWidth_; }
    void setWidth(double width) override;
    double height() const override;  // of the row alone

    // Edges that can be dragged; the drawing may lack them.
    const Ref<DisplayObject>& mcVDragArea() const { return top_; }
    const Ref<DisplayObject>& mcHDragArea() const { return side_; }
    const Ref<DisplayObject>& mcHPartition() const { return partition_; }

private:
    void showTab();

    ChatModule& module_;  // holds the window
    Ref<runtime::Clip> bar_, background_;
    double artWidth_;
    struct Tab {
        std::string state;
        Ref<Btncontrol> button;
        Ref<LocaleTextField> label;  // none where it has a picture
    };
    std::array<Tab, 3> tabs_;
    Ref<Btncontrol> closeButton_;
    Ref<DisplayObject> closeArt_, top_, side_, partition_, extender_;
    double closeX_;
    Ref<DragBar> corner_;
    Ref<runtime::Container> counter_;
};

}  // namespace zantalia
