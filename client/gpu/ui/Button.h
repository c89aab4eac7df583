#pragma once
#include <functional>
#include <map>

#include "client/core/object_cleanup/Autoclean.h"
#include "client/core/tweening/Tweener.h"
#include "client/gpu/core/Triggers.h"
#include "client/gpu/ui/SpriteContentContainer.h"
#include "client/gpu/ui/StyleButton.h"

namespace runtime {
class GpuTouchEvent;
}

namespace zantalia {

// The push button of the GPU side: a frame that follows its state, around any content.
class Button : public SpriteContentContainer, public Triggering, public Disposable {
public:
    using Function = Triggers::Function;       // may take the button
    static inline bool fTouchDisplay = false;  // fingers know no Over, and may end a little beside the button

    Button(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const Dob& dobContent = nullptr,
           double width = -1, double height = -1, const Function& onClick = nullptr);

    Triggers* triggers() override { return &triggers_; }
    static constexpr int trig_clicked = Triggers::trigFirst;

    const Ref<const StyleButton>& style() const { return style_; }
    Kbuttonstate kbuttonstate() const { return buttonstate_->kbuttonstate(); }
    void setKbuttonstate(Kbuttonstate kbuttonstate);
    bool fEnabled() const { return kbuttonstate() != Kbuttonstate::Disabled; }
    void setFEnabled(bool fEnabled);
    bool fSelected() const { return fSelected_; }
    virtual void setFSelected(bool fSelected);
    // Its own content for a state. States without one show that of a state like them.
    void setContentForState(Kbuttonstate kbuttonstate, bool fSelected, const Dob& dobContentForState);
    bool fUseHandCursor() const { return fUseHandCursor_; }
    void setFUseHandCursor(bool fUse);

    void setWidth(double width) override;
    void setHeight(double height) override;
    void dispose() override;

protected:
    Autocleaner* autocleaner() const { return place_.scope(); }
    void contentResized();

private:
    struct Unzoomed {
        Dob dob;
        runtime::Point scale, position, size;
    };
    void onTouch(runtime::GpuTouchEvent& event);
    void setZoom(bool fZoom);
    void rememberUnzoomed();
    void moveZoomed(bool fZoom, TweenerGroup* group);
    void changeUnzoomed(const std::function<void()>& change);
    void updateDobContentForCurrentState();
    Dob getDobContentForState(Kbuttonstate kbuttonstate) const;

    Triggers triggers_{this};
    const Ref<const StyleButton> style_;
    Ref<gpu::Buttonstate> buttonstate_, buttonstateSelected_;
    std::optional<std::map<Kbuttonstate, Dob>> contents_[2];  // while not selected, and while selected
    bool fSelected_ = false, fUseHandCursor_ = true, fDown_ = false, fZoomed_ = false;
    std::vector<Unzoomed> unzoomed_;  // frame and content as they were before they grew
    Ref<TweenerGroup> tweenerMouseZoom_;
    AutocleanPlace place_;
};

}  // namespace zantalia
