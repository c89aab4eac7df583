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
#include "client/core/web/SystemLink.h"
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
static constexpr int kTakeNoGifts[] = {2217155, 2217168, 2217139, 110008};

// --- one button ---

CondoToolButton::CondoToolButton(const Ref<DisplayObject>& icon, const FString& tip, Function onClick)
    : button_(make<ShapedButton>("ui/button-tile.svg", "tile", Btncontrol::Function(this, &CondoToolButton::use))),
      function_(std::move(onClick)) {
    DisplayObject& key = *button_->childAt(0);
    key.setScale(kWidth / key.width(), kHeight / key.height());
    button_->reachOut(kReach);
    addChild(button_);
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
        const Rect area = button_->bounds(stage2d());
        toolTip->show(this, area.right() + kBesideTip, area.center().y, tip, ToolTip::kAlignLeft);
    });
}

void CondoToolButton::setActive(bool fActive) { button_->setColorTransform(fActive ? kActive : ColorTransform()); }

void CondoToolButton::takeWhatIsDropped() { listen("mouseUp", this, &CondoToolButton::use); }

// --- the column ---

CondoToolBar::CondoToolBar(Condo& condo, bool fCanShop, bool fCanEdit, bool fLayouts) : condo_(condo) {
    const bool fMine = CondoInfo::isMyCondo();
    if (CondoInfo::getRooms().size() > 1) {
        auto icon = make<Sprite>();
        DrawUtils::fillRect(icon->graphics(), 0, 0, 21, 16, 0x2B4A86);
        DrawUtils::drawRect(icon->graphics(), 0, 0, 21, 16, Colors::White);
        DrawUtils::drawLine(icon->graphics(), 9, 0, 9, 16, Colors::White);
        DrawUtils::drawLine(icon->graphics(), 9, 8, 21, 8, Colors::White);
        mapButton_ =
            make<CondoToolButton>(icon, FString(), CondoToolButton::Function(this, [this] { openMap(false); }));
        DispatcherMouseHover::addHoverEventListener(*mapButton_, {this, [this](Event&) { openMap(true); }}, kHoverTime);
        mapButton_->listen("rollOut", this, &CondoToolBar::closeMapWhenLeft);
        column_.push_back(buttons_["map"] = mapButton_);
    }
    if (condo.getGarden()) condo.getGarden()->addTools(*this);
    // What is put away must be within reach again.
    if (fCanEdit && condo.canOpenUI()) {
        add("inventory", "General_Icon_Furniture", "condo.tool.inventory", {this, [this] { condo_.openUI(); }});
        add("remove", "Icon_Remove", "condo.tool.remove", nullptr);
        column_.pop_back();
    }
    // Gifts and shops have their tool once they have their window.
    const bool fTakesGifts = std::ranges::find(kTakeNoGifts, CondoInfo::ownerID()) == std::end(kTakeNoGifts);
    if (fCanShop && !fMine && fTakesGifts && ShellDialogs::find("shop.condogift")) {
        add("gift", "Icon_Gifting", "condo.tool.gift", {this, [this] { condo_.openGiftShop(); }});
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
            buttons_[fSave ? "savelayout" : "loadLayout"] = tool;
            column_.push_back(tool);
        }
    }
    if (fCanEdit) {
        help_ = make<CondoHelp>();
        help_->listen("click", this, &CondoToolBar::closeMap);  // it would lie above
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
    buttons_[key] = tool;
    column_.push_back(tool);
    return tool.get();
}

CondoToolButton* CondoToolBar::button(const std::string& key) const {
    auto found = buttons_.find(key);
    return found == buttons_.end() ? nullptr : found->second.get();
}

void CondoToolBar::layout() {
    setPosition(kX, kY);
    removeChildren();
    graphics().clear();
    if (column_.empty()) return;
    double y = 0;
    std::vector<double> lines;
    for (const Ref<CondoToolButton>& tool : column_) {
        tool->setPosition(0, y);
        tool->setScale(1);  // a lesson may have had it
        addChild(tool);
        y += kStep;
        const bool fEndsGroup = tool == mapButton_ || tool == button("leaderboard");
        if (!fEndsGroup || tool == column_.back()) continue;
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
    if (help_) {
        help_->setPosition(-4, y + kBetween);
        addChild(help_);
        y += kStep;
    }
    constexpr double kLowest = 580, kMostForFingers = 1.6;
    if (Plat::current().fSupportsTouchInput()) setScale(std::clamp((kLowest - kY) / y, 1.0, kMostForFingers));
}

void CondoToolBar::cleanup() {
    closeMap();
    buttons_.clear();
    column_.clear();
    removeFromParent();
}

// --- tools ---

void CondoToolBar::toggle(int mode) {
    condo_.setMode(condo_.getMode() == mode ? Condo::kModeNormal : Condo::Mode(mode));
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
    std::ranges::replace(column_, fShow ? inventory : remove, fShow ? remove : inventory);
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
    condo_.setMode(Condo::kModeNormal);
    SystemLink::navigateTo("dialog/" + storeName());
}

bool CondoToolBar::isShopOpen() const { return stage2d()->childByName("shell." + storeName()); }

// --- map ---

void CondoToolBar::openMap(bool fByHover) {
    if (map_ && map_->stage()) {
        if (fByHover) return;
        if (!fMapByHover_) return closeMap();
    }
    fMapByHover_ = fByHover;
    if (map_) {
        map_->update();  // a room whose link led nowhere can be tapped again
    } else {
        map_ = make<CondoMap>(condo_);
        map_->listen("escape", this, &CondoToolBar::closeMap);
        map_->listen("rollOut", this, &CondoToolBar::closeMapWhenLeft);
        // Who has pressed something there is at work on it.
        map_->addEventListener("mouseDown", {this, [this] { fMapByHover_ = false; }}, true);
        SpriteHelper::enableDialogScaling(map_.get());
    }
    condo_.getUIParent()->addChild(map_);
    map_->setPosition(x() + (CondoToolButton::kWidth + kMargin) * scaleX() + kBetween, y());
    condo_.getInfoMessageHandler()->getNumPeopleInCondo();
}

void CondoToolBar::closeMap() {
    if (map_) map_->removeFromParent();
}

void CondoToolBar::closeMapWhenLeft() {
    if (!map_ || !map_->stage() || !fMapByHover_) return;  // who tapped wants it to stay
    const Container& parent = *condo_.getUIParent();
    const Rect area = map_->bounds(&parent);
    const Rect withGap = Rect::fromEdges(area.x - 2 * kBetween, area.y, area.right(), area.bottom());
    if (!withGap.contains({parent.mouseX(), parent.mouseY()})) map_->removeFromParent();
}

void CondoToolBar::updateMap() {
    if (map_) map_->update();
}
void CondoToolBar::updateMapPlayerCounts() {
    if (map_) map_->updatePlayerCounts();
}

// --- layouts, for developers ---

void CondoToolBar::askForLayout(bool fSave) {
    constexpr int kLongest = 16;
    const Ref<LocaleTextField> entry = DialogBase2::buildTextEntry(200, 24);
    entry->setMaxChars(kLongest);
    entry->setRestrict("0-9");
    const auto use = [this, entry, fSave] {
        if (entry->text().empty()) return;
        CondoInfoMessageHandler& server = *condo_.getInfoMessageHandler();
        fSave ? server.saveLayout(entry->text()) : server.loadLayout(entry->text());
    };
    make<DialogMessageBox>(
        FS(fSave ? "Save Layout" : "Load Layout"), DialogRows{FS("Enter an ID number:"), Ref<DisplayObject>(entry)},
        DialogBase2::Dlbs{make<Dlb>(FS("OK"), Dlb::Function(this, use)), DialogBase2::createDlbNegative(FS("CANCEL"))})
        ->showModal();
}

}  // namespace zantalia
