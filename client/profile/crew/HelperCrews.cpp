#include "client/profile/crew/HelperCrews.h"

#include "client/model/Friend.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRankBoxWidth = 450, kLeader = 1;

static void tellFailure(Kserror status, const std::string& name, const char* title, const FString& text) {
    if (status == Kserror::BadConnection) return WaitBox::tell(WaitBox::End::ConnectionLost);
    inform(LS(title), status == Kserror::Missing ? LS("profile.crew.has_left", name) : text);
}

void HelperCrews::bootMember(int userid, const std::string& name, Callback<void(int, Kserror)> function) {
    const auto answered = [function, name](Kserror status, int userid) {
        if (!status.fSuccess())
            tellFailure(status, name, "profile.crew_boot.title", LS("profile.crew_boot.error", name));
        function(userid, status);
    };
    ask(LS("profile.crew_boot.title"), LS("profile.crew_boot.message", name),
        {function, [function, userid, answered] { CacheCrewRanks::bootFromCrew(userid, {function, answered}); }});
}

// The box for one member's rank. All that he may be given is in its list; what is chosen is asked for at once.
class DialogCrewRank : public DialogMessageBox {
public:
    DialogCrewRank(const Friend& member, const Ref<SpriteCombobox>& list, const Ref<CrewRanks>& ranks,
                   Callback<void(int)> function)
        : DialogMessageBox(LS("profile.crewrank.changerankfor", member.getName()),
                           DialogRows{Ref<DisplayObject>(list), 10}, Dlbs{createDlbClose()}, kRankBoxWidth),
          name_(member.getName()),
          userid_(member.getUserID()),
          rank_(member.getCrewRank()),
          ranks_(ranks),
          function_(std::move(function)) {
        list->selectItemByValue(rank_);
        list->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this, list = list.get()] {
            choose(int(list->getSelectedValue().number().value_or(0)));
        });
    }

private:
    // A crew has one leader: that is handed over for good.
    void choose(int rank) {
        if (rank <= 0 || rank == rank_) return;
        if (rank != kLeader) return give(rank);
        const Ref<DialogCrewRank> self(this);
        close();
        const std::string title = ranks_->getName(kLeader);
        auto yes = make<Dlb>(LS("profile.crewrank.yes"), Dlb::Function(this, [self] { self->give(kLeader); }));
        make<DialogMessageBox>(
            LS("profile.crewrank.promoteto", title), LS("profile.crewrank.ifyoumake", title, title, title),
            Dlbs{yes, createDlbNegative(LS("profile.crewrank.no"))}, 360)
            ->showModal();
    }

    void give(int rank) {
        CacheCrewRanks::setRankForUser(
            rank, userid_,
            {this, [self = Ref<DialogCrewRank>(this), rank](Kserror status) { self->onGiven(rank, status); }});
    }

    void onGiven(int rank, Kserror status) {
        if (!fClosed()) close();
        if (!status.fSuccess())
            return tellFailure(status, name_, "profile.crewrank.error", LS("profile.crewrank.couldnotmake"));
        rank_ = rank;
        function_(rank);
    }

    const std::string name_;
    int userid_, rank_;
    Ref<CrewRanks> ranks_;
    Callback<void(int)> function_;
};

void HelperCrews::changeRank(const Friend& member, Callback<void(int)> function) {
    const Ref<Friend> who(const_cast<Friend*>(&member));
    const auto open = [who, function](ParamsCrewRanks* mine) {
        const Ref<CrewRanks> ranks = mine ? mine->crewRanks : nullptr;
        const std::vector<int> possible =
            ranks ? ranks->getPromotableRanks(mine->userRank, who->getCrewRank()) : std::vector<int>();
        if (possible.size() < 2) {
            return inform(LS("profile.crewrank.error"), LS("profile.crewrank.couldnotmake"));
        }
        auto list = make<SpriteCombobox>(240);
        for (int rank : possible) list->addTextItem(FS(ranks->getName(rank)), rank);
        make<DialogCrewRank>(*who, list, ranks, function)->showModal();
    };
    CacheCrewRanks::ensureMyRanks(
        member.getCrewID(),
        {function, [function, open](ParamsCrewRanks*) { CacheCrewRanks::ensureUserRankAndCrew({function, open}); }});
}

void HelperCrews::tellNoRight(DisplayObject& owner) {
    inform(
        LS("profile.error.insufficient_privilege.title"), LS("profile.error.insufficient_privilege.message"), &owner);
}

}  // namespace zantalia
