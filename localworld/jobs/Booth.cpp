// Whoever stands in the photo booth alone for a while gets company.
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
        bool fPlayer = false;
        for (int user : room_.slots()) fPlayer = fPlayer || (here(user) && here(user)->fPlayer);
        seconds_ = fPlayer ? seconds_ + 1 : 0;
        if (!fPlayer && !guests_.empty() && guests_.front().seat >= 0) sendAway(guests_.front().id);
        if (seconds_ >= kComesAfter && guests_.empty()) bring();
    }

    void onCame(Guest& guest) override {
        for (int slot = 0; slot < int(room_.slots().size()) && guest.seat < 0; ++slot) {
            if (!holderOf(slot) && room_.takeSlot(slot, *here(guest.id))) guest.seat = slot;
        }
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
