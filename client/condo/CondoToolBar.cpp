#include "client/condo/CondoToolBar.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoHelp.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/condo/CondoMap.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DispatcherMouseHover.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"
#include "client/ui/ToolTip.h"
#include "runtime/InputEvents.h"
#include "runtime/KeyCodes.h"

namespace zantalia {

using namespace runtime;

static constexpr double kX = 10, kY = 44, kStep = 34, kSeparator = 12, kMargin = 5;
static constexpr double kIconWidth = 32, kIconHeight = 24;
static constexpr int kTipWidth = 150, kBesideTip = 10;
static constexpr double kReach = 2;  // half of what lies between two
static constexpr double kHoverTime = 600, kBetween = 8;
static constexpr ColorTransform kActive{.red = 0.3, .green = 0.8, .alpha = 1.5, .greenOffset = 40, .blueOffset = 180};

// Homes of the town itself, which take no presents.
static constexpr std::int32_t kTakeNoGifts[] = {2217155, 2217168, 2217139, 110008};

// --- one button ---

CondoToolButton::CondoToolButton(const Ref<DisplayObject>& icon, const FString& tip, Function onClick)
    : m_button(make<ShapedButton>("ui/button-tile.svg", "tile", Btncontrol::Function(this, &CondoToolButton::use))),
      m_function(std::move(onClick)) {
    DisplayObject& key = *m_button->childAt(0);
    key.setScale(kWidth / key.width(), kHeight / key.height());
    m_button->reachOut(kReach);
    addChild(m_button);
    const Rect area = icon->localBounds();
    const double scale = std::min({1.0, kIconWidth / area.width, kIconHeight / area.height});
    icon->setScale(scale);
    icon->setPosition(kWidth / 2 - area.center().x * scale, kHeight / 2 - area.center().y * scale);
    if (auto* container = dynamic_cast<Container*>(icon.get())) container->setTouchable(false);
    addChild(icon);
    if (!tip.length()) return;
    const auto toolTip = make<ToolTip>(stage2d(), kTipWidth);
    listen("rollOver", this, [this, toolTip, tip](MouseEvent& event) {
        if (event.buttonDown()) return;  // it took the place of the key that is pressed
        const Rect area = m_button->bounds(stage2d());
        toolTip->show(this, area.right() + kBesideTip, area.center().y, tip, ToolTip::kAlignLeft);
    });
}

void CondoToolButton::setActive(bool fActive) { m_button->setColorTransform(fActive ? kActive : ColorTransform()); }

void CondoToolButton::takeWhatIsDropped() { listen("mouseUp", this, &CondoToolButton::use); }

// --- the column ---

CondoToolBar::CondoToolBar(Condo& condo, bool fCanShop, bool fCanEdit, bool fLayouts) : m_condo(condo) {
    const bool fMine = CondoInfo::isMyCondo();
    if (CondoInfo::getRooms().size() > 1) {
        auto icon = make<Sprite>();
        DrawUtils::fillRect(icon->graphics(), 0, 0, 21, 16, 0x2B4A86);
        DrawUtils::drawRect(icon->graphics(), 0, 0, 21, 16, Colors::White);
        DrawUtils::drawLine(icon->graphics(), 9, 0, 9, 16, Colors::White);
        DrawUtils::drawLine(icon->graphics(), 9, 8, 21, 8, Colors::White);
        m_mapButton =
            make<CondoToolButton>(icon, FString(), CondoToolButton::Function(this, [this] { openMap(false); }));
        DispatcherMouseHover::addHoverEventListener(
            *m_mapButton, {this, [this](Event&) { openMap(true); }}, kHoverTime);
        m_mapButton->listen("rollOut", this, &CondoToolBar::closeMapWhenLeft);
        m_column.push_back(m_buttons["map"] = m_mapButton);
    }
    if (condo.getGarden()) condo.getGarden()->addTools(*this);
    // What is put away must be within reach again.
    if (fCanEdit && condo.canOpenUI()) {
        add("inventory", "General_Icon_Furniture", "condo.tool.inventory", {this, [this] { m_condo.openUI(); }});
        add("remove", "Icon_Remove", "condo.tool.remove", nullptr);
        m_column.pop_back();
    }
    // Gifts and shops have their tool once they have their window.
    const bool fTakesGifts = std::ranges::find(kTakeNoGifts, CondoInfo::ownerID()) == std::end(kTakeNoGifts);
    if (fCanShop && !fMine && fTakesGifts && ShellDialogs::find("shop.condogift")) {
        add("gift", "Icon_Gifting", "condo.tool.gift", {this, [this] { m_condo.openGiftShop(); }});
    }
    if (fCanShop && fMine && ShellDialogs::find("shop.furniture")) {
        add("shop", "Nav_Shopping_Icon", "condo.tool.shop", {this, &CondoToolBar::onClickShop});
    }
    if (fCanEdit) addEditButton();
    if (fCanShop) {
        add("inspect", "Icon_Inspect", "condo.tool.inspect", {this, [this] { toggle(Condo::kModeInspect); }});
    }
    if (fLayouts) {
        for (const bool fSave : {true, false}) {
            auto word = TextHelper::buildDialogText(FS(fSave ? "SAVE" : "LOAD"), Styles::textformatDialogHeadingWhite);
            const auto tool = make<CondoToolButton>(
                word, FS(fSave ? "Save Layout" : "Load Layout"),
                CondoToolButton::Function(this, [=, this] { askForLayout(fSave); }));
            m_buttons[fSave ? "savelayout" : "loadLayout"] = tool;
            m_column.push_back(tool);
        }
    }
    if (fCanEdit) {
        m_help = make<CondoHelp>();
        m_help->listen("click", this, &CondoToolBar::closeMap);  // it would lie above
    }
    layout();
}

CondoToolButton* CondoToolBar::add(const std::string& key, const char* icon, const char* tip,
                                   CondoToolButton::Function onClick) {
    return add(key, ArtLibrary::create(icon), tip, std::move(onClick));
}

CondoToolButton* CondoToolBar::add(const std::string& key, const Ref<DisplayObject>& icon, const char* tip,
                                   CondoToolButton::Function onClick) {
    const auto tool = make<CondoToolButton>(icon, LS(tip), std::move(onClick));
    tool->setName(key);
    m_buttons[key] = tool;
    m_column.push_back(tool);
    return tool.get();
}

CondoToolButton* CondoToolBar::button(const std::string& key) const {
    auto found = m_buttons.find(key);
    return found == m_buttons.end() ? nullptr : found->second.get();
}

void CondoToolBar::layout() {
    setPosition(kX, kY);
    removeChildren();
    graphics().clear();
    if (m_column.empty()) return;
    double y = 0;
    std::vector<double> lines;
    for (const Ref<CondoToolButton>& tool : m_column) {
        tool->setPosition(0, y);
        tool->setScale(1);  // a lesson may have had it
        addChild(tool);
        y += kStep;
        const bool fEndsGroup = tool == m_mapButton || tool == button("leaderboard");
        if (!fEndsGroup || tool == m_column.back()) continue;
        lines.push_back(y + kSeparator / 2 - 2);
        y += kSeparator;
    }
    DrawUtils::fillRoundRect(graphics(), -kMargin, -kMargin, CondoToolButton::kWidth + 2 * kMargin,
                             y - (kStep - CondoToolButton::kHeight) + 2 * kMargin, Colors::PlumDeep, 10, 0.6);
    DrawUtils::drawRoundRect(graphics(), -kMargin, -kMargin, CondoToolButton::kWidth + 2 * kMargin,
                             y - (kStep - CondoToolButton::kHeight) + 2 * kMargin, Colors::Lilac, 10, 0.25);
    for (double line : lines) {
        DrawUtils::drawLine(graphics(), 3, line, CondoToolButton::kWidth - 3, line, Colors::Lilac, 0.25);
    }
    if (m_help) {
        m_help->setPosition(-4, y + kBetween);
        addChild(m_help);
        y += kStep;
    }
    constexpr double kLowest = 580, kMostForFingers = 1.6;
    if (Plat::current().fSupportsTouchInput()) setScale(std::clamp((kLowest - kY) / y, 1.0, kMostForFingers));
}

void CondoToolBar::cleanup() {
    closeMap();
    m_buttons.clear();
    m_column.clear();
    removeFromParent();
}

// --- tools ---

void CondoToolBar::toggle(int mode) {
    m_condo.setMode(m_condo.getMode() == mode ? Condo::kModeNormal : Condo::Mode(mode));
}

void CondoToolBar::onModeUpdate(int mode) {
    if (mode != Condo::kModeNormal) closeMap();  // he needs to see his room
    const std::pair<const char*, bool> states[] = {
        {"edit", mode == Condo::kModeEdit}, {"inspect", mode == Condo::kModeInspect}, {"shop", false}, {"gift", false}};
    for (const auto& [key, fActive] : states) {
        if (CondoToolButton* tool = button(key)) tool->setActive(fActive);
    }
}

void CondoToolBar::showRemove(bool fShow, CondoToolButton::Function onRemove) {
    const Ref<CondoToolButton> remove(button("remove")), inventory(button("inventory"));
    if (!remove || !inventory) return;
    remove->setFunction(std::move(onRemove));
    remove->setActive(fShow);
    if (Plat::current().fSupportsTouchInput()) remove->takeWhatIsDropped();
    std::ranges::replace(m_column, fShow ? inventory : remove, fShow ? remove : inventory);
    layout();
}

void CondoToolBar::addEditButton() {
    if (button("edit")) return;
    add("edit", "Icon_Move", "condo.tool.move", {this, [this] { toggle(Condo::kModeEdit); }});
    layout();
}

void CondoToolBar::show() { layout(); }

bool CondoToolBar::addQuestHintToButton(const std::string& key, const Ref<DisplayObject>& hint) {
    const CondoToolButton* tool = button(key);
    if (!tool) return false;
    hint->setPosition(tool->x() + 10, tool->y() + 10);
    addChild(hint);
    return true;
}

// --- shop ---

static std::string storeName() { return CondoInfo::isGarden() ? "shop.garden" : "shop.furniture"; }

void CondoToolBar::onClickShop() {
    m_condo.setMode(Condo::kModeNormal);
    SystemLink::navigateTo("dialog/" + storeName());
}

bool CondoToolBar::isShopOpen() const { return stage2d()->childByName("shell." + storeName()); }

// --- map ---

void CondoToolBar::openMap(bool fByHover) {
    if (m_map && m_map->stage()) {
        if (fByHover) return;
        if (!m_fMapByHover) return closeMap();
    }
    m_fMapByHover = fByHover;
    if (m_map) {
        m_map->update();  // a room whose link led nowhere can be tapped again
    } else {
        m_map = make<CondoMap>(m_condo);
        m_map->listen("escape", this, &CondoToolBar::closeMap);
        m_map->listen("rollOut", this, &CondoToolBar::closeMapWhenLeft);
        // Who has pressed something there is at work on it.
        m_map->addEventListener("mouseDown", {this, [this] { m_fMapByHover = false; }}, true);
        SpriteHelper::enableDialogScaling(m_map.get());
    }
    m_condo.getUIParent()->addChild(m_map);
    m_map->setPosition(x() + (CondoToolButton::kWidth + kMargin) * scaleX() + kBetween, y());
    m_condo.getInfoMessageHandler()->getNumPeopleInCondo();
}

void CondoToolBar::closeMap() {
    if (m_map) m_map->removeFromParent();
}

void CondoToolBar::closeMapWhenLeft() {
    if (!m_map || !m_map->stage() || !m_fMapByHover) return;  // who tapped wants it to stay
    const Container& parent = *m_condo.getUIParent();
    const Rect area = m_map->bounds(&parent);
    const Rect withGap = Rect::fromEdges(area.x - 2 * kBetween, area.y, area.right(), area.bottom());
    if (!withGap.contains({parent.mouseX(), parent.mouseY()})) m_map->removeFromParent();
}

void CondoToolBar::updateMap() {
    if (m_map) m_map->update();
}
void CondoToolBar::updateMapPlayerCounts() {
    if (m_map) m_map->updatePlayerCounts();
}

// --- layouts, for developers ---

void CondoToolBar::askForLayout(bool fSave) {
    constexpr int kLongest = 16;
    const Ref<LocaleTextField> entry = DialogBase2::buildTextEntry(200, 24);
    entry->setMaxChars(kLongest);
    entry->setRestrict("0-9");
    const auto use = [this, entry, fSave] {
        if (entry->text().empty()) return;
        CondoInfoMessageHandler& server = *m_condo.getInfoMessageHandler();
        fSave ? server.saveLayout(entry->text()) : server.loadLayout(entry->text());
    };
    make<DialogMessageBox>(
        FS(fSave ? "Save Layout" : "Load Layout"), DialogRows{FS("Enter an ID number:"), Ref<DisplayObject>(entry)},
        DialogBase2::Dlbs{make<Dlb>(FS("OK"), Dlb::Function(this, use)), DialogBase2::createDlbNegative(FS("CANCEL"))})
        ->showModal();
}

}  // namespace zantalia
