#include "client/world/DanceOffDialog.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPanelWidth = 300, kPanelHeight = 150, kRowY = 98, kMargin = 16, kButtonHeight = 34,
                        kNameSize = 12;

static Ref<LocaleTextField> panelText(const FString& text, double width, double size) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = size, .color = Colors::Cream, .align = TextAlign::Center});
    field->setWidth(width);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setAutoSize(TextField::AutoSize::Center);
    field->setMouseEnabled(false);
    field->setText(text);
    return field;
}

// Its title keeps its shape.
static void stretch(DisplayObject& panel, double scale) {
    panel.setScaleY(scale);
    DisplayObject& title = *static_cast<Container&>(panel).childByName("title");
    title.setScaleY(1 / scale);
    title.setY(title.y() / scale);
}

DanceOffDialog::DanceOffDialog(const FString& text, const std::string& icon) {
    setName("danceoff");
    SpriteHelper::keepTaps(*this);
    setScale(std::max(1.0, TextHelper::legible(kNameSize) / kNameSize));
    listen("escape", this, [this] { leave_(); });
    const auto panel = addChild(ArtLibrary::create("DanceOff_Panel"));
    const double left = icon.empty() ? kMargin : kMargin + 40;
    const auto field = addChild(panelText(text, kPanelWidth - left - kMargin, 15));
    field->setPosition(left, 42);
    rowY_ = std::max(kRowY, field->y() + field->height() + 6);
    stretch(*panel, (kPanelHeight + rowY_ - kRowY) / kPanelHeight);
    if (icon.empty()) return;
    const auto picture = addChild(ArtLibrary::create(icon));
    picture->setPosition(kMargin + 16, 62);
}

void DanceOffDialog::addButton(const FString& label, const Function& onClick) {
    leave_ = onClick;
    auto button =
        make<SpriteButtonText>(Kbutton::Standard(), label, Btncontrol::Function(this, [onClick] { onClick(); }));
    button->setScale(kButtonHeight / button->height());
    row_.push_back(addChild(button));
    layOut();
}

void DanceOffDialog::addMove(const std::string& picture, const std::string& label, const Function& onClick) {
    auto move = make<Sprite>();
    move->addChild(make<SpriteButton>(make<KbuttonTimeline>(ArtLibrary::create<Clip>(picture)),
                                      Btncontrol::Function(this, [onClick] { onClick(); })));
    const auto name = move->addChild(panelText(label, 92, kNameSize));
    name->setPosition(-46, 18);
    name->setMouseEnabled(true);
    name->listen("click", this, [onClick] { onClick(); });
    const double x = kPanelWidth * (double(row_.size()) * 2 + 1) / 6 + (1.0 - double(row_.size())) * 10;
    const double y = rowY_ > kRowY ? rowY_ + 12 : 105;  // below words that need more lines
    move->setPosition(row_.size() == 1 ? kPanelWidth / 2 : x, y);
    row_.push_back(addChild(move));
}

void DanceOffDialog::addCloseButton(const Function& onClick) {
    leave_ = onClick;
    const auto close =
        addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [onClick] { onClick(); })));
    close->setScale(24 / close->height());
    close->setPosition(kPanelWidth - close->width() - 6, 5);
}

void DanceOffDialog::layOut() {
    double width = -10;
    for (const Ref<DisplayObject>& button : row_) width += button->width() + 10;
    double x = (kPanelWidth - width) / 2;
    for (const Ref<DisplayObject>& button : row_) {
        button->setPosition(x, rowY_);
        x += button->width() + 10;
    }
}

// --- names of moves ---

static constexpr double kRise = 30, kRiseTime = 6000;

DanceOffMoveDisplay::DanceOffMoveDisplay(const std::string& name, int level, std::uint32_t color) {
    setMouseEnabled(false);
    setMouseChildren(false);
    const auto field = addChild(panelText(LS("danceoff.move", name, level), 120, 16));
    field->setTextColor(color / 255 * 0xB0);  // readable on white
    field->setFilters({Filter::glow(Colors::White, 1, 4, 4, 4)});
}

void DanceOffMoveDisplay::start() {
    const Ref<DisplayObject> self(this);
    make<TweenHelper>(self, "y", y(), y() - kRise, kRiseTime)->start(0, true);
    make<TweenHelper>(self, "alpha", 1, 0, kRiseTime / 5)->start(kRiseTime * 4 / 5);
}

}  // namespace zantalia
