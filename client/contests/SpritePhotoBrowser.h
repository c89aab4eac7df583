#pragma once
#include <set>

#include "client/contests/ContestNode.h"
#include "client/mail/album/SpritePhotoViewer.h"
#include "client/mail/album/SpritePhtos.h"

namespace zantalia {

class SpritePager;

// The photos of a contest, the best first, on pages of 24, and one of them large.
class SpritePhotoBrowser : public runtime::Sprite {
public:
    static constexpr int kDataPageSize = 24;

    SpritePhotoBrowser();
    void setDataSource(const Ref<ContestNode>& contestNode);

private:
    void loadDataForPage(int pageNum);
    void openViewer(int place);

    Ref<ContestNode> currentContestNode_;
    int currentDataPage_ = 0;
    int requestedViewerPlace_ = -1;  // that waits for its page
    std::set<int> asked_;
    Ref<SpritePhtos> photopage_;
    Ref<SpritePager> spPager_;
    Ref<LocaleTextField> tfMyPlace_;
};

// The numbers of the pages. Of more than twenty some hide behind "...".
class SpritePager : public runtime::Sprite {
public:
    using ChangePage = runtime::Callback<void(int page)>;
    explicit SpritePager(ChangePage onChangePage) : changePage_(std::move(onChangePage)) {}
    // The player's own place counts from 1; without one there is no mark.
    void setData(int currentPage, int numPages, int myPos = -1);

private:
    const ChangePage changePage_;
};

}  // namespace zantalia
