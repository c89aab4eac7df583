#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/quests/IQuestHintDisplay.h"

namespace zantalia {

using runtime::Ref;

// Which hint texts a target answers: this text, or those that begin as the expression says.
struct HintPattern {
    HintPattern(const char* text) : text(text) {}
    HintPattern(std::string text, bool fIgnoreCase = false) : text(std::move(text)), fIgnoreCase(fIgnoreCase) {}
    bool operator==(const HintPattern&) const = default;

    std::string text;
    bool fIgnoreCase = false;
};

// Knows what on the screen answers the hint of a quest: "place(104)" the button of that place, "npc(97001)" the one who
// stands in the room. Whoever came last is asked first. Raises events for the pointer that shows it.
class QuestHint : public runtime::EventDispatcher {
public:
    static constexpr char HINT_REGISTERED[] = "hintRegistered", HINT_UNREGISTERED[] = "hintUnregistered",
                          HINT_UPDATE[] = "hintUpdate";
    static constexpr char UPDATE_HINT[] = "update";  // raised by a target: what it points at has moved

    static constexpr const char *kHintMessages = "messages", *kHintAccounts = "accounts", *kHintNPC = "npc",
                                *kHintMoves = "moves", *kHintVeskmeter = "veskmeter", *kHintScreen = "screen",
                                *kHintSave = "save", *kHintJob = "job", *kHintFurnish = "furnish",
                                *kHintOrder = "order", *kHintGroup = "group", *kHintSurvey = "survey",
                                *kHintInventory = "inventory", *kHintGarden = "garden";
    static const HintPattern kHintProfileLooks, kHintProfileChallenge, kHintProfileAlbum, kHintProfileComments,
        kHintProfileInventory, kHintProfileFriends, kHintShop, kHintShopWear, kHintPlace, kHintCondo, kHintGame,
        kHintCameraSave, kHintCameraShoot, kHintCameraSnaps, kHintItem;

    static QuestHint& getInstance();
    static void reset();

    // The target is a display object, or knows itself where the pointer belongs (IQuestHintDisplay). It is not kept
    // alive. The point is its own; without one, the middle of its upper edge as it is now.
    static void register_(const HintPattern& pattern, runtime::EventDispatcher* target,
                          std::optional<runtime::Point> hintLocation = std::nullopt,
                          bool fUnregisterWhenRemovedFromStage = false);
    // A key that only leads there is asked after all others, also when it comes anew.
    static void registerWay(const HintPattern& pattern, runtime::EventDispatcher* target,
                            std::optional<runtime::Point> hintLocation = std::nullopt);
    // One registration. Without a pattern: the oldest.
    static void unregister(const std::optional<HintPattern>& pattern, const runtime::EventDispatcher* target);
    // The target that has taken the pointer, or none.
    static Ref<runtime::EventDispatcher> placeHint(const Ref<runtime::DisplayObject>& hint, std::string_view text);
    static bool isMatch(const HintPattern& pattern, std::string_view text);
    // "photo(110, shoot)" gives "110" and "shoot".
    static std::vector<std::string> getArgs(std::string_view text);

    // Where an inhabitant stands: a room's name or a place's id.
    static void registerNpc(int npcUserID, const std::string& place);
    static std::optional<std::string> getNpcLocation(int npcUserID);

    static bool enabled() { return getInstance().fEnabled_; }
    static void setEnabled(bool fEnabled);
    // Whether a due reward is pointed at while its giver is elsewhere.
    static bool enabledForReward() { return getInstance().fEnabledForReward_; }
    static void setEnabledForReward(bool fEnabled);
    // The pointer looks anew; with a target, only if that one has it.
    static void update(const runtime::EventDispatcher* target = nullptr);

private:
    struct Details {
        HintPattern pattern;
        runtime::Weak<runtime::EventDispatcher> target;
        std::optional<runtime::Point> point;
        bool fOnStageOnly;

        bool place(const Ref<runtime::DisplayObject>& hint, const std::string& text) const;
    };
    void remove(std::deque<Details>::iterator registration);
    void watch(runtime::EventDispatcher* target, bool fWatch);
    void onStage(runtime::Event& event);
    void onLeftStage(runtime::Event& event);
    void raise(const char* type) { dispatchEvent(runtime::Event(type)); }

    std::deque<Details> registrations_;  // newest first
    runtime::Weak<runtime::EventDispatcher> placed_;
    std::map<int, std::string> npcs_;
    bool fEnabled_ = true, fEnabledForReward_ = true;
};

}  // namespace zantalia
