#pragma once
#include "client/core/localization/LString.h"
#include "client/gpu/core/Listeners.h"
#include "client/gpu/ui/SpriteX.h"
#include "client/gpu/ui/StyleDropdown.h"

namespace runtime {
class GpuStage;
class GpuTouchEvent;
}  // namespace runtime

namespace zantalia {

class ButtonText;
class Mvector;
class SpriteDroplist;

struct Dropvalue {
    Value value;
    FString text;  // shows it
};

// A button that shows the value chosen out of a list; the list opens below it, or above. The values are added one by
// one, or follow a vector.
class Dropdown : public SpriteX, public Broadcast {
public:
    static constexpr char SELECTION_CHANGED[] = "dropdown_selection_changed";

    // -1: the size that the button's style has.
    Dropdown(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleDropdown>& styleDropdown,
             double widthButton = -1, double heightButton = -1);
    ~Dropdown() override;

    Listeners* listeners() override { return &listeners_; }

private:
    Listeners listeners_{this};  // before the property that it numbers

public:
    const int prop_valueSelected = listeners_.propNext();

    const Ref<const StyleDropdown>& style() const { return style_; }
    Value valueSelected() const { return dropvalueSelected_ ? dropvalueSelected_->value : Value(); }
    // None: no choice. A value that is not in the list is reported and changes nothing.
    void setValueSelected(const Value& value);

    int cvalue() const { return int(rgdropvalue_.size()); }
    bool fHasValue(const Value& value) const { return find(value); }
    // Without a text the value must have a name (HasNameUI). Answers its place in the list.
    int addValue(const Value& value, const std::optional<FString>& text = std::nullopt);
    void removeValue(const Value& value);
    void removeAllValues();

    using FunctionValueToFString = Callback<FString(const Value&)>;
    void syncChoices(const Ref<Mvector>& rgvalueChoices, const FunctionValueToFString& toFString = nullptr);
    void stopSyncChoices();

    bool fOpen() const { return spriteDroplist_ != nullptr; }
    double widthButton() const;
    double heightButton() const;
    const std::vector<Dropvalue>& rgdropvalue() const { return rgdropvalue_; }  // for the list
    void dispose() override;

private:
    void checkStyle(double widthButton, double heightButton) const;
    const Dropvalue* find(const Value& value) const;
    FString nameOf(const Value& value) const;
    void choose(std::optional<Dropvalue> dropvalue);
    void onVectorChanged(Mvector& rgvalue);
    void rebuildList();

    void toggleList();
    void openList();
    void closeList();
    void onStageTouch(runtime::GpuTouchEvent& event);

    Ref<const StyleDropdown> style_;
    Ref<ButtonText> button_;
    Ref<SpriteDroplist> spriteDroplist_;  // while it is open
    std::vector<Dropvalue> rgdropvalue_;
    std::optional<Dropvalue> dropvalueSelected_;
    Ref<Mvector> rgvalueSync_;
    FunctionValueToFString toFString_;
    runtime::Weak<runtime::GpuStage> stageListenerAdded_;
};

}  // namespace zantalia
