/*
 * Lays out one page of form widgets in their different states: choices, sliders, progress bars,
 * hints, text fields and navigation. FormPage is the sprite they stand on; its put places a widget
 * and hands it back, so that a value can be set in the same statement. addToolTips adds a set of
 * hints to the same page. Objects that are not display children, such as the radio group, are kept
 * alive in the page's held list.
 */
#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/gallery/WidgetPages.h"
#include "client/ui/Colors.h"
#include "client/ui/FixedWidthTextField.h"
#include "client/ui/KspriteLoading.h"
#include "client/ui/Layr.h"
#include "client/ui/PopUpMessage.h"
#include "client/ui/ProgressBar.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/SpriteSlider.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

namespace {

// Holds what a page's widgets need but do not hold themselves.
class FormPage : public Sprite {
public:
    std::vector<Ref<Shared>> held;
    template <class T>
    Ref<T> put(const Ref<T>& widget, double x, double y) {
        // Returns the widget with its own type rather than as a plain child, which is what lets
        // callers chain setValue, setText or navigate.
        widget->setPosition(x, y);
        return addChild(widget);
    }
};

void addToolTips(FormPage& page) {
    const struct {
        ToolTip::Align align;
        ToolTip::Style style;
        double x, y;
    } tips[] = {
        {ToolTip::kAlignTopLeft, ToolTip::kStyleDefault, 560, 30},
        {ToolTip::kAlignBotRight, ToolTip::kStyleDefault, 900, 90},
        {ToolTip::kAlignLeft, ToolTip::kStyleDefault, 560, 130},
        {ToolTip::kAlignTopCenter, ToolTip::kStyleBubble, 840, 125},
        {ToolTip::kAlignBotLeft, ToolTip::kStyleBubble, 560, 230},
        {ToolTip::kAlignLeftTop, ToolTip::kStyleYellowBox, 760, 200},
    };
    for (const auto& tip : tips) {
        // Every entry gets a tooltip of its own, so the alignments and styles can be seen at the
        // same time.
        auto toolTip = make<ToolTip>(&page, 160, 0, true);
        page.addChild(toolTip);
        toolTip->show(nullptr, tip.x, tip.y, FS("The cat sleeps on the fourth bench"), tip.align, false, tip.style);
    }
}

}  // namespace

Ref<DisplayObject> buildFormsPage() {
    auto page = make<FormPage>();
    auto group = make<RadioGroup>();
    const char* const choices[] = {"Anybody may come in", "Only friends", "Nobody"};
    for (int i = 0; i < 3; ++i) {
        // Rows lie 26 apart, at 20, 46 and 72, level with the three checkboxes to the right.
        group->addToGroup(page->put(make<SpriteRadio>(Kradio::Standard(), FS(choices[i])), 20, 20 + 26 * i));
    }
    // Counts from 0 in the order of adding, so this is "Only friends"; the buttons have to be in
    // the group by then.
    group->selectByIndex(1);
    // The group is not a child of the page, and the local reference ends with this function.
    page->held.push_back(group);
    page->put(make<SpriteCheckbox>(FS("Show my name"), true), 200, 20);
    page->put(make<SpriteCheckbox>(FS("Play music")), 200, 46);
    page->put(make<SpriteCheckbox>(FS("Needs a lamp")), 200, 72)->setFEnabled(false);

    auto slider = make<SpriteSlider>();
    // What gets placed is the widget that buildSlider makes from the slider and its two pictures,
    // not the bare slider as in the next two.
    page->put(
        DisplayUI::buildSlider(slider, ArtLibrary::create("Emote_Star"), ArtLibrary::create("Emote_Sun")), 40, 120);
    page->put(make<SpriteSlider>(), 300, 104)->setValue(1);
    auto off = page->put(make<SpriteSlider>(), 300, 144);
    off->setValue(0.2);
    off->disable();

    page->put(make<ProgressBar>(200, 20), 20, 190)->set(64);
    page->put(make<ProgressBar>(120, 12), 240, 194)->set(10);
    auto loading = make<LoaderProgressBar>(std::nullopt, Btncontrol::Function(page, [] {}));
    loading->setProgress(0.4);
    page->put(loading, 20, 230);
    auto wave = KspriteLoading::Wave.create(Kworld::current().fDazmora() ? 0xCDBFE4 : Colors::PlumLight);
    wave->setPosition(230, 240);
    page->addChild(wave);

    auto popUp = page->put(make<PopUpMessage>(), 290, 230);
    popUp->show(FS("A hint"), FS("Stand near the fountain and wait for the second bell. Someone will wave."));

    // Chosen once while the page is built, so a change of world shows only in a page built anew.
    // Both formats share the colour.
    const std::uint32_t ink = Kworld::current().fDazmora() ? 0xFFF7E6 : Colors::Ink;
    const TextFormat big = TextHelper::setFormat(16, Klocalefont::BOLD, ink);
    const TextFormat small = TextHelper::setFormat(12, Klocalefont::NORMAL, ink);
    // Four fields of the same width, 150, get longer and longer texts to show each way of fitting:
    // as it is, smaller, cut, and scrolling. The last is made with false as its final argument.
    page->put(make<FixedWidthTextField>(big, small, 150), 20, 400)->setText(FS("Fits as it is"));
    page->put(make<FixedWidthTextField>(big, small, 150), 20, 425)->setText(FS("Is set a little smaller"));
    page->put(make<FixedWidthTextField>(big, small, 150), 20, 450)->setText(FS("Has to be cut because it is long"));
    page->put(make<FixedWidthTextField>(big, small, 150, 0, 0xAAAAAA, false), 20, 475)
        ->setText(FS("Scrolls by because it is even longer than that"));
    page->put(
        SpriteHelpText::spriteLabelWithHelp(
            FS("Who sees this?"), FS("Everybody in the room, and your friends."), small, 200, 20, false, false, 6, 2),
        290, 400);
    page->put(TextHelper::buildDialogText(FS("Someone with a very long name wrote this"), small, std::nullopt, 1, 180),
              290, 425);
    // Later children are drawn above earlier ones, so the hints lie over the widgets placed so
    // far.
    addToolTips(*page);

    auto root = make<Npe>("UC_Inbox", nullptr, std::nullopt, FS("Things"));
    for (const char* name : {"Clothes", "Furniture", "Plants"}) {
        root->addChild(make<Npe>("UC_Album", nullptr, std::nullopt, FS(name)));
    }
    // Children are numbered from 0 in the order they were added, so 1 is Furniture, and Chairs
    // becomes its first child.
    root->rgnpeChildren[1]->addChild(make<Npe>("Icon_Heart", nullptr, std::nullopt, FS("Chairs")));
    // The way runs from the root downwards, Things, Furniture, Chairs, and each node must be a
    // child of the one before it. Reordering the names above would break these indices.
    const Npath::Nodes way = {root, root->rgnpeChildren[1], root->rgnpeChildren[1]->rgnpeChildren[0]};
    // The three bars show the same way in different forms, and each is given an Npath object of
    // its own.
    page->put(make<SpriteNav>(false, 110), 560, 300)->navigate(make<Npath>(way));
    page->put(make<SpriteNav>(false, 92, true), 700, 300)->navigate(make<Npath>(way));
    page->put(make<SpriteNav>(true), 520, 260)->navigate(make<Npath>(way));
    return page;
}

}  // namespace zantalia
