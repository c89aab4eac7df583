#include "client/ui/ShellButtonUtils.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kbutton.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Clip.h"
#include "runtime/LastTap.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

ShellButtonBase::ShellButtonBase(Ref<DisplayObject> up, Ref<DisplayObject> over, Ref<DisplayObject> down)
    : up_(std::move(up)), over_(std::move(over)), down_(down ? std::move(down) : over_) {
    setButtonMode(true);
    setMouseChildren(false);
    setState(ST_STATE_UP);
    listen("rollOver", this, [this] { setState(ST_STATE_OVER); });
    listen("rollOut", this, [this] { setState(ST_STATE_UP); });
    listen("mouseDown", this, [this] { setState(ST_STATE_DOWN); });
    for (const char* end : {"pressEnd", "pressLost"}) listen(end, this, [this] { setState(ST_STATE_UP); });
    listen("click", this, [this] { KsoundButton::STANDARD()->play(this); });
}

void ShellButtonBase::setState(std::string_view state) {
    if (fHeld_) return;
    removeChildren();
    addChild(state == ST_STATE_OVER ? over_ : state == ST_STATE_DOWN ? down_ : up_);
}

void ShellButtonBase::holdState(std::string_view state) {
    fHeld_ = false;
    setState(state);
    fHeld_ = !state.empty();
}

void ShellButtonBase::setWidth(double width) {
    for (const Ref<DisplayObject>& look : {up_, over_, down_}) look->setWidth(width);
}

void ShellButtonBase::setHeight(double height) {
    for (const Ref<DisplayObject>& look : {up_, over_, down_}) look->setHeight(height);
}

void ShellButtonUtils::holdState(DisplayObject* sprite, std::string_view state) {
    if (auto* button = dynamic_cast<ShellButtonBase*>(sprite)) button->holdState(state);
}

// --- pictures in art buttons ---

ShellButtonUtils::ImageSource ShellButtonUtils::art(const std::string& name) {
    return [name] { return ArtLibrary::create(name); };
}

static constexpr char kHolder[] = "holder";

void ShellButtonUtils::setButtonImage(ArtButton& button, const ImageSource& image, double scale) {
    for (const Ref<DisplayObject>& look : {button.upState(), button.overState(), button.downState()}) {
        auto state = as<Container>(look);
        auto* holder = state ? dynamic_cast<Container*>(state->childByName(kHolder)) : nullptr;
        if (!holder) continue;
        holder->removeChildren();
        Ref<DisplayObject> picture = image();
        picture->setScale(scale);
        holder->addChild(picture);
        SpriteHelper::centerUsingImageBounds(*picture, 0, 0);
    }
}

// Just below the label, or below the last thing.
static void addHolder(const Ref<DisplayObject>& look) {
    auto state = as<Container>(look);
    if (!state || state->numChildren() == 0) return;
    int index = state->numChildren() - 1;
    for (int i = 0; i < state->numChildren(); ++i) {
        if (dynamic_cast<TextField*>(state->childAt(i))) {
            index = i;
            break;
        }
    }
    DisplayObject* child = state->childAt(index);
    auto holder = make<Sprite>();
    holder->setName(kHolder);
    holder->setScale(1 / state->scaleX(), 1 / state->scaleY());
    holder->setPosition(state->width() / 2 * child->scaleX(), state->height() / 2);
    state->addChildAt(holder, index);
}

Ref<ArtButton> ShellButtonUtils::makeMiniProfileButton(const ImageSource& image, double scale) {
    Ref<ArtButton> button = ArtLibrary::create<ArtButton>("MP_2_Button");
    if (!image) return button;
    auto up = as<Container>(button->upState());
    if (up && !up->childByName(kHolder)) {
        for (const Ref<DisplayObject>& look : {button->upState(), button->overState(), button->downState()})
            addHolder(look);
    }
    setButtonImage(*button, image, scale);
    return button;
}

// --- sprite buttons ---

Ref<ShellButtonBase> ShellButtonUtils::makeExpanderButton() {
    return make<ShellButtonBase>(
        ArtLibrary::create("Expander_Btn_Default"), ArtLibrary::create("Expander_Btn_MouseOver"),
        ArtLibrary::create("Expander_Btn_MouseDown"));
}

Ref<ShellButtonBase> ShellButtonUtils::makeGroupBreakButton() {
    return make<ShellButtonBase>(
        ArtLibrary::create("Group_breakBtn_Default"), ArtLibrary::create("Group_breakBtn_Over"),
        ArtLibrary::create("Group_breakBtn_mouseDown"));
}

Ref<Sprite> ShellButtonUtils::makeArrowButton(int width, int height) {
    auto arrow = [&](std::uint32_t color) {
        auto shape = make<Sprite>();
        Graphics& g = shape->graphics();
        g.beginFill(color);
        g.moveTo(width / 2.0, 0);
        g.lineTo(width, height);
        g.lineTo(0, height);
        g.lineTo(width / 2.0, 0);
        g.endFill();
        return shape;
    };
    auto holder = make<Sprite>();
    countEachTap(*holder);
    auto button =
        holder->addChild(make<ShellButtonBase>(arrow(Colors::White), arrow(Colors::GoldLight), arrow(Colors::Gold)));
    auto hit = holder->addChild(make<Sprite>());
    DrawUtils::fillRect(hit->graphics(), -4, -8, width + 8, height + 16, 0);
    hit->setVisible(false);
    hit->setMouseEnabled(false);
    button->setHitArea(hit);
    return holder;
}

static void letPointerThrough(DisplayObject& icon) {
    icon.setMouseEnabled(false);
    if (auto* container = dynamic_cast<Container*>(&icon)) container->setMouseChildren(false);
}

Ref<Sprite> ShellButtonUtils::makeActionButton(const Ref<DisplayObject>& icon) {
    auto holder = make<Sprite>();
    holder->setMouseEnabled(false);
    const char* over = Plat::current().fSupportsTouchInput() ? "Action_Btn_Default" : "Action_Btn_MouseOver";
    auto button = holder->addChild(make<ShellButtonBase>(
        ArtLibrary::create("Action_Btn_Default"), ArtLibrary::create(over),
        ArtLibrary::create("Action_Btn_MouseDown")));
    if (!icon) return holder;
    double width = button->width(), height = button->height();
    letPointerThrough(*icon);
    holder->addChild(icon);
    SpriteHelper::centerUsingImageBounds(*icon, int(width / 2), int(height / 2));
    return holder;
}

Ref<Sprite> ShellButtonUtils::makeMovesButton(const Ref<DisplayObject>& icon) {
    auto holder = make<Sprite>();
    holder->setButtonMode(true);
    holder->setMouseEnabled(false);
    holder->addChild(ArtLibrary::create("Move_BTN"));
    if (!icon) return holder;
    letPointerThrough(*icon);
    holder->addChild(icon);
    icon->setPosition(14, 14);
    return holder;
}

}  // namespace zantalia
