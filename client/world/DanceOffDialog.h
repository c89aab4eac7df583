#pragma once
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

class SpriteButtonText;
using runtime::Callback;
using runtime::Ref;

// A panel of a dance-off: words above, buttons or moves below. Escape is its last button, or its X.
class DanceOffDialog : public runtime::Sprite {
public:
    using Function = Callback<void()>;

    explicit DanceOffDialog(const FString& text, const std::string& icon = {});

    void addButton(const FString& label, const Function& onClick);
    // A picture to tap, with a line below it.
    void addMove(const std::string& picture, const std::string& label, const Function& onClick);

    void addCloseButton(const Function& onClick);

    int requester = 0;  // who asks, in the panel of a request

private:
    void layOut();

    Function leave_;
    double rowY_ = 0;  // of the buttons, below the words
    std::vector<Ref<DisplayObject>> row_;
};

// The name of a move, rising from the dancer's head.
class DanceOffMoveDisplay : public runtime::Sprite {
public:
    DanceOffMoveDisplay(const std::string& name, int level, std::uint32_t color);
    void start();
};

}  // namespace zantalia
