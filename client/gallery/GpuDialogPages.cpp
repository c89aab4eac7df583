#include "client/gallery/GpuPage.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/core/Mvector.h"
#include "client/gpu/ui/Checkbox.h"
#include "client/gpu/ui/Dialog.h"
#include "client/gpu/ui/Dropdown.h"
#include "client/gpu/ui/Label.h"
#include "client/gpu/ui/LabelIcon.h"
#include "client/gpu/ui/ModalLayer.h"
#include "client/gpu/ui/Scrollbar.h"
#include "client/gpu/ui/Textinput.h"

namespace zantalia {

using namespace runtime;

// --- dialogs ---

static void addPlainDialog(GpuPage& page) {
    auto style = KstyleText::BodyLarge()->clone().ktextfit(Ktextfit::WordWrap).finish();
    auto content =
        page.mkLabel("Your room is full of boxes. Shall we put them into the shed until you have time?", style, 1000);
    auto dialog = page.addChild(make<Dialog>(&page, KstyleDialog::Standard(), content, -1, -1, FString("Boxes"), true));
    dialog->addConfirmButton("Tidy up", false);
    dialog->addCancelButton(std::nullopt, false);
    dialog->setPosition(60, 100);
}

static void addFullDialog(GpuPage& page) {
    auto content = make<GpuSprite>();
    auto dialog =
        page.addChild(make<Dialog>(&page, KstyleDialog::Standard(), content, 1500, 300, FString("Lanterns"), true));
    dialog->addHelpButton({&page, [] {}});
    dialog->addBackButton({&page, [] {}});
    const auto money = KstyleText::InteractiveText()->clone().numformat(Knumformat::Integer).finish();
    dialog->addTopRightDob(page.mkLabelGem(48, money));
    dialog->addTopRightDob(page.mkLabelCoin(2500, money));
    dialog->addBuyButtonGems(12, false);
    dialog->addBuyButtonCoins(2500, false);
    auto text = KstyleText::BodyLarge()->clone().ktextfit(Ktextfit::WordWrap).finish();
    content->addChild(page.mkLabel(
        "A paper lantern for your window. It burns all night, and nobody has ever found out why.", text, 1000));
    dialog->setPosition(1440, 100);
}

static void addNotice(GpuPage& page) {
    auto style = KstyleText::BodyLarge()->clone().ktextfit(Ktextfit::WordWrap).finish();
    auto content = page.mkLabel("The connection to the world is gone. We look for it.", style, 1000);
    auto dialog =
        page.addChild(make<Dialog>(&page, KstyleDialog::SystemNotice(), content, -1, -1, FString("One moment"), true));
    dialog->addConfirmButton("Try again", false);
    dialog->addCancelButton("Leave", false);
    dialog->setPosition(60, 1140);
}

static void addOpener(GpuPage& page) {
    auto button = page.addChild(page.mkButtonText(
        KstyleDialog::Standard()->styleButtonConfirm, "Open a modal dialog", -1, -1,
        {&page, [&page] {
             SpriteGpu::getInst([](SpriteGpu& root) {
                 Kmodal::reset();
                 ModalLayer::install(root);
             });
             auto text = page.mkLabel("Nothing below takes a touch now.", KstyleText::BodyLarge());
             auto dialog = make<Dialog>(&page, KstyleDialog::Standard(), text, 1200, 200, FString("Modal"), true);
             dialog->setName("modalDialog");
             dialog->addConfirmButton();
             dialog->showModal(Kmodal::Shell());
         }}));
    button->setPosition(1600, 1300);
}

void buildGpuDialogs(GpuPage& page) {
    addPlainDialog(page);
    addFullDialog(page);
    addNotice(page);
    addOpener(page);
}

// --- forms ---

static Ref<SpriteXAbstract> scrolledText(GpuPage& page, double width, double height) {
    auto all = make<SpriteX>(&page, page.txman());
    auto window = all->addChild(make<GpuSprite>());
    std::string text;
    for (int i = 0; i < 14; ++i) {
        text +=
            "Gems are small green stones. You find them under the fountain, in the lighthouse and, on rainy evenings, "
            "in the pockets of old coats. ";
    }
    auto style = KstyleText::BodyMedium()->clone().ktextfit(Ktextfit::WordWrap).finish();
    auto label = window->addChild(page.mkLabel(text, style, width - 100));
    auto scrollbar = make<Scrollbar>(&page, page.txman(), KstyleDialog::Standard()->styleScrollbar, true, height);
    Layr::alignX(Layr::Right, width, scrollbar, all.get());
    scrollbar->setName("scrollbar");
    scrollbar->setDuContent(label->height());
    const auto scroll = [window = window.get(), label = label.get(), bar = scrollbar.get(), width, height] {
        label->setY(-std::trunc(bar->uScroll()));
        window->setClipRect(Rect{0, 0, width - 100, height});
    };
    scrollbar->listeners()->add(scrollbar->prop_uScroll, window.get(), scroll, true);
    return all;
}

void buildGpuForms(GpuPage& page) {
    const StyleDialog& style = *KstyleDialog::Standard();
    auto dialog = page.addChild(
        make<Dialog>(&page, KstyleDialog::Standard(), make<GpuSprite>(), 2600, 1400, FString("A new home")));
    dialog->setPosition(200, 80);
    GpuSprite& content = *dialog->spriteContent();

    auto name = page.mkTextinput(style.styleTextinput, 1000);
    name->setName("name");
    name->setStPrompt("What is it called?");
    auto street = page.mkTextinput(style.styleTextinput, 1000);
    street->setName("street");
    street->setStInput("Quince Lane 7");
    auto number = page.mkTextinput(style.styleTextinput, 400);
    number->restrictPositiveInteger();
    number->setStPrompt("Digits");
    auto group = make<Focusgroup>();
    for (const auto& input : {name, street, number}) group->add(*input);

    auto town = page.mkDropdown(style.styleDropdown, 1000);
    town->setName("town");
    for (const char* value : {"Harbour", "Lighthouse", "Old mill", "Plaza", "Quince Lane", "Rose garden"}) {
        town->addValue(value, FString(value));
    }
    town->setValueSelected("Harbour");
    auto year = page.mkDropdown(style.styleDropdownUp, 600);
    year->setName("year");
    for (int i = 1990; i < 2026; ++i) year->addValue(i, FString(std::to_string(i)));

    Layr::List rows;
    for (const auto& [title, widget] : std::initializer_list<std::pair<const char*, Ref<DisplayObject>>>{
             {"Name", name}, {"Street", street}, {"Number", number}, {"Town", town}, {"Built in", year}}) {
        rows.push_back(page.mkLabel(title, KstyleText::BodyLarge()));
        rows.push_back(10);
        rows.push_back(widget);
        rows.push_back(50);
    }
    Layr::listV(Layr::Top, 0, rows, &content);
    auto text = scrolledText(page, 1300, 1300);
    Layr::alignX(Layr::Left, 1200, text, &content);
}

}  // namespace zantalia
