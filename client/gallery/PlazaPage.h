#pragma once
#include "runtime/Clip.h"
#include "runtime/TextField.h"

namespace zantalia {

// The plaza with a dialog over it: what the program draws before any server answers.
class PlazaPage : public runtime::Sprite {
public:
    PlazaPage();

    // Fills a window of that size.
    void setSize(double width, double height);

private:
    void buildRoom();
    void buildDialog();
    runtime::Ref<runtime::Clip> addButton(const std::string& file, const std::string& label, double x, double y,
                                          double width, runtime::Callback<void()> onClick);
    void scroll();
    void look(double by);

    runtime::Ref<runtime::Sprite> room_;
    runtime::Ref<runtime::Sprite> dialog_;
    double width_ = 0;  // of the room that is seen, in its own pixels
    double scrollX_ = 0;
    double target_;
};

}  // namespace zantalia
