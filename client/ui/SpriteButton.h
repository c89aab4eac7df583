#pragma once
#include "client/ui/Btncontrol.h"

namespace zantalia {

class FString;
class LocaleTextField;

// A button on the display list, in one skin. What is added to it lies above the skin.
class SpriteButton : public runtime::Sprite {
public:
    explicit SpriteButton(const Ref<KbuttonBase>& kbutton, Btncontrol::Function onClick = nullptr, int width = -1,
                          int height = -1);

    bool fDisableOnClick() const { return btncontrol_->fDisableOnClick(); }
    void setFDisableOnClick(bool fDisable) { btncontrol_->setFDisableOnClick(fDisable); }
    bool fEnabled() const { return btncontrol_->fEnabled(); }
    void setFEnabled(bool fEnabled) { btncontrol_->setFEnabled(fEnabled); }
    void setStateUp() { btncontrol_->setStateUp(); }
    void setStateOver() { btncontrol_->setStateOver(); }
    void setStateDown() { btncontrol_->setStateDown(); }
    void setStateSelected() { btncontrol_->setStateSelected(); }
    // Of art with several looks: "close" shows "up_close", "over_close" ...
    void setLabelSuffix(std::string suffix) { btncontrol_->setLabelSuffix(std::move(suffix)); }
    void resize(double width = -1, double height = -1) { btncontrol_->resize(width, height); }
    void setKsoundClick(Ref<Ksound> ksoundClick) { btncontrol_->setKsoundClick(std::move(ksoundClick)); }
    virtual void dispose();

    // The part of the parent that takes the pointer for the button.
    void addHitSprite(const runtime::DisplayObject& dobHitArea);

protected:
    const Ref<KbuttonBase>& kbutton() const { return kbutton_; }

private:
    Ref<KbuttonBase> kbutton_;
    Ref<Btncontrol> btncontrol_;
};

// With a centred label. It grows with its text, and never becomes narrower again.
class SpriteButtonText : public SpriteButton {
public:
    SpriteButtonText(const Ref<KbuttonBase>& kbutton, const FString& label, Btncontrol::Function onClick = nullptr,
                     int width = -1, int height = -1, int dxLabelOffset = 0, int dyLabelOffset = 0);

    void setLabel(const FString& label);
    void narrowTo(double width);  // smaller letters, where there is no more room
    LocaleTextField* getLabelTextField() const { return label_.get(); }
    void setTextColor(std::uint32_t color);  // of the present text
    void setTextFilters(std::vector<runtime::Filter> rgfilter);

private:
    Ref<LocaleTextField> label_;
};

// With an icon, and perhaps a label beside it.
class SpriteButtonIcon : public SpriteButton {
public:
    SpriteButtonIcon(const Ref<KbuttonBase>& kbutton, Ref<runtime::DisplayObject> dobIcon,
                     const std::string& classIcon = {}, const FString* label = nullptr, bool fSizeIconToFit = true,
                     Btncontrol::Function onClick = nullptr, int width = -1, int height = -1, int duPadding = 6);

    FString getLabel() const;
    void setLabel(const FString& label);  // does nothing without a label

private:
    void layout();

    Ref<runtime::DisplayObject> icon_;
    Ref<LocaleTextField> label_;
    int width_, height_;
};

}  // namespace zantalia
