/*
 * Builds the boxes of a breadcrumb bar and turns clicks on them into events for whoever listens. A
 * crumb's constructor first builds the background, then lays title, icon and label over it, since
 * their room and centre are measured from that background. Changing the selection later swaps only
 * the background, and the tab if there is one, underneath those texts. A click on the tab opens a
 * list of siblings that lives on the stage, not inside the crumb, so the crumb has to close it
 * itself. The drop-down variant hands the same choice to a combo box and passes its changes on as
 * one event.
 */
#include "client/ui/SpriteFilterBox.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Layr.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteCbitemsMobile.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- art ---

Filter CrumbAsset::glowFilter() { return Filter::glow(Colors::White, 0.8, 4, 4, 0.8); }
Filter CrumbAsset::glowFilterStrong() { return Filter::glow(Colors::White, 0.8, 4, 4, 1.6); }

// The pointer look wins over the selected one, and within sub-navigation a selected box looks like
// an unselected one. The first argument has no influence on the art.
Ref<DisplayObject> CrumbAsset::createSimpleFilterBox(bool, bool fSelected, bool fSubNav, bool fOver) {
    return ArtLibrary::create(
        fOver                   ? "MC_prof_btn_over"
        : fSelected && !fSubNav ? "MC_prof_btn_selected"
                                : "MC_prof_btn_default");
}

Ref<DisplayObject> CrumbAsset::createSimpleFilterBoxOverState() {
    Ref<DisplayObject> over = ArtLibrary::create("MC_prof_btn_over");
    FilterHelper::setFiltersFor(over, {glowFilter()});
    return over;
}

// Puts the art's name together from two parts: with a tab and selected, it is
// "Crumb_WithTab_Selected".
Ref<DisplayObject> CrumbAsset::createFilterBox(bool fWithTab, bool fSelected) {
    return ArtLibrary::create(std::string(fWithTab ? "Crumb_WithTab" : "Crumb_NoTab") + (fSelected ? "_Selected" : ""));
}
Ref<DisplayObject> CrumbAsset::createFilterBoxTab(bool fSelected) {
    return ArtLibrary::create(fSelected ? "Crumb_Tab_Selected" : "Crumb_Tab");
}
Ref<DisplayObject> CrumbAsset::createFilterExtensionBar() { return ArtLibrary::create("BCrumb_Extension"); }
Ref<DisplayObject> CrumbAsset::createFilterPaneAll() { return ArtLibrary::create("BCrumb_All"); }

// --- siblings of a crumb, one below the other ---

// Its icon, then its name. Some have a picture of their name in the place of both.
static Ref<Sprite> siblingLabel(const Ref<DisplayObject>& icon, const FString& name) {
    constexpr int kHeight = 26, kLeft = 6, kIconWidth = 24, kNameWidth = 200;
    auto row = make<Sprite>();
    row->setMouseChildren(false);
    // Tracks the right edge of what is placed so far. A named icon always takes 24, so it is
    // centred at (6 + 30) / 2 = 18 and the name starts at 32, which lines the names up whatever
    // the icons' widths. Without a name the picture may be up to 200 wide and the edge follows its
    // real width.
    double right = kLeft;
    if (icon) {
        row->addChild(icon);
        const bool fNamed = name.length() > 0;
        SpriteHelper::shrinkToFit(*icon, fNamed ? kIconWidth : kNameWidth, kHeight, icon->scaleX());
        right += fNamed ? kIconWidth : icon->width();
        SpriteHelper::centerUsingImageBounds(*icon, int(kLeft + right) / 2, kHeight / 2);
    }
    auto label = TextHelper::addDialogText(*row, name, right + 2, 0, Styles::textformatDialogText, Colors::Cream);
    Layr::alignY(Layr::Center, kHeight / 2, {label});
    // An invisible fill lets the whole row take the pointer, not only the letters and the icon.
    DrawUtils::fillRect(row->graphics(), 0, 0, right + label->width() + kLeft, kHeight, 0, 0);
    return row;
}

// The list of siblings for a mouse: one row per label over a stretched background. A row's click
// is raised as its index, so the order of the labels must match the order the listener expects.
// There must be at least as many icons as labels; an icon may be null.
class SpriteFilterBoxExtension : public Sprite {
public:
    SpriteFilterBoxExtension(double width, double height, const SpriteFilterBox::Icons& icons,
                             const SpriteFilterBox::Texts& labels) {
        constexpr double rowHeight = 26, border = 6;
        Ref<DisplayObject> back = CrumbAsset::createFilterExtensionBar();
        addChild(back);
        double widest = width, y = border;
        for (std::size_t i = 0; i < labels.size(); ++i) {
            auto row = addChild(siblingLabel(icons[i], labels[i]));
            row->setY(y);
            row->setButtonMode(true);
            row->listen("click", this, [this, i] { dispatchEvent(EventSubItemClick(int(i))); });
            SpriteHelper::addHighlightEventListeners(row.get());
            widest = std::max(widest, row->width());
            y += rowHeight;
        }
        // The widest row is known only now, so the rows get their common pointer area in a second
        // pass. Child 0 is the background; the cast relies on the others being the rows added
        // above.
        for (int i = 1; i < numChildren(); ++i) {
            DrawUtils::fillRect(static_cast<Sprite*>(childAt(i))->graphics(), 0, 0, widest, rowHeight, 0, 0);
        }
        back->setWidth(widest);
        // Three rows end at 6 + 3 * 26 = 84, which makes 90 with the lower border; a taller crumb
        // keeps its own height.
        back->setHeight(std::max(height, y + border));
    }
};

// --- the box ---

SpriteFilterBox::SpriteFilterBox(Options options)
    : fTab_(options.fTab),
      fSelected_(options.fSelected),
      fSimple_(options.fSimple),
      fSubNav_(options.fSubNav),
      fBlank_(options.fSimple && options.fBlankCrumb),
      yStart_(options.yStart),
      icons_(std::move(options.rgdobSub)),
      labels_(std::move(options.rgstlabelSub)) {
    // Gives each label an icon slot, null where none was passed, so that both lists can be read
    // with one index.
    icons_.resize(labels_.size());
    // The open list is a child of the stage and would stay there after the crumb has gone.
    listen("removedFromStage", this, &SpriteFilterBox::closeSiblings);
    // There is no box yet, so this builds one even though the selection doesn't change. It must
    // come before the texts, which read the sizes of box and tab.
    setSelection(fSelected_);
    addTexts(
        fSimple_ ? std::nullopt : options.titleTop, options.spriteIcon, fBlank_ ? std::nullopt : options.labelBottom);
}

// A little too long, it is written smaller; more than that is cut. Where letters are large, as on phones, an icon says
// more than half a word.
static Ref<LocaleTextField> makeLabel(const std::optional<FString>& label, std::uint32_t color, double room,
                                      bool fIcon) {
    if (!label || !label->length()) return nullptr;
    // With a room of 100, a label 110 wide is scaled to 100 / 110, about 0.91. One 150 wide is
    // built again with a limit of 125, or dropped on a phone if there is an icon; at 125 it is
    // then scaled to 0.8.
    const double most = room * 1.25;
    auto words = TextHelper::buildDialogText(*label, Styles::textformatDialogText, color);
    if (words->width() > most) {
        if (fIcon && TextHelper::isOnPhone()) return nullptr;
        words = TextHelper::buildDialogText(*label, Styles::textformatDialogText, color, 1, int(most));
    }
    if (words->width() > room) words->setScale(room / words->width());
    return words;
}

void SpriteFilterBox::addTexts(const std::optional<FString>& title, const Ref<DisplayObject>& icon,
                               const std::optional<FString>& label) {
    // Dark letters go with the one case in which the simple box uses its selected art.
    const std::uint32_t color = fSimple_ && fSelected_ && !fSubNav_ ? Colors::Ink : Colors::Cream;
    Layr::List stack;
    if (title) {
        TextFormat format = TextHelper::setFormat(12, Klocalefont::NORMAL, color);
        format.align = TextAlign::Center;
        auto text = TextHelper::addDialogText(*this, *title, 0, 0, format);
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(box_->width());
        stack.push_back(text);
    }
    // Only a selected full crumb has its tab lying on the box; otherwise the tab stands beside it
    // and takes no room. With a box of 100 and a tab of 20, the label gets 100 - 20 - 6 = 74 and
    // the centre moves from 50 to 40.
    const double besideTab = !fSimple_ && fSelected_ && fTab_ ? tab_->width() : 0;
    const Ref<LocaleTextField> words = makeLabel(label, color, box_->width() - besideTab - 6, icon != nullptr);
    // Without a label it may be large, and so may the root's: a face. The label has its place below.
    const double size = !words ? 50 : !fTab_ ? 19 : std::min(50.0, box_->height() - 24);
    // Only simple crumbs scale their icon. With a label and a tab, a box 60 high gives the icon
    // 36, and from 74 on it stays at 50.
    if (icon) {
        if (fSimple_) SpriteHelper::scaleToFit(*icon, size, size, true);
        addChild(icon);
        stack.push_back(icon);
    }
    if (words) stack.push_back(addChild(words));
    // The click listener sits on the box below, so nothing stacked over it may catch the pointer.
    for (const Layr::Layp& part : stack) {
        part.dob()->setMouseEnabled(false);
        if (auto inner = as<Container>(part.dob())) inner->setMouseChildren(false);
    }
    int center = int((box_->width() - besideTab) / 2);
    Layr::listV(Layr::Center, Layr::getY(Layr::Center, box_), stack);
    for (const Layr::Layp& part : stack) {
        if (part.dob() != icon) Layr::alignX(Layr::Center, center, {part});
    }
    if (icon) {  // its drawing may lie around its origin
        int middle = int(icon->y() + icon->height() / 2);
        SpriteHelper::centerUsingImageBounds(*icon, center, middle);
        // This colour occurs only in simple crumbs, so the icon has been fitted to the size used
        // here: 19 gives a tile of 23. Inserting it at the icon's own index puts it directly
        // beneath the icon.
        if (color == Colors::Ink && !fTab_) {  // icons are drawn for dark ground
            const double side = size + 4;
            auto tile = make<Sprite>();
            DrawUtils::fillRoundRect(tile->graphics(), 0, 0, side, side, Colors::Violet, 6);
            tile->setTouchable(false);
            addChildAt(tile, childIndex(icon.get()));
            tile->setPosition(center - side / 2, middle - side / 2);
        }
    }
}

void SpriteFilterBox::listenForClick(DisplayObject& area) {
    area.listen("click", this, [this] { dispatchEvent(Event(CLICK_NON_TABBED_AREA)); });
}

// Does nothing if the state is the same, except for the first call, when no box exists. Each build
// creates a new box, so the click listener has to be added again.
void SpriteFilterBox::setSelection(bool fSelected) {
    if (box_ && fSelected == fSelected_) return;
    fSelected_ = fSelected;
    for (const Ref<DisplayObject>& old : {box_, over_}) {
        if (old) old->removeFromParent();
    }
    fSimple_ ? buildSimple() : buildFull();
    listenForClick(*box_);
}

void SpriteFilterBox::buildSimple() {
    // An invisible area stands in for the art, to take clicks and give the texts something to
    // measure. It has no pointer look, so the overlay stays null, and the vertical offset isn't
    // applied.
    if (fBlank_) {
        auto blank = make<Sprite>();
        DrawUtils::fillRect(blank->graphics(), 0, 0, 84, 58, 0, 0);
        box_ = blank;
        addChildAt(box_, 0);
        return;
    }
    box_ = CrumbAsset::createSimpleFilterBox(fTab_, fSelected_, fSubNav_);
    over_ = CrumbAsset::createSimpleFilterBox(fTab_, fSelected_, fSubNav_, true);
    over_->setVisible(false);
    over_->setY(yStart_);
    // While visible, the overlay covers the box and needs a click listener of its own. A selected
    // crumb never shows it, because it isn't added as a child.
    if (!fSelected_) {
        addChild(over_);
        listenForClick(*over_);
    }
    if (auto container = as<Container>(box_)) container->setMouseChildren(false);
    box_->setY(yStart_);
    addChildAt(box_, 0);
}

void SpriteFilterBox::buildFull() {
    box_ = CrumbAsset::createFilterBox(fTab_, fSelected_);
    if (auto button = as<StateButton>(box_)) over_ = button->overState();
    // Applies the remembered setting to the new button, which knows nothing of earlier calls.
    setMouseOverForNonTabbedArea(fMouseOver_);
    addChildAt(box_, 0);
    if (!fTab_) return;
    // The selection change removes only the box and the overlay, so the former tab has to go here.
    if (tab_) tab_->removeFromParent();
    tab_ = addChild(CrumbAsset::createFilterBoxTab(fSelected_));
    tab_->listen("click", this, &SpriteFilterBox::toggleSiblings);
    if (fSelected_) {
        Layr::alignX(Layr::Right, box_, {tab_});
    } else {
        Layr::listH(Layr::Left, 0, {box_, tab_});
    }
}

// Switched off, the button shows its normal look for the pointer and the press too. Without a
// state button only the setting is kept, for the next full build.
void SpriteFilterBox::setMouseOverForNonTabbedArea(bool fEnable) {
    fMouseOver_ = fEnable;
    auto button = as<StateButton>(box_);
    if (!button) return;
    button->setOverState(fEnable ? over_ : button->upState());
    button->setDownState(fEnable ? over_ : button->upState());
    button->setUseHandCursor(fEnable);
    setButtonMode(fEnable);
}

void SpriteFilterBox::setSimpleMouseOver(DisplayObject* spOverlay) {
    auto show = [this](bool fOver) {
        // The overlay is looked up when the event comes, not when the listener is added, so the
        // listeners go on working after a change of selection has replaced it.
        return [this, fOver] {
            if (over_) over_->setVisible(fOver);
        };
    };
    spOverlay->listen("rollOver", this, show(true));
    spOverlay->listen("rollOut", this, show(false));
}

void SpriteFilterBox::toggleSiblings() {
    if (siblings_) return closeSiblings();
    siblings_ = buildSiblings();
    stage2d()->addChild(siblings_);
    open_ = make<Popover>(*siblings_, *this, Popover::Function(this, &SpriteFilterBox::closeSiblings));
}

// Fingers choose from cells over the whole screen.
Ref<Sprite> SpriteFilterBox::buildSiblings() {
    const SpriteCbitemsMobile::Chosen choose(this, &SpriteFilterBox::chooseSibling);
    if (Plat::current().fUseLargeComboBoxes()) {
        std::vector<Cbitem> cells;
        // The empty second field differs from the label, which makes each cell count as a choice
        // and not as a dividing line.
        for (std::size_t i = 0; i < labels_.size(); ++i) cells.push_back({siblingLabel(icons_[i], labels_[i]), {}, {}});
        return make<SpriteCbitemsMobile>(cells, -1, choose);
    }
    auto list = make<SpriteFilterBoxExtension>(width(), height(), icons_, labels_);
    // The list is placed in the stage's coordinates, with its corner on the crumb's origin; the
    // crumb's size serves as its least size.
    const Point at = SpriteStage2d::mapCoordToGlobal(this, {0, 0});
    list->setPosition(at.x, at.y);
    list->listen(EventSubItemClick::SUBITEM_CLICK, this, [choose](EventSubItemClick& event) { choose(event.iitem); });
    return list;
}

// The list is closed before listeners hear of the choice, so they may replace the crumb. A
// negative index closes it without a choice.
void SpriteFilterBox::chooseSibling(int index) {
    closeSiblings();
    if (index >= 0) dispatchEvent(EventSubItemClick(index));
}

// Reached from the tab, the popover, a choice and removal from the stage, so it must bear being
// called with nothing open. The member is emptied before the list is removed, so a nested call
// finds nothing left to do.
void SpriteFilterBox::closeSiblings() {
    open_ = nullptr;
    if (siblings_) std::exchange(siblings_, nullptr)->removeFromParent();
}

// --- the combo box ---

// The element's icon and label in a row, with room around them that takes the pointer.
static Ref<Sprite> dropEntry(Npe& npe) {
    constexpr double width = 140, height = 20;
    auto entry = make<Sprite>();
    DrawUtils::fillRoundRect(entry->graphics(), 0, 0, width, height, 0, 2, 0);
    auto label = TextHelper::buildDialogText(
        npe.label.value_or(FString::Empty), Styles::textformatAccountCenterDialogText, Colors::Cream);
    label->setMouseEnabled(false);
    Layr::alignY(Layr::Center, int(height / 2), {label}, entry.get());
    Ref<DisplayObject> icon = npe.iconCreate();
    if (icon) {
        SpriteHelper::scaleToFit(*icon, 24, height, true);
        icon->setMouseEnabled(false);
        entry->addChild(icon);
        SpriteHelper::centerUsingImageBounds(*icon, 22, int(height / 2));
    }
    // The icon, at most 24 wide around 22, ends by 34, which leaves a gap of 6 before the label.
    label->setX(icon ? 40 : 16);
    return entry;
}

SpriteDropCrumb::SpriteDropCrumb(const Ref<Npe>& npe, const Npe::Children& npeSiblings)
    : dropBox(make<SpriteCombobox>(
          150, SpriteCombobox::Options{
                   .dyBoxHeight = 32, .textformat = TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream)})) {
    addChildAt(dropBox, 0);
    if (!npe) return;
    // The first entry stays chosen if the node isn't among its siblings.
    int chosen = 0;
    for (const Ref<Npe>& sibling : npeSiblings) {
        // The entry is built twice because a display object has only one parent, and the list and
        // the header each need theirs. One shared object would also count as a dividing line.
        int index = dropBox->addItem(dropEntry(*sibling), dropEntry(*sibling), sibling);
        if (sibling == npe) chosen = index;
    }
    dropBox->selectItem(chosen);
    // Listening starts after the initial selection, so that filling the box doesn't look like a
    // click.
    dropBox->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] { dispatchEvent(Event(CLICK_COMBOBOX)); });
}

}  // namespace zantalia
