#pragma once
#include <optional>

#include "client/core/time/Time.h"
#include "client/menus/ActionFavorites.h"
#include "client/menus/ActionPanels.h"
#include "client/menus/SpriteActionBar.h"
#include "client/quests/IQuestHintDisplay.h"

namespace zantalia {

class GoldenKeyTab;
class LiveHelp;

// The action bar: what the player's figure can do on the spot. His favourites stand in the bottom bar, everything in
// the window above it, kind by kind. Raises ActionEvents, and "showMovesEvent" and its like before a kind shows.
class Moves : public runtime::Sprite, public IQuestHintDisplay {
public:
    static constexpr char ST_SHOW_MOVES_EVENT[] = "showMovesEvent", ST_SHOW_THROW_EVENT[] = "showThrowEvent",
                          ST_SHOW_EMOTES_EVENT[] = "showEmotesEvent",
                          ST_CLOSE_CHAT_MODULE_EVENT[] = "closeChatModuleEvent";

    Moves(Ref<runtime::Container> expanderParent, double expanderWidth, double width, Ref<SpriteActionBar> tabs,
          const Ref<DisplayObject>& throwIcon);

    void fitLetters(double width);  // as large as the window of now needs them
    void update();                  // the player's record changed
    void refresh();                 // the items did
    void onCounted();               // all moves are known, and how many there are of everything else
    void reset();
    void confirmBuy(bool fSuccess, const std::vector<int>& itemids);
    void updateClothingSpecificItems(const std::vector<OutfitEntry>& clothes);  // what the player wears now
    void updateCrewEmoticon();
    void addThrowTab();
    void addEmotesTab();
    void addMiniTab(const std::string& imageURL, const std::string& name);  // none takes it away
    // The key that the player has found, if any; its picture flies there from where it is.
    void addGoldenKeyTab(std::optional<Date> serverTime, const Ref<DisplayObject>& picture = nullptr);
    void removeGoldenKeyTab();
    // Of a volunteer; made once.
    LiveHelp& addHelperTab();
    LiveHelp* getLiveHelp() const { return liveHelp_.get(); }
    void enable(bool fOn);
    void enableThrowing(bool fOn);
    ActionItem* getActionItem(int itemid) const;

    void openExpander(double fraction = 1);
    void closeExpander(bool fAnimate = true);
    void onToggleExpander();
    void openThrow();
    void cancelThrow() { throw_->cancelThrow(); }  // what is in his hand stays in the bar
    ActionWindow& getExpander() const { return *expander_; }

    // "moves(104)": in that place only.
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;

    double width() const override { return favorites_->width(); }
    double height() const override { return favorites_->height(); }

private:
    std::vector<Ref<ActionPanel>> panels() const { return {moves_, throw_, emotes_}; }
    static bool mayUse(const ActionItem& item);
    void show(const Ref<ActionPanel>& panel, const char* event);
    void forward(ActionEvent& event);
    void onFavorite(EventFavorite& event);
    void onPress(runtime::Event& event);
    void onPressMove(runtime::Event& event);
    void beginDrag();
    void endPress(runtime::Event& event);

    Ref<runtime::Container> expanderParent_;
    Ref<SpriteActionBar> tabs_;
    Ref<ActionWindow> expander_;
    Ref<ActionFavorites> favorites_;
    double windowHeight_;  // that it has by itself
    bool fCounted_ = false;
    Ref<MovesWindow> moves_;
    Ref<ThrowWindow> throw_;
    Ref<EmotesWindow> emotes_;
    Ref<DisplayObject> throwIcon_;
    Ref<LiveHelp> liveHelp_;
    Ref<GoldenKeyTab> keyTab_;
    int movesTab_ = 0, throwTab_ = 0, emotesTab_ = 0, miniTab_ = 0;

    // A button on its way to the favourites.
    Ref<ActionItem> pressed_;
    Ref<ActionButton> dragged_;
    double pressedAt_ = 0;
    runtime::Point pressedFrom_;
};

}  // namespace zantalia
