#include "client/ui/PageLinks.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

constexpr double kLinkGap = 8, kFinger = 30;  // what a link takes at least

// Without a function it is the current page.
void PageLinks::addLink(const std::string& text, std::function<void()> onClick) {
    const TextFormat& format = onClick ? Styles::textformatPaginationLinkText : Styles::textformatPaginationPlainText;
    const auto link = addChild(make<Sprite>());
    const auto label = TextHelper::buildDialogText(FS(text), format);
    const double width = std::max(label->width() + kLinkGap, kFinger);
    DrawUtils::fillRect(link->graphics(), 0, (label->height() - kFinger) / 2, width, kFinger, 0, 0);
    link->addChild(label)->setX((width - label->width()) / 2);
    link->setX(x_);
    x_ += width;
    if (!onClick) return;
    link->setName("page" + text);
    link->setMouseChildren(false);
    link->setButtonMode(true);
    if (text == "<" || text == ">") countEachTap(*link);
    link->listen("click", this, [onClick] { onClick(); });
}

void PageLinks::update(bool fPaged, int currentPage, int totalItems) {
    removeChildren();
    x_ = 0;
    if (totalItems <= itemsPerPage_) return;
    const int pages = (totalItems - 1) / (fPaged ? itemsPerPage_ : mostAtOnce_) + 1;
    auto toPage = [=, this](int page) {
        return [=, this] { dispatchEvent(PaginationEvent("pageChange", page, !fPaged)); };
    };
    // Also when there is none, it keeps its place: whoever turns several pages finds it where it was.
    const auto addArrow = [&](const char* text, int page) {
        if (page >= 0 && page < pages) return addLink(text, toPage(page));
        x_ += kFinger;
    };
    if (pages > 1) {
        int first = std::clamp(currentPage - numbers_ / 2, 0, std::max(pages - numbers_, 0));
        addArrow("<", currentPage - 1);
        for (int page = first; page < std::min(first + numbers_, pages); ++page) {
            addLink(std::to_string(page + 1), page == currentPage ? nullptr : std::function<void()>(toPage(page)));
        }
        addArrow(">", currentPage + 1);
    }
    addLink(LS(fPaged ? "pages.show_all" : "pages.show_pages").toString(),
            [this, fPaged] { dispatchEvent(PaginationEvent("remove", 0, fPaged)); });
}

}  // namespace zantalia
