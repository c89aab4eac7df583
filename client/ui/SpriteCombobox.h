#pragma once
#include "client/core/data_structures/Value.h"
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"
#include "runtime/TextFormat.h"

namespace zantalia {

class Popover;
class SpriteButton;

// The art of a combo box, each piece stretched to the size it needs.
struct ComboBoxStyles {
    std::string classOpenUp, classOpenDown;  // header while the list is open above or below it
    std::string classMouseOver, classHeader;
    std::string classExpanderUp, classExpanderDown;  // behind the list

    static const ComboBoxStyles &ZT_Combo_Box(), &QV_Combo_Box(), &Combo_Clear();
};

struct Cbitem {
    Ref<runtime::DisplayObject> dobLabel;   // in the list
    Ref<runtime::DisplayObject> dobActive;  // in the header while it is selected
    Value objValue;
    bool fChoice() const { return dobLabel != dobActive; }  // a line between entries is none
};

// The part that always shows: the selected entry on a background that follows the list and the pointer.
class SpriteCbheader : public runtime::Sprite {
public:
    SpriteCbheader(int width, int boxHeight, ComboBoxStyles style);
    void setOpen(bool fOpen, bool fListAbove = false);
    void showActive(Ref<runtime::DisplayObject> dobActive);

private:
    void setBackground(const std::string& art);

    int dxWidth_, dyBoxHeight_;
    bool fOpen_ = false;
    ComboBoxStyles style_;
    std::string art_;
    Ref<runtime::DisplayObject> background_, active_;
};

// A drop-down choice. Its list opens below or above it, where there is room; on touch devices and when it is too long
// it fills the screen.
class SpriteCombobox : public runtime::Sprite {
public:
    static constexpr char HIGHLIGHT_ITEM_CHANGED[] = "highlight_item_changed";
    static constexpr char SELECTED_ITEM_CHANGED[] = "selected_cbitem_changed";
    static constexpr char COMBOBOX_HIDDEN[] = "combobox_hidden";

    struct Options {
        bool fListAbove = false;
        bool fListLeft = false;
        int heightMax = -1;  // of the list: more entries go into columns
        int dxColumnWidth = -1;
        int dyBoxHeight = -1;
        bool fUseHighlight = true;
        std::optional<runtime::TextFormat> textformat = {};
        const ComboBoxStyles* style = nullptr;
    };
    SpriteCombobox(int width, const Options& options);
    explicit SpriteCombobox(int width) : SpriteCombobox(width, Options()) {}

    // The first entry selects itself. Each gives its index.
    int addItem(const Ref<DisplayObject>& dobLabel, const Ref<DisplayObject>& dobActive, const Value& objValue);
    int addTextItem(const FString& label, const Value& objValue,
                    const std::optional<runtime::TextFormat>& tfSpecial = std::nullopt);
    int addImageItem(const FString& label, const Value& objValue, const Ref<DisplayObject>& loader,
                     const std::optional<runtime::TextFormat>& tfSpecial = std::nullopt);
    void addLineBreak();
    void removeItems();  // select again after refilling
    int itemCount() const { return int(items_.size()); }
    int getNumItems() const { return itemCount(); }
    static constexpr int itemHeight() { return 24; }

    // Always raises "selected_cbitem_changed". An index that does not exist changes nothing.
    void selectItem(int icbitem);
    void selectItemByLabel(const DisplayObject* dobLabel) { selectItem(icbitemFromLabel(dobLabel)); }
    void selectItemByTextLabel(std::string_view label) { selectItem(icbitemFromTextLabel(label)); }
    void selectItemByValue(const Value& objValue) { selectItem(icbitemFromValue(objValue)); }
    int icbitemFromLabel(const DisplayObject* dobLabel) const;
    int icbitemFromTextLabel(std::string_view label) const;  // labels that are text fields themselves
    int icbitemFromValue(const Value& objValue) const;
    int getSelectedIndex() const { return selected_; }
    DisplayObject* getSelectedLabel() const;
    Value getSelectedValue() const;
    int getHighlightIndex() const { return highlighted_; }

    void setClickable(bool fClickable);
    // Entries under the pointer show an X, the first one aside; it raises "close".
    void setAbleToDeleteOptions(bool fAble);
    SpriteButton* getCloseButton() const { return closeButton_.get(); }
    void onClose(runtime::Event& event);
    void close() { showItems(false); }

private:
    void listenToLabel(DisplayObject& label, bool fListen);
    void showItems(bool fShow);
    int chooseSide(double scale);
    Ref<runtime::Sprite> buildDropDown(double scale);
    Ref<runtime::Sprite> buildFullScreen();
    void placeDropDown(double scale);
    void choose(int icbitem);
    void onHeader();
    void onLabelPress(runtime::Event& event);
    void onLabelOver(runtime::Event& event);
    void onLabelOut();
    std::pair<Ref<runtime::Sprite>, Ref<runtime::Sprite>> textEntry(
        const FString& label, const std::optional<runtime::TextFormat>& tfSpecial, bool fApplySpecial);

    int dxWidth_, dyHeightMax_, dxColumnWidth_;
    const bool fPrefersAbove_;
    bool fListAbove_, fListLeft_;  // of the open list
    runtime::TextFormat textformat_;
    ComboBoxStyles style_;
    std::vector<Cbitem> items_;
    int selected_ = -1, highlighted_ = 0;
    Ref<SpriteCbheader> header_;
    Ref<runtime::Sprite> list_;  // while it is open
    Ref<Popover> open_;
    Ref<runtime::Sprite> highlight_;
    Ref<SpriteButton> closeButton_;
    bool fAbleToDelete_ = false;
    bool fOpen_ = false;
    bool fFullScreen_ = false;
};

}  // namespace zantalia
