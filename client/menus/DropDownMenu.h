#pragma once
#include <vector>

#include "client/menus/ItemCounter.h"
#include "client/menus/NavMenu.h"
#include "client/quests/IQuestHintDisplay.h"
#include "runtime/Timer.h"

namespace runtime {
class KeyboardEvent;
class MouseEvent;
}  // namespace runtime

namespace zantalia {

class DropDownMenu;
class ShellMenuButton;

// What a row shows.
enum class RowColor { None, Yellow, Gray };  // yellow: worth buying; gray: for free
struct MenuRow {
    std::string name;       // what the menu's owner reads after a choice
    std::string link = {};  // where a choice leads; the row says "soon" as long as nothing is there
    FString text = {};
    std::string icon = {};  // of the art library
    double iconScale = 1;
    FString subtext = {};
    bool fNew = false, fSmall = false;
    RowColor highlightColor = RowColor::None;
};

class DropDownMenuItem : public runtime::Sprite, public IQuestHintDisplay {
public:
    DropDownMenuItem(double w, double h, const MenuRow& row);

    void setText(const FString& text);
    void setTextColor(std::uint32_t color);
    void setTextFormat(const runtime::TextFormat& format);
    const std::string& getLink() const { return link_; }
    bool setCount(int n);  // true when the badge changed
    int getCount() const { return counter_ ? counter_->get() : 0; }
    bool showHighlight(bool fOn);  // false: it has none of its own
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;
    double height() const override { return height_; }

private:
    void addBackground(double w, RowColor color);
    void showSoon();  // dimmed, and marked
    void layout();

    Ref<DisplayObject> ht;  // how a coloured row looks below the pointer
    double width_, height_, left_;
    std::string link_;
    Ref<LocaleTextField> label_, subtext_;
    Ref<DisplayObject> icon_, new_;
    Ref<ItemCounter> counter_;
};

// The narrow menu of rows below a button of the top bar. Raises "updateCount" when a row's number changed.
class DropDownMenu : public NavMenu {
public:
    static constexpr char UPDATE_COUNT[] = "updateCount";
    static constexpr double kCloseTimeout = 10000, kDefaultMenuWidth = 132, kLeftMargin = 6, kTopMargin = 8,
                            kMenuItemHeight = 40, kMenuSmallItemHeight = 24;

    explicit DropDownMenu(double width = 0);

    Ref<DropDownMenuItem> addMenuItem(const MenuRow& row, const DropDownMenuItem* insertBefore = nullptr);
    void insertMenuItem(const Ref<DropDownMenuItem>& row);
    void removeMenuItem(DropDownMenuItem& row);
    void addDivider(double spacing = 8);
    void updateLayout();
    DropDownMenuItem* getItem(const std::string& name) const;
    int getTotalCount() const;
    void setCount(const std::string& name, int n);

    void selectItem(DropDownMenuItem& row);
    const std::string& getSelectedItem() const { return selectedItem_; }  // its name
    void open(bool fAnimate = false) override;
    void close(bool fAnimate = false) override;
    void resize(double width, double height) override;
    bool keepOpen() const { return keepOpen_; }
    void setKeepOpen(bool fKeep) { keepOpen_ = fKeep; }
    double width() const override { return width_ * scaleX(); }
    void setMenuButton(ShellMenuButton* button) { menuButton_ = button; }

protected:
    ShellMenuButton* menuButton_ = nullptr;  // owns nothing; may be none

private:
    void highlight(DropDownMenuItem* row);
    void onKey(runtime::KeyboardEvent& event);
    void onStage(bool fOn);
    void watchPointer(bool fWatch);
    void onPointerLeft(runtime::MouseEvent& event);

    double width_, nextItemY_ = kTopMargin;
    std::vector<Ref<DropDownMenuItem>> menuItems_;
    DropDownMenuItem* highlightedItem_ = nullptr;
    std::string selectedItem_;
    bool keepOpen_ = false;
    Ref<runtime::Timer> timerClose_;
};

}  // namespace zantalia
