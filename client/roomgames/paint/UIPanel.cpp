/*
 * Lays out the keys for tools, colours and playback in one column and passes what is chosen there
 * on to the TestBridge. The constructor builds it all without a bridge, so setApp has to follow
 * before a click can reach selectTool or the playback keys, which use app_ unchecked. Clicks and
 * number keys both end in selectTool. One drawer of swatches serves the paint and the background,
 * and selectBackgroundColor tells its handlers which is meant. A colour is first looked at, then
 * perhaps chosen, and closing the drawer drops what was not.
 */
#include "client/roomgames/paint/UIPanel.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Future.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/roomgames/paint/TestBridge.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "runtime/Clip.h"
#include "runtime/InputEvents.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

// The place of a character is the index of its button in tools_: '1' has 0, '0' has 9. The first
// two sections add 6 + 4 = 10 buttons, and onKey and showToolHotKeys index tools_ on the strength
// of that.
static constexpr std::string_view kHotKeys = "1234567890";  // of the tools, in their order
// Two keys side by side fill the width: 48 + 44 = 92, with 4 between them.
static constexpr int kButton = 44, kPitch = 48, kWidth = 92, kTitle = 17, kGap = 5;

// Clears the sprite's own drawing first, so it can be called again whenever the state changes;
// children such as the icon stay.
static void drawKey(Sprite& key, double width, bool fSelected) {
    Graphics& g = key.graphics();
    g.clear();
    DrawUtils::fillRoundRect(g, 0, 0, width, kButton, fSelected ? Colors::GoldLight : Colors::Violet, 16);
    DrawUtils::drawRoundRect(g, 1, 1, width - 2, kButton - 2, fSelected ? Colors::Gold : Colors::VioletLight, 14, 1, 2);
}

static Ref<Sprite> makeKey(const char* name, double width, const Ref<DisplayObject>& icon) {
    auto key = make<Sprite>();
    key->setName(name);
    // The icon takes no pointer events itself, so a click has the key as its target.
    key->setMouseChildren(false);
    key->setButtonMode(true);
    drawKey(*key, width, false);
    key->addChild(icon);
    return key;
}

class ToolButton : public Sprite {
public:
    ToolButton(const char* tool, char hotKey) : tool_(tool), hotKey_(makeHotKey(hotKey)) {
        const Ref<DisplayObject> icon = ArtLibrary::create(Tools::iconOf(tool));
        if (auto* clip = dynamic_cast<Clip*>(icon.get())) clip->gotoAndStop(1);
        icon->setPosition(kButton / 2.0, kButton / 2.0);
        addChild(icon);
        setName(tool);
        setMouseChildren(false);
        setButtonMode(true);
        activate(false);
        addChild(hotKey_)->setVisible(false);
        ToolTip::addTooltipToObject(this, LS(std::string("splatter.tip.") + tool), ToolTip::kAlignTopRight);
    }
    const std::string& getToolType() const { return tool_; }
    void activate(bool fActive) { drawKey(*this, kButton, fActive); }
    void showHotKey(bool fShow) { hotKey_->setVisible(fShow); }

private:
    // Static, as it runs in the initialiser list, before the constructor's body. The sign sits 44
    // - 14 - 2 = 28 from the left and the top, in the lower right corner.
    static Ref<Sprite> makeHotKey(char key) {
        constexpr int kSize = 14;
        auto sign = make<Sprite>();
        DrawUtils::fillRoundRect(sign->graphics(), 0, 0, kSize, kSize, Colors::Ink, 6);
        const TextFormat format = TextHelper::setFormat(10, Klocalefont::BOLD, Colors::Cream);
        auto label = sign->addChild(TextHelper::buildCenteredLabel(format, FS(std::string(1, key)), kSize));
        label->setY((kSize - label->height()) / 2);
        sign->setPosition(kButton - kSize - 2, kButton - kSize - 2);
        return sign;
    }

    std::string tool_;
    Ref<Sprite> hotKey_;
};

UIPanel::UIPanel() : drawer_(make<Swatch>()) {
    setName("tools");
    double y = 0;
    // Adds a title and its tools in rows of two, then moves y below them. Six tools starting at 0
    // take 17 for the title and (6 + 1) / 2 = 3 rows of 48, so the next section begins at 161.
    const auto section = [&](const char* title, std::initializer_list<const char*> tools) {
        addTitle(title, y);
        y += kTitle;
        for (int i = 0; const char* tool : tools) {
            addTool(tool, i % 2 * kPitch, y + i / 2 * kPitch);
            ++i;
        }
        y += (int(tools.size()) + 1) / 2 * kPitch;
    };
    section("splatter.paint",
            {Tools::BUCKET, Tools::NARROWBRUSH, Tools::WIDEBRUSH, Tools::SPRAYCAN, Tools::MARKER, Tools::BOMB});
    section("splatter.tools", {Tools::LINE, Tools::ERASER, Tools::CANNON, Tools::RESETTER});
    addTitle("splatter.colors", y);
    addPallet(y + kTitle);
    y += kTitle + kPitch;
    addTitle("splatter.playback", y);
    addPlayback(y + kTitle);
    // These come after the ten regular tools, so that they get no hot key and the others keep
    // their indices.
    if (Future::fEnabled()) addTrialTools(y + kTitle + kPitch);

    // The listener that setApp puts on the stage has to go with the panel; putting the panel back
    // does not add it again.
    listen("removedFromStage", this, [this] { stage2d()->removeEventListener("keyDown", {this, &UIPanel::onKey}); });
    if (Plat::current().fSupportsTouchInput()) return;
    listen("rollOver", this, [this] { showToolHotKeys(true); });
    listen("rollOut", this, [this] { showToolHotKeys(false); });
}

UIPanel::~UIPanel() = default;

// Hands over the tool and colour the panel began with, so that it and the bridge agree from the
// start.
void UIPanel::setApp(const Ref<TestBridge>& app) {
    app_ = app;
    app->setPaintMode(tool_->getToolType());
    app->setCurrentColor(color_);
    stage2d()->listen("keyDown", this, &UIPanel::onKey);
}

void UIPanel::addTitle(const char* key, double y) {
    if (TextHelper::isOnPhone()) return;  // it would be too small to read; the gap tells the groups apart
    auto title = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 11, .color = Colors::Cream}, LS(key), kWidth);
    title->setY(y - 1);
    title->setFilters({Filter::glow(Colors::Ink, 1, 3, 3, 6)});
    addChild(title);
}

ToolButton& UIPanel::addTool(const char* tool, double x, double y) {
    // The index of the new button is the size of the list before it joins. From the eleventh on
    // the sign is blank, and showToolHotKeys does not reach it.
    auto button = addChild(make<ToolButton>(tool, tools_.size() < kHotKeys.size() ? kHotKeys[tools_.size()] : ' '));
    tools_.push_back(button.get());
    button->setPosition(x, y);
    button->listen("click", this, [this, button = button.get()] { selectTool(*button); });
    // One tool has to be in use from the beginning, since selectTool switches off the old one
    // unasked. The string_view compares letters, not addresses.
    if (tool == std::string_view(Tools::LINE)) {
        tool_ = button.get();
        tool_->activate(true);
    }
    return *button;
}

// Small ones, below all others.
void UIPanel::addTrialTools(double y) {
    double x = 0;
    for (const char* tool : {Tools::SHOWER, Tools::SPEEDBOOST, Tools::GRAVITYUP, Tools::GRAVITYDOWN}) {
        addTool(tool, x, y).setScale(0.5);
        x += kPitch / 2;
    }
}

void UIPanel::onKey(KeyboardEvent& event) {
    // The key code is taken as a character: '3' is 51 and is found at 2, the third button.
    const std::size_t tool = kHotKeys.find(char(event.keyCode()));
    const bool fWrites = event.targetAs<TextField>() || event.ctrlKey();
    if (tool != kHotKeys.npos && !fWrites) selectTool(*tools_[tool]);
}

void UIPanel::showToolHotKeys(bool fShow) {
    for (std::size_t i = 0; i < kHotKeys.size(); ++i) tools_[i]->showHotKey(fShow);
}

void UIPanel::selectTool(ToolButton& button) {
    // Compared before tool_ changes. The bridge gets the new mode before the event goes out,
    // because a listener may read it from there, as the module's cursor does.
    const bool fOther = tool_ != &button;
    tool_->activate(false);
    tool_ = &button;
    tool_->activate(true);
    app_->setPaintMode(button.getToolType());
    if (fOther) dispatchEvent(Event(TOOL_CHANGED));
}

void UIPanel::showPlaying(bool fPlaying) {
    // The module calls this at each step, so the icon is built anew only on a change. fPlaying_
    // starts as true, which lets the first showPlaying(false) through to make the icon.
    if (std::exchange(fPlaying_, fPlaying) == fPlaying) return;
    playPause_->removeChildren();
    auto icon = playPause_->addChild(ArtLibrary::create(fPlaying ? "pause_Icon" : "play_Icon"));
    // Scaled first, as the centring measures the scaled size: 18 wide gives (44 - 18) / 2 = 13.
    icon->setScale(1.8);
    icon->setPosition((kButton - icon->width()) / 2, (kButton - icon->height()) / 2);
}

void UIPanel::addPlayback(double y) {
    playPause_ = addChild(makeKey("play", kButton, make<Sprite>()));
    playPause_->setY(y);
    playPause_->listen("click", this, [this] { app_->PlayPauseButtonPressed(app_->isRunning()); });
    showPlaying(false);
    auto icon = ArtLibrary::create("refresh_Icon");
    icon->setScale(1.8);
    icon->setPosition((kButton - icon->width()) / 2, (kButton - icon->height()) / 2);
    auto refresh = addChild(makeKey("refresh", kButton, icon));
    refresh->setPosition(kPitch, y);
    refresh->listen("click", this, [this] { app_->RefreshButtonPressed(); });
}

// --- colours ---

void UIPanel::addPallet(double y) {
    pallet_ = addChild(makeKey("colour", kWidth, make<Sprite>()));
    pallet_->setY(y);
    showColor(color_);
    pallet_->listen("click", this, [this] {
        if (drawer_->isOpen()) return drawer_->closeSwatch();
        drawer_->openSwatch();
        open_ = make<Popover>(*drawer_, *pallet_, Popover::Function(drawer_, [this] { drawer_->closeSwatch(); }));
    });
    // Before the position, which is worked out from the drawer's height.
    if (Plat::current().fSupportsTouchInput()) drawer_->setScale(1.5);
    addChild(drawer_);
    drawer_->setPosition(kWidth + kGap, y - drawer_->height() / 2);
    drawer_->listen(Swatch::COLOR_CHANGED, this, &UIPanel::onLookedAt);
    drawer_->listen(Swatch::COLOR_CONFIRMED, this, &UIPanel::onChosen);
    drawer_->listen(Swatch::CLOSE_INITIATED, this, &UIPanel::onClosed);
    for (const Ref<Sprite>& part : {pallet_, Ref<Sprite>(drawer_)}) {
        part->listen("rollOut", this, &UIPanel::onLeft);
    }
}

void UIPanel::onLeft(MouseEvent& event) {
    const DisplayObject* to = event.relatedObject();  // none when a finger lets go
    // Going from the key to its drawer or back keeps it open. So does choosing a background, which
    // is begun from a button outside this panel.
    const bool fStays =
        SpriteHelper::isOrHasAncestor(to, drawer_.get()) || SpriteHelper::isOrHasAncestor(to, pallet_.get());
    if (to && !fStays && !selectBackgroundColor) drawer_->closeSwatch();
}

void UIPanel::showColor(std::uint32_t color) {
    drawKey(*pallet_, kWidth, false);
    DrawUtils::fillRoundRect(pallet_->graphics(), 7, 7, kWidth - 14, kButton - 14, color, 14);
}

std::uint32_t UIPanel::getBackgroundColor() const { return app_ ? app_->getCurrentBackgroundColor() : Colors::White; }

void UIPanel::showBackgroundColorSwatch() {
    if (drawer_->isOpen()) return drawer_->closeSwatch();
    // Set before the drawer opens, so that its events are taken for the background from the first
    // one on.
    selectBackgroundColor = true;
    drawer_->openSwatch();
}

void UIPanel::onLookedAt() {
    // Only a preview: color_ and the bridge keep theirs, and listeners fetch the background looked
    // at with getTempBackgroundColor.
    if (selectBackgroundColor) {
        dispatchEvent(Event(BACKGROUND_SELECT));
    } else {
        showColor(drawer_->getColor());
    }
}

void UIPanel::onChosen() {
    if (selectBackgroundColor) {
        app_->setCurentBackgroundColor(drawer_->getColor());
        dispatchEvent(Event(BACKGROUND_CHANGE));
    } else {
        color_ = drawer_->getColor();
        app_->setCurrentColor(color_);
    }
}

void UIPanel::onClosed() {
    open_ = nullptr;
    // Cleared before the event goes out, so the next opening is for the paint unless
    // showBackgroundColorSwatch says otherwise.
    if (std::exchange(selectBackgroundColor, false)) dispatchEvent(Event(BACKGROUND_CANCEL));
    showColor(color_);  // one that was only looked at goes
}

}  // namespace zantalia
