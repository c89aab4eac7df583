#pragma once
#include <vector>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// A button of the accordion, that glows when it is chosen.
class SpriteAccordianButton : public runtime::Sprite {
public:
    void makeSelected() { setSelected(true); }
    void removeSelected() { setSelected(false); }

protected:
    SpriteAccordianButton(double width, double height);
    virtual void setSelected(bool fSelected);

private:
    Ref<runtime::Sprite> rollOver_, selected_;
};

// Categories one below the other, and beside them what the open one holds. Raises AccordianEvent.
class SpriteAccordianBase : public runtime::Sprite {
public:
    void addCategory(const std::string& id, const Ref<SpriteAccordianButton>& button);
    void addItemToCategory(const std::string& category, int item, const Ref<SpriteAccordianButton>& button);
    bool hasCategory(const std::string& id) const;
    // Opens its category, too. Raises nothing.
    void showItem(int item);
    // As if the player had chosen its first item.
    void selectCategoryByString(const std::string& id);
    void selectItem(int item);

private:
    struct Item {
        int id;
        Ref<SpriteAccordianButton> button;
    };
    struct Category {
        std::string id;
        Ref<SpriteAccordianButton> button;
        std::vector<Item> items;
    };
    void selectCategory(const Category& open);

    std::vector<Category> categories_;
};

class AccordianEvent : public runtime::Event {
public:
    static constexpr char ITEM_SELECTED[] = "itemselected";

    explicit AccordianEvent(int item) : Event(ITEM_SELECTED), item(item) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<AccordianEvent>(*this); }

    const int item;
};

}  // namespace zantalia
