#include "client/quests/QuestHint.h"

#include <algorithm>
#include <regex>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

using namespace runtime;

static HintPattern expression(const char* text) { return HintPattern(std::string(text), true); }

const HintPattern QuestHint::kHintProfileLooks = expression(R"(profile\([\w\s,]*(looks|face))");
const HintPattern QuestHint::kHintProfileChallenge = expression(R"(profile\([\w\s,]*challenge)");
const HintPattern QuestHint::kHintProfileAlbum = expression(R"(profile\([\w\s,]*(album))");
const HintPattern QuestHint::kHintProfileComments = expression(R"(profile\([\w\s,]*(comments))");
const HintPattern QuestHint::kHintProfileInventory = expression(R"(profile\([\w\s,]*(gear|inventory))");
const HintPattern QuestHint::kHintProfileFriends = expression(R"(profile\([\w\s,]*(friend))");
const HintPattern QuestHint::kHintShop = expression(R"(shop\([\w\s,]*\))");
const HintPattern QuestHint::kHintShopWear = expression(R"(shop\([\w\s,]*wear\))");
const HintPattern QuestHint::kHintPlace = expression(R"(place\([\w\s,]*\))");
const HintPattern QuestHint::kHintCondo = expression(R"(place\((condo|1001|1003)\))");
const HintPattern QuestHint::kHintGame = expression(R"(game\([\w\s,]*\))");
const HintPattern QuestHint::kHintCameraSave = expression(R"(photo\([\w\s]*,\s*save\))");
const HintPattern QuestHint::kHintCameraShoot = expression(R"(photo\([\w\s]*,\s*shoot\))");
const HintPattern QuestHint::kHintCameraSnaps = expression(R"(photo\(110\s*,\s*shoot\))");
const HintPattern QuestHint::kHintItem = expression(R"(item\(.+\))");

static Ref<QuestHint>& questHintInstance() {
    static Ref<QuestHint> instance = make<QuestHint>();
    return instance;
}

QuestHint& QuestHint::getInstance() { return *questHintInstance(); }
void QuestHint::reset() { questHintInstance() = make<QuestHint>(); }

// --- who answers what ---

void QuestHint::register_(const HintPattern& pattern, EventDispatcher* target, std::optional<Point> hintLocation,
                          bool fUnregisterWhenRemovedFromStage) {
    QuestHint& self = getInstance();
    std::erase_if(self.registrations_, [](const Details& one) { return !one.target; });
    for (auto i = self.registrations_.end(); i != self.registrations_.begin();) {
        if (--i; i->target != target || i->pattern != pattern) continue;
        self.registrations_.erase(i);
        break;
    }
    auto object = dynamic_cast<DisplayObject*>(target);
    if (!hintLocation && object) hintLocation = Point{object->width() / 2, 0};
    self.registrations_.push_front(
        {pattern, Weak<EventDispatcher>(target), hintLocation, fUnregisterWhenRemovedFromStage});
    if (object) self.watch(object, true);
    self.raise(HINT_REGISTERED);
}

void QuestHint::registerWay(const HintPattern& pattern, EventDispatcher* target, std::optional<Point> hintLocation) {
    register_(pattern, target, hintLocation);
    auto& all = getInstance().registrations_;
    std::ranges::rotate(all, all.begin() + 1);
}

void QuestHint::unregister(const std::optional<HintPattern>& pattern, const EventDispatcher* target) {
    QuestHint& self = getInstance();
    for (auto i = self.registrations_.end(); i != self.registrations_.begin();) {
        --i;
        if (i->target == target && (!pattern || i->pattern == *pattern)) return self.remove(i);
    }
}

void QuestHint::remove(std::deque<Details>::iterator registration) {
    const Ref<EventDispatcher> target = registration->target.lock();
    registrations_.erase(registration);
    const bool fMore =
        std::ranges::any_of(registrations_, [&](const Details& one) { return one.target == target.get(); });
    if (!fMore) watch(target.get(), false);
    raise(HINT_UNREGISTERED);
}

void QuestHint::watch(EventDispatcher* target, bool fWatch) {
    if (!dynamic_cast<DisplayObject*>(target)) return;
    const Listener come(this, &QuestHint::onStage), go(this, &QuestHint::onLeftStage);
    target->removeEventListener("addedToStage", come);
    target->removeEventListener("removedFromStage", go);
    if (!fWatch) return;
    target->addEventListener("addedToStage", come);
    target->addEventListener("removedFromStage", go);
}

void QuestHint::onStage(Event&) { update(); }

void QuestHint::onLeftStage(Event& event) {
    const EventDispatcher* target = event.currentTarget();
    const bool fHeld = placed_ == target;
    for (std::size_t i = registrations_.size(); i-- > 0;) {
        if (i < registrations_.size() && registrations_[i].target == target && registrations_[i].fOnStageOnly) {
            remove(registrations_.begin() + std::ptrdiff_t(i));
        }
    }
    if (fHeld) update();
}

// --- placing ---

bool QuestHint::isMatch(const HintPattern& pattern, std::string_view text) {
    if (!pattern.fIgnoreCase && pattern.text == text) return true;
    // Compiled once: every target is asked for every hint.
    static std::map<std::pair<std::string, bool>, std::regex> compiled;
    auto [found, fNew] = compiled.try_emplace({pattern.text, pattern.fIgnoreCase});
    if (fNew) {
        const auto flags = std::regex::ECMAScript | (pattern.fIgnoreCase ? std::regex::icase : std::regex::ECMAScript);
        found->second.assign(pattern.text, flags);
    }
    return std::regex_search(text.begin(), text.end(), found->second, std::regex_constants::match_continuous);
}

bool QuestHint::Details::place(const Ref<DisplayObject>& hint, const std::string& text) const {
    const Ref<EventDispatcher> hold = target.lock();
    if (!hold || !isMatch(pattern, text)) return false;
    if (auto display = dynamic_cast<IQuestHintDisplay*>(hold.get())) return display->placeHint(hint, text);
    auto object = dynamic_cast<DisplayObject*>(hold.get());
    if (!object || !object->stage() || !hint->parent()) return false;
    const Point global = SpriteStage2d::mapCoordToGlobal(object, point.value_or(Point()));
    const Point at = SpriteStage2d::mapCoordToLocal(hint->parent(), global);
    hint->setPosition(at.x, at.y);
    return true;
}

Ref<EventDispatcher> QuestHint::placeHint(const Ref<DisplayObject>& hint, std::string_view text) {
    QuestHint& self = getInstance();
    if (!self.fEnabled_) return nullptr;
    std::string bare;
    std::ranges::copy_if(text, std::back_inserter(bare), [](char c) { return !HelperString::isWhitespaceChar(c); });
    self.placed_ = nullptr;
    const std::deque<Details> all = self.registrations_;
    for (const Details& one : all) {
        if (!one.place(hint, bare)) continue;
        self.placed_ = one.target;
        return one.target.lock();
    }
    return nullptr;
}

std::vector<std::string> QuestHint::getArgs(std::string_view text) {
    const std::size_t open = text.find('(');
    if (open == text.npos) return {};
    std::string_view run = text.substr(open + 1);
    run = run.substr(0, run.find(')'));
    if (run.empty()) return {};
    std::vector<std::string> arguments;
    while (true) {
        const std::size_t comma = run.find(',');
        arguments.emplace_back(run.substr(0, comma));
        if (comma == run.npos) return arguments;
        run.remove_prefix(comma + 1);
        while (!run.empty() && HelperString::isWhitespaceChar(run.front())) run.remove_prefix(1);
    }
}

// --- inhabitants and switches ---

void QuestHint::registerNpc(int npcUserID, const std::string& place) { getInstance().npcs_[npcUserID] = place; }

std::optional<std::string> QuestHint::getNpcLocation(int npcUserID) {
    const auto& npcs = getInstance().npcs_;
    auto found = npcs.find(npcUserID);
    return found == npcs.end() ? std::nullopt : std::optional(found->second);
}

void QuestHint::setEnabled(bool fEnabled) {
    getInstance().fEnabled_ = fEnabled;
    getInstance().raise(HINT_UPDATE);
}
void QuestHint::setEnabledForReward(bool fEnabled) {
    getInstance().fEnabledForReward_ = fEnabled;
    getInstance().raise(HINT_UPDATE);
}

void QuestHint::update(const EventDispatcher* target) {
    if (target && getInstance().placed_ != target) return;
    getInstance().raise(HINT_UPDATE);
}

}  // namespace zantalia
