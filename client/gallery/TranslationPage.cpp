// The three dialogs of those who translate the program.
#include "client/gallery/GalleryContent.h"
#include "client/gallery/WidgetPages.h"
#include "client/translation/DialogReview.h"
#include "client/translation/DialogTranslate.h"
#include "client/translation/DialogTranslate2.h"
#include "client/translation/TranslationInfo.h"

namespace zantalia {

using namespace runtime;

extern const std::string_view englishTexts;

Ref<DisplayObject> buildTranslationPage() {
    serveGalleryContent();
    TranslationInfo::init("de")->parseStrings(englishTexts);
    auto page = make<Sprite>();
    const auto put = [&](const Ref<DisplayObject>& dialog, double x, double y, double scale) {
        dialog->setScale(scale);
        dialog->setPosition(x, y);
        page->addChild(dialog);
    };
    auto text = make<LocaleTextField>();
    text->setLocaleText(LS("profile.generated_email.facebook_friend.message", "Marlo", "Quince"));
    text->setWidth(300);
    put(make<DialogTranslate>(text, "de", true), 10, 10, 0.8);
    const DialogReview::Proposals proposals = {
        {.id = Long::fromInt(1), .text = "Spiele", .rating = TranslationInfo::kRatingBest},
        {.id = Long::fromInt(2), .text = "Spielen"}};
    put(make<DialogReview>("shell.menu.games", proposals, "de", true), 400, 10, 0.72);
    put(make<DialogReview>("shell.menu.places", DialogReview::Proposals{}, "de"), 400, 205, 0.72);
    put(make<DialogTranslate2>(
            DialogTranslate2::Keys{"shell.menu.games", "shell.crew.welcome.social", "profile.pane.gifts.from"}, "de"),
        400, 345, 0.49);
    return page;
}

}  // namespace zantalia
