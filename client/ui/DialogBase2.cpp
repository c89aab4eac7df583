#include "client/ui/DialogBase2.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/KspriteLoading.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/textFields.h"
#include "runtime/PixelTools.h"
#include "runtime/StateButton.h"

namespace zantalia {

using namespace runtime;

static constexpr char kLoadingText[] = "dialog_addLoadingText";

// Words for light paper turn light where the dark frame of the sister world is behind them. Tells by a small picture.
void DialogBase2::lightenTexts() {
    constexpr double kScale = 0.25, kBeside = 3;
    constexpr int kDark = 110;
    const auto isDark = [](std::uint32_t color) {
        return Colors::getRed(color) < kDark && Colors::getGreen(color) < kDark;
    };
    Pixels picture(int(dxWidth * kScale), int(dyHeight * kScale));
    PixelTools::draw(picture, *this, Matrix::scaling(kScale, kScale));
    const auto lighten = [&](DisplayObject* words, const Rect& place, std::uint32_t color) {
        auto* text = dynamic_cast<TextField*>(words);
        if (!text || text->background() || !isDark(text->textColor())) return;
        const int x = int((place.x - kBeside) * kScale), y = int(place.center().y * kScale);
        if (x < 0 || y < 0 || x >= picture.width() || y >= picture.height()) return;
        if (isDark(picture.row(y)[x])) text->setTextColor(color);
    };
    SpriteHelper::visitAllChildren(this, [&](DisplayObject* part) {
        // A key's words go with the key.
        if (!dynamic_cast<SpriteButtonText*>(part->parent())) lighten(part, part->bounds(this), Colors::Cream);
        auto* link = dynamic_cast<StateButton*>(part);
        if (!link) return;
        for (const auto& look : {link->upState(), link->overState(), link->downState()}) {
            lighten(look.get(), link->bounds(this), Colors::Lilac);
        }
    });
    fLightening_ = false;
}

DialogBase2::DialogBase2(int width, int height, Dlbs dlbs, const DialogRows& title, Options options)
    : SpriteModal(options.fEnableAutoDialogScaling),
      dobBackground(std::move(options.dobBackground)),
      rgdlb(std::move(dlbs)),
      dxWidth(width),
      dyHeight(height),
      loadWaiter_(std::move(options.loadWaiter)) {
    const bool fDazmora = Kworld::current().fDazmora();
    TextFormat titleFormat = Styles::textformatDialog2Heading;
    if (fDazmora) titleFormat.size = 26;
    if (!dobBackground) {
        dobBackground = ArtLibrary::create(fDazmora ? "Dialog_ChallengeMenu" : "Dialog_BackgroundInner");
        if (fDazmora) {
            listen("added", this, [this] {
                if (!std::exchange(fLightening_, true)) Delayer::nextFrame({this, &DialogBase2::lightenTexts});
            });
        }
    }
    dyMarginTop = fDazmora ? 28 : 18;
    dyHeightTitlebar = fDazmora ? 52 : 36;
    dobBackground->setWidth(width);
    dobBackground->setHeight(height);
    addChild(dobBackground);
    FilterHelper::castShadow(*this, *dobBackground, Filter::dropShadow(3, 60, 0, 0.6, 6, 6));
    spBackgroundStyle = addChild(make<Sprite>());

    if (!title.isEmpty()) buildTitle(title, titleFormat, options.fCloseX);
    dyMarginTop = dyHeightTitlebar + 10;
    if (!rgdlb.empty()) buildButtons();
    if (options.fCloseX) buildCloseX();
    DialogBase2::layout();
}

void DialogBase2::buildTitle(const DialogRows& title, const TextFormat& format, bool fCloseX) {
    const int besideX = fCloseX ? 36 : 0;
    Layr::List rows = rglaypFromRgstdob(title, format, std::nullopt, dxWidthInner() - besideX);
    auto place = [&] {
        Layr::listH(Layr::Left, xLeft(), rows, this);
        Layr::alignY(Layr::Center, yTop(), rows);
    };
    place();
    bool fSmaller = false;
    for (const Layr::Layp& row : rows) {
        auto label = as<LocaleTextField>(row.dob());
        if (!label) continue;
        if (row.dob() == rows.front().dob()) labelTitle = label;
        FilterHelper::setFiltersFor(label, {Filter::dropShadow(-1, 45, 0, 1, 2, 2)});
        for (const double size : {20, 13}) {
            if (!title.isText() || label->numLines() < 2) break;
            TextFormat small;
            small.size = size;
            label->setTextFormat(small);
            fSmaller = true;
        }
    }
    if (fSmaller) place();
}

void DialogBase2::buildButtons() {
    for (int i = 0; i < int(rgdlb.size()); ++i) {
        Dlb& dlb = *rgdlb[i];
        // Who may cancel has his choices above it.
        const bool fChoice = rgdlb.size() > 1 || dlb.label.toString() == LS("dialog.button_cancel").toString();
        const bool fNegative = dlb.fIsNegativeAction && fChoice;
        auto button = make<SpriteButtonText>(
            fNegative ? Kbutton::Negative() : Kbutton::Positive(), dlb.label,
            Btncontrol::Function(this, [this, i] { clickButton(i); }), dlb.dxWidth == -1 ? 72 : dlb.dxWidth,
            dlb.dyHeight);
        button->setKsoundClick(dlb.ksoundClick());
        dlb.button = Weak<SpriteButtonText>(button);
        rgbutton_.push_back(addChild(button));
    }
    dyMarginBottom += buttonBarHeight + rgdlb.back()->dyHeight - 24;
}

// The answer that changes nothing. "Close" stands behind whatever else looks like it.
void DialogBase2::onEscape() {
    if (!begun_.empty()) return close();
    if (btnCloseX) return onButtonClose();
    for (int i = int(rgdlb.size()); i-- > 0;) {
        if (rgdlb[i]->fIsNegativeAction) return clickButton(i);
    }
    if (rgdlb.size() == 1) clickButton(0);
}

// First whoever waits for the choice, then the dialog closes.
void DialogBase2::clickButton(int ibutton) {
    Ref<DialogBase2> keep(this);
    Ref<Dlb> dlb = rgdlb[ibutton];
    dlb->dispatchEvent(EventDlbClick(keep, dlb, ibutton));
    if (dlb->fIsNegativeAction) {
        for (const Ref<LocaleTextField>& box : begun_) box->setText("");
    }
    if (dlb->fAutoCloseDialog) onButtonClose();
}

void DialogBase2::buildCloseX() {
    btnCloseX = make<SpriteButton>(Kbutton::DialogCloseX(), Btncontrol::Function(this, [this] { onButtonClose(); }));
    const auto setSize = [this](double height) {
        btnCloseX->resize(btnCloseX->width() * height / btnCloseX->height(), height);
    };
    setSize(Kworld::current().fDazmora() ? 40 : 34);
    btnCloseX->setName("closeDialog");
    addChild(btnCloseX);
    if (!Plat::current().fUseLargeDialogCloseButton()) return;
    listen("addedToStage", this, [this, setSize] {
        setSize(80);
        Point corner{stage2d()->width() - btnCloseX->width(), 0};
        Point at = SpriteStage2d::mapCoordToLocal(this, corner);
        btnCloseX->setPosition(at.x, at.y);
    });
}

void DialogBase2::onButtonClose() {
    close();
    dispatchEvent(Event(EVENT_CLOSEX_CLICK));
}

void DialogBase2::dispatchCloseOnButton(DisplayObject* button) {
    button->listen("click", this, [this] { onButtonClose(); });
}

// --- layout ---

void DialogBase2::resize(int dx, int dy, bool fInterior) {
    if (dx != -1) dxWidth = fInterior ? dx + dxMarginLeft + dxMarginRight : dx;
    if (dy != -1) dyHeight = fInterior ? dy + dyMarginTop + dyMarginBottom : dy;
    layout();
}

void DialogBase2::layout() { Kworld::current().fDazmora() ? layoutQV() : layoutZT(); }

// The frame's title ribbon reaches 6 pixels over each side.
void DialogBase2::layoutZT() {
    dobBackground->setWidth(dxWidth + 12);
    dobBackground->setHeight(dyHeight);
    dobBackground->setX(-6);
    spBackgroundStyle->graphics().clear();
    layoutButtons();
}

void DialogBase2::layoutQV() {
    dobBackground->setWidth(dxWidth);
    dobBackground->setHeight(dyHeight);
    dobBackground->setPosition(0, 0);
    layoutButtons();
}

void DialogBase2::layoutButtons() {
    Layr::List row;
    for (const Ref<SpriteButtonText>& button : rgbutton_) {
        if (!row.empty()) row.push_back(5);
        row.push_back(button);
    }
    Layr::listH(Layr::Right, xRight(), row);
    Layr::alignY(Layr::Top, yBottom() + 18, row);
    if (!btnCloseX) return;
    Layr::alignX(Layr::Right, dxWidth - 8, {btnCloseX});
    Layr::alignY(Layr::Top, Kworld::current().fDazmora() ? 4 : 1, {btnCloseX});
}

Layr::List DialogBase2::rglaypFromRgstdob(const DialogRows& rgstdob, const TextFormat& textformat,
                                          std::optional<std::uint32_t> color, int width) {
    if (!color && Kworld::current().fDazmora()) color = Colors::Cream;
    Layr::List list;
    for (const DialogRows::Row& row : rgstdob.rows()) {
        if (auto* gap = std::get_if<int>(&row)) {
            list.push_back(*gap);
        } else if (auto* dob = std::get_if<Ref<DisplayObject>>(&row)) {
            if (!*dob) throw std::invalid_argument("Invalid parameter.  Object should be DisplayObject or String");
            list.push_back(*dob);
        } else {
            auto label = TextHelper::buildDialogText(std::get<FString>(row), textformat, color);
            if (width > 0) {
                label->setMultiline(true);
                label->setWordWrap(true);
                label->setWidth(width);
            }
            list.push_back(label);
        }
    }
    return list;
}

// --- buttons ---

SpriteButtonText* DialogBase2::buttonFromDlb(const Dlb* dlb) const {
    auto found = std::find(rgdlb.begin(), rgdlb.end(), dlb);
    return found == rgdlb.end() ? nullptr : rgbutton_[found - rgdlb.begin()].get();
}

void DialogBase2::showDlb(const Dlb* dlb, bool fShow) { buttonFromDlb(dlb)->setVisible(fShow); }
void DialogBase2::enableDlb(const Dlb* dlb, bool fEnabled) { buttonFromDlb(dlb)->setFEnabled(fEnabled); }
void DialogBase2::setDlbLabel(const Dlb* dlb, const FString& label) { buttonFromDlb(dlb)->setLabel(label); }
void DialogBase2::disableDlbOnClick(const Dlb* dlb, bool fDisableOnClick) {
    if (!Plat::current().fIsiOSDevice()) buttonFromDlb(dlb)->setFDisableOnClick(fDisableOnClick);
}

Ref<Dlb> DialogBase2::createDlbOkay(DlbFunction function) {
    return make<Dlb>(LS("dialog.button_ok"), std::move(function));
}
Ref<Dlb> DialogBase2::createDlbYes(DlbFunction function) {
    return make<Dlb>(LS("dialog.button_yes"), std::move(function));
}
Ref<Dlb> DialogBase2::createDlbClose(DlbFunction function) {
    return createDlbNegative(stCloseLabel(), std::move(function));
}
Ref<Dlb> DialogBase2::createDlbCancel(DlbFunction function) {
    return createDlbNegative(LS("dialog.button_cancel"), std::move(function));
}
Ref<Dlb> DialogBase2::createDlbNo(DlbFunction function) {
    return createDlbNegative(LS("dialog.button_no"), std::move(function));
}
Ref<Dlb> DialogBase2::createDlbNegative(const FString& label, DlbFunction function) {
    return make<Dlb>(label, std::move(function), true, -1, true);
}
Ref<Dlb> DialogBase2::createDlbUp(DlbFunction function) {
    return make<Dlb>(LS("dialog.button_up"), std::move(function), false);
}
Ref<Dlb> DialogBase2::createDlbDown(DlbFunction function) {
    return make<Dlb>(LS("dialog.button_down"), std::move(function), false);
}

// --- pieces for dialogs ---

void DialogBase2::goOnIn(LocaleTextField& box, const std::string& what) {
    Unfinished::goOnIn(box, what);
    begun_.emplace_back(&box);
}

void DialogBase2::removeLoadWaiter() {
    if (!loadWaiter_) throw std::logic_error("No load waiter to remove from dialog");
    loadWaiter_->remove();
}

Ref<LocaleTextField> DialogBase2::buildTextEntry(
    int width, int height, bool fMultiline, bool fWordWrap, const std::optional<FString>& textDefault,
    const std::optional<TextFormat>& textformat) {
    auto field = make<LocaleTextField>();
    field->setSelectable(true);
    field->setBorder(true);
    field->setBorderColor(Styles::colorDialogTextboxBorder);
    field->setBackground(true);
    field->setBackgroundColor(Colors::White);
    field->setDefaultTextFormat(textformat.value_or(Styles::textformatTextboxEntry));
    field->setDefaultTextFormat({.color = Styles::textformatTextboxEntry.color});  // it is white in both worlds
    field->setMultiline(fMultiline);
    field->setWordWrap(fWordWrap);
    field->setSize(width, height);
    field->setType(TextField::Type::Input);
    field->setMaxChars(0xFFFF / 3);  // so much a message holds, whatever the letters
    if (textDefault) field->setLocaleText(*textDefault);
    if (!fMultiline) leaveOnEnter(*field);
    return field;
}

void DialogBase2::addLoadingText(Container& container, int xCenter, int yCenter, std::uint32_t colorText) {
    if (container.childByName(kLoadingText)) return;
    TextFormat format = TextHelper::setFormat(50, Klocalefont::BOLD, colorText);
    auto sprite =
        SpriteHelper::placeInCenteredSprite(TextHelper::buildDialogText(LS("dialog.loading_text"), format, colorText));
    sprite->setName(kLoadingText);
    FilterHelper::setFiltersFor(sprite, {Filter::glow(Colors::White, 0.75, 10, 10, 2, 2)});
    SpriteHelper::centerUsingImageBounds(
        *sprite, xCenter == -1 ? int(container.width() / 2) : xCenter,
        yCenter == -1 ? int(container.height() / 2) : yCenter);
    container.addChild(sprite);
}

void DialogBase2::removeLoadingText(Container& container) {
    container.removeChild(container.childByName(kLoadingText));
}

// --- message box ---

static DialogBase2::Dlbs messageButtons(std::optional<DialogBase2::Dlbs> rgdlb, bool fCloseX) {
    if (rgdlb) return *std::move(rgdlb);
    if (fCloseX) return {};
    return {DialogBase2::createDlbClose()};
}

DialogMessageBox::DialogMessageBox(const DialogRows& title, const DialogRows& message, std::optional<Dlbs> dlbs,
                                   int width, bool fCloseX, bool fEnableAutoDialogScaling, Ref<LoadWaiter> loadWaiter)
    : DialogBase2(width, 100, messageButtons(std::move(dlbs), fCloseX), title,
                  {fCloseX, fEnableAutoDialogScaling, std::move(loadWaiter), nullptr}) {
    if (message.isEmpty()) return;
    Layr::List rows = rglaypFromRgstdob(message, Styles::textformatDialogText, std::nullopt, dxWidthInner());
    if (message.isText()) message_ = as<LocaleTextField>(rows[0].dob());
    Layr::flowH(xLeft(), yTop(), dxWidthInner(), 0, rows, false, this);
    // A gap before a row on a line of its own stands above it.
    double bottom = yTop(), gap = 0, lower = 0;
    for (const Layr::Layp& row : rows) {
        if (!row.dob()) {
            gap += row.height();
            continue;
        }
        if (bottom > yTop() && row.dob()->x() == xLeft()) lower += gap;
        gap = 0;
        row.dob()->setY(row.dob()->y() + lower);
        bottom = std::max(bottom, row.dob()->y() + row.dob()->height());
    }
    resize(dxWidthInner(), int(bottom - yTop()), true);
}

void DialogMessageBox::setMessage(const FString& message) {
    if (!message_) return;
    message_->setLocaleText(message);
    resize(dxWidthInner(), int(message_->height()), true);
}

}  // namespace zantalia
