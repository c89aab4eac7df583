#include "client/directory/CoverFlowPages.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

CoverFlowPages::CoverFlowPages(int seen, double left, int length, const char* emptyText)
    : seen_(seen), scrollbar_(addChild(make<StepScrollBar>(length))) {
    constexpr double SCROLL_Y = 546, kEmptyY = 250, kLoadingY = 290, kLoadingScale = 0.5;
    scrollbar_->setName("entries");
    scrollbar_->setPosition(left, SCROLL_Y);
    scrollbar_->listen("scroll", this, &CoverFlowPages::renderActiveDataPages);
    tfEmpty_ = addChild(TextHelper::buildCenteredLabel(Styles::textformatDialogTextLarge, LS(emptyText), length));
    tfEmpty_->setPosition(left, kEmptyY);
    tfEmpty_->setVisible(false);
    loading_ = addChild(ArtLibrary::create("Load_Bar"));
    loading_->setScale(kLoadingScale);
    loading_->setPosition(left + (length - loading_->width()) / 2, kLoadingY);
}

void CoverFlowPages::setData(const Ref<DirectoryList>& dataProvider) {
    if (dataProvider != dataProvider_) {
        for (int position : std::exchange(shown_, {})) removePlane(position);
        dataProvider_ = nullptr;
        scrollbar_->setIndexedPosition(0);
    }
    dataProvider_ = dataProvider;
    loading_->setVisible(!dataProvider);
    tfEmpty_->setVisible(dataProvider && !dataProvider->total());
    scrollbar_->setScrollStepByLength(dataProvider ? dataProvider->total() - seen_ : 0, seen_);
    renderActiveDataPages();
}

void CoverFlowPages::gotoMe() {
    if (dataProvider_) scrollbar_->setIndexedPosition(dataProvider_->yourCondo);
}

// Two pages behind and one ahead are kept, and the first one; the next has to be there in time.
void CoverFlowPages::renderActiveDataPages() {
    if (!dataProvider_ || !dataProvider_->total()) return;
    const int page = position() / kDataPageSize;
    const int from = std::max(page - 2, 0) * kDataPageSize, to = (page + 2) * kDataPageSize;
    int missing = dataProvider_->firstMissing(from, to);
    loading_->setVisible(missing >= 0);
    if (missing < 0) {
        std::erase_if(shown_, [&](int i) {
            const bool fFar = i >= kDataPageSize && (i < from || i >= to);
            if (fFar) removePlane(i);
            return fFar;
        });
        for (int i = from; i < std::min(to, dataProvider_->total()); ++i) {
            if (shown_.insert(i).second) renderPlane(i);
        }
    }
    shiftToItem(position(), missing < 0);
    if (missing < 0) missing = dataProvider_->firstMissing(to, to + kDataPageSize);
    if (missing >= 0) dispatchEvent(CoverFlowEvent(CoverFlowEvent::MORE_DATA, missing));
}

}  // namespace zantalia
