#pragma once
#include <optional>

#include "client/directory/DirectoryEntry.h"
#include "client/directory/LBMessageHandler.h"

namespace zantalia {

// A list that one can look at: a row of the directory's menu.
struct DirectoryMenuEntry {
    const char *title, *subtitle;  // texts
    const char* category;
    const char* commonlist;  // its name for the server
};

// What has come of a list.
struct DirectoryList : runtime::Shared {
    std::vector<std::optional<DirectoryEntry>> items;  // by their place
    int yourCondo = -1;                                // the player's own place

    int total() const { return int(items.size()); }
    // The first that is missing of those places, or -1.
    int firstMissing(int from, int to) const;
};

// Which list the directory shows, and what it knows of it. Asks one question at a time, and raises "render_update".
class CondoModel : public runtime::EventDispatcher {
public:
    static constexpr char RENDER_UPDATE[] = "render_update";
    static const std::vector<DirectoryMenuEntry>& menu();

    CondoModel();
    void select(const DirectoryMenuEntry& entry, bool friendFilter);
    const DirectoryMenuEntry& selectedItem() const { return *selectedItem_; }
    // None while it is asked for.
    const Ref<DirectoryList>& dataProvider() const { return dataProvider_; }
    // Does nothing while a question waits: who misses something will look again when the answer has come.
    void onMoreData(int position);
    void refresh();

private:
    void onRecievedListData(EventListDataRecieved& event);
    void infoConnectionReset();

    const DirectoryMenuEntry* selectedItem_ = nullptr;
    bool friendFilter_ = false;
    bool fAsked_ = false, fOutdated_ = false;  // the answer to come is to another question
    Ref<DirectoryList> dataProvider_;
    Ref<LBMessageHandler> msghandler_;
};

}  // namespace zantalia
