#include "client/gallery/WidgetPages.h"

#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

std::uint32_t noteColor() { return Kworld::current().fDazmora() ? Colors::Lilac : Colors::Plum; }

struct NamedSkin {
    const char* name;
    const Ref<Kbutton>& (*skin)();
};

#define KBUTTON(name, up, over, down, format, fAllCaps) {#name, Kbutton::name},
const NamedSkin kSkins[] = {
#include "client/ui/KbuttonTable.def"
};
#undef KBUTTON

void addNote(Container& page, const std::string& text, double x, double y) {
    TextHelper::addDialogText(page, FS(text), x, y, Styles::textformatDialogTextSmall, noteColor());
}

// One skin as it rests, under the pointer, pressed and disabled.
Ref<Sprite> skinRow(const NamedSkin& named) {
    auto row = make<Sprite>();
    Layr::List states;
    for (int state = 0; state < 4; ++state) {
        const Ref<Kbutton>& skin = named.skin();
        Ref<SpriteButton> button =
            skin->textformat ? Ref<SpriteButton>(make<SpriteButtonText>(skin, FS("Dance"))) : make<SpriteButton>(skin);
        if (state == 1) button->setStateOver();
        if (state == 2) button->setStateDown();
        if (state == 3) button->setFEnabled(false);
        states.push_back(button);
        states.push_back(4);
    }
    addNote(*row, named.name, 0, 0);
    Layr::listH(Layr::Left, 0, states, row.get());
    Layr::alignY(Layr::Top, 16, states);
    return row;
}

}  // namespace

Ref<DisplayObject> buildButtonsPage() {
    auto page = make<Sprite>();
    Layr::List rows;
    for (const NamedSkin& skin : kSkins) rows.push_back(skinRow(skin));
    Layr::flowV(10, 4, 800, 12, rows, false, page.get());
    page->setScale(std::min(620 / 810.0, 970 / (page->width() + 10)));
    return page;
}

Ref<DisplayObject> buildDialogsPage() {
    auto page = make<Sprite>();
    auto place = [&](const Ref<SpriteModal>& dialog, double x, double y) {
        dialog->setPosition(x, y);
        page->addChild(dialog);
    };
    place(make<DialogMessageBox>("Good evening", "The lanterns are lit. Come and sit down!"), 30, 20);
    place(make<DialogMessageBox>("Leave the boardwalk?", "Your seat stays free for five minutes. Do you want to go?",
                                 DialogBase2::Dlbs{DialogBase2::createDlbYes(), DialogBase2::createDlbNo()}, 300, true),
          360, 20);
    place(make<DialogMessageBox>(
              "A title that is so long that it has to be set smaller and still goes over two lines",
              "A message that somebody wrote at length: it tells of the evening on the pier, of the lamps in the wind, "
              "of the cat that sleeps on the fourth bench, and it wraps within the dialog, which grows with it.",
              DialogBase2::Dlbs{make<Dlb>("Tell me more, please"), DialogBase2::createDlbCancel()}, 300, true),
          678, 20);
    place(make<DialogMessageBox>("مساء الخير", "المصابيح مضاءة والنافورة تعمل. تعال واجلس معنا على الشرفة!",
                                 DialogBase2::Dlbs{make<Dlb>("حسنا"), make<Dlb>("إلغاء", nullptr, true, -1, true)}),
          30, 300);
    auto form = make<DialogBase2>(
        300, 240, DialogBase2::Dlbs{DialogBase2::createDlbOkay(), DialogBase2::createDlbCancel()}, "Write a note",
        DialogBase2::Options{.fCloseX = true});
    auto entry = DialogBase2::buildTextEntry(form->dxWidthInner(), 24, false, false, FS("To Marlo"));
    auto body = DialogBase2::buildTextEntry(form->dxWidthInner(), 80, true, true, FS("Thank you for the light!"));
    Layr::listV(Layr::Top, form->yTop(), {entry, 8, body}, form.get());
    Layr::alignX(Layr::Left, form->xLeft(), {entry, body});
    place(form, 360, 300);
    auto waiting =
        make<DialogBase2>(260, 200, DialogBase2::Dlbs{}, "One moment", DialogBase2::Options{.fCloseX = true});
    DialogBase2::addLoadingText(*waiting, 130, 120, Colors::Plum);
    place(waiting, 678, 380);
    return page;
}

// Each format under its name; light ones on a dark band.
Ref<DisplayObject> buildTextsPage() {
    constexpr double kColumn = 163, kBottom = 624;
    auto page = make<Sprite>();
    double x = 6, y = 4;
    const auto show = [&](const std::string& name, TextFormat format) {
        if (format.size.value_or(0) > 18) format.size = 18;
        auto label = TextHelper::buildDialogText(FS(name), format, std::nullopt, 1, int(kColumn) - 8);
        if (y + label->height() > kBottom) x += kColumn, y = 4;
        const std::uint32_t color = format.color.value_or(0);
        const double light = (color >> 16 & 255) * .3 + (color >> 8 & 255) * .59 + (color & 255) * .11;
        DrawUtils::fillRoundRect(
            page->graphics(), x, y, kColumn - 4, label->height() - 1, light > 130 ? Colors::Plum : Colors::Paper, 3);
        label->setPosition(x + 2, y);
        page->addChild(label);
        y += label->height();
    };
#define FORMAT(name, ...) show(std::string(#name).substr(10), Styles::name);
#include "client/ui/StylesTable.def"
#undef FORMAT
    return page;
}

}  // namespace zantalia
