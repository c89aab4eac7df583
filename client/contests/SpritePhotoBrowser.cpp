#include "client/contests/SpritePhotoBrowser.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- the numbers ---

void SpritePager::setData(int currentPage, int numPages, int myPos) {
    constexpr int kMostNumbers = 20, kNearTheEnd = 15, kBeforeFold = 18;
    removeChildren();
    if (numPages == 0) return;
    int foldBegin = numPages, foldEnd = -1;
    if (const int hidden = numPages - kMostNumbers; hidden > 0) {
        foldBegin = currentPage <= kNearTheEnd ? kBeforeFold : 1;
        foldEnd = currentPage <= kNearTheEnd ? numPages - 2 : 1 + hidden;
        if (foldBegin == currentPage) ++foldBegin;
        if (foldEnd == currentPage) --foldEnd;
    }
    const int myPage = myPos >= 1 ? (myPos - 1) / SpritePhotoBrowser::kDataPageSize : -1;
    auto x =
        TextHelper::addDialogText(*this, LS("page_link.page"), 0, 0, Styles::textformatContestBrowserMedium)->width();
    double myX = -1;
    for (int page = 0; page < numPages; ++page) {
        const bool fInFold = page >= foldBegin && page <= foldEnd, fCurrent = page == currentPage;
        if (fInFold && !fCurrent && page != foldBegin) continue;
        const bool fDots = fInFold && !fCurrent;
        const std::string label = fDots ? "..." : std::to_string(page + 1);
        Ref<DisplayObject> entry;
        if (fCurrent) {
            entry = TextHelper::buildDialogText(FS(label), Styles::textformatContestBrowserGroups, Colors::Gold);
        } else {
            entry = ButtonUtils::buildHyperlink(
                FS(label), {this, [this, page] { changePage_(page); }}, Styles::textformatContestBrowserHyper);
        }
        entry->setName("page." + std::to_string(page + 1));
        addChild(entry)->setPosition(x + 8, 0);
        x += entry->width() + 8;
        const bool fMine = fDots ? myPage >= foldBegin && myPage <= foldEnd : page == myPage;
        if (fMine) myX = entry->x() + entry->width() / 2;
    }
    if (myX < 0) return;
    auto mark = addChild(ArtLibrary::create("YourCondo_Indicator"));
    if (auto third = as<Container>(mark)->childAt(2)) third->setVisible(false);
    mark->setPosition(myX - mark->width() / 2, -mark->height());
    auto text = TextHelper::addDialogText(
        *this, LS("contests.myphoto"), 0, 0, Styles::textformatContestBrowserSmall, Colors::Ink);
    text->setPosition(myX - text->width() / 2, mark->y() + 5);
}

// --- the photos ---

// A photo that hangs in a contest.
struct ContestPhto : Phto {
    int place = 0;
    std::string owner;
};

SpritePhotoBrowser::SpritePhotoBrowser() : photopage_(addChild(make<SpritePhtos>(540, 430, SpritePhtos::kPlain))) {
    photopage_->setX(36);
    photopage_->listen(EventPhtoClick::PHTO_CLICK, this, [this](EventPhtoClick& event) {
        openViewer(as<ContestPhto>(event.phto)->place);
    });
    spPager_ = addChild(make<SpritePager>(SpritePager::ChangePage(this, &SpritePhotoBrowser::loadDataForPage)));
    spPager_->setPosition(330, 468);
    tfMyPlace_ = TextHelper::addDialogText(*this, FString::Empty, 4, 466, Styles::textformatContestBrowserGroups);
}

void SpritePhotoBrowser::setDataSource(const Ref<ContestNode>& contestNode) {
    if (std::exchange(currentContestNode_, contestNode) != contestNode) {
        currentDataPage_ = 0;
        asked_.clear();
        requestedViewerPlace_ = -1;
    }
    tfMyPlace_->setText(contestNode->myPlace > 0
                            ? LS("contests.placed", contestNode->myPlace, contestNode->record().dbEntrants)
                            : LS("contests.entries", contestNode->record().dbEntrants));
    loadDataForPage(currentDataPage_);
}

// A place that the server can't tell of is asked for once, and left out.
void SpritePhotoBrowser::loadDataForPage(int page) {
    currentDataPage_ = page;
    const int total = int(currentContestNode_->contestants.size()), first = page * kDataPageSize;
    spPager_->setData(page, (total + kDataPageSize - 1) / kDataPageSize, currentContestNode_->myPlace);
    Phto::List photos;
    for (int place = first; place < std::min(first + kDataPageSize, total); ++place) {
        const ContestantNode& entry = currentContestNode_->contestants[std::size_t(place)];
        if (entry.thumbnailURL.empty()) {
            if (!asked_.insert(place).second) continue;
            return currentContestNode_->requestMoreData(place);
        }
        auto photo = make<ContestPhto>();
        photo->urlImage = entry.thumbnailURL;
        photo->description = entry.description;
        photo->place = place;
        photo->owner = entry.contestantName;
        photo->ownerID = entry.userID;
        photos.push_back(photo);
    }
    photopage_->showPhotos(photos);
    if (requestedViewerPlace_ >= 0) openViewer(std::exchange(requestedViewerPlace_, -1));
}

void SpritePhotoBrowser::openViewer(int place) {
    const int last = int(currentContestNode_->contestants.size()) - 1;
    if (place < 0 || place > last) return;
    if (place / kDataPageSize != currentDataPage_) {
        requestedViewerPlace_ = place;
        return loadDataForPage(place / kDataPageSize);
    }
    const auto& shown = photopage_->rgphto();
    const auto found = std::ranges::find(shown, place, [](const auto& one) { return as<ContestPhto>(one)->place; });
    if (found == shown.end()) return;
    const Ref<ContestPhto> photo = as<ContestPhto>(*found);
    auto viewer = make<SpritePhotoViewer>(photo, false, place == 0, place == last);
    auto owner = ButtonUtils::buildHyperlink(
        LS("catwalk.photocaption", photo->owner),
        {viewer,
         [one = viewer.get(), userid = photo->ownerID] {
             one->close();
             SystemLink::navigateTo("profile?userid=" + std::to_string(userid));
         }},
        Styles::textformatHyperlinkLarge, Styles::textformatHyperlinkLargeOver);
    viewer->addBelow({owner, TextHelper::buildDialogText(
                                 LS("contests.photorank", place + 1, currentContestNode_->record().dbEntrants),
                                 Styles::textformatDialogHeading)});
    viewer->listen(EventPhotoViewer::PHOTO_VIEWER, this, [this, one = viewer.get(), place](EventPhotoViewer& event) {
        one->close();
        openViewer(place + event.step);
    });
    viewer->showModal();
}

}  // namespace zantalia
