#include "client/menus/DropDownMenu.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/menus/TopBarButton.h"
#include "client/shell/Shell.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "runtime/InputEvents.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kHighest = 580;
static constexpr double kTextWithIcon = 46, kTextAlone = 12, kIconCenter = 22;

// --- a row ---

DropDownMenuItem::DropDownMenuItem(double w, double h, const MenuRow& row)
    : width_(w),
      height_(h),
      left_(row.icon.empty() ? kTextAlone : kTextWithIcon),
      link_(row.link),
      label_(make<LocaleTextField>()) {
    setName(row.name);
    setButtonMode(true);
    setMouseChildren(false);
    DrawUtils::fillRect(graphics(), 0, 0, w, h, 0, 0);
    if (row.highlightColor != RowColor::None) addBackground(w, row.highlightColor);
    if (!row.icon.empty()) {
        icon_ = addChild(ArtLibrary::create(row.icon));
        icon_->setScale(row.iconScale);
        SpriteHelper::centerUsingImageBounds(*icon_, int(kIconCenter), int(h / 2));
    }
    auto prepare = [&](const Ref<LocaleTextField>& field, const char* face, double alpha, double size = 13) {
        field->setDefaultTextFormat({.font = face, .size = size, .color = Colors::Cream});  // the menu grows
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setAutoSize(TextField::AutoSize::Left);
        field->setWidth(w - left_ - 8);
        field->setAlpha(alpha);
        addChild(field);
    };
    prepare(label_, row.fSmall ? Klocalefont::NORMAL : Klocalefont::BOLD, 1, TextHelper::isOnPhone() ? 15 : 13);
    if (row.subtext.length() > 0) {
        subtext_ = make<LocaleTextField>();
        prepare(subtext_, Klocalefont::NORMAL, 0.7);
        subtext_->setText(row.subtext);
    }
    const bool fSoon = !link_.empty() && !Shell::isReady(link_);
    if (row.fNew && !fSoon) {
        new_ = addChild(ArtLibrary::create("IconNew"));
        new_->setTouchable(false);
    }
    setText(row.text);
    if (fSoon) showSoon();
}

void DropDownMenuItem::addBackground(double w, RowColor color) {
    const std::string art = color == RowColor::Yellow ? "MenuItem_Buy" : "MenuItem_Free";
    for (const char* state : {"", "_Over"}) {
        ht = addChild(ArtLibrary::create(art + state));
        ht->setPosition(-2, 1);
        ht->setWidth(w + 4);
        ht->setHeight(height_ - 2);
    }
    ht->setVisible(false);
}

bool DropDownMenuItem::showHighlight(bool fOn) {
    if (ht) ht->setVisible(fOn);
    return bool(ht);
}

void DropDownMenuItem::setText(const FString& text) {
    constexpr int kUsual = 13, kSmallest = 11;
    label_->setText(text);
    for (int size = kUsual - 1; size >= kSmallest && label_->textHeight() > height_ - 6; --size) {
        label_->setTextFormat({.size = size});
    }
    layout();
}

void DropDownMenuItem::setTextColor(std::uint32_t color) { label_->setTextColor(color); }

void DropDownMenuItem::setTextFormat(const TextFormat& format) { label_->setTextFormat(format); }

void DropDownMenuItem::layout() {
    const double sub = subtext_ ? subtext_->textHeight() : 0;
    const double top = (height_ - label_->textHeight() - sub - 4) / 2;
    label_->setPosition(left_, top);
    if (subtext_) subtext_->setPosition(left_, top + label_->textHeight() + 1);
    if (new_) new_->setPosition(left_ + label_->textWidth() + 10, top + 2);
}

void DropDownMenuItem::showSoon() {
    constexpr double kDimmed = 0.45;
    label_->setAlpha(kDimmed);
    if (icon_) icon_->setAlpha(kDimmed);
    const auto soon = addChild(TextHelper::buildDialogText(
        LS("shell.place.comingsoon"), TextHelper::setFormat(11, Klocalefont::NORMAL, Colors::Lilac)));
    soon->setPosition(width_ - soon->width() - 8, (height_ - soon->height()) / 2);
}

bool DropDownMenuItem::setCount(int n) {
    if (!counter_) {
        if (n <= 0) return false;
        counter_ = make<ItemCounter>();
        counter_->setPosition(32, 28);
    }
    counter_->set(n);
    if (n > 0) {
        addChild(counter_);
    } else {
        counter_->removeFromParent();
    }
    return true;
}

bool DropDownMenuItem::placeHint(const Ref<DisplayObject>& hint, const std::string&) {
    auto menu = dynamic_cast<DropDownMenu*>(parent());
    if (!menu || !menu->stage() || !menu->isOpen()) return false;
    menu->addChild(hint);
    hint->setPosition(label_->x() + label_->textWidth() + 28, y() + 22);
    return true;
}

// --- the menu ---

DropDownMenu::DropDownMenu(double width)
    : NavMenu(width > 0 ? width : kDefaultMenuWidth, 0, Background::Popup),
      width_(width > 0 ? width : kDefaultMenuWidth),
      timerClose_(make<Timer>(kCloseTimeout, 1, Listener(this, [this] { close(); }))) {
    listen("addedToStage", this, [this] { onStage(true); });
    listen("removedFromStage", this, [this] { onStage(false); });
}

Ref<DropDownMenuItem> DropDownMenu::addMenuItem(const MenuRow& row, const DropDownMenuItem* insertBefore) {
    const double height = row.fSmall ? kMenuSmallItemHeight : kMenuItemHeight;
    auto item = make<DropDownMenuItem>(width_ - 2 * kLeftMargin, height, row);
    item->setPosition(kLeftMargin, insertBefore ? insertBefore->y() - 1 : nextItemY_);
    nextItemY_ += height;
    insertMenuItem(item);
    return item;
}

void DropDownMenu::insertMenuItem(const Ref<DropDownMenuItem>& row) {
    if (std::ranges::find(menuItems_, row) != menuItems_.end()) return;
    menuItems_.push_back(row);
    DropDownMenuItem* item = row.get();
    item->listen("click", this, [this, item](Event& event) {
        event.stopPropagation();
        KsoundButton::STANDARD()->play(this);
        selectItem(*item);
    });
    item->listen("rollOver", this, [this, item] { highlight(item); });
    item->listen("rollOut", this, [this] { highlight(nullptr); });
    addChild(row);
    updateLayout();
}

void DropDownMenu::removeMenuItem(DropDownMenuItem& row) {
    const Ref<DropDownMenuItem> hold(&row);
    if (highlightedItem_ == &row) highlight(nullptr);
    std::erase(menuItems_, hold);
    row.removeFromParent();
    updateLayout();
}

void DropDownMenu::addDivider(double spacing) {
    auto divider = make<Sprite>();
    DrawUtils::fillRect(divider->graphics(), 0, 0, width_, 2 * spacing, 0, 0);
    DrawUtils::fillRect(divider->graphics(), 6, spacing, width_ - 12, 1, Colors::White, 0.25);
    divider->setTouchable(false);
    divider->setY(nextItemY_);
    addChild(divider);
    updateLayout();
}

// From the top down, in the order of their heights.
void DropDownMenu::updateLayout() {
    std::vector<DisplayObject*> rows;
    for (const Ref<DisplayObject>& child : children()) {
        if (child != background_ && child != highlight_) rows.push_back(child.get());
    }
    std::ranges::stable_sort(rows, {}, [](const DisplayObject* row) { return row->y(); });
    nextItemY_ = kTopMargin;
    for (DisplayObject* row : rows) {
        row->setY(nextItemY_);
        nextItemY_ += row->height();
    }
    std::ranges::stable_sort(menuItems_, {}, [](const auto& row) { return row->y(); });  // as the arrow keys go
    resize(width_, nextItemY_ + kTopMargin);
}

void DropDownMenu::resize(double width, double height) {
    NavMenu::resize(width, height);
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, -10, width, height + 10, 0, 0);
    const double scale = Plat::current().pctShellMenuScale();
    if (scale > 1 && height > 0) setScale(std::min(scale, kHighest / height));
}

DropDownMenuItem* DropDownMenu::getItem(const std::string& name) const {
    auto found = std::ranges::find_if(menuItems_, [&](const auto& row) { return row->name() == name; });
    return found == menuItems_.end() ? nullptr : found->get();
}

int DropDownMenu::getTotalCount() const {
    int total = 0;
    for (const Ref<DropDownMenuItem>& row : menuItems_) total += row->getCount();
    return total;
}

void DropDownMenu::setCount(const std::string& name, int n) {
    DropDownMenuItem* row = getItem(name);
    if (row && row->setCount(n)) dispatchEvent(Event(UPDATE_COUNT));
}

// --- choosing ---

void DropDownMenu::selectItem(DropDownMenuItem& row) {
    selectedItem_ = row.name();
    const std::string link = row.getLink();  // whoever hears of the choice may change the rows
    itemSelected();
    if (!link.empty()) SystemLink::navigateTo(link);
}

void DropDownMenu::highlight(DropDownMenuItem* row) {
    if (highlightedItem_) highlightedItem_->showHighlight(false);
    highlightedItem_ = row;
    if (!row || row->showHighlight(true)) return clearHighlight();
    setHighlight(2, row->y(), width_ - 4, row->height() + 2);
}

void DropDownMenu::onKey(KeyboardEvent& event) {
    auto focus = dynamic_cast<TextField*>(SpriteStage2d::focus());
    // Whoever types a line does not choose a row with it.
    if (menuItems_.empty() || (focus && focus->type() == TextField::Type::Input)) return;
    const int count = int(menuItems_.size());
    auto at = std::ranges::find(menuItems_, highlightedItem_, &Ref<DropDownMenuItem>::get);
    int index = at == menuItems_.end() ? -1 : int(at - menuItems_.begin());
    if (event.keyCode() == key::Tab) {
        highlight(nullptr);  // Enter is for the key that he goes on to
    } else if (event.keyCode() == key::Up) {
        highlight(menuItems_[index <= 0 ? count - 1 : index - 1].get());
    } else if (event.keyCode() == key::Down) {
        highlight(menuItems_[(index + 1) % count].get());
    } else if (event.keyCode() == key::Enter && index >= 0) {
        event.preventDefault();  // the key that opened the menu may still have the focus
        selectItem(*menuItems_[index]);
    }
}

void DropDownMenu::onStage(bool fOn) {
    timerClose_->reset();
    const Listener listener(this, &DropDownMenu::onKey);
    if (fOn) {
        stage2d()->addEventListener("keyDown", listener);
    } else {
        stage2d()->removeEventListener("keyDown", listener);
    }
}

// --- a menu that opened under the resting pointer goes when the pointer does ---

void DropDownMenu::watchPointer(bool fWatch) {
    timerClose_->reset();
    const Listener listener(this, &DropDownMenu::onPointerLeft);
    for (DisplayObject* place : {static_cast<DisplayObject*>(this), static_cast<DisplayObject*>(menuButton_)}) {
        if (!place) continue;
        place->removeEventListener("rollOut", listener);
        if (fWatch && menuButton_) place->addEventListener("rollOut", listener);
    }
}

void DropDownMenu::onPointerLeft(MouseEvent& event) {
    const bool fFromMenu = event.currentTarget() == this;
    const Container* other = fFromMenu ? static_cast<Container*>(menuButton_) : this;
    timerClose_->reset();
    if (!other || !other->contains(event.relatedObject())) timerClose_->start();
}

void DropDownMenu::open(bool) {
    NavMenu::open(false);
    if (!isOpen_) return;
    highlight(nullptr);
    if (menuButton_) menuButton_->setSelected(true);
    watchPointer(!keepOpen_);
}

void DropDownMenu::close(bool) {
    if (menuButton_) menuButton_->setSelected(false);
    watchPointer(false);
    NavMenu::close(false);
}

}  // namespace zantalia
