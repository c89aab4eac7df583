#pragma once
#include "client/ui/Npath.h"
#include "runtime/StateButton.h"

namespace zantalia {

class Popover;
class SpriteCombobox;

// The art and the glow of crumbs.
class CrumbAsset {
public:
    static runtime::Filter glowFilter();
    static runtime::Filter glowFilterStrong();
    static Ref<runtime::DisplayObject> createSimpleFilterBox(
        bool fTab, bool fSelected, bool fSubNav, bool fOver = false);
    static Ref<runtime::DisplayObject> createSimpleFilterBoxOverState();
    static Ref<runtime::DisplayObject> createFilterBox(bool fWithTab, bool fSelected);
    static Ref<runtime::DisplayObject> createFilterBoxTab(bool fSelected);
    static Ref<runtime::DisplayObject> createFilterExtensionBar();
    static Ref<runtime::DisplayObject> createFilterPaneAll();
};

// A sibling of a crumb was chosen, by its place among the parent's children.
class EventSubItemClick : public runtime::Event {
public:
    static constexpr char SUBITEM_CLICK[] = "subitem_click";
    explicit EventSubItemClick(int iitem) : Event(SUBITEM_CLICK), iitem(iitem) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventSubItemClick>(iitem); }
    const int iitem;
};

// One crumb: a box with a title, an icon and a label, perhaps with a tab that opens its siblings. Raises
// "click_non_tabbed_area" and "subitem_click".
class SpriteFilterBox : public runtime::Sprite {
public:
    static constexpr char CLICK_NON_TABBED_AREA[] = "click_non_tabbed_area";
    using Icons = std::vector<Ref<runtime::DisplayObject>>;
    using Texts = std::vector<FString>;

    struct Options {
        bool fTab = false, fSelected = false;
        std::optional<FString> titleTop = {};
        Ref<runtime::DisplayObject> spriteIcon = {};
        std::optional<FString> labelBottom = {};
        Icons rgdobSub = {};  // of the siblings
        Texts rgstlabelSub = {};
        bool fSimple = false;  // a flat box, without a title
        bool fSubNav = false;
        int yStart = 0;
        bool fBlankCrumb = false;  // only its icon
    };
    explicit SpriteFilterBox(Options options);

    void setSelection(bool fSelected);
    void setMouseOverForNonTabbedArea(bool fEnable);
    void setSimpleMouseOver(runtime::DisplayObject* spOverlay);

private:
    void buildSimple();
    void buildFull();
    void addTexts(const std::optional<FString>& title, const Ref<runtime::DisplayObject>& icon,
                  const std::optional<FString>& label);
    void listenForClick(runtime::DisplayObject& area);
    void toggleSiblings();
    Ref<runtime::Sprite> buildSiblings();
    void chooseSibling(int index);
    void closeSiblings();

    bool fTab_, fSelected_, fSimple_, fSubNav_, fBlank_;
    int yStart_;
    Icons icons_;
    Texts labels_;
    Ref<runtime::DisplayObject> box_, tab_, over_;
    bool fMouseOver_ = false;
    Ref<runtime::Sprite> siblings_;
    Ref<Popover> open_;
};

// A crumb that is a combo box of the node and its siblings. Raises "click_combobox".
class SpriteDropCrumb : public runtime::Sprite {
public:
    static constexpr char CLICK_COMBOBOX[] = "click_combobox";
    explicit SpriteDropCrumb(const Ref<Npe>& npe = nullptr, const Npe::Children& npeSiblings = {});
    Ref<SpriteCombobox> dropBox;
};

}  // namespace zantalia
