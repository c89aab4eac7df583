#include "client/ui/ButtonUtils.h"

#include <functional>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static std::array<DisplayObject*, 3> looksOf(const ArtButton& button) {
    return {button.upState().get(), button.overState().get(), button.downState().get()};
}

static void eachLabel(DisplayObject* state, const std::function<void(TextField&)>& function) {
    if (auto* alone = dynamic_cast<TextField*>(state)) return function(*alone);
    auto* container = dynamic_cast<Container*>(state);
    for (int i = 0; container && i < container->numChildren(); ++i) {
        if (auto* field = dynamic_cast<TextField*>(container->childAt(i))) function(*field);
    }
}

Ref<ArtButton> ButtonUtils::addButton(Container& parent, const Ref<ArtButton>& button, const FString& text, int x,
                                      int y) {
    setButtonText(*button, text);
    button->setPosition(x, y);
    return parent.addChild(button);
}

Ref<ArtButton> ButtonUtils::buildButton(
    const Ref<ArtButton>& button, const std::optional<FString>& text, const std::optional<TextFormat>& textformat,
    Function onClick, bool fScale9Grid, int width) {
    if (fScale9Grid) setButtonScale9Grid(*button);
    if (width != -1) setButtonSize(*button, width);
    if (textformat) setButtonTextFormat(*button, *textformat);
    if (text) setButtonText(*button, *text);
    if (onClick) TouchButtonHelper::addClickAndHighlight(button.get(), std::move(onClick));
    return button;
}

Ref<SimpleButtonWithTooltip> ButtonUtils::buildHyperlink(
    const FString& text, Function onClick, const std::optional<TextFormat>& format,
    const std::optional<TextFormat>& formatOver, std::optional<std::uint32_t> color,
    std::optional<std::uint32_t> colorOver, int width, bool fMultiline) {
    auto build = [&](const TextFormat& own, std::optional<std::uint32_t> ownColor) {
        auto label = TextHelper::buildDialogText(text, own, ownColor, 1, fMultiline ? -1 : width);
        if (fMultiline) {
            label->setWidth(width);
            label->setMultiline(true);
            label->setWordWrap(true);
        }
        return label;
    };
    auto normal = build(format.value_or(Styles::textformatHyperlink), color);
    auto hover = build(formatOver.value_or(Styles::textformatHyperlinkOver), colorOver);
    auto link = make<SimpleButtonWithTooltip>(normal, hover, hover, normal);
    link->setName(text.toString());
    if (width > 0 && normal->length() != text.length()) {
        link->listen("rollOver", link, [own = link.get(), text] {
            if (!own->tooltip) own->tooltip = make<ToolTip>(stage2d());
            Point at = stage2d()->globalToLocal(stageGlobal()->pointer());
            own->tooltip->show(own, at.x, at.y, text, ToolTip::kAlignMouse);
        });
    }
    if (onClick) {
        link->addEventListener("click", Listener(link, [onClick](MouseEvent& event) { onClick(event); }));
        TouchButtonHelper::addClickSound(link.get());
    }
    return link;
}

// Each field gives way to one that shows the text, unstretched where the look is scaled.
void ButtonUtils::setButtonText(ArtButton& button, const FString& text, bool fCenter) {
    for (DisplayObject* look : looksOf(button)) {
        eachLabel(look, [&](TextField& old) {
            const double scale = look->scaleX(), width = look->localBounds().width;
            auto field = LocaleTextField::replaceTextField(&old, text);
            if (scale != 0 && scale != 1 && field->scaleX() == 1) {
                field->setScaleX(1 / scale);
                if (fCenter) {
                    field->setAutoSize(TextField::AutoSize::Center);
                } else {
                    field->setX(field->x() * scale);
                }
            }
            if (fCenter) {
                TextFormat format = field->defaultTextFormat();
                format.align = TextAlign::Center;
                field->setDefaultTextFormat(format);
                field->setTextFormat(format);
                field->setX(0);
                field->setWidth(width);
            } else {
                field->setWidth(width - field->x());
            }
            field->setReduceFontSizeToFit(true);  // to this width
        });
    }
}

void ButtonUtils::setButtonColor(ArtButton& button, const ThreeColors& colors) {
    for (int i = 0; i < 3; ++i) setColor(looksOf(button)[i], colors[i]);
}

void ButtonUtils::setButtonTextColor(ArtButton& button, const ThreeColors& colors) {
    for (int i = 0; i < 3; ++i) {
        eachLabel(looksOf(button)[i], [&](TextField& field) {
            TextFormat format = field.defaultTextFormat();
            format.color = std::uint32_t(colors[i]);
            field.setDefaultTextFormat(format);
            field.setTextFormat(format);
        });
    }
}

void ButtonUtils::setButtonFont(ArtButton& button, const std::string& font, int size) {
    for (DisplayObject* look : looksOf(button)) {
        eachLabel(look, [&](TextField& field) {
            TextFormat format = field.defaultTextFormat();
            if (!font.empty()) format.font = font;
            if (size > 0) format.size = size;
            field.setDefaultTextFormat(format);
        });
    }
}

void ButtonUtils::setButtonTextFormat(ArtButton& button, const TextFormat& textformat) {
    for (DisplayObject* look : looksOf(button)) {
        eachLabel(look, [&](TextField& field) {
            field.setTextFormat(textformat);
            field.setDefaultTextFormat(textformat);
        });
    }
}

void ButtonUtils::setButtonSize(ArtButton& button, int width, int height) {
    for (DisplayObject* state :
         {button.upState().get(), button.downState().get(), button.overState().get(), button.hitTestState().get()}) {
        if (!state) continue;
        state->setWidth(width);
        if (height) state->setHeight(height);
    }
}

void ButtonUtils::setButtonScale9Grid(ArtButton& button, std::optional<Rect> grid) {
    double width = button.width(), height = button.height();
    Rect middle = grid.value_or(Rect{width / 4, height / 4, width / 2, height / 2});
    for (DisplayObject* state :
         {button.upState().get(), button.overState().get(), button.downState().get(), button.hitTestState().get()}) {
        auto* sprite = dynamic_cast<Sprite*>(state);
        if (!sprite) return;
        sprite->setScale9Grid(middle);
    }
}

void ButtonUtils::setColor(DisplayObject* state, int color) {
    ColorTransform transform = color == -1 ? ColorTransform() : ColorTransform::tint(std::uint32_t(color));
    auto* container = dynamic_cast<Container*>(state);
    for (int i = 0; container && i < container->numChildren(); ++i) {
        DisplayObject* child = container->childAt(i);
        if (auto* inner = dynamic_cast<Container*>(child)) {
            if (inner->numChildren() == 0 && inner->localBounds().isEmpty()) continue;
            if (inner->numChildren() > 0) child = inner->childAt(0);
        }
        return child->setColorTransform(transform);
    }
    if (state) state->setColorTransform(transform);  // its drawing is its own
}

}  // namespace zantalia
