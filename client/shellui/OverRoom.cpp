#include "client/shellui/OverRoom.h"

#include <map>
#include <tuple>

#include "client/chat/ChatBubble.h"
#include "client/chat/Friends.h"
#include "client/chat/IChatModule.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/menus/DropDownMenu.h"
#include "client/menus/LiveHelp.h"
#include "client/menus/Moves.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/SpriteActionBar.h"
#include "client/menus/Toasters.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/shell/EdgeColumn.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/IncentiveStand.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"
#include "runtime/StateButton.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLooksEvery = 250, kSearchesEvery = 1000;  // whole rows and columns cost many looks
static constexpr double kLooksAway = 30000;  // whoever has touched nothing for so long may see no notice
static constexpr double kNoticesTop = 56, kEdge = 4;
static constexpr double kSmallestKey = 16;  // the square in the smallest round one

OverRoom::OverRoom(ShellUIBase& screen)
    : screen_(screen), timer_(make<Timer>(kLooksEvery, 0, Listener(this, &OverRoom::look))) {
    timer_->start();
    screen.getToasts()->place = {this, &OverRoom::placeNotices};
    stageGlobal()->listen("background", this, &OverRoom::look);  // phones give the program no other moment
}

void OverRoom::look() {
    if (!screen_.stage()) return;
    if (!screen_.getToasts()->isEmpty()) placeNotices();
    placeOffer();
    placeMeter();
    restMoves();
    placeColumns();
    screen_.getShell().getCrewInviteManager().onRoomSeen(isRoomFree());
}

// --- what is there ---

bool OverRoom::isRoomSeen() const {
    const auto* dialogs = ShellDialogContainer::getInstance();
    return screen_.visible() && !stageGlobal()->isInBackground() && screen_.getWorld().isRoomSeen() &&
           !screen_.isMenuOpen() && !(dialogs && dialogs->numChildren());
}

bool OverRoom::isRoomFree() const { return isRoomSeen() && !Kpopnotify::fSuppress(); }

OverRoom::Ground OverRoom::at(Point point) const {
    constexpr double kFillsScreen = 900;
    const Stage& stage = *stageGlobal();
    const DisplayObject *world = screen_.getWorld().worldClient(),
                        *hit = stage.objectAt(stage2d()->localToGlobal(point));
    if (stage.softKeyboard() && isSaid(point)) return Needed;
    if (hit == &stage) return Free;
    const auto isSmall = [](const DisplayObject& dob) { return dob.bounds(stage2d()).width < kFillsScreen; };
    const DisplayObject* drawn = hit;
    const auto listens = [&] {  // asked last, as it may measure the whole room
        const DisplayObject* dob = drawn;
        while (dob != hit->parent() && !(dob->hasEventListener("click") && isSmall(*dob))) dob = dob->parent();
        return dob != hit->parent();
    };
    bool fPressed = false, fPanel = false;
    for (; hit; hit = hit->parent()) {
        if (hit == world) return !fPressed ? Free : fPanel ? Needed : Door;
        if (dynamic_cast<const RoomPerson*>(hit)) return Free;  // he walks on
        if (hit->hasEventListener("escape")) break;             // a window, also of the room's own
        if (dynamic_cast<const IChatModule*>(hit)) return Chat;
        fPressed = fPressed || hit->buttonMode() || dynamic_cast<const StateButton*>(hit);
        fPanel = fPanel || dynamic_cast<const RoomAddOn*>(hit);  // a slot machine stands among the people
        if (const auto* bubble = dynamic_cast<const ChatBubble*>(hit)) fPressed = fPressed || bubble->asks();
        auto* thing = dynamic_cast<const RoomObject*>(hit);
        if (!thing) continue;
        // Panels lie before the room; in it people press doors.
        fPanel = fPanel || thing->getLayer() == RoomObject::UI_LAYER;
        fPressed = fPressed || (fPanel ? isSmall(*drawn) || listens() : !thing->getActions("click").empty());
    }
    return fPressed ? Buttons : Window;
}

// Words let taps through.
bool OverRoom::isSaid(Point point) const {
    const WorldClientInterface* world = screen_.getWorld().worldInterface();
    const Room* room = world ? world->getRoom() : nullptr;
    if (!room) return false;
    return std::ranges::any_of(room->getChatBubbleContainer().children(), [&](const Ref<DisplayObject>& child) {
        const auto* bubble = dynamic_cast<const ChatBubble*>(child.get());
        return bubble && bubble->visible() && bubble->body().contains(point);
    });
}

// From edge to edge, so close that no key lies between.
static std::vector<Point> pointsIn(const Rect& box) {
    std::vector<Point> points;
    for (double x = box.x; x < box.right() + kSmallestKey; x += kSmallestKey) {
        for (double y = box.y; y < box.bottom() + kSmallestKey; y += kSmallestKey) {
            points.push_back({std::min(x, box.right()), std::min(y, box.bottom())});
        }
    }
    return points;
}

// What whoever looks for a place asks for, while nothing moves. For each point the stage asks all that it holds. So
// what lies elsewhere is left out, and so are people, who have many parts, where there is nothing that they could hide.
class OverRoom::Search {
public:
    explicit Search(const OverRoom& over) : over_(over) {
        add(over.screen_);
        const WorldClientInterface* world = over.screen_.getWorld().worldInterface();
        if (const Room* room = world ? world->getRoom() : nullptr) add(room->getSorted());
    }
    ~Search() { askAll(); }  // also when something throws

    unsigned allIn(const Rect& box) const { return find(kAnything, box, true); }
    bool keepsOff(unsigned grounds, const Rect& box) const { return !find(grounds, box, false); }  // none lies there

private:
    void add(const Container& layer) {
        constexpr double kReach = 20;  // some things take taps beside them, too
        for (const Ref<DisplayObject>& thing : layer.children()) {
            if (!thing->touchable()) continue;
            if (dynamic_cast<const RoomPerson*>(thing.get())) {
                people_.push_back(thing);
            } else {
                things_.emplace_back(thing, thing->bounds(stage2d()).grown(kReach));
            }
        }
    }
    void askPeople(bool fAsk) const {
        for (const Ref<DisplayObject>& person : people_) person->setTouchable(fAsk);
    }
    void askAll() const {
        for (const auto& [thing, box] : things_) thing->setTouchable(true);
        askPeople(true);
    }
    unsigned find(unsigned grounds, const Rect& box, bool fAll) const {
        for (const auto& [thing, place] : things_) thing->setTouchable(place.intersects(box));
        askPeople(false);
        unsigned found = Free;
        for (const Point point : pointsIn(box)) {
            found |= at(point, grounds);
            if (found && !fAll) break;
        }
        askAll();
        return found;
    }
    unsigned at(Point point, unsigned grounds) const {
        const auto [known, fNew] = known_.try_emplace({point.x, point.y, grounds}, Free);
        if (!fNew) return known->second;
        known->second = over_.at(point) & grounds;
        if (!known->second) return Free;
        askPeople(true);
        known->second = over_.at(point) & grounds;
        askPeople(false);
        return known->second;
    }

    const OverRoom& over_;
    std::vector<std::pair<Ref<DisplayObject>, Rect>> things_;
    std::vector<Ref<DisplayObject>> people_;
    mutable std::map<std::tuple<double, double, unsigned>, unsigned> known_;  // at points, of those grounds
};

// --- who stands there ---

// In one row below the bar; what lies further down is free to be read. While they are seen they stay, if they can.
void OverRoom::placeNotices() {
    constexpr double kBelowEdge = 8;
    Toasters& notices = *screen_.getToasts();
    notices.stay(Clock::now() - stageGlobal()->lastInput() > kLooksAway);
    notices.setTouchable(false);
    const Search search(*this);
    notices.giveWay(
        {this, [&search](const DisplayObject& notice) { return search.keepsOff(kUsed, notice.bounds(stage2d())); }});
    const Point size = notices.size();
    // In sight, also while a keyboard moves everything up.
    const double usual = screen_.width() - 1, top = std::max(kNoticesTop, stage2d()->globalToLocal({}).y + kBelowEdge);
    std::optional<double> right = notices.isSeen() ? notices.right() : usual;
    const Rect there{*right - size.x, top, size.x, size.y};
    const unsigned ground = isRoomFree() ? search.allIn(there.grown(-kEdge)) : Window;
    if (ground & kWindows) {
        right.reset();
    } else if (ground != Free) {
        if (Clock::now() < rowSearched_ + kSearchesEvery) return notices.setTouchable(true);
        rowSearched_ = Clock::now();
        right = placeInRow(search, {usual - size.x, top, size.x, size.y});
    }
    notices.setTouchable(true);
    if (right) notices.setPosition(*right, top);
    notices.wait(!right);
}

// The right edge of the place furthest to the right where nothing lies. Where the row is full they stand before doors,
// else before a game's buttons, once nobody's card helps to fill it; but beside the chat, which may stand open all
// evening. They never go past a window, and rather wait for its end than stand before anything beside it.
std::optional<double> OverRoom::placeInRow(const Search& search, const Rect& last) const {
    std::vector<unsigned> columns;  // the places overlap, so each is looked at once for all of them
    for (double x = last.right(); x > SpriteStage2d::window().x; x -= kSmallestKey) {
        columns.push_back(search.allIn({x, last.y, 0, last.height}));
        if (columns.back() & kWindows) break;
    }
    const auto wide = std::ptrdiff_t(last.width / kSmallestKey) + 1;
    const bool fWait = screen_.isCardOpen() || (!columns.empty() && columns.back() & kWindows);
    for (const unsigned off : {kAnything, kAnything & ~Door, Chat | kWindows}) {
        const auto isFree = [off](unsigned column) { return !(column & off); };
        const auto place = std::ranges::search_n(columns, wide, true, {}, isFree);
        if (!place.empty()) return last.right() - double(place.begin() - columns.begin()) * kSmallestKey;
        if (fWait) break;
    }
    return {};
}

// The offer stands beside the tabs, if there are any.
void OverRoom::placeOffer() {
    IncentiveStand& offer = *screen_.getBottomBar()->incentives;
    offer.nextReward();
    if (offer.isEmpty()) return offer.setVisible(false);  // the next one shows once its place is known
    offer.setTouchable(false);
    const SpriteActionBar& tabs = *screen_.getTabs();
    const double edge = std::min(screen_.width(), tabs.isInSight() ? tabs.x() : screen_.width());
    const DisplayObject& bar = *screen_.getBottomBar();
    const double scale = bar.scaleX() * offer.scaleX(), width = IncentiveStand::kFromRight * scale;
    const double height = IncentiveStand::kAboveBar * scale;
    const Rect box{edge - width, bar.y() - height, width, height - 2};
    offer.setX(box.x / bar.scaleX());
    constexpr double kShadow = 10;
    // What he has earned he sees at once, also before things that are pressed, but not below a friend's question.
    const unsigned off = offer.isReward() ? kWindows : kAnything;
    const bool fFree = isRoomFree() && !Tutorial::fPoints && Search(*this).keepsOff(off, box.grown(-kShadow));
    const bool fFirst = offer.show(fFree);
    offer.setTouchable(true);
    if (!fFirst || !offer.isReward() || !TextHelper::isOnPhone()) return;
    constexpr int kBeside = 60;  // there it is so large that it could hide him
    screen_.getWorld().putCharacterAt(int(SpriteStage2d::window().x), int(box.x) - kBeside);
}

void OverRoom::placeMeter() {
    DisplayObject* meter = screen_.meter();
    if (!meter) return;
    const double bar = screen_.getBottomBar()->y();
    const Point corners[] = {{meter->x() + meter->width(), meter->y()}, {meter->x() + meter->width() / 2, bar - 4}};
    const auto isUnderWindow = [&](Container* layer) {
        return layer && std::ranges::any_of(corners, [layer](Point at) {
                   const DisplayObject* hit =
                       Stage::objectAt(*layer, layer->parent()->globalToLocal(stage2d()->localToGlobal(at)));
                   return hit && hit != layer;
               });
    };
    meter->setVisible(!isUnderWindow(ShellDialogContainer::getInstance()) && !isUnderWindow(screen_.getMenus()));
}

void OverRoom::restMoves() {
    constexpr double kResting = 0.4;
    Moves* moves = screen_.getMoves();
    if (!moves) return;
    const auto isWindow = [](const Ref<DisplayObject>& screen) { return !as<DropDownMenu>(screen); };
    const auto hasWindow = [&](const Container* layer) {
        return layer && std::ranges::any_of(layer->children(), isWindow);
    };
    const bool fCovered = hasWindow(ShellDialogContainer::getInstance()) || hasWindow(screen_.getMenus());
    if (fCovered) moves->cancelThrow();
    moves->setTouchable(!fCovered);
    moves->setAlpha(fCovered ? kResting : 1);
    if (LiveHelp* help = moves->getLiveHelp()) help->wait(fCovered);
    // On phones no window has room beside what friends say and ask.
    if (Friends* friends = screen_.getFriends()) friends->showBubbles(!fCovered || !TextHelper::isOnPhone());
}

// --- columns at the edge ---

// At once when a window or another room comes or goes, then once a second.
void OverRoom::placeColumns() {
    const bool fSeen = isRoomSeen(), fAnew = std::exchange(fSeen_, fSeen) != fSeen;
    const bool fDue = fAnew || Clock::now() >= columnsPlaced_ + kSearchesEvery;
    placeWhispers(fAnew, fDue);
    if (!fDue) return;
    columnsPlaced_ = Clock::now();
    if (!fSeen) return;
    for (const auto& [weak, usual] : EdgeColumn::all()) {
        const Ref<DisplayObject> column = weak.lock();
        if (!column || !column->stage() || column->localBounds().isEmpty()) continue;
        if (fAnew) column->setPosition(usual.x, usual.y);
        column->setTouchable(false);
        place(*column, usual);
        column->setTouchable(true);
    }
}

// 0, -1, 1, -2, 2 steps.
static std::vector<double> outwards(double farthest) {
    constexpr double kStep = 24;
    std::vector<double> steps = {0};
    for (double step = kStep; step <= farthest; step += kStep) steps.insert(steps.end(), {-step, step});
    return steps;
}

// Whether that box lies over somebody in the room.
bool OverRoom::hides(const Rect& box, int userid) const {
    const WorldClientInterface* world = screen_.getWorld().worldInterface();
    const auto figure = world ? world->getCharacterBounds(userid, stage2d()) : std::nullopt;
    return figure && figure->intersects(box);
}

// What friends say and ask stands beside that, as his time may run; at least beside the buttons just above the bar. If
// there is room, it hides neither him nor who says it; but it doesn't jump away as they walk by.
void OverRoom::placeWhispers(bool fAnew, bool fDue) {
    constexpr double kFarthest = 400, kButtons = 120;
    Friends* friends = screen_.getFriends();
    if (!friends || !friends->bubbles().visible()) return;
    const Rect window = SpriteStage2d::window();
    const std::vector<double> places = outwards(kFarthest);
    friends->bubbles().setTouchable(false);
    const Search search(*this);
    for (const Ref<DisplayObject>& child : friends->bubbles().children()) {
        auto* bubble = dynamic_cast<ChatBubble*>(child.get());
        if (!bubble || !bubble->visible() || (!fDue && bubble->alpha() == 1)) continue;
        const Rect body = bubble->body();
        double aside = fAnew ? 0 : bubble->aside();
        const bool fOpens = fAnew || bubble->alpha() < 1;
        const auto hidesSpeakers = [&](const Rect& box) {
            return hides(box, bubble->getUserID()) || hides(box, ShellPlayers::useridMe());
        };
        for (const auto& [height, fPeopleSeen] :
             {std::pair(body.height, true), {body.height, false}, {kButtons, false}}) {
            const auto isFree = [&](double there) {
                const Rect box{body.x + there - bubble->aside(), body.bottom() - height, body.width, height};
                if (fPeopleSeen && (fOpens || there != aside) && hidesSpeakers(box)) return false;
                return box.x >= window.x && box.right() <= window.right() && search.keepsOff(kUsed, box.grown(-kEdge));
            };
            if (isFree(aside)) break;
            const auto free = std::ranges::find_if(places, isFree);
            if (free != places.end()) aside = *free;
        }
        // Whoever is about to tap "Reply" doesn't mean the button that it stood over.
        if (aside != bubble->aside() && bubble->alpha() == 1) LastTap::changed(*bubble);
        bubble->setAside(aside);
    }
    friends->bubbles().setTouchable(true);
}

void OverRoom::place(DisplayObject& column, Point usual) const {
    constexpr double kTop = 40, kMargin = 4, kBetween = 4, kBeside = 120;
    const Rect window = SpriteStage2d::window(), box = column.bounds(stage2d());
    const Point now = column.position();
    const double bottom = screen_.getBottomBar()->y() - kMargin;
    const Search search(*this);
    const auto isFreeAt = [&](Point place) {
        const Rect there{box.x + place.x - now.x, box.y + place.y - now.y, box.width, box.height};
        return there.x >= window.x + kMargin && there.y >= kTop && there.bottom() <= bottom &&
               search.keepsOff(kAnything, there.grown(kBetween));
    };
    if (column.visible() && isFreeAt(now)) return;
    for (double aside : outwards(kBeside)) {
        for (double along : outwards(bottom - kTop)) {
            const Point place = usual + Point{aside, along};
            if (!isFreeAt(place)) continue;
            column.setPosition(place.x, place.y);
            return column.setVisible(true);
        }
    }
    column.setVisible(false);
}

}  // namespace zantalia
