#pragma once
#include "client/ui/SpriteHelper.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/tests/WorldClientTest.h"

namespace zantalia {

// The player in a room where people work, and Ben, who sees the same from another program.
struct JobFixture : WorldClientTest {
    void meetIn(const std::string& room) {
        visit(room);
        ASSERT_TRUE(ben.signIn());
        ben.enter(room);
        step(3000);
    }
    // The room's holder of a thing has its name, too.
    DisplayObject* thing(const std::string& name) const {
        auto all = SpriteHelper::getAllByName(world->getRoom(), name);
        if (all.empty()) all = SpriteHelper::getAllByName(stage2d(), name);
        return all.empty() ? nullptr : all.back().get();
    }
    bool isShown(const std::string& name) const { return thing(name) && thing(name)->visible(); }
    void tap(const std::string& name) {
        ASSERT_TRUE(thing(name)) << name;
        thing(name)->dispatchEvent(Event("click", true));
        step(500);
    }
    // The number of the first slot of that kind.
    int slotOf(const std::string& type) const {
        const auto& slots = hall().plan().slots;
        return int(std::ranges::find(slots, type, &localworld::RoomPlan::Slot::type) - slots.begin());
    }
    int holderOf(int slot) const { return hall().slots()[std::size_t(slot)]; }
    const localworld::Room& hall() const { return *server->person(me)->room(); }
    std::int64_t coins() const { return server->person(me)->account.coins; }

    void benSays(const std::string& text) {
        ben.say(ben.town, MsgTag::kTagMessageEcho, Echo{.userid = ben.id, .text = text});
        step(100);
    }
    void benTakes(int slot, bool fTake = true) {
        ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot, .fTake = fTake});
        step(100);
    }
    // How often Ben has heard that from somebody.
    int benHeard(const std::string& text) const {
        return int(std::ranges::count_if(ben.heard, [&](const Ref<Message>& one) {
            return one->getTag() == MsgTag::kTagMessageEcho && readRecord<Echo>(*one).text == text;
        }));
    }
    bool wears(int userid, const std::string& what) const {
        return world->getInterface()->isWearingItem(userid, Interface::imagePathOffset() + "i/avatars/" + what);
    }

    localworld::Visitor ben{server, "ben"};
};

}  // namespace zantalia
