#pragma once
#include <string>
#include <vector>

#include "client/assets/ImageLoadHelper.h"
#include "runtime/Sprite.h"

namespace zantalia {

// No tokens are left. It goes with the choice that it lies on.
class LowVeskDialog : public runtime::Sprite {
public:
    LowVeskDialog();
};

// Offers something, each time something else.
class UpsellDialog2 : public runtime::Sprite {
public:
    UpsellDialog2();

    void loadUpsell();  // the next one
    void show() { track("view"); }
    void hide();
    bool loaded() const { return isLoaded_; }

private:
    struct Panel {
        std::string url;
        int x;  // of its button
        std::string label, link, track;
    };
    void onLoaded();
    void addButtons();
    void setTexts(Container& movie);
    void onClick();
    void track(const std::string& verb) const;

    std::vector<Panel> panels_;
    std::size_t index_;
    Ref<ImageLoadHelper> loader_;
    Ref<runtime::Sprite> skip_;
    bool isLoaded_ = false;
};

}  // namespace zantalia
