#include "client/directory/SpriteAccordianBase.h"

#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

SpriteAccordianButton::SpriteAccordianButton(double width, double height)
    : rollOver_(addChild(make<Sprite>())), selected_(addChild(make<Sprite>())) {
    constexpr int kCorner = 9;
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, Colors::PlumDeep, kCorner, 0.88);
    DrawUtils::fillRoundRect(rollOver_->graphics(), 0, 0, width, height, Colors::Lilac, kCorner, 0.25);
    DrawUtils::fillRoundRect(selected_->graphics(), 0, 0, width, height, Colors::VioletLight, kCorner);
    rollOver_->setVisible(false);
    selected_->setVisible(false);
    setButtonMode(true);
    setMouseChildren(false);
    listen("rollOver", this, [this] { rollOver_->setVisible(true); });
    listen("rollOut", this, [this] { rollOver_->setVisible(false); });
}

void SpriteAccordianButton::setSelected(bool fSelected) { selected_->setVisible(fSelected); }

void SpriteAccordianBase::addCategory(const std::string& id, const Ref<SpriteAccordianButton>& button) {
    button->listen("click", this, [this, id] { selectCategoryByString(id); });
    categories_.push_back({id, button, {}});
    selectCategory(categories_.front());
}

void SpriteAccordianBase::addItemToCategory(const std::string& category, int item,
                                            const Ref<SpriteAccordianButton>& button) {
    const auto found = std::ranges::find(categories_, category, &Category::id);
    if (found == categories_.end()) return;
    button->listen("click", this, [this, item] { selectItem(item); });
    found->items.push_back({item, button});
}

bool SpriteAccordianBase::hasCategory(const std::string& id) const {
    return std::ranges::find(categories_, id, &Category::id) != categories_.end();
}

void SpriteAccordianBase::showItem(int item) {
    for (const Category& category : categories_) {
        const bool fOpen = std::ranges::find(category.items, item, &Item::id) != category.items.end();
        if (fOpen) selectCategory(category);
        for (const Item& one : category.items) {
            if (one.id == item) {
                one.button->makeSelected();
            } else {
                one.button->removeSelected();
            }
        }
    }
}

void SpriteAccordianBase::selectCategoryByString(const std::string& id) {
    const auto found = std::ranges::find(categories_, id, &Category::id);
    if (found != categories_.end() && !found->items.empty()) selectItem(found->items.front().id);
}

void SpriteAccordianBase::selectItem(int item) {
    showItem(item);
    dispatchEvent(AccordianEvent(item));
}

void SpriteAccordianBase::selectCategory(const Category& open) {
    constexpr double kGap = 4, kBeside = 6;
    removeChildren();
    double y = 0;
    for (const Category& category : categories_) {
        addChild(category.button)->setPosition(0, y);
        y += category.button->height() + kGap;
        if (category.id == open.id) {
            category.button->makeSelected();
        } else {
            category.button->removeSelected();
        }
    }
    y = 0;
    for (const Item& item : open.items) {
        addChild(item.button)->setPosition(open.button->width() + kBeside, y);
        y += item.button->height() + kGap;
    }
}

}  // namespace zantalia
