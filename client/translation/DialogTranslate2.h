#pragma once
#include <set>

#include "client/translation/KeyFilter.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ScrollableTabPane;
class SpriteCombobox;
class TranslateEntry;

// All texts of the program, ten to a page. Whoever opens it fills it: "update" says that the filters have changed.
class DialogTranslate2 : public DialogBase2 {
public:
    static constexpr char UPDATE[] = "update";
    static constexpr char REVIEW[] = "review";  // a TextEvent with the key whose proposals are wanted
    enum Filter2 { kUntranslated = 0, kNeedReview = 1, kAccepted = 2, kAll = 3 };
    static constexpr int kMaxKeysPerPage = 10;
    using Keys = std::vector<std::string>;

    explicit DialogTranslate2(const Keys& keys, std::string locale = {}, bool isReviewer = false);

    // Further keys for the list.
    void update(const Keys& keys, bool removeExisting = false, bool done = false);
    static bool shouldShow(const std::string& key);
    static int getFilter2() { return filter2_; }
    void disable();
    void enable();

protected:
    void onButtonClose() override { ask(&DialogTranslate2::closeNow); }

private:
    double columnsY() const { return dyHeightTitlebar + 6; }
    void buildTop();
    void buildColumns();
    void buildBottom();
    void onFilter();
    void onSearch();
    void clearKeys();
    void sortByKey();
    void sortByEnglish();
    void markColumn();

    void clearRows();
    void fillPage();
    void rebuildPage(std::size_t start);
    void layoutRows();
    void showState();
    void fillRow(TranslateEntry& row) const;
    void removeRejected();
    void onTicked(TranslateEntry& row);

    bool isAnyTicked() const;
    void ask(void (DialogTranslate2::*then)());
    void closeNow() { DialogBase2::onButtonClose(); }
    void goOn();
    void goBack();
    bool send();
    void onSubmit();

    const std::string locale_;
    const bool fReviewer_;
    Keys keys_;
    std::set<std::string> known_;  // the same
    std::size_t start_ = 0;        // of the page
    int page_ = 0;
    std::vector<Ref<TranslateEntry>> rows_;
    bool fLoading_ = true, fDone_ = false;
    bool fUpdates_ = true;  // not while the filters change
    bool fByEnglish_ = false;
    std::string waiting_;
    int sent_ = 0;  // just now

    Ref<LocaleTextField> searchField_, status_, pageLine_;
    Ref<SpriteCombobox> statusBox_, partBox_;
    Ref<runtime::Sprite> band_;  // behind the column by which it is sorted
    Ref<LocaleTextField> columnText_, columnTick_;
    Ref<ScrollableTabPane> pane_;
    Ref<runtime::DisplayObject> previous_, next_;
    Ref<runtime::Sprite> screen_;  // over all of it, while another dialog has the word

    // Kept for the next time.
    static inline std::string search_;
    static inline int filter_ = KeyFilter::kAllKeys;
    static inline int filter2_ = kUntranslated;
};

}  // namespace zantalia
