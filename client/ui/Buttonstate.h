/*
 * Declares what a button needs from its look, and the two kinds that provide it. The owner sets a
 * state, a size and whether input is enabled, and listens for the pointer on the object that
 * spriteMouseListener() returns. The sprite kind borrows its host and owns the sprites it puts
 * there, while the clip kind shares ownership of its one clip.
 */
#pragma once
#include <string>

#include "client/ui/Kbutton.h"

namespace zantalia {

// Shows the states of a button. The listener is the object that the pointer meets.
class Buttonstate : public runtime::Shared {
public:
    virtual void dispose();
    virtual bool fEnabled() const { return fEnabled_; }
    virtual void setFEnabled(bool fEnabled) { fEnabled_ = fEnabled; }
    virtual void resize(int width = -1, int height = -1);
    virtual void setStateUp();
    virtual void setStateOver();
    virtual void setStateDown();
    virtual void setStateSelected();
    virtual void setStateDisabled();
    virtual std::string labelSuffix() const;
    virtual void setLabelSuffix(std::string labelSuffix);
    virtual runtime::Sprite* spriteMouseListener() const;

private:
    // True from the start, but the effects of setFEnabled on the display object, such as button
    // mode, come only with the first call.
    bool fEnabled_ = true;
};

// One of three sprites at a time, at the bottom of the button.
class ButtonstateDiscrete : public Buttonstate {
public:
    ButtonstateDiscrete(const KbuttonDiscrete& kbutton, runtime::Sprite* host);

    void dispose() override;
    void setFEnabled(bool fEnabled) override;
    void resize(int width = -1, int height = -1) override;
    void setStateUp() override { show(up_); }
    void setStateOver() override { show(over_); }
    void setStateDown() override { show(down_); }
    runtime::Sprite* spriteMouseListener() const override { return host_.get(); }

private:
    void show(const Ref<runtime::Sprite>& sprite);

    // Weak, because the host can go before this object does. show() and setFEnabled() test it
    // before use.
    runtime::Weak<runtime::Sprite> host_;
    // shown_ is null until the first state is set, and after that it is one of the other three.
    // up_ and over_ may be the same sprite.
    Ref<runtime::Sprite> up_, over_, down_, shown_;
};

// A clip that goes to the frame with the state's name.
class ButtonstateTimeline : public Buttonstate {
public:
    static constexpr double NORMAL_ALPHA = 1, DISABLED_ALPHA = 0.35;
    explicit ButtonstateTimeline(const KbuttonTimeline& kbutton, bool fShowWarnings = true);

    void dispose() override;
    void setFEnabled(bool fEnabled) override;
    void resize(int width = -1, int height = -1) override;
    void setStateUp() override;
    void setStateOver() override;
    void setStateDown() override;
    void setStateSelected() override;
    void setStateDisabled() override;
    std::string labelSuffix() const override { return labelSuffix_; }
    // Affects only later state calls: the clip stays on its present frame until a state is set
    // again.
    void setLabelSuffix(std::string labelSuffix) override { labelSuffix_ = std::move(labelSuffix); }
    runtime::Sprite* spriteMouseListener() const override { return clip_.get(); }

private:
    std::string labelOf(std::string_view state) const;
    // fWarn is false where a missing label has a substitute. A warning needs both fWarn and
    // fShowWarnings_.
    bool gotoLabel(const std::string& label, bool fWarn = true);
    void restoreAlpha();

    Ref<runtime::Clip> clip_;
    std::string labelSuffix_;
    // True while the lowered alpha comes from setStateDisabled().
    bool fDimmed_ = false;
    bool fShowWarnings_;
};

}  // namespace zantalia
