/*
 * Forwards adding, removing and touch tests to the callbacks given at construction, and holds
 * three shared instances in static slots. Each slot counts how often it has been set and checks
 * that this happens at most twice. reset puts back empty slots with counts of zero, so that a new
 * start-up can fill them again.
 */
#include "client/gpu/ui/Kmodal.h"

#include "client/core/helpers/Assert.h"
#include "runtime/GpuStage.h"

namespace zantalia {

using namespace runtime;

namespace {

struct ModalSlot {
    const char* name;
    Ref<Kmodal> kmodal;
    int cset = 0;

    void set(const Ref<Kmodal>& value) {
        // Calls are counted, not values: setting null or the same layer again uses up one of the
        // two.
        Assert::check(cset < 2, std::string("Kmodal.") + name +
                                    " can only be set twice.  Once by ModuleBootstap and once by the Shell.");
        kmodal = value;
        ++cset;
    }
};

struct ModalSlots {
    ModalSlot room{"Room", nullptr}, roomFullscreen{"RoomFullscreen", nullptr}, shell{"Shell", nullptr};
};
ModalSlots& modalSlots() {
    static auto& slots = *new ModalSlots;
    return slots;
}

}  // namespace

Kmodal::Kmodal(Function onAdd, Function onRemove, FunctionTouching isTouchingModal)
    : onAdd_(std::move(onAdd)), onRemove_(std::move(onRemove)), isTouchingModal_(std::move(isTouchingModal)) {}

void Kmodal::add(DisplayObject& dob) { onAdd_(dob); }

void Kmodal::remove(DisplayObject& dob, bool fDispose) {
    // onRemove_ may drop the last other reference, so keep holds the object until dispose has run.
    const Ref<DisplayObject> keep(&dob);
    onRemove_(dob);
    if (fDispose) dob.dispose();
}

bool Kmodal::fTouchingModal(const GpuTouch& touch) const { return isTouchingModal_(touch); }

const Ref<Kmodal>& Kmodal::Room() { return modalSlots().room.kmodal; }

const Ref<Kmodal>& Kmodal::RoomFullscreen() { return modalSlots().roomFullscreen.kmodal; }

const Ref<Kmodal>& Kmodal::Shell() { return modalSlots().shell.kmodal; }

void Kmodal::setRoom(const Ref<Kmodal>& kmodal) { modalSlots().room.set(kmodal); }

void Kmodal::setRoomFullscreen(const Ref<Kmodal>& kmodal) { modalSlots().roomFullscreen.set(kmodal); }

void Kmodal::setShell(const Ref<Kmodal>& kmodal) { modalSlots().shell.set(kmodal); }

void Kmodal::reset() { modalSlots() = {}; }

}  // namespace zantalia
