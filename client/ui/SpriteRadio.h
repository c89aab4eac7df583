#pragma once
#include "client/core/data_structures/Value.h"
#include "client/core/localization/LString.h"
#include "client/ui/Btncontrol.h"

namespace zantalia {

class LocaleTextField;
class SpriteButton;

// How radio buttons look.
struct Kradio {
    Ref<Kbutton> kbuttonUnmarked, kbuttonMarked;
    runtime::TextFormat textformatLabel;

    static const Kradio& Standard();
};

// A mark with a label. Raises "radio_button_state_changed".
class SpriteRadio : public runtime::Sprite {
public:
    static constexpr char STATE_CHANGED[] = "radio_button_state_changed";

    SpriteRadio(const Kradio& kradio, const FString& label, std::optional<std::uint32_t> colorLabel = std::nullopt,
                bool fMarked = false, Btncontrol::Function onClick = nullptr, Value oData = {});

    bool fMarked() const { return fMarked_; }
    void setFMarked(bool fMarked);

    Value oData;  // what the choice stands for

private:
    void onTap(runtime::MouseEvent& event);

    Kradio kradio_;
    Ref<LocaleTextField> label_;
    Btncontrol::Function click_;
    Ref<SpriteButton> button_;
    bool fMarked_;
};

// Keeps at most one of its radios marked. Raises "radio_group_selection_changed".
class RadioGroup : public runtime::EventDispatcher {
public:
    static constexpr char SELECTION_CHANGED[] = "radio_group_selection_changed";

    explicit RadioGroup(const std::vector<Ref<SpriteRadio>>& rgbuttonRadio = {});

    void addToGroup(const Ref<SpriteRadio>& buttonRadio);
    void selectByIndex(int ibutton) { radios_.at(ibutton)->setFMarked(true); }
    void selectByData(const Value& oData);
    void clearSelection();
    int getSelectedIndex() const;  // -1: none
    SpriteRadio* getSelectedButton() const;
    Value getSelectedData() const;
    SpriteRadio* getButton(int ibutton) const { return radios_.at(ibutton).get(); }
    int getNumButtons() const { return int(radios_.size()); }

private:
    void onState(runtime::Event& event);

    std::vector<Ref<SpriteRadio>> radios_;
};

// A box to tick, with a label. Raises "check_state_changed" when the player ticks it.
class SpriteCheckbox : public runtime::Sprite {
public:
    static constexpr char CHECK_STATE_CHANGED[] = "check_state_changed";

    explicit SpriteCheckbox(const FString& label, bool fChecked = false,
                            const std::optional<runtime::TextFormat>& textformat = std::nullopt,
                            std::optional<std::uint32_t> colorLabel = std::nullopt);

    bool fChecked() const { return fChecked_; }
    void setFChecked(bool fChecked);
    bool fEnabled() const { return fEnabled_; }
    void setFEnabled(bool fEnabled);

private:
    void toggle();

    Ref<LocaleTextField> label_;
    Ref<SpriteButton> button_;
    bool fChecked_;
    bool fEnabled_ = true;
};

}  // namespace zantalia
