#pragma once
#include <map>
#include <string>

#include "client/core/localization/LString.h"
#include "client/ui/Btncontrol.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Condo;
class CondoHelp;
class CondoMap;
class ShapedButton;

// One button of the tool bar: an icon that lights up while its tool is at work.
class CondoToolButton : public runtime::Sprite {
public:
    static constexpr int kWidth = 38, kHeight = 30;
    using Function = runtime::Callback<void()>;

    CondoToolButton(const Ref<runtime::DisplayObject>& icon, const FString& tip, Function onClick);
    void setActive(bool fActive);
    void setFunction(Function onClick) { function_ = std::move(onClick); }
    // Fingers may also drag something here.
    void takeWhatIsDropped();

private:
    void use() { function_(); }

    Ref<ShapedButton> button_;
    Function function_;
};

// The column of tools at the left of a home: its map, the owner's furniture, shop and presents, moving and asking what
// something is.
class CondoToolBar : public runtime::Sprite {
public:
    CondoToolBar(Condo& condo, bool fCanShop, bool fCanEdit, bool fLayouts);
    void cleanup();

    void onModeUpdate(int mode);
    // In the place of the furniture, while a piece is in hand.
    void showRemove(bool fShow, CondoToolButton::Function onRemove = nullptr);
    void addEditButton();
    void show();
    // A tool of some rooms only; to be shown afterwards.
    CondoToolButton* add(const std::string& key, const Ref<runtime::DisplayObject>& icon, const char* tip,
                         CondoToolButton::Function onClick);
    bool addQuestHintToButton(const std::string& key, const Ref<runtime::DisplayObject>& hint);

    void onClickShop();
    bool isShopOpen() const;
    void updateMap();
    void updateMapPlayerCounts();

private:
    CondoToolButton* add(const std::string& key, const char* icon, const char* tip, CondoToolButton::Function onClick);
    CondoToolButton* button(const std::string& key) const;
    void toggle(int mode);
    void layout();
    void openMap(bool fByHover);
    void closeMap();
    void closeMapWhenLeft();
    void askForLayout(bool fSave);

    Condo& condo_;
    std::map<std::string, Ref<CondoToolButton>> buttons_;
    std::vector<Ref<CondoToolButton>> column_;  // from the top
    Ref<CondoToolButton> mapButton_;
    Ref<CondoMap> map_;
    Ref<CondoHelp> help_;
    bool fMapByHover_ = false;
};

}  // namespace zantalia
