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
    static int getFilter2() { return m_filter2; }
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

    const std::string m_locale;
    const bool m_fReviewer;
    Keys m_keys;
    std::set<std::string> m_known;  // the same
    std::size_t m_start = 0;        // of the page
    int m_page = 0;
    std::vector<Ref<TranslateEntry>> m_rows;
    bool m_fLoading = true, m_fDone = false;
    bool m_fUpdates = true;  // not while the filters change
    bool m_fByEnglish = false;
    std::string m_waiting;
    int m_sent = 0;  // just now

    Ref<LocaleTextField> m_searchField, m_status, m_pageLine;
    Ref<SpriteCombobox> m_statusBox, m_partBox;
    Ref<runtime::Sprite> m_band;  // behind the column by which it is sorted
    Ref<LocaleTextField> m_columnText, m_columnTick;
    Ref<ScrollableTabPane> m_pane;
    Ref<runtime::DisplayObject> m_previous, m_next;
    Ref<runtime::Sprite> m_screen;  // over all of it, while another dialog has the word

    // Kept for the next time.
    static inline std::string m_search;
    static inline int m_filter = KeyFilter::kAllKeys;
    static inline int m_filter2 = kUntranslated;
};

}  // namespace zantalia
