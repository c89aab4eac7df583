#include "client/menus/DropDownMenu.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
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

static constexpr int kTab = 9, kUp = 38, kDown = 40, kEnterKey = 13;
static constexpr double kHighest = 580;
static constexpr double kTextWithIcon = 46, kTextAlone = 12, kIconCenter = 22;

// --- a row ---

DropDownMenuItem::DropDownMenuItem(double w, double h, const MenuRow& row)
    : m_width(w),
      m_height(h),
      m_left(row.icon.empty() ? kTextAlone : kTextWithIcon),
      m_link(row.link),
      m_label(make<LocaleTextField>()) {
    setName(row.name);
    setButtonMode(true);
    setMouseChildren(false);
    DrawUtils::fillRect(graphics(), 0, 0, w, h, 0, 0);
    if (row.highlightColor != RowColor::None) addBackground(w, row.highlightColor);
    if (!row.icon.empty()) {
        m_icon = addChild(ArtLibrary::create(row.icon));
        m_icon->setScale(row.iconScale);
        SpriteHelper::centerUsingImageBounds(*m_icon, int(kIconCenter), int(h / 2));
    }
    auto prepare = [&](const Ref<LocaleTextField>& field, const char* face, double alpha, double size = 13) {
        field->setDefaultTextFormat({.font = face, .size = size, .color = Colors::Cream});  // the menu grows
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setAutoSize(TextField::AutoSize::Left);
        field->setWidth(w - m_left - 8);
        field->setAlpha(alpha);
        addChild(field);
    };
    prepare(m_label, row.fSmall ? "FFF_LT55" : "FFF_LT65Bold", 1, TextHelper::isOnPhone() ? 15 : 13);
    if (row.subtext.length() > 0) {
        m_subtext = make<LocaleTextField>();
        prepare(m_subtext, "FFF_LT55", 0.7);
        m_subtext->setText(row.subtext);
    }
    const bool fSoon = !m_link.empty() && !Shell::isReady(m_link);
    if (row.fNew && !fSoon) {
        m_new = addChild(ArtLibrary::create("IconNew"));
        m_new->setTouchable(false);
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
        ht->setHeight(m_height - 2);
    }
    ht->setVisible(false);
}

bool DropDownMenuItem::showHighlight(bool fOn) {
    if (ht) ht->setVisible(fOn);
    return bool(ht);
}

void DropDownMenuItem::setText(const FString& text) {
    constexpr int kUsual = 13, kSmallest = 11;
    m_label->setText(text);
    for (int size = kUsual - 1; size >= kSmallest && m_label->textHeight() > m_height - 6; --size) {
        m_label->setTextFormat({.size = size});
    }
    layout();
}

void DropDownMenuItem::setTextColor(std::uint32_t color) { m_label->setTextColor(color); }

void DropDownMenuItem::setTextFormat(const TextFormat& format) { m_label->setTextFormat(format); }

void DropDownMenuItem::layout() {
    const double sub = m_subtext ? m_subtext->textHeight() : 0;
    const double top = (m_height - m_label->textHeight() - sub - 4) / 2;
    m_label->setPosition(m_left, top);
    if (m_subtext) m_subtext->setPosition(m_left, top + m_label->textHeight() + 1);
    if (m_new) m_new->setPosition(m_left + m_label->textWidth() + 10, top + 2);
}

void DropDownMenuItem::showSoon() {
    constexpr double kDimmed = 0.45;
    m_label->setAlpha(kDimmed);
    if (m_icon) m_icon->setAlpha(kDimmed);
    const auto soon = addChild(TextHelper::buildDialogText(
        LS("shell.place.comingsoon"), TextHelper::setFormat(11, "FFF_LT55", Colors::Lilac)));
    soon->setPosition(m_width - soon->width() - 8, (m_height - soon->height()) / 2);
}

bool DropDownMenuItem::setCount(int n) {
    if (!m_counter) {
        if (n <= 0) return false;
        m_counter = make<ItemCounter>();
        m_counter->setPosition(32, 28);
    }
    m_counter->set(n);
    if (n > 0) {
        addChild(m_counter);
    } else {
        m_counter->removeFromParent();
    }
    return true;
}

bool DropDownMenuItem::placeHint(const Ref<DisplayObject>& hint, const std::string&) {
    auto menu = dynamic_cast<DropDownMenu*>(parent());
    if (!menu || !menu->stage() || !menu->isOpen()) return false;
    menu->addChild(hint);
    hint->setPosition(m_label->x() + m_label->textWidth() + 28, y() + 22);
    return true;
}

// --- the menu ---

DropDownMenu::DropDownMenu(double width)
    : NavMenu(width > 0 ? width : kDefaultMenuWidth, 0, Background::Popup),
      m_width(width > 0 ? width : kDefaultMenuWidth),
      m_timerClose(make<Timer>(kCloseTimeout, 1, Listener(this, [this] { close(); }))) {
    listen("addedToStage", this, [this] { onStage(true); });
    listen("removedFromStage", this, [this] { onStage(false); });
}

Ref<DropDownMenuItem> DropDownMenu::addMenuItem(const MenuRow& row, const DropDownMenuItem* insertBefore) {
    const double height = row.fSmall ? kMenuSmallItemHeight : kMenuItemHeight;
    auto item = make<DropDownMenuItem>(m_width - 2 * kLeftMargin, height, row);
    item->setPosition(kLeftMargin, insertBefore ? insertBefore->y() - 1 : m_nextItemY);
    m_nextItemY += height;
    insertMenuItem(item);
    return item;
}

void DropDownMenu::insertMenuItem(const Ref<DropDownMenuItem>& row) {
    if (std::ranges::find(m_menuItems, row) != m_menuItems.end()) return;
    m_menuItems.push_back(row);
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
    if (m_highlightedItem == &row) highlight(nullptr);
    std::erase(m_menuItems, hold);
    row.removeFromParent();
    updateLayout();
}

void DropDownMenu::addDivider(double spacing) {
    auto divider = make<Sprite>();
    DrawUtils::fillRect(divider->graphics(), 0, 0, m_width, 2 * spacing, 0, 0);
    DrawUtils::fillRect(divider->graphics(), 6, spacing, m_width - 12, 1, Colors::White, 0.25);
    divider->setTouchable(false);
    divider->setY(m_nextItemY);
    addChild(divider);
    updateLayout();
}

// From the top down, in the order of their heights.
void DropDownMenu::updateLayout() {
    std::vector<DisplayObject*> rows;
    for (const Ref<DisplayObject>& child : children()) {
        if (child != m_background && child != m_highlight) rows.push_back(child.get());
    }
    std::ranges::sort(rows, {}, [](const DisplayObject* row) { return row->y(); });
    m_nextItemY = kTopMargin;
    for (DisplayObject* row : rows) {
        row->setY(m_nextItemY);
        m_nextItemY += row->height();
    }
    std::ranges::sort(m_menuItems, {}, [](const auto& row) { return row->y(); });  // as the arrow keys go
    resize(m_width, m_nextItemY + kTopMargin);
}

void DropDownMenu::resize(double width, double height) {
    NavMenu::resize(width, height);
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, -10, width, height + 10, 0, 0);
    const double scale = Plat::current().pctShellMenuScale();
    if (scale > 1 && height > 0) setScale(std::min(scale, kHighest / height));
}

DropDownMenuItem* DropDownMenu::getItem(const std::string& name) const {
    auto found = std::ranges::find_if(m_menuItems, [&](const auto& row) { return row->name() == name; });
    return found == m_menuItems.end() ? nullptr : found->get();
}

int DropDownMenu::getTotalCount() const {
    int total = 0;
    for (const Ref<DropDownMenuItem>& row : m_menuItems) total += row->getCount();
    return total;
}

void DropDownMenu::setCount(const std::string& name, int n) {
    DropDownMenuItem* row = getItem(name);
    if (row && row->setCount(n)) dispatchEvent(Event(UPDATE_COUNT));
}

// --- choosing ---

void DropDownMenu::selectItem(DropDownMenuItem& row) {
    m_selectedItem = row.name();
    const std::string link = row.getLink();  // whoever hears of the choice may change the rows
    itemSelected();
    if (!link.empty()) SystemLink::navigateTo(link);
}

void DropDownMenu::highlight(DropDownMenuItem* row) {
    if (m_highlightedItem) m_highlightedItem->showHighlight(false);
    m_highlightedItem = row;
    if (!row || row->showHighlight(true)) return clearHighlight();
    setHighlight(2, row->y(), m_width - 4, row->height() + 2);
}

void DropDownMenu::onKey(KeyboardEvent& event) {
    auto focus = dynamic_cast<TextField*>(SpriteStage2d::focus());
    // Whoever types a line does not choose a row with it.
    if (m_menuItems.empty() || (focus && focus->type() == TextField::Type::Input)) return;
    const int count = int(m_menuItems.size());
    auto at = std::ranges::find(m_menuItems, m_highlightedItem, &Ref<DropDownMenuItem>::get);
    int index = at == m_menuItems.end() ? -1 : int(at - m_menuItems.begin());
    if (event.keyCode() == kTab) {
        highlight(nullptr);  // Enter is for the key that he goes on to
    } else if (event.keyCode() == kUp) {
        highlight(m_menuItems[index <= 0 ? count - 1 : index - 1].get());
    } else if (event.keyCode() == kDown) {
        highlight(m_menuItems[(index + 1) % count].get());
    } else if (event.keyCode() == kEnterKey && index >= 0) {
        event.preventDefault();  // the key that opened the menu may still have the focus
        selectItem(*m_menuItems[index]);
    }
}

void DropDownMenu::onStage(bool fOn) {
    m_timerClose->reset();
    const Listener listener(this, &DropDownMenu::onKey);
    if (fOn) {
        stage2d()->addEventListener("keyDown", listener);
    } else {
        stage2d()->removeEventListener("keyDown", listener);
    }
}

// --- a menu that opened under the resting pointer goes when the pointer does ---

void DropDownMenu::watchPointer(bool fWatch) {
    m_timerClose->reset();
    const Listener listener(this, &DropDownMenu::onPointerLeft);
    for (DisplayObject* place : {static_cast<DisplayObject*>(this), static_cast<DisplayObject*>(m_menuButton)}) {
        if (!place) continue;
        place->removeEventListener("rollOut", listener);
        if (fWatch && m_menuButton) place->addEventListener("rollOut", listener);
    }
}

void DropDownMenu::onPointerLeft(MouseEvent& event) {
    const bool fFromMenu = event.currentTarget() == this;
    const Container* other = fFromMenu ? static_cast<Container*>(m_menuButton) : this;
    m_timerClose->reset();
    if (!other || !other->contains(event.relatedObject())) m_timerClose->start();
}

void DropDownMenu::open(bool) {
    NavMenu::open(false);
    if (!m_isOpen) return;
    highlight(nullptr);
    if (m_menuButton) m_menuButton->setSelected(true);
    watchPointer(!m_keepOpen);
}

void DropDownMenu::close(bool) {
    if (m_menuButton) m_menuButton->setSelected(false);
    watchPointer(false);
    NavMenu::close(false);
}

}  // namespace zantalia
