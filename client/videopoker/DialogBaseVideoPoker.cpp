#include "client/videopoker/DialogBaseVideoPoker.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"

namespace zantalia {

using runtime::make;

static Ref<LocaleTextField> addField(runtime::Container& parent, const FString& text, double size, double width) {
    auto field = parent.addChild(make<LocaleTextField>());
    field->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = size, .color = Colors::White});
    field->setWordWrap(width > 0);
    if (width > 0) field->setWidth(width);
    field->setAutoSize(runtime::TextField::AutoSize::Left);
    field->setText(text);
    field->setTouchable(false);
    return field;
}

DialogBaseVideoPoker::DialogBaseVideoPoker(const FString& title, const Contents& contents, const Buttons& buttons,
                                           double w)
    : SpriteModal(true) {
    constexpr double kGap = 6, kIconWidth = 32, kTitleSize = 22, kTitleTop = 9;
    const auto frame = addChild(ArtLibrary::create("MC_Board_Info"));
    if (w > 0) frame->setWidth(w);
    const double width = frame->width();
    addChild(ArtLibrary::create("MC_Icon_Paw"))->setPosition(kMargin, kTitleTop - 2);
    const auto name = addField(*this, title, kTitleSize, 0);
    name->setPosition(kMargin + kIconWidth + kGap, kTitleTop);
    titleEnd_ = name->x() + name->width();
    double bottom = addContents(contents, width);
    if (!buttons.empty()) bottom = addButtons(buttons, width, bottom + kMargin);
    frame->setHeight(bottom + kMargin + kGap);
    if (buttons.size() != 1) {
        auto button =
            make<SpriteButton>(Kbutton::CloseXMini(), Btncontrol::Function(this, &DialogBaseVideoPoker::onClickClose));
        button->setName("closeX");
        button->setScale(1.2);
        button->setPosition(width - button->width() - kMargin, kTitleTop + 2);
        addChild(button);
    }
    FilterHelper::castShadow(*this, *frame, runtime::Filter::dropShadow(4, 60, Colors::Black, 0.5, 8, 8));
}

double DialogBaseVideoPoker::addContents(const Contents& contents, double width) {
    constexpr double kBelowTitle = 48, kTextSize = 15;
    double y = kMargin + kBelowTitle;
    for (const DialogRows::Row& row : contents) {
        if (const int* space = std::get_if<int>(&row)) {
            y += *space;
        } else if (const FString* text = std::get_if<FString>(&row)) {
            const auto field = addField(*this, *text, kTextSize, width - 2 * kMargin);
            field->setPosition(kMargin, y);
            y += field->height();
        } else {
            const auto& thing = std::get<Ref<DisplayObject>>(row);
            addChild(thing)->setPosition((width - thing->width()) / 2, y);
            y += thing->height();
        }
    }
    return y;
}

double DialogBaseVideoPoker::addButtons(const Buttons& buttons, double width, double y) {
    constexpr double kBetween = 8;
    double all = -kBetween;
    for (const auto& button : buttons) all += button->width() + kBetween;
    double x = (width - all) / 2;
    for (const auto& button : buttons) {
        addChild(button)->setPosition(x, y);
        button->listen("click", this, [this] { close(); });
        x += button->width() + kBetween;
    }
    return y + buttons[0]->height();
}

Ref<SpriteButtonText> DialogBaseVideoPoker::buildButton(
    const FString& label, const Btncontrol::Function& onClick, int w, int h, int dyLabel) {
    static const Ref<Kbutton> skin = make<Kbutton>(
        "MC_Btn_Blank_Default", "MC_Btn_Blank_MouseOver", "MC_Btn_Blank_MouseOver",
        runtime::TextFormat{
            .font = Klocalefont::BOLD, .size = 15, .color = Colors::White, .align = runtime::TextAlign::Center});
    return make<SpriteButtonText>(skin, label, onClick, w, h, 0, dyLabel);
}

}  // namespace zantalia
