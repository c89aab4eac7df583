#pragma once
#include "client/condo/FurnitureItem.h"
#include "client/condo/IFurnitureObject.h"
#include "client/core/localization/LString.h"

namespace zantalia {

// What happened to the furniture of a room.
class CondoEditorEvent : public runtime::Event {
public:
    static constexpr char PLACED[] = "placed";  // it stands there, or is in hand for the first time
    static constexpr char REMOVED[] = "removed";
    static constexpr char CHANGED[] = "changed";  // put down elsewhere, or another size
    static constexpr char EDIT_BEGIN[] = "editBegin";
    static constexpr char EDIT_END[] = "editEnd";

    explicit CondoEditorEvent(runtime::EventType type, Ref<IFurnitureObject> object = nullptr)
        : Event(type), ifobj_(std::move(object)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<CondoEditorEvent>(type(), ifobj_); }
    const Ref<IFurnitureObject>& getFurnitureObject() const { return ifobj_; }

private:
    Ref<IFurnitureObject> ifobj_;
};

// A piece has no place here, or its files didn't come.
class CondoRefusedEvent : public runtime::Event {
public:
    static constexpr char REFUSED[] = "refused";

    CondoRefusedEvent(Ref<FurnitureItem> item, FString reason, bool fByHand)
        : Event(REFUSED), item(std::move(item)), reason(std::move(reason)), fByHand(fByHand) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<CondoRefusedEvent>(item, reason, fByHand); }

    const Ref<FurnitureItem> item;
    const FString reason;
    const bool fByHand;  // somebody has just chosen it
};

}  // namespace zantalia
