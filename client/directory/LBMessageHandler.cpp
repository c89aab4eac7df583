#include "client/directory/LBMessageHandler.h"

#include "client/directory/DirectoryEntry.h"
#include "client/protocol/ListQuery.h"
#include "client/signin/Startup.h"

namespace zantalia {

// What the lists are called here, and how the server knows them.
struct Kquerysort {
    const char* st;
    MsgTag message;
    int dbvalue;
};
static const Kquerysort kLists[] = {
    {"bestRated", MsgTag::kTagMessageGetCondos, DirectorySort::kRating},
    {"mostExpensive", MsgTag::kTagMessageGetCondos, DirectorySort::kValue},
    {"mostActive", MsgTag::kTagMessageGetCondos, DirectorySort::kActive},
    {"lastModified", MsgTag::kTagMessageGetCondos, DirectorySort::kModified},
    {"crewElevated", MsgTag::kTagMessageGetCrews, DirectorySort::kCrewElevated},
    {"crewBig", MsgTag::kTagMessageGetCrews, DirectorySort::kCrewBig},
    {"crewFresh", MsgTag::kTagMessageGetCrews, DirectorySort::kCrewFresh},
    {"ByDanceBattleDay", MsgTag::kTagMessageGetTopPlayers, DirectorySort::kDuelsToday},
    {"ByDanceBattleWeek", MsgTag::kTagMessageGetTopPlayers, DirectorySort::kDuelsOfWeek},
};

LBMessageHandler::LBMessageHandler(Accepted onAccepted)
    : InfoMessageHandler(nullptr, std::move(onAccepted)), startup_(runtime::make<Startup>(this)) {}

LBMessageHandler::~LBMessageHandler() = default;

bool LBMessageHandler::requestCommonListFragment(const std::string& query, bool friendFilter, int start) {
    constexpr int kOpenToFriends = 3, kOpenToAll = 5;
    const auto* list = std::ranges::find(kLists, query, &Kquerysort::st);
    if (list == std::end(kLists)) return false;
    const bool fPlayers = list->message == MsgTag::kTagMessageGetTopPlayers;
    ListQuery question{.filter = {}, .start = start, .size = kQuerySize, .sort = list->dbvalue, .fSortDown = !fPlayers};
    const auto atLeast = [&](Tag field, int value) {
        question.filter.tests.push_back({field.getValue(), value, ValuesEnum::kGreaterThanOrEqual});
    };
    if (friendFilter) atLeast(Tag::kDBFriends, 1);
    if (friendFilter || !fPlayers) atLeast(Tag::kDBCanEnterCondo, friendFilter ? kOpenToFriends : kOpenToAll);
    ask(list->message, question);
    return true;
}

bool LBMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    const MsgTag kind = message.getTag();
    const char* type =
        kind == MsgTag::kTagMessageGetCondos  ? "condo"
        : kind == MsgTag::kTagMessageGetCrews ? "crew"
        : kind == MsgTag::kTagMessageGetTopPlayers
            ? "players"
            : nullptr;
    if (type) dispatchEvent(EventListDataRecieved(type, readRecord<DirectoryReply>(message)));
    return type;
}

}  // namespace zantalia
