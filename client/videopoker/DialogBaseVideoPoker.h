#pragma once
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A dialog in the look of the machine: a title, what it is about, one thing below the other, and a row of buttons, each
// of which closes it as well. Without exactly one button it has an X.
class DialogBaseVideoPoker : public SpriteModal {
public:
    using Contents = std::vector<DialogRows::Row>;
    using Buttons = std::vector<Ref<SpriteButtonText>>;

    // 0: as wide as its frame is drawn.
    DialogBaseVideoPoker(const FString& title, const Contents& contents, const Buttons& buttons = {}, double w = 0);

    static Ref<SpriteButtonText> buildButton(const FString& label, const Btncontrol::Function& onClick = nullptr,
                                             int w = 80, int h = 42, int dyLabel = -2);

protected:
    static constexpr double kMargin = 16;
    virtual void onClickClose() { close(); }
    void onEscape() override { onClickClose(); }
    double titleEnd() const { return titleEnd_; }

private:
    double addContents(const Contents& contents, double width);
    double addButtons(const Buttons& buttons, double width, double y);

    double titleEnd_ = 0;
};

}  // namespace zantalia
