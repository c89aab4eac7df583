#pragma once
#include <map>
#include <set>

#include "client/avatar/OutfitMessages.h"
#include "client/menus/ActionButton.h"
#include "client/menus/ActionEvent.h"
#include "client/menus/ActionWindow.h"
#include "client/ui/InHand.h"

namespace runtime {
class KeyboardEvent;
}

namespace zantalia {

// Items of one kind in rows: what the player can use, then what is for sale. Raises ActionEvents.
class ActionPanel : public ActionWindowContent {
public:
    ActionPanel(double width, const char* event);

    static inline bool canBuy = true;  // no purchase is under way
    void refresh() override;
    bool needsRefresh() const override;
    void enableButtonDrag(const runtime::Listener& onPress, const runtime::Listener& onMouseOut) override;
    void enable(bool fOn) { setTouchable(fOn); }
    void updatePrices();            // what the player can't pay is pale
    int getTotalItemCount() const;  // of what the player can use
    bool canAddToFavorites(const ActionItem& item) const;
    virtual void use(const ActionItem& item);  // as a tap on its button
    double height() const override { return height_; }

protected:
    virtual bool lists(const ActionItem& item) const = 0;

private:
    void addItem(const Ref<ActionItem>& item, double x, double y);
    void onTap(const Ref<ActionItem>& item);
    void buy(const ActionItem& item);

    double width_, height_ = 0;
    std::string event_;
    std::vector<int> shown_;       // what the rows were built from
    std::map<int, bool> forSale_;  // where each thing stands while the panel is open, whatever is bought or used up
    std::vector<int> state() const;
    std::vector<std::pair<Ref<ActionItem>, Ref<DisplayObject>>> prices_;
    runtime::Listener press_;
};

class MovesWindow : public ActionPanel {
public:
    explicit MovesWindow(double width) : ActionPanel(width, ActionEvent::MOVE) {}
    // Some clothes bring a move, which is there as long as they are worn.
    void updateClothingSpecificItems(const std::vector<OutfitEntry>& clothes);
    void lendMoves();  // also after the moves have become known

protected:
    bool lists(const ActionItem& item) const override { return item.isMove(); }

private:
    std::set<std::string> ofClothes_;  // their names
    std::set<int> lent_;
};

class EmotesWindow : public ActionPanel {
public:
    explicit EmotesWindow(double width) : ActionPanel(width, ActionEvent::EMOTE) {}
    bool updateCrewEmoticon();  // the crew's sign; false when nothing changed
    void forgetCrew() { crew_ = {}; }

protected:
    bool lists(const ActionItem& item) const override { return item.isEmote(); }

private:
    std::pair<int, std::string> crew_;
};

// A tap takes a thing into the hand; the next one on the room throws it there.
class ThrowWindow : public ActionPanel {
public:
    explicit ThrowWindow(double width) : ActionPanel(width, ActionEvent::THROW) {}
    void use(const ActionItem& item) override { startThrow(item); }
    void startThrow(const ActionItem& item);
    void cancelThrow();

protected:
    bool lists(const ActionItem& item) const override { return item.isThrowable(); }

private:
    void follow(runtime::Point at);
    void release(runtime::Point at);

    Ref<ActionItem> thrown_;
    Ref<DisplayObject> inHand_;
    Ref<InHand> hand_;
};

}  // namespace zantalia
