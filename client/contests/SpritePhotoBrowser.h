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
    void setDataSource(const Ref<ContestNode>& contest);

private:
    void loadDataForPage(int page);
    void openViewer(int place);

    Ref<ContestNode> contest_;
    int page_ = 0;
    int viewerPlace_ = -1;  // that waits for its page
    std::set<int> asked_;
    Ref<SpritePhtos> photos_;
    Ref<SpritePager> pager_;
    Ref<LocaleTextField> tfMyPlace_;
};

// The numbers of the pages. Of more than twenty some hide behind "...".
class SpritePager : public runtime::Sprite {
public:
    using ChangePage = runtime::Callback<void(int page)>;
    explicit SpritePager(ChangePage changePage) : changePage_(std::move(changePage)) {}
    // The player's own place counts from 1; without one there is no mark.
    void setData(int currentPage, int numPages, int myPlace = -1);

private:
    const ChangePage changePage_;
};

}  // namespace zantalia
