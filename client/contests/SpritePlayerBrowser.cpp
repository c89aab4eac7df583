#include "client/contests/SpritePlayerBrowser.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

// Where each of them stands, the nearest first, and one before and behind that come and go.
static constexpr int D_VISIBLE_PARTICIPANTS_PER_PAGE = 8, DATA_PAGE_SIZE = 15, PANEL_WIDTH = 130,
                     SCROLL_BAR_WIDTH = 612;
static constexpr Point kSlots[] = {
    {-130, -10}, {0, 0}, {111, 8}, {211, 12}, {299, 16}, {374, 21}, {439, 24}, {495, 27}, {545, 31}, {585, 34}};

SpritePlayerPanel::SpritePlayerPanel(const ContestantNode& contestant, ContestNode& contest) {
    constexpr double kFeet = 332, kFigure = 270;
    auto frame = addChild(ArtLibrary::create("Results_CharacterPanel"));
    auto* fields = as<Container>(frame).get();
    auto* place = dynamic_cast<TextField*>(fields->childByName("place"));
    auto* name = dynamic_cast<TextField*>(fields->childByName("name"));
    if (place) TextHelper::setFieldText(place, std::to_string(contestant.position + 1), 0);
    if (name) name->setVisible(false);
    auto label = addChild(TextHelper::buildCenteredLabel(
        Styles::textformatContestBrowserMedium, FS(contestant.contestantName), PANEL_WIDTH - 8));
    TextHelper::scaleToSize(*label, PANEL_WIDTH - 8, 18);
    label->setPosition((PANEL_WIDTH - label->width()) / 2, 342);
    label->setTouchable(false);
    SpriteLoader::Options options;
    options.onLoaded = {
        this, [](SADLoader& loader) {
            // On its feet, whatever it wears on its head.
            const double scale = std::min(kFigure / loader.height(), (PANEL_WIDTH - 8) / loader.width());
            loader.setScale(loader.scaleX() * scale);
            loader.setPosition((PANEL_WIDTH - loader.width()) / 2, kFeet - loader.height());
        }};
    options.fScaleToFit = options.fCenter = false;
    auto picture = addChild(make<SpriteLoader>(PANEL_WIDTH, int(kFeet), contestant.thumbnailURL, options));
    picture->setTouchable(false);
    frame->setButtonMode(true);
    frame->listen("click", this, [userid = contestant.userID] {
        SystemLink::navigateTo("profile?userid=" + std::to_string(userid));
    });
    static const auto& kOutfit =
        *new Ref<Kbutton>(make<Kbutton>("OutFit_btn_default", "OutFit_btn_mouseOver", "OutFit_btn_mouseOver"));
    auto outfit = addChild(make<SpriteButton>(
        kOutfit, Btncontrol::Function(this, [node = Weak<ContestNode>(&contest), id = contestant.entryID] {
            if (node) node->buyClicked(id);
        })));
    outfit->setName("outfit." + std::to_string(contestant.position + 1));
    ToolTip::addTooltipToObject(outfit.get(), LS("catwalk.buy"));
    outfit->setPosition((PANEL_WIDTH - outfit->width()) / 2, 360);
}

SpritePlayerBrowser::SpritePlayerBrowser()
    : row_(addChild(make<Sprite>())), scrollbar_(addChild(make<StepScrollBar>(SCROLL_BAR_WIDTH))) {
    scrollbar_->setPosition(0, 424);
    scrollbar_->setName("places");
    scrollbar_->addDragArea(*row_);
    scrollbar_->listen("scroll", this, [this] { shiftTo(scrollbar_->getIndexedPosition()); });
    tfEmpty_ = addChild(
        TextHelper::buildCenteredLabel(Styles::textformatEventTextWhite, LS("contests.nowinners"), SCROLL_BAR_WIDTH));
    tfEmpty_->setY(180);
    tfMyPlace_ = TextHelper::addDialogText(*this, FString::Empty, 4, 464, Styles::textformatContestBrowserGroups);
}

SpritePlayerBrowser::~SpritePlayerBrowser() = default;

void SpritePlayerBrowser::setDataSource(const Ref<ContestNode>& contestNode) {
    const bool fNew = std::exchange(currentContestNode_, contestNode) != contestNode;
    const int total = int(contestNode->contestants.size());
    tfMyPlace_->setText(contestNode->myPlace > 0
                            ? LS("contests.placed", contestNode->myPlace, contestNode->record().dbEntrants)
                            : LS("contests.entries", contestNode->record().dbEntrants));
    tfEmpty_->setVisible(total <= D_VISIBLE_PARTICIPANTS_PER_PAGE);
    scrollbar_->setScrollStepByLength(total - D_VISIBLE_PARTICIPANTS_PER_PAGE, D_VISIBLE_PARTICIPANTS_PER_PAGE);
    if (fNew) {
        if (moving_) std::exchange(moving_, nullptr)->stop();
        asked_.clear();
        panelData_.clear();
        row_->removeChildren();
        currentIndex_ = 0;
        scrollbar_->setIndexedPosition(0);
    }
    showFrom(currentIndex_);
    askForMissing();
}

void SpritePlayerBrowser::shiftTo(int position) {
    constexpr double kMove = 250;
    if (moving_) moving_->stop();
    moving_ = make<ValueTween>(
        ValueTween::Function(this, &SpritePlayerBrowser::showFrom),
        ValueTween::Function(this, &SpritePlayerBrowser::showFrom), currentIndex_, position, kMove);
    moving_->setEasing(Easing::out(&Easing::quadraticIn));
    askForMissing();
}

void SpritePlayerBrowser::askForMissing() {
    const int first = scrollbar_->getIndexedPosition(), total = int(currentContestNode_->contestants.size());
    for (int i = first; i < std::min(first + D_VISIBLE_PARTICIPANTS_PER_PAGE + DATA_PAGE_SIZE, total); ++i) {
        if (!currentContestNode_->contestants[std::size_t(i)].contestantName.empty()) continue;
        if (asked_.insert(i).second) currentContestNode_->requestMoreData(i);
        return;
    }
}

void SpritePlayerBrowser::showFrom(double position) {
    currentIndex_ = position;
    const int total = int(currentContestNode_->contestants.size());
    if (total <= D_VISIBLE_PARTICIPANTS_PER_PAGE) return;
    const auto isSeen = [&](int i) { return i > position - 1 && i < position + D_VISIBLE_PARTICIPANTS_PER_PAGE; };
    std::erase_if(panelData_, [&](const auto& panel) {
        if (!isSeen(panel.first)) panel.second->removeFromParent();
        return !isSeen(panel.first);
    });
    // The nearest last, above all others.
    for (int i = std::min(total - 1, int(position) + D_VISIBLE_PARTICIPANTS_PER_PAGE); i >= 0 && i > position - 1;
         --i) {
        const ContestantNode& contestant = currentContestNode_->contestants[std::size_t(i)];
        if (!isSeen(i) || contestant.contestantName.empty()) continue;
        Ref<SpritePlayerPanel>& panel = panelData_[i];
        if (!panel) panel = make<SpritePlayerPanel>(contestant, *currentContestNode_);
        const double slot = i - position + 1;  // in the table
        const Point &a = kSlots[int(slot)], &b = kSlots[int(slot) + 1];
        const double part = slot - int(slot), size = 0.36 + 0.08 * (8 - slot);
        panel->setPosition(a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part);
        panel->setScale(size);
        panel->setAlpha(slot < 1 ? slot : std::min(size + 0.08, 1.0));
        setMeant(*panel, Meant::Far, slot > 1);
        row_->addChild(panel);
    }
}

}  // namespace zantalia
