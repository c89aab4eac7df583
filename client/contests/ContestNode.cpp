#include "client/contests/ContestNode.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSpotlightHeight = 240, kLowerLine = 214, kUpperLine = 41, kShown = 396;

static const char* nodeButtonMessage(int status) {
    return status == ContestRecord::kOpen     ? "contests.submit"
           : status == ContestRecord::kVoting ? "contests.govote"
           : status == ContestRecord::kFinished
               ? "contests.viewresults"
               : "contests.error";
}

ContestNode::ContestNode(ContestRecord record, const FString& dateString, int width)
    : record_(std::move(record)),
      width_(width),
      background_(addChild(make<Sprite>())),
      spotlight_(make<Sprite>()),
      button_(make<SpriteButtonText>(Kbutton::Small(), LS(nodeButtonMessage(record_.dbStatus)), nullptr, 88, 20)) {
    setName("contest." + std::to_string(record_.dbContestID));
    const bool fPhone = TextHelper::isOnPhone();  // there is room for one line only
    if (!fPhone) {
        const bool fFashion = record_.dbKind == ContestRecord::FASHIONTYPE;
        TextHelper::addDialogText(*this, LS(fFashion ? "contests.fashionshow" : "contests.photocontest"), 13, 3,
                                  Styles::textformatContestBrowserSmall)
            ->setAlpha(0.6);
    }
    auto title =
        TextHelper::addDialogText(*this, getTitle(), 13, fPhone ? 7 : 14, Styles::textformatContestBrowserTitle);
    TextHelper::scaleToSize(*title, width - 26);
    time_ = TextHelper::addDialogText(
        *this, dateString, 112, kUpperLine + 1, Styles::textformatAccountCenterMaintext, Colors::Cream);
    addChild(button_)->setX(13);
    // Fingers miss a button of that height: the whole row is one.
    setButtonMode(true);
    setMouseChildren(false);
    listen("click", this, [this] { raise("click"); });
    listen("rollOver", this, [this] { highlight(true); });
    listen("rollOut", this, [this] { highlight(false); });
    drawNode();
}

ContestNode::~ContestNode() = default;

void ContestNode::setEntered() { button_->setLabel(LS("contests.thankyou")); }

void ContestNode::setTimeLeft(const FString& text) { time_->setText(text); }

void ContestNode::drawNode() {
    const int height = fShowSpotlight_ ? kSpotlightHeight : kHeight;
    Graphics& g = background_->graphics();
    g.clear();
    DrawUtils::fillRect(g, 0, 0, width_, height + kSpace, 0, 0);
    DrawUtils::fillRoundRect(
        g, 0, 0, width_, height, fSelected_ ? Colors::Gold : Colors::White, 6,
        fSelected_ ? 0.35
        : fOver_   ? 0.22
                   : 0.1);
    const double line = (fShowSpotlight_ ? kLowerLine : kUpperLine) - (TextHelper::isOnPhone() ? 3 : 0);
    button_->setY(line);
    time_->setY(line + 1);
}

void ContestNode::highlight(bool fOver) {
    fOver_ = fOver;
    if (fOver) {
        button_->setStateOver();
    } else {
        button_->setStateUp();
    }
    drawNode();
}

void ContestNode::renderState(const StateChange& state) {
    const bool fChosen = state.stateName == StateChange::ACTIVE || state.stateName == StateChange::OFFSCREEN;
    if (!fChosen && state.stateName != StateChange::BASE) return;
    fSelected_ = fChosen && state.targetNode == this;
    drawNode();
}

// --- some of the entries ---

void ContestNode::showSpotlight() {
    if (!pictures_) raise("spotlightData");
}

void ContestNode::onSpotlightData(const std::vector<std::string>& urls) {
    if (pictures_) return;
    fShowSpotlight_ = true;
    drawNode();
    pictures_ = make<ImageLoadHelper>(
        urls, nullptr, ImageLoadHelper::Complete(this, [this](ImageLoadHelper&, bool) { onSpotlightComplete(); }));
    pictures_->load();
}

// Photos stand in two rows, above each other whoever stands against each other. People stand in one.
void ContestNode::onSpotlightComplete() {
    const bool fPhotos = record_.dbKind == ContestRecord::PHOTOTYPE;
    std::vector<Ref<DisplayObject>> rows[2];
    double widths = 0;
    for (int i = 0; i < pictures_->getTotal(); ++i) {
        const Ref<DisplayObject>& picture = pictures_->getContent(i);
        if (!picture) continue;
        rows[fPhotos ? i % 2 : 0].push_back(picture);
        widths += picture->width();
    }
    if (widths == 0) return;
    constexpr double kPhotoScale = 0.165, kMostScale = 0.55, kPhotoGap = 12;
    const double scale = fPhotos ? kPhotoScale : std::min(kShown / widths, kMostScale);
    const double left = kShown - widths * scale;
    const double gap = fPhotos ? kPhotoGap : left > 6 ? std::floor(left / 6) : 1;
    const double bottoms[] = {fPhotos ? 118.0 : 205.0, 206};
    for (int row = 0; row < 2; ++row) {
        double width = -gap;
        for (const auto& picture : rows[row]) {
            picture->setScale(scale);
            width += picture->width() + gap;
        }
        double x = (width_ - width) / 2;
        for (const auto& picture : rows[row]) {
            spotlight_->addChild(picture)->setPosition(x, bottoms[row] - picture->height());
            x += picture->width() + gap;
        }
    }
    spotlight_->setClipRect(Rect{0, 35, double(width_), 176});
    addChild(spotlight_);
}

// --- what its panels want ---

void ContestNode::enterContest(const std::string& title) {
    if (photoPick) photoPick->title = title;
    raise("enter");
}

void ContestNode::addCandidates(std::vector<EntrantPair> pairs) {
    candidates = std::move(pairs);
    candidateVoteRound = 0;
}

void ContestNode::requestMoreData(int position) {
    moreDataPosition = position;
    raise("moredata");
}

void ContestNode::buyClicked(Long entry) {
    wantedEntry = entry;
    raise("buyItems");
}

}  // namespace zantalia
