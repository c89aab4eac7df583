// Whoever stands in the photo booth alone for a while gets company, which makes way for his friends.
#include <algorithm>

#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

class Booth : public Workplace {
public:
    using Workplace::Workplace;

protected:
    void onSecond() override {
        constexpr int kComesAfter = 10;
        const auto players =
            std::ranges::count_if(room_.slots(), [this](int user) { return here(user) && here(user)->fPlayer; });
        const bool fFull = std::ranges::count(room_.slots(), 0) == 0;  // one more friend may be waiting
        // Counts only an unbroken time alone: with no player or two it starts again from 0, so
        // nine seconds alone and one with a friend count for nothing.
        seconds_ = players == 1 ? seconds_ + 1 : 0;
        const bool fGoes = players == 0 || fFull;
        // Only a guest who holds a slot has one to give up.
        if (fGoes && !guests_.empty() && guests_.front().seat >= 0) sendAway(guests_.front().id);
        if (seconds_ >= kComesAfter && guests_.empty()) bring();
    }

    void onCame(Guest& guest) override {
        // Takes the first free slot and stops there, since seat is then no longer negative. If
        // none is free, he still walks to the entrance.
        for (int slot = 0; slot < int(room_.slots().size()) && guest.seat < 0; ++slot) {
            if (!holderOf(slot) && room_.takeSlot(slot, *here(guest.id))) guest.seat = slot;
        }
        // The id is kept, not the reference, as he may be gone by then.
        walk(*here(guest.id), spot("kBoothEntrance"), [this, id = guest.id] {
            if (const Person* poser = here(id)) say(*poser, 1);
        });
    }

private:
    int seconds_ = 0;
};

}  // namespace

Ref<Workplace> makeBooth(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Booth>(world, room, plan);
}

}  // namespace localworld
