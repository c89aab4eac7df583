#include "client/garden/DialogNestCapacity.h"

#include "client/garden/DialogBuyNest.h"
#include "client/garden/Tutorial.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTextWidth = 265;

static Ref<LocaleTextField> capacityText(bool fBuying, const GameState& gameState) {
    auto text = make<LocaleTextField>(kTextWidth);
    text->setDefaultTextFormat(TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Ink));
    text->setMultiline(true);
    text->setWordWrap(true);
    std::string words;
    if (fBuying) {
        words = LS("condo.hatch.nest_cap_buying").toHtml();
    } else if (gameState.canUpgradeNestCapacity()) {
        words = LS("condo.hatch.nest_cap2", gameState.getNestCapacity()).toHtml();
        if (!garden::Tutorial::isActive()) words += LS("condo.hatch.nest_cap_link").toHtml();
    }
    text->setHtmlText(words);
    text->setSize(kTextWidth, text->textHeight() + 5);
    return text;
}

DialogNestCapacity::DialogNestCapacity(bool fBuying, const Ref<GameState>& gameState)
    : DialogNestCapacity(capacityText(fBuying, *gameState), gameState) {}

DialogNestCapacity::DialogNestCapacity(const Ref<LocaleTextField>& text, const Ref<GameState>& gameState)
    : DialogMessageBox(
          LS("condo.hatch.nest_cap_reached"), DialogRows{Ref<DisplayObject>(text)}, Dlbs{createDlbClose()}) {
    text->listen("link", this, [this, gameState](Event&) {
        const Ref<DialogNestCapacity> keep(this);
        make<DialogBuyNestCapacity>(gameState)->showFor(gameState->dialogs());
        close();
    });
}

}  // namespace zantalia
