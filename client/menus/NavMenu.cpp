#include "client/menus/NavMenu.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/menus/SpriteTopBar.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

const TextFormat NavMenu::kTitleTextFormat{.font = Klocalefont::BOLD, .size = 16, .color = Colors::Cream};

static Ref<DisplayObject> menuBackground(NavMenu::Background background) {
    if (background == NavMenu::Background::None) return make<Sprite>();
    return ArtLibrary::create(background == NavMenu::Background::Popup ? "Menu_PopUp_BG" : "NavMenu_Background");
}

NavMenu::NavMenu(double menuWidth, double menuHeight, Background background, Align align)
    : highlight_(make<Sprite>()),
      background_(addChild(menuBackground(background))),
      align_(align),
      letters_(TextHelper::legible(0)),
      language_(LString::locale()) {
    background_->setName("bkg");
    background_->setTouchable(background == Background::NavMenu);
    highlight_->setTouchable(false);
    highlight_->setVisible(false);
    NavMenu::resize(menuWidth, menuHeight);
}

bool NavMenu::isOutgrown() const { return letters_ != TextHelper::legible(0) || language_ != LString::locale(); }

void NavMenu::resize(double width, double height) {
    background_->setWidth(width);
    background_->setHeight(height);
    if (align_ == Align::Left) setX(kMenuX);
}

void NavMenu::addTitleBar(const FString& text1, const FString& text2) {
    titlebar = addChild(make<Sprite>());
    auto art = titlebar->addChild(ArtLibrary::create("NavMenu_TitleBar"));
    art->setWidth(background_->width());
    auto first = TextHelper::buildDialogText(text1, TextHelper::setFormat(26, Klocalefont::BOLD, Colors::Cream));
    // The words stand in the middle of what the bar leaves of the picture.
    constexpr double kTop = SpriteTopBar::kHeight - kMenuY;
    const double y = kTop + (art->height() - kTop - first->height()) / 2;
    first->setPosition(14, y);
    auto second = TextHelper::buildDialogText(text2, TextHelper::setFormat(26, Klocalefont::BOLD, Colors::Gold));
    second->setName("title");
    second->setPosition(first->x() + first->width() + 5, y);
    for (const auto& text : {first, second}) {
        text->setMouseEnabled(false);
        titlebar->addChild(text);
    }
    addCloseButton();
}

void NavMenu::addCloseButton() {
    buttonClose = addChild(make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, [this] { onClickClose(); })));
    buttonClose->setName("closeMenu");
    buttonClose->setScale(0.9);
    const double y = TextHelper::isOnPhone() ? 10 : 7;  // apart from the bar above
    buttonClose->setPosition(background_->width() - buttonClose->width() - 8, y);
}

// --- coming and going ---

void NavMenu::open(bool fAnimate) {
    if (disabled_) return;
    if (align_ == Align::Center) setX(stage2d()->width() / 2 - background_->width() / 2);
    if (align_ == Align::Right) setX(stage2d()->width() - kMenuX - background_->width());
    if (slider_) slider_->stop();
    if (fAnimate) {
        setY(-height());
        slideTo(kMenuY, height(), EasingSine::easeOut, false);
    } else {
        setY(kMenuY);
    }
    setMouseChildren(true);
    isOpen_ = true;
}

void NavMenu::close(bool fAnimate) {
    if (!isOpen_) return;
    isOpen_ = false;
    setMouseChildren(false);
    if (slider_) slider_->stop();
    const Ref<NavMenu> hold(this);
    if (fAnimate) {
        slideTo(-height(), 1.5 * height(), EasingSine::easeIn, true);
    } else {
        removeFromParent();
    }
    dispatchEvent(Event("close"));
}

void NavMenu::slideTo(double y, double duration, EasingFunction easing, bool fRemove) {
    slider_ = make<ValueTween>(
        ValueTween::Function(this, [this](double at) { setY(at); }),
        ValueTween::Function(this,
                             [this, fRemove](double at) {
                                 setY(at);
                                 if (fRemove) removeFromParent();
                             }),
        this->y(), y, std::max(1.0, duration));
    slider_->setEasing(std::move(easing));
}

void NavMenu::itemSelected() {
    clearHighlight();
    const Ref<NavMenu> hold(this);
    close();
    dispatchEvent(Event(MENU_SELECT));
}

void NavMenu::onClosed(Event& event) {
    event.target()->removeEventListener(event.type(), {this, &NavMenu::onClosed});
    dispatchEvent(Event(MENU_SELECT));
}

// --- highlight ---

void NavMenu::drawHighlight(double w, double h) {
    highlight_->graphics().clear();
    DrawUtils::fillRoundRect(highlight_->graphics(), 0, 0, w, h, Colors::Lilac, 9, 0.25);
}

void NavMenu::setHighlight(double x, double y, double w, double h) {
    drawHighlight(w, h);
    highlight_->setPosition(x, y);
    highlight_->setVisible(true);
    addChildAt(highlight_, 1);
}

}  // namespace zantalia
