#pragma once
#include "client/inventory/Catg.h"
#include "client/model/Item.h"

namespace zantalia {

class EventCategorySelectionChanged : public runtime::Event {
public:
    static constexpr char SELECTION_CHANGED[] = "category_selection_changed";
    explicit EventCategorySelectionChanged(Ref<Catg> chosen, Ref<Item> of = nullptr)
        : Event(SELECTION_CHANGED), catg(std::move(chosen)), item(std::move(of)) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<EventCategorySelectionChanged>(catg, item);
    }

    const Ref<Catg> catg;
    const Ref<Item> item;  // or none
};

}  // namespace zantalia
