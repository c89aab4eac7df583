#include "client/directory/CoverFlowPages.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

CoverFlowPages::CoverFlowPages(int seen, double left, int length, const char* emptyText)
    : seen_(seen), scrollbar_(addChild(make<StepScrollBar>(length))) {
    constexpr double kBarY = 546, kEmptyY = 250, kLoadingY = 290, kLoadingScale = 0.5;
    scrollbar_->setName("entries");
    scrollbar_->setPosition(left, kBarY);
    scrollbar_->addEventListener("scroll", {this, &CoverFlowPages::render});
    tfEmpty_ = addChild(TextHelper::buildCenteredLabel(Styles::textformatDialogTextLarge, LS(emptyText), length));
    tfEmpty_->setPosition(left, kEmptyY);
    tfEmpty_->setVisible(false);
    loading_ = addChild(ArtLibrary::create("Load_Bar"));
    loading_->setScale(kLoadingScale);
    loading_->setPosition(left + (length - loading_->width()) / 2, kLoadingY);
}

void CoverFlowPages::setData(const Ref<DirectoryList>& list) {
    if (list != list_) {
        for (int position : std::exchange(shown_, {})) removeItem(position);
        list_ = nullptr;
        scrollbar_->setIndexedPosition(0);
    }
    list_ = list;
    loading_->setVisible(!list);
    tfEmpty_->setVisible(list && !list->total());
    scrollbar_->setScrollStepByLength(list ? list->total() - seen_ : 0, seen_);
    render();
}

void CoverFlowPages::gotoMe() {
    if (list_) scrollbar_->setIndexedPosition(list_->yourCondo);
}

// Ten entries are a page. Two pages behind and one ahead are kept, and the first one; the next has to be there in time.
void CoverFlowPages::render() {
    constexpr int kPage = 10;
    if (!list_ || !list_->total()) return;
    const int page = position() / kPage, from = std::max(page - 2, 0) * kPage, to = (page + 2) * kPage;
    int missing = list_->firstMissing(from, to);
    loading_->setVisible(missing >= 0);
    if (missing < 0) {
        std::erase_if(shown_, [&](int i) {
            const bool fFar = i >= kPage && (i < from || i >= to);
            if (fFar) removeItem(i);
            return fFar;
        });
        for (int i = from; i < std::min(to, list_->total()); ++i) {
            if (shown_.insert(i).second) addItem(i);
        }
    }
    shiftToItem(position(), missing < 0);
    if (missing < 0) missing = list_->firstMissing(to, to + kPage);
    if (missing >= 0) dispatchEvent(CoverFlowEvent(CoverFlowEvent::MORE_DATA, missing));
}

}  // namespace zantalia
