#include "client/boot/Prompt.h"

#include "client/boot/Kworld.h"
#include "client/core/localization/Klocalefont.h"
#include "client/diag/Output.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

namespace {

PromptFunction& installedPrompt() {
    static PromptFunction show;
    return show;
}

Weak<Stage>& promptStage() {
    static Weak<Stage> stage;
    return stage;
}

Ref<TextField> promptText(const FString& text, const char* font, double size, std::uint32_t color, double width) {
    auto field = make<TextField>();
    field->setDefaultTextFormat({.font = font, .size = size, .color = color, .align = TextAlign::Center});
    field->setWordWrap(true);
    field->setMultiline(true);
    field->setWidth(width);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text.toString());
    field->setMouseEnabled(false);
    return field;
}

// A card in the middle of the window, over everything.
class PromptBox : public Sprite {
public:
    PromptBox(Stage& stage, const FString& title, const FString& text, const FString& button,
              const Callback<void()>& callback)
        : callback_(callback) {
        setName("prompt");
        listen("added", this, [](Event& event) { event.stopPropagation(); });  // the stage warns of all but this
        constexpr double width = 420, margin = 28, textWidth = width - 2 * margin;
        const std::uint32_t bar = Kworld::current().fDazmora() ? 0x0E3A44 : 0x46317A;
        auto titleField = promptText(title, Klocalefont::BLACK, 20, 0xFFF4DF, textWidth);
        auto textField = promptText(text, Klocalefont::NORMAL, 16, 0x1C1338, textWidth);
        double textTop = 78, buttonTop = textTop + textField->height() + 24, height = buttonTop + 72;
        Graphics& g = card_->graphics();
        g.beginFill(0x1C1338, 0.4);
        g.drawRoundRect(0, 6, width, height, 28, 28);
        g.beginFill(0xFFF8EA);
        g.drawRoundRect(0, 0, width, height, 28, 28);
        g.beginFill(bar);
        g.drawRoundRect(0, 0, width, 56, 28, 28);
        g.beginFill(bar);  // in the same fill, what overlaps would be a hole
        g.drawRect(0, 28, width, 28);
        g.beginFill(0xFFC547);
        g.drawRect(0, 55, width, 3);
        g.endFill();
        card_->addChild(titleField)->setPosition(margin, 14);
        card_->addChild(textField)->setPosition(margin, textTop);
        addButton(button, width / 2, buttonTop);
        addChild(card_);
        size_ = {width, height};
        stage.listen("resize", this, [this, &stage] { place(stage); });
        place(stage);
    }

private:
    void addButton(const FString& text, double center, double top) {
        auto button = make<Sprite>();
        button->setName("promptButton");
        auto label = promptText(text, Klocalefont::BLACK, 16, 0x1C1338, 200);
        button->graphics().beginFill(0xA9281A);
        button->graphics().drawRoundRect(0, 0, 200, 48, 24, 24);
        button->graphics().beginFill(0xFF7A59);
        button->graphics().drawRoundRect(0, 0, 200, 44, 24, 24);
        button->addChild(label)->setPosition(0, (44 - label->height()) / 2);
        button->setMouseChildren(false);
        button->setButtonMode(true);
        button->listen("click", this, &PromptBox::onClick);
        card_->addChild(button)->setPosition(center - 100, top);
    }

    void place(const Stage& stage) {
        double scale = std::min(stage.stageWidth() / 990, stage.stageHeight() / 658);
        graphics().clear();
        graphics().beginFill(Kworld::current().fDazmora() ? 0x071B2A : 0x1C1338, 0.55);
        graphics().drawRect(0, 0, stage.stageWidth(), stage.stageHeight());
        card_->setScale(scale);
        card_->setPosition((stage.stageWidth() - size_.x * scale) / 2, (stage.stageHeight() - size_.y * scale) / 2);
    }

    void onClick() {
        Ref<PromptBox> keep(this);
        removeFromParent();
        callback_();
    }

    Ref<Sprite> card_ = make<Sprite>();
    Point size_;
    Callback<void()> callback_;
};

}  // namespace

void setPrompt(PromptFunction show) { installedPrompt() = std::move(show); }

void setPromptStage(Stage* stage) { promptStage() = stage; }

void prompt(const FString& title, const FString& text, const FString& button, const Callback<void()>& callback) {
    Output::info("Box: " + title.toString() + " / " + text.toString());
    if (installedPrompt()) return installedPrompt()(title, text, button, callback);
    if (promptStage()) {
        promptStage()->setFocus(nullptr);  // a phone's keyboard would cover the button
        promptStage()->addChild(make<PromptBox>(*promptStage(), title, text, button, callback));
    }
}

}  // namespace zantalia
