#include "client/menus/Moves.h"

#include "client/menus/GoldenKeyTab.h"
#include "client/menus/LiveHelp.h"

#include <algorithm>
#include "client/core/text/Parsing.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/model/ActionItemCache.h"
#include "client/shell/ShellPlayers.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPanelMargin = 24;

// Fingers need fewer and larger ones.
static double windowHeight() { return TextHelper::isOnPhone() ? 320 : 240; }
static double slotWidth() { return TextHelper::isOnPhone() ? 44 : Plat::current().fSupportsTouchInput() ? 50 : 30; }
static constexpr double kDragAfter = 100, kDragged = 36;

Moves::Moves(Ref<Container> expanderParent, double expanderWidth, double width, Ref<SpriteActionBar> tabs,
             const Ref<DisplayObject>& throwIcon)
    : expanderParent_(std::move(expanderParent)),
      tabs_(std::move(tabs)),
      expander_(make<ActionWindow>(expanderWidth, windowHeight())),
      favorites_(addChild(make<ActionFavorites>(width, int(width / slotWidth())))),
      moves_(make<MovesWindow>(expanderWidth - kPanelMargin)),
      throw_(make<ThrowWindow>(expanderWidth - kPanelMargin)),
      emotes_(make<EmotesWindow>(expanderWidth - kPanelMargin)),
      throwIcon_(throwIcon),
      keyTab_(make<GoldenKeyTab>(tabs_, throw_)) {
    windowHeight_ = expander_->height();
    setName("moves");
    setMouseEnabled(false);
    favorites_->listen("use", this, &Moves::onFavorite);
    expander_->listen("escape", this, [this] { closeExpander(); });
    for (const Ref<ActionPanel>& panel : panels()) {
        for (const char* type : {ActionEvent::MOVE, ActionEvent::THROW, ActionEvent::EMOTE, ActionEvent::BUY}) {
            panel->listen(type, this, &Moves::forward);
        }
        panel->listen(ActionEvent::COUNT_CHANGED, this, &Moves::refresh);
        panel->enableButtonDrag({this, &Moves::onPress}, nullptr);
    }
    // The panel hears the press before the list scrolls.
    for (const bool fCapture : {true, false}) {
        expander_->addEventListener("pressMove", {this, &Moves::onPressMove}, fCapture);
    }
    for (const char* end : {"pressEnd", "pressLost"}) expander_->listen(end, this, &Moves::endPress);
    movesTab_ = tabs_->addTab(ArtLibrary::create("Icon_Moves"), {this, [this] { show(moves_, ST_SHOW_MOVES_EVENT); }},
                              moves_, LS("shell.moves.tooltip1"));
}

void Moves::fitLetters(double width) {
    favorites_->resize(width, int(width / slotWidth()));
    const double before = std::exchange(windowHeight_, windowHeight());
    if (expander_->height() == before) expander_->setHeight(windowHeight_);  // unless he has made it higher or lower
    refresh();
}

// --- what there is ---

void Moves::update() {
    const Ref<Player> me = ShellPlayers::getMe();
    if (me->canThrow()) addThrowTab();
    if (me->canUseEmoticons()) addEmotesTab();
    for (const Ref<ActionPanel>& panel : panels()) panel->updatePrices();
    updateCrewEmoticon();
}

void Moves::updateCrewEmoticon() {
    if (emotes_->updateCrewEmoticon()) refresh();
}

void Moves::updateClothingSpecificItems(const std::vector<OutfitEntry>& clothes) {
    moves_->updateClothingSpecificItems(clothes);
    refresh();
}

void Moves::addThrowTab() {
    if (throwTab_) return;
    throwTab_ = tabs_->addTab(
        throwIcon_, {this, [this] { show(throw_, ST_SHOW_THROW_EVENT); }}, throw_, LS("shell.moves.tooltip2"));
    tabs_->setTabIndex(throwTab_, 2);
    tabs_->showTab(throwTab_, tabs_->isVisible(movesTab_));
}

void Moves::addEmotesTab() {
    if (emotesTab_) return;
    emotesTab_ = tabs_->addTab(
        ArtLibrary::create("Icon_Emote"), {this, [this] { show(emotes_, ST_SHOW_EMOTES_EVENT); }}, emotes_,
        LS("shell.moves.tooltip3"));
    tabs_->setTabIndex(emotesTab_, 3);
    tabs_->showTab(emotesTab_, tabs_->isVisible(movesTab_));
}

bool Moves::mayUse(const ActionItem& item) { return !item.isEmote() || ShellPlayers::getMe()->canUseEmoticons(); }

// In the bar stand a few moves, then faces, then something to throw: of seven three, two and one or two.
void Moves::refresh() {
    moves_->lendMoves();
    if (throw_->getTotalItemCount() > 0) addThrowTab();  // presents may be thrown at any level
    expander_->refresh(true);
    std::vector<Ref<ActionItem>> items;
    auto add = [&](const ActionPanel& panel, int ofSeven) {
        const std::size_t most = (ofSeven * favorites_->getNumFavorites() + 6) / 7;
        for (const Ref<ActionItem>& item : ActionItemCache::cachedItems()) {
            if (items.size() < most && panel.canAddToFavorites(*item) && mayUse(*item)) items.push_back(item);
        }
    };
    add(*moves_, 3);
    add(*emotes_, 5);
    add(*throw_, 6);
    for (const Ref<ActionItem>& item : ActionItemCache::cachedItems()) {
        const bool fHas = item->getCount() > 0 && ActionItem::shouldDisplay(*item) && mayUse(*item);
        if (fHas && std::ranges::find(items, item) == items.end()) items.push_back(item);
    }
    favorites_->update(items, fCounted_);
}

void Moves::onCounted() {
    fCounted_ = true;
    refresh();
}

void Moves::reset() {
    fCounted_ = false;
    favorites_->reset();
    emotes_->forgetCrew();  // its sign went with the others
    emotes_->updateCrewEmoticon();
    refresh();
}

void Moves::confirmBuy(bool fSuccess, const std::vector<int>& itemids) {
    for (int id : fSuccess ? itemids : std::vector<int>()) {
        ActionItem* item = ActionItemCache::getCachedItem(id);
        if (!item) continue;
        if (item->isMove()) {
            item->setCount(ActionItem::kUnlimited);
        } else {
            item->add(item->getBuyQuantity());
        }
    }
    ActionPanel::canBuy = true;
    refresh();
}

ActionItem* Moves::getActionItem(int itemid) const { return ActionItemCache::getCachedItem(itemid); }

// The thing that an inhabitant gives for a small task, on a key of its own.
void Moves::addMiniTab(const std::string& imageURL, const std::string& name) {
    ActionItemCache::removeItemFromCache(ActionItem::kMiniQuestItem);
    if (miniTab_) tabs_->removeTab(std::exchange(miniTab_, 0));
    if (imageURL.empty()) return;
    auto item = make<Item>(ActionItem::kMiniQuestItem);
    item->setNameBase(name);
    item->setURL(Interface::imagePathOffset() + imageURL);
    auto action = make<ActionItem>(item, 0);
    ActionItemCache::addActionItemToCache(action);
    auto button = make<ActionButton>(action, 30);
    miniTab_ = tabs_->addTab(button, {this, [this, action] { throw_->startThrow(*action); }}, nullptr, FS(name));
}

void Moves::addGoldenKeyTab(std::optional<Date> serverTime, const Ref<DisplayObject>& picture) {
    keyTab_->update(serverTime, picture);
}
void Moves::removeGoldenKeyTab() { keyTab_->remove(); }

LiveHelp& Moves::addHelperTab() {
    if (!liveHelp_) {
        liveHelp_ = make<LiveHelp>(*this);
        liveHelp_->addTab(tabs_);
    }
    return *liveHelp_;
}

// --- what is allowed ---

void Moves::enable(bool fOn) {
    if (!fOn) closeExpander();
    const int help = liveHelp_ ? liveHelp_->addTab(tabs_) : 0;
    for (int tab : {movesTab_, throwTab_, emotesTab_, miniTab_, help, keyTab_->getID()}) {
        if (tab) tabs_->showTab(tab, fOn);
    }
    favorites_->enable(fOn);
}

void Moves::enableThrowing(bool fOn) {
    if (!fOn && throw_->stage()) closeExpander();
    throw_->enable(fOn);
    favorites_->enableThrowing(fOn);
}

// --- the window ---

void Moves::show(const Ref<ActionPanel>& panel, const char* event) {
    dispatchEvent(Event(event));
    expander_->setContent({panel});
    openExpander();
}

void Moves::openThrow() {
    if (!expander_->isOpen() || !throw_->stage()) show(throw_, ST_SHOW_THROW_EVENT);
}

void Moves::openExpander(double fraction) {
    if (liveHelp_) liveHelp_->close();
    expanderParent_->addChild(expander_);
    expander_->open(fraction);
    tabs_->update();
    tabs_->show();
}

void Moves::closeExpander(bool fAnimate) {
    dispatchEvent(Event(ST_CLOSE_CHAT_MODULE_EVENT));
    expander_->close(fAnimate);
    tabs_->hide(fAnimate);
    tabs_->deactivate();
}

void Moves::onToggleExpander() {
    if (expander_->isOpen()) {
        closeExpander();
    } else {
        openExpander();
    }
}

// --- what the player does ---

void Moves::forward(ActionEvent& event) { dispatchEvent(*event.clone()); }

void Moves::onFavorite(EventFavorite& event) {
    const ActionItem& item = *event.item;
    if (item.getCount() <= 0) return;
    if (item.isMove()) {
        moves_->use(item);
    } else if (item.isEmote()) {
        emotes_->use(item);
    } else {
        throw_->use(item);
    }
}

// --- to the favourites ---

void Moves::onPress(Event& event) {
    auto button = dynamic_cast<ActionButton*>(event.currentTarget());
    if (!button || button->getActionItem()->getCount() <= 0 || !button->stage()) return;
    pressed_ = button->getActionItem();
    pressedAt_ = Clock::now();
    pressedFrom_ = stage()->pointer();
}

void Moves::onPressMove(Event& event) {
    // Who taps rests as long, and slips a little. A quicker finger scrolls the list; a mouse has a wheel for it.
    const bool fDrags = pressed_ && Clock::now() >= pressedAt_ + kDragAfter &&
                        (stage()->pointer() - pressedFrom_).length() >= stage()->tapReach();
    if (fDrags && stage()->takePress(*expander_)) beginDrag();
    if (pressed_ && stage()->fingerSize() == 0) event.stopPropagation();
    if (dragged_) dragged_->setPosition(stage2d()->mouseX() - kDragged / 2, stage2d()->mouseY() - kDragged / 2);
}

void Moves::beginDrag() {
    dragged_ = make<ActionButton>(std::exchange(pressed_, nullptr), kDragged);
    dragged_->setTouchable(false);
    stage2d()->addChild(dragged_);
    favorites_->glow(true);
}

void Moves::endPress(Event& event) {
    pressed_.reset();
    if (!dragged_) return;
    const int slot = event.type() == "pressEnd" ? favorites_->getReplacementTarget(*dragged_) : -1;
    if (slot >= 0) favorites_->replaceFavorite(slot, dragged_->getActionItem());
    dragged_->removeFromParent();
    dragged_.reset();
    favorites_->glow(false);
}

// --- quests ---

bool Moves::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const std::vector<std::string> arguments = QuestHint::getArgs(text);
    const int place = arguments.empty() ? 0 : Parsing::leadingInteger(arguments[0]);
    const Ref<Place> here = Places::currentPlace();
    if (!stage() || !hint->parent() || (place != 0 && (!here || here->getID() != place))) return false;
    // The hint points above the first thing: at the corner, it would mean the button beside it.
    const Point above{favorites_->width() / favorites_->getNumFavorites() / 2, -12};
    const Point at = SpriteStage2d::mapCoordToLocal(hint->parent(), SpriteStage2d::mapCoordToGlobal(this, above));
    hint->setPosition(at.x, at.y);
    return true;
}

}  // namespace zantalia
