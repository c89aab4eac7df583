/*
 * Shows a counting amount, a sliding panel and a change of language, with the texts served from
 * inside the program. The constructor first sets the content address, then starts the server
 * behind it and only then initialises the strings, since the bundles are to come from there. After
 * that the buttons drive everything: one adds to the tweened number, which calls onAmount, one
 * reverses the slide, and one initialises the strings again in the other language.
 */
#include "client/gallery/CorePage.h"

#include "client/boot/Interface.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/ui/Colors.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

// One key and value to a line, with {0} for the first argument. The core keys have to be the same
// in both bundles. core.language names the other language, because that is what its button
// switches to.
static const char english[] =
    "core.hello=Good evening, {0}!\ncore.coins=You have {0} coins.\ncore.earn=Earn\ncore.slide=Slide\n"
    "core.language=Português\ncore.panel=A panel slides in, and out again.";
static const char portuguese[] =
    "core.hello=Boa noite, {0}!\ncore.coins=Você tem {0} moedas.\ncore.earn=Ganhar\ncore.slide=Deslizar\n"
    "core.language=English\ncore.panel=Um painel desliza, e volta.\nthousands.separator=.\n"
    "profile.country.Brazil=Brasil\nformat.date.noseed=D' de 'MMMM' de 'YYYY\nformat.month.12=dezembro";

CorePage::CorePage() {
    Interface::init({{"cdn", "http://gallery.content/"}});
    // Kept in a member so that the server outlives the constructor; onLanguage initialises the
    // strings again much later.
    content_ = Server::http(Reach::Here, "gallery.content", 80, [](const HttpQuery& query, const HttpAnswer& reply) {
        // The ending decides whether there is an answer at all, and "_pt" anywhere in the path
        // picks the Portuguese texts; other paths get a 404.
        bool fBundle = query.path().ends_with(".properties.zip");
        bool fPortuguese = query.path().find("_pt") != std::string::npos;
        reply(fBundle ? HttpReply(200, writeZip({{"texts", fPortuguese ? portuguese : english}})) : HttpReply(404, ""));
    });
    GlobalStringResources::init(std::nullopt, "en");

    graphics().beginFill(Colors::PlumDeep);
    graphics().drawRect(0, 0, 990, 658);
    addText(60, 50, 34, Colors::Cream, LS("core.hello", "<b>Ana</b>"));
    addText(60, 110, 18, Colors::Lilac, LS("profile.country.Brazil"));
    amount_ = addText(60, 170, 60, Colors::Gold, "");
    coins_ = make<NumberTweened>(0, NumberTweened::Function(this, &CorePage::onAmount));
    // Writes the first amount by hand, so the field is not blank before anything is earned.
    // amount_ must already be set.
    onAmount(0);
    addButton(60, "core.earn", &CorePage::onEarn);
    addButton(260, "core.slide", &CorePage::onSlide);
    addButton(460, "core.language", &CorePage::onLanguage);

    panel_ = make<Sprite>();
    panel_->graphics().beginFill(Colors::Paper);
    panel_->graphics().drawRoundRect(0, 0, 340, 180, 28, 28);
    auto text = make<LocaleTextField>();
    text->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = 18, .color = Colors::Ink});
    text->setWordWrap(true);
    text->setWidth(290);
    text->setAutoSize(TextField::AutoSize::Left);
    text->setText(LS("core.panel"));
    text->setPosition(25, 25);
    panel_->addChild(text);
    // The panel is 340 wide, so at -360 its right edge lies 20 outside the page.
    panel_->setPosition(-360, 420);
    addChild(panel_);
    slide_ = make<TweenHelper>(panel_, "x", -360, 60, 500, Easing::out(Easing::backIn));
}

Ref<LocaleTextField> CorePage::addText(double x, double y, double size, std::uint32_t color, const FString& text) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = size, .color = color});
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    field->setPosition(x, y);
    return addChild(field);
}

void CorePage::addButton(double x, const char* key, void (CorePage::*onClick)()) {
    auto button = make<Sprite>();
    // The key names the button and also fetches its label, so the name stays the same in every
    // language.
    button->setName(key);
    button->graphics().beginFill(Colors::Coral);
    button->graphics().drawRoundRect(0, 0, 180, 44, 24, 24);
    auto label = make<LocaleTextField>();
    label->setDefaultTextFormat(
        {.font = Klocalefont::BLACK, .size = 16, .color = Colors::Ink, .align = TextAlign::Center});
    label->setWidth(180);
    label->setYCenter(22);
    label->setText(LS(key));
    button->addChild(label);
    // Clicks on the label then count as clicks on the button itself.
    button->setMouseChildren(false);
    button->setButtonMode(true);
    button->setPosition(x, 300);
    button->listen("click", this, onClick);
    addChild(button);
}

void CorePage::onEarn() { coins_->addValue(12500, 1000); }

void CorePage::onAmount(double value) {
    // While counting, the value passes through fractions; 6249.6 is shown as 6250.
    amount_->setText(LS("core.coins", StringUtils::formatInteger(std::round(value))));
}

void CorePage::onSlide() {
    fOut_ = !fOut_;
    // Starts from where the panel is now, not from an end point. A click halfway, say at -100,
    // turns it round there without a jump.
    slide_->setRange(panel_->x(), fOut_ ? 60 : -360);
    slide_->start();
}

void CorePage::onLanguage() {
    fPortuguese_ = !fPortuguese_;
    GlobalStringResources::init(std::nullopt, fPortuguese_ ? "pt" : "en");
}

}  // namespace zantalia
