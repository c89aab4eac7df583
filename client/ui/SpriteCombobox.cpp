#include "client/ui/SpriteCombobox.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCbitemsMobile.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

constexpr int kComboMargin = 5, kComboArrow = 24;

static double lineHeight(const TextFormat& format) { return 1.25 * format.size.value_or(12); }

static int boxHeight(int wanted, const TextFormat& format) {
    return wanted == -1 ? -1 : std::max(wanted, int(lineHeight(format)));
}

const ComboBoxStyles& ComboBoxStyles::ZT_Combo_Box() {
    static const ComboBoxStyles style{
        "ComboBox_Header_Open_Up", "CombBox_Header_Open_Down", "ComboBox_Header_MouseOver",
        "ComboBox_Header",         "ComboBox_Expander_Up",     "ComboBox_Expander_Down"};
    return style;
}

const ComboBoxStyles& ComboBoxStyles::QV_Combo_Box() {
    static const ComboBoxStyles style{
        "QV_ComboBox_Header_Down_MouseDown",
        "QV_ComboBox_Header_Up_MouseDown",
        "QV_ComboBox_Header_Down_MouseOver",
        "QV_ComboBox_Header_Down_Default",
        "QV_ComboBox_Expander",
        "QV_ComboBox_Expander"};
    return style;
}

const ComboBoxStyles& ComboBoxStyles::Combo_Clear() {
    static const ComboBoxStyles style{
        "MC_ComboBoxClear_Header_Up",      "MC_ComboBoxClear_Header_Down", "MC_ComboBoxClear_Header_MouseOver",
        "MC_ComboBoxClear_Header_Default", "MC_ComboBoxClear_Expander_up", "MC_ComboBoxClear_Expander_down"};
    return style;
}

// --- header ---

SpriteCbheader::SpriteCbheader(int width, int boxHeight, ComboBoxStyles style)
    : dxWidth_(width), dyBoxHeight_(boxHeight), style_(std::move(style)) {
    setBackground(style_.classHeader);
    setButtonMode(true);
    listen("mouseOver", this, [this] {
        if (!fOpen_) setBackground(style_.classMouseOver);
    });
    listen("mouseOut", this, [this] {
        if (!fOpen_) setBackground(style_.classHeader);
    });
}

void SpriteCbheader::setBackground(const std::string& art) {
    if (art == art_) return;
    art_ = art;
    if (background_) background_->removeFromParent();
    auto holder = make<Sprite>();
    holder->setMouseEnabled(false);
    auto drawing = holder->addChild(ArtLibrary::create(art));
    drawing->setMouseEnabled(false);
    // The arrow grows with the box and keeps its shape.
    const double scale = dyBoxHeight_ == -1 ? 1 : dyBoxHeight_ / drawing->height();
    holder->setScale(scale);
    drawing->setWidth(dxWidth_ / scale);
    background_ = holder;
    addChildAt(holder, 0);
}

void SpriteCbheader::setOpen(bool fOpen, bool fListAbove) {
    fOpen_ = fOpen;
    setBackground(!fOpen ? style_.classHeader : fListAbove ? style_.classOpenUp : style_.classOpenDown);
}

void SpriteCbheader::showActive(Ref<DisplayObject> dobActive) {
    if (active_) active_->removeFromParent();
    active_ = std::move(dobActive);
    double y = (height() - active_->height()) / 2;
    addChild(active_);
    active_->setPosition(0, y);
}

// --- entries ---

SpriteCombobox::SpriteCombobox(int width, const Options& options)
    : dxWidth_(width),
      dyHeightMax_(options.heightMax),
      dxColumnWidth_(options.dxColumnWidth),
      fPrefersAbove_(options.fListAbove),
      fListAbove_(options.fListAbove),
      fListLeft_(options.fListLeft),
      textformat_(options.textformat.value_or(Styles::textformatComboboxText)),
      style_(options.style ? *options.style : ComboBoxStyles::ZT_Combo_Box()),
      header_(addChild(make<SpriteCbheader>(width, boxHeight(options.dyBoxHeight, textformat_), style_))) {
    setClickable(true);
    if (!options.fUseHighlight) return;
    highlight_ = make<Sprite>();
    highlight_->setMouseEnabled(false);
    DrawUtils::fillRoundRect(
        highlight_->graphics(), kComboMargin, 0, dxColumnWidth_ > 0 ? dxColumnWidth_ : width - 2 * kComboMargin,
        itemHeight(), Colors::White, 4, 0.25);
}

void SpriteCombobox::listenToLabel(DisplayObject& label, bool fListen) {
    const std::pair<const char*, Listener> listeners[] = {
        {"mouseDown", {this, &SpriteCombobox::onLabelPress}},
        {"rollOver", {this, &SpriteCombobox::onLabelOver}},
        {"rollOut", {this, &SpriteCombobox::onLabelOut}}};
    for (const auto& [type, listener] : listeners) {
        if (!fListen) {
            label.removeEventListener(type, listener);
        } else if (highlight_ || std::string_view(type) == "mouseDown") {
            label.addEventListener(type, listener);
        }
    }
}

int SpriteCombobox::addItem(const Ref<DisplayObject>& dobLabel, const Ref<DisplayObject>& dobActive,
                            const Value& objValue) {
    items_.push_back({dobLabel, dobActive, objValue});
    listenToLabel(*dobLabel, true);
    if (selected_ == -1) selectItem(0);
    return itemCount() - 1;
}

std::pair<Ref<Sprite>, Ref<Sprite>> SpriteCombobox::textEntry(
    const FString& label, const std::optional<TextFormat>& tfSpecial, bool fApplySpecial) {
    double specialSize = tfSpecial ? tfSpecial->size.value_or(12) : 0;
    const auto build = [&](const TextFormat& format, double y, double width) {
        auto holder = make<Sprite>();
        auto field = holder->addChild(make<LocaleTextField>());
        field->setDefaultTextFormat(format);
        field->setTextColor(Colors::Cream);
        field->setLocaleText(label);
        field->setSize(width, tfSpecial ? specialSize + 6 : std::max(16.0, lineHeight(textformat_) + 2));
        field->setPosition(kComboMargin, y);
        if (field->textWidth() > width - 4) TextHelper::clipText(*field, int(width) - 4);
        return holder;
    };
    const double width = dxColumnWidth_ != -1 ? dxColumnWidth_ : dxWidth_ - 2 * kComboMargin;
    const double besideArrow = dxWidth_ - 2 * kComboMargin - kComboArrow;  // the list's columns may be narrower
    auto row = build(tfSpecial && fApplySpecial ? *tfSpecial : textformat_, 0, width);
    const double raised = TextHelper::isOnPhone() ? 1.5 : 2;  // larger letters fill the box
    auto active = build(textformat_, tfSpecial ? -0.15 * specialSize : -raised, besideArrow);
    row->setMouseChildren(false);
    active->setMouseEnabled(false);
    active->setMouseChildren(false);
    return {row, active};
}

int SpriteCombobox::addTextItem(const FString& label, const Value& objValue,
                                const std::optional<TextFormat>& tfSpecial) {
    auto [row, active] = textEntry(label, tfSpecial, !Plat::current().fUseLargeComboBoxes());
    return addItem(row, active, objValue);
}

int SpriteCombobox::addImageItem(const FString& label, const Value& objValue, const Ref<DisplayObject>& loader,
                                 const std::optional<TextFormat>& tfSpecial) {
    if (Plat::current().fSupportsTouchInput()) return addTextItem(label, objValue, tfSpecial);
    auto [row, active] = textEntry(label, tfSpecial, true);
    row->childAt(0)->setHeight(16);
    row->addChild(loader);
    return addItem(row, active, objValue);
}

void SpriteCombobox::addLineBreak() {
    constexpr double height = 12;
    auto line = make<Sprite>();
    DrawUtils::fillRect(line->graphics(), 0, 0, dxWidth_, height, 0, 0.01);
    DrawUtils::drawLine(
        line->graphics(), kComboMargin, height / 2, dxWidth_ - 2 * kComboMargin, height / 2, Colors::VioletLight);
    items_.push_back({line, line, {}});
    if (selected_ == -1) selectItem(0);
}

void SpriteCombobox::removeItems() {
    close();
    for (const Cbitem& item : items_) listenToLabel(*item.dobLabel, false);
    items_.clear();
}

int SpriteCombobox::icbitemFromLabel(const DisplayObject* dobLabel) const {
    auto found =
        std::find_if(items_.begin(), items_.end(), [&](const Cbitem& item) { return item.dobLabel == dobLabel; });
    return found == items_.end() ? -1 : int(found - items_.begin());
}

int SpriteCombobox::icbitemFromTextLabel(std::string_view label) const {
    auto found = std::find_if(items_.begin(), items_.end(), [&](const Cbitem& item) {
        auto field = as<TextField>(item.dobLabel);
        return field && field->text() == label;
    });
    return found == items_.end() ? -1 : int(found - items_.begin());
}

int SpriteCombobox::icbitemFromValue(const Value& objValue) const {
    auto found =
        std::find_if(items_.begin(), items_.end(), [&](const Cbitem& item) { return item.objValue == objValue; });
    return found == items_.end() ? -1 : int(found - items_.begin());
}

void SpriteCombobox::selectItem(int icbitem) {
    if (icbitem < 0 || icbitem >= itemCount()) return;
    selected_ = icbitem;
    header_->showActive(items_[icbitem].dobActive);
    dispatchEvent(Event(SELECTED_ITEM_CHANGED));
}

DisplayObject* SpriteCombobox::getSelectedLabel() const {
    return selected_ >= 0 && selected_ < itemCount() ? items_[selected_].dobLabel.get() : nullptr;
}

Value SpriteCombobox::getSelectedValue() const {
    return selected_ >= 0 && selected_ < itemCount() ? items_[selected_].objValue : Value();
}

// --- the list ---

// Stacks the labels in columns as high as the list may be.
static int listHeight(const std::vector<Cbitem>& items, int border, int heightMax) {
    int height = border;
    for (const Cbitem& item : items) height += int(item.dobLabel->height());
    return heightMax == -1 ? height : std::min(height, heightMax);
}

static Layr::List labelsOf(const std::vector<Cbitem>& items) {
    Layr::List labels;
    for (const Cbitem& item : items) labels.emplace_back(item.dobLabel);
    return labels;
}

static constexpr int kListBorder = 4;

// Below or above the box, never on it. Gives the height of its columns; the stage is seen at that scale.
int SpriteCombobox::chooseSide(double scale) {
    const double top = SpriteStage2d::mapCoordToGlobal(this, {}).y;
    const int above = int(top / scale) - 2 * kListBorder;
    const int below = int((stage2d()->height() - top) / scale - header_->height()) - 2 * kListBorder;
    const int wanted = listHeight(items_, kListBorder, dyHeightMax_);
    const int preferred = fPrefersAbove_ ? above : below, other = fPrefersAbove_ ? below : above;
    const bool fPreferred = wanted <= preferred || preferred >= other;
    fListAbove_ = fPreferred == fPrefersAbove_;
    return std::min(wanted, fPreferred ? preferred : other);
}

Ref<Sprite> SpriteCombobox::buildDropDown(double scale) {
    auto list = make<Sprite>();
    const int height = chooseSide(scale);
    auto back = list->addChild(ArtLibrary::create(fListAbove_ ? style_.classExpanderUp : style_.classExpanderDown));
    back->setHeight(height);
    back->setWidth(dxWidth_);
    Layr::flowV(0, 0, height + 2, 0, labelsOf(items_), false, list.get());
    if (list->width() > back->width()) back->setWidth(list->width());
    return list;
}

Ref<Sprite> SpriteCombobox::buildFullScreen() {
    fFullScreen_ = true;
    return make<SpriteCbitemsMobile>(items_, selected_, SpriteCbitemsMobile::Chosen(this, &SpriteCombobox::choose));
}

void SpriteCombobox::placeDropDown(double scale) {
    Point from{
        fListLeft_ ? header_->width() - list_->width() : 0, fListAbove_ ? 1 - list_->height() : header_->height() - 1};
    Point at = SpriteStage2d::mapCoordToGlobal(this, from);
    list_->setScale(scale);
    list_->setPosition(std::clamp(at.x, 0.0, std::max(stage2d()->width() - list_->width(), 0.0)),
                       std::clamp(at.y, 0.0, std::max(stage2d()->height() - list_->height(), 0.0)));
}

void SpriteCombobox::showItems(bool fShow) {
    if (fShow == fOpen_) return;
    fOpen_ = fShow;
    if (!fShow) {
        open_ = nullptr;
        if (list_) list_->removeFromParent();
        dispatchEvent(Event(COMBOBOX_HIDDEN));
        return header_->setOpen(false);
    }
    const Point origin = SpriteStage2d::mapCoordToGlobal(this, {});
    const double scale = (SpriteStage2d::mapCoordToGlobal(this, {1, 0}) - origin).length();
    fFullScreen_ = false;
    list_ = Plat::current().fUseLargeComboBoxes() ? buildFullScreen() : buildDropDown(scale);
    if (!fFullScreen_ && list_->width() * scale > stage2d()->width()) list_ = buildFullScreen();
    if (!fFullScreen_) {
        placeDropDown(scale);
        if (fAbleToDelete_ && closeButton_) {
            list_->addChild(closeButton_);
            closeButton_->setVisible(false);
        }
    }
    stage2d()->addChild(list_);
    open_ = make<Popover>(*list_, *this, Popover::Function(this, &SpriteCombobox::close));
    header_->setOpen(true, fListAbove_);
}

// --- pointer ---

void SpriteCombobox::setClickable(bool fClickable) {
    const Listener open(this, &SpriteCombobox::onHeader);
    fClickable ? header_->addEventListener("click", open) : header_->removeEventListener("click", open);
    for (const Cbitem& item : items_) {
        if (item.fChoice()) listenToLabel(*item.dobLabel, fClickable);
    }
}

void SpriteCombobox::onHeader() {
    KsoundButton::STANDARD()->play(this);
    showItems(!fOpen_);
}

void SpriteCombobox::onLabelPress(Event& event) {
    choose(icbitemFromLabel(static_cast<DisplayObject*>(event.currentTarget())));
}

void SpriteCombobox::choose(int icbitem) {
    Ref<SpriteCombobox> keep(this);
    KsoundButton::STANDARD()->play(this);
    showItems(false);
    selectItem(icbitem);
}

void SpriteCombobox::onLabelOver(Event& event) {
    auto* label = static_cast<DisplayObject*>(event.currentTarget());
    if (!label->parent()) return;
    label->parent()->addChild(highlight_);
    highlight_->setHeight(label->height());
    highlight_->setPosition(label->x(), label->y());
    highlighted_ = icbitemFromLabel(label);
    if (fAbleToDelete_ && closeButton_ && highlighted_ > 0) {
        label->parent()->addChild(closeButton_);
        closeButton_->setY(highlight_->y() + 2);
        closeButton_->setVisible(true);
    }
    dispatchEvent(Event(HIGHLIGHT_ITEM_CHANGED));
}

void SpriteCombobox::onLabelOut() { highlight_->removeFromParent(); }

void SpriteCombobox::setAbleToDeleteOptions(bool fAble) {
    fAbleToDelete_ = fAble;
    if (!fAble || closeButton_) return;
    closeButton_ = make<SpriteButton>(Kbutton::CloseXMini());
    closeButton_->setScale(0.8);
    closeButton_->setX(dxWidth_ - closeButton_->width() - 10);
    closeButton_->listen("click", this, &SpriteCombobox::onClose);
}

void SpriteCombobox::onClose(Event& event) {
    event.stopImmediatePropagation();
    dispatchEvent(Event("close"));
}

}  // namespace zantalia
