#include "client/directory/CondoModel.h"

#include "client/boot/Interface.h"

namespace zantalia {

using runtime::Event;

const std::vector<DirectoryMenuEntry>& CondoModel::menu() {
    static const auto& kMenu = *new std::vector<DirectoryMenuEntry>{
        {"directory.blingest", "directory.blingestsub", "Condos", "mostExpensive"},
        {"directory.hippest", "directory.hippestsub", "Condos", "bestRated"},
        {"directory.hottest", "directory.hottestsub", "Condos", "mostActive"},
        {"directory.freshest", "directory.freshestsubcondo", "Condos", "lastModified"},
        {"directory.elevated", "directory.elevatedsub", "Crews", "crewElevated"},
        {"directory.freshest", "directory.freshestsub", "Crews", "crewFresh"},
        {"directory.biggest", "directory.biggestsub", "Crews", "crewBig"},
        {"directory.dancers", "directory.today", "Players", "ByDanceBattleDay"},
        {"directory.dancers", "directory.week", "Players", "ByDanceBattleWeek"},
    };
    return kMenu;
}

int DirectoryList::firstMissing(int from, int to) const {
    for (int i = std::max(from, 0); i < std::min(to, total()); ++i) {
        if (!items[std::size_t(i)]) return i;
    }
    return -1;
}

CondoModel::CondoModel()
    : selectedItem_(&menu().front()),
      msghandler_(
          runtime::make<LBMessageHandler>(InfoMessageHandler::Accepted(this, &CondoModel::infoConnectionReset))) {
    msghandler_->listen(EventListDataRecieved::LIST_DATA, this, &CondoModel::onRecievedListData);
}

void CondoModel::select(const DirectoryMenuEntry& entry, bool friendFilter) {
    if (std::exchange(selectedItem_, &entry) == &entry && friendFilter_ == friendFilter) return;
    friendFilter_ = friendFilter;
    refresh();
}

void CondoModel::refresh() {
    dataProvider_ = nullptr;
    fOutdated_ = fAsked_;
    onMoreData(0);
    dispatchEvent(Event(RENDER_UPDATE));
}

void CondoModel::onMoreData(int position) {
    if (!fAsked_) fAsked_ = msghandler_->requestCommonListFragment(selectedItem_->commonlist, friendFilter_, position);
}

void CondoModel::infoConnectionReset() {
    if (!dataProvider_) onMoreData(0);
}

void CondoModel::onRecievedListData(EventListDataRecieved& event) {
    constexpr int kLongest = 100000;
    if (!std::exchange(fAsked_, false)) return;
    if (std::exchange(fOutdated_, false)) return onMoreData(0);
    if (!dataProvider_) dataProvider_ = runtime::make<DirectoryList>();
    if (const auto& result = event.list.result) {
        int position = event.list.start;
        dataProvider_->items.resize(std::size_t(std::clamp(result->total, 0, kLongest)));
        dataProvider_->yourCondo = result->own;
        if (result->entries.empty())
            dataProvider_->items.resize(std::size_t(std::clamp(position, 0, dataProvider_->total())));
        for (DirectoryEntry entry : result->entries) {
            if (position < 0 || position >= dataProvider_->total()) break;
            entry.dpIndex = position;
            entry.type = event.dataType;
            const std::string folder = Interface::cdnDynamicPersonal() + entry.picture;
            const std::string version = entry.version ? "?v=" + std::to_string(entry.version) : "";
            const bool fPlayer = entry.type == "players", fCrew = entry.type == "crew";
            entry.imageUrl = folder + (fPlayer ? "/body.png" : "/condo.jpg") + version;
            entry.headImageUrl =
                (fCrew ? Interface::cdnDynamicCrews() + entry.approved + "/small.png" : folder + "/head.png") + version;
            dataProvider_->items[std::size_t(position++)] = std::move(entry);
        }
    }
    dispatchEvent(Event(RENDER_UPDATE));
}

}  // namespace zantalia
