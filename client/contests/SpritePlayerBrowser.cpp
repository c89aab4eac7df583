#include "client/contests/SpritePlayerBrowser.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SystemLink.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

// Where each of them stands, the nearest first, and one before and behind that come and go.
static constexpr int kInSight = 8, kAhead = 15;
static constexpr Point kSlots[] = {{-130, -10}, {0, 0},    {111, 8},  {211, 12}, {299, 16},
                                   {374, 21},   {439, 24}, {495, 27}, {545, 31}, {585, 34}};

SpritePlayerPanel::SpritePlayerPanel(const ContestantNode& contestant, ContestNode& contest) {
    constexpr double kWidth = 130, kFeet = 332, kFigure = 270;
    auto frame = addChild(ArtLibrary::create("Results_CharacterPanel"));
    auto* fields = as<Container>(frame).get();
    auto* place = dynamic_cast<TextField*>(fields->childByName("place"));
    auto* name = dynamic_cast<TextField*>(fields->childByName("name"));
    if (place) TextHelper::setFieldText(place, std::to_string(contestant.position + 1), 0);
    if (name) name->setVisible(false);
    auto label = addChild(
        TextHelper::buildCenteredLabel(Styles::textformatContestBrowserMedium, FS(contestant.name), kWidth - 8));
    TextHelper::scaleToSize(*label, kWidth - 8, 18);
    label->setPosition((kWidth - label->width()) / 2, 342);
    label->setTouchable(false);
    SpriteLoader::Options options;
    options.functionLoaded = {this, [](SADLoader& loader) {
                                  // On its feet, whatever it wears on its head.
                                  const double scale =
                                      std::min(kFigure / loader.height(), (kWidth - 8) / loader.width());
                                  loader.setScale(loader.scaleX() * scale);
                                  loader.setPosition((kWidth - loader.width()) / 2, kFeet - loader.height());
                              }};
    options.fScaleToFit = options.fCenter = false;
    auto picture = addChild(make<SpriteLoader>(int(kWidth), int(kFeet), contestant.thumbnailURL, options));
    picture->setTouchable(false);
    frame->setButtonMode(true);
    frame->addEventListener("click", {this, [user = contestant.userid] {
                                          SystemLink::navigateTo("profile?userid=" + std::to_string(user));
                                      }});
    static const auto& kOutfit =
        *new Ref<Kbutton>(make<Kbutton>("OutFit_btn_default", "OutFit_btn_mouseOver", "OutFit_btn_mouseOver"));
    auto outfit = addChild(make<SpriteButton>(
        kOutfit, Btncontrol::Function(this, [node = Weak<ContestNode>(&contest), id = contestant.entry] {
            if (node) node->buyClicked(id);
        })));
    outfit->setName("outfit." + std::to_string(contestant.position + 1));
    ToolTip::addTooltipToObject(outfit.get(), LS("catwalk.buy"));
    outfit->setPosition((kWidth - outfit->width()) / 2, 360);
}

SpritePlayerBrowser::SpritePlayerBrowser()
    : row_(addChild(make<Sprite>())), scrollbar_(addChild(make<StepScrollBar>(612))) {
    scrollbar_->setPosition(0, 424);
    scrollbar_->setName("places");
    scrollbar_->addEventListener("scroll", {this, [this] { shiftTo(scrollbar_->getIndexedPosition()); }});
    tfEmpty_ =
        addChild(TextHelper::buildCenteredLabel(Styles::textformatEventTextWhite, LS("contests.nowinners"), 612));
    tfEmpty_->setY(180);
    tfMyPlace_ = TextHelper::addDialogText(*this, FString::Empty, 4, 464, Styles::textformatContestBrowserGroups);
}

SpritePlayerBrowser::~SpritePlayerBrowser() = default;

void SpritePlayerBrowser::setDataSource(const Ref<ContestNode>& contest) {
    const bool fNew = std::exchange(contest_, contest) != contest;
    const int total = int(contest->contestants.size());
    tfMyPlace_->setText(contest->myPlace > 0 ? LS("contests.placed", contest->myPlace, contest->record().entrants)
                                             : LS("contests.entries", contest->record().entrants));
    tfEmpty_->setVisible(total <= kInSight);
    scrollbar_->setScrollStepByLength(total - kInSight, kInSight);
    if (fNew) {
        if (moving_) std::exchange(moving_, nullptr)->stop();
        asked_.clear();
        panels_.clear();
        row_->removeChildren();
        from_ = 0;
        scrollbar_->setIndexedPosition(0);
    }
    showFrom(from_);
    askForMissing();
}

void SpritePlayerBrowser::shiftTo(int position) {
    constexpr double kMove = 250;
    if (moving_) moving_->stop();
    moving_ = make<ValueTween>(ValueTween::Function(this, &SpritePlayerBrowser::showFrom),
                               ValueTween::Function(this, &SpritePlayerBrowser::showFrom), from_, position, kMove);
    moving_->setEasing(Easing::out(&Easing::quadraticIn));
    askForMissing();
}

void SpritePlayerBrowser::askForMissing() {
    const int first = scrollbar_->getIndexedPosition(), total = int(contest_->contestants.size());
    for (int i = first; i < std::min(first + kInSight + kAhead, total); ++i) {
        if (!contest_->contestants[std::size_t(i)].name.empty()) continue;
        if (asked_.insert(i).second) contest_->requestMoreData(i);
        return;
    }
}

void SpritePlayerBrowser::showFrom(double position) {
    from_ = position;
    const int total = int(contest_->contestants.size());
    if (total <= kInSight) return;
    const auto isSeen = [&](int i) { return i > position - 1 && i < position + kInSight; };
    std::erase_if(panels_, [&](const auto& panel) {
        if (!isSeen(panel.first)) panel.second->removeFromParent();
        return !isSeen(panel.first);
    });
    // The nearest last, above all others.
    for (int i = std::min(total - 1, int(position) + kInSight); i >= 0 && i > position - 1; --i) {
        const ContestantNode& contestant = contest_->contestants[std::size_t(i)];
        if (!isSeen(i) || contestant.name.empty()) continue;
        Ref<SpritePlayerPanel>& panel = panels_[i];
        if (!panel) panel = make<SpritePlayerPanel>(contestant, *contest_);
        const double slot = i - position + 1;  // in the table
        const Point &a = kSlots[int(slot)], &b = kSlots[int(slot) + 1];
        const double part = slot - int(slot), size = 0.36 + 0.08 * (8 - slot);
        panel->setPosition(a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part);
        panel->setScale(size);
        panel->setAlpha(slot < 1 ? slot : std::min(size + 0.08, 1.0));
        row_->addChild(panel);
    }
}

}  // namespace zantalia
