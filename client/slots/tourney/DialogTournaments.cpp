// The tournament of this hour: what it costs, what it pays, and the way to the machine.
#include <algorithm>

#include "client/catalog/CasinoGame.h"
#include "client/catalog/TourneyRequests.h"
#include "client/core/helpers/StringUtils.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/slots/tourney/DialogTourneyWinnings.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

namespace {

class DialogTournaments : public DialogBase2 {
public:
    explicit DialogTournaments(Shell& shell)
        : DialogBase2(
              460, 300,
              {make<Dlb>(LS("tourney.play"), nullptr, false, 130), createDlbNegative(LS("tourney.end.rankings"))},
              LS("shell.menu.tournaments"), Options{.fCloseX = true}),
          shell_(shell) {
        layout();
        rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogTournaments::enter);
        enableDlb(rgdlb[0].get(), false);  // until there is one
        rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, [] { make<DialogTourneyWinnings>()->showModal(); });
        text_ = addChild(TextHelper::buildDialogText(
            LS("dialog.processing_text"), TextHelper::setFormat(16, "FFF_LT55", *Styles::textformatDialogText.color)));
        text_->setMultiline(true);
        text_->setWordWrap(true);
        text_->setWidth(dxWidthInner() - 20);
        text_->setPosition(xLeft() + 10, 70);
        make<SreqGetTournaments>()->send({this, [this](SretvalTournaments* reply) {
                                              if (!reply || reply->rgtourney.empty())
                                                  return text_->setText(LS("tourney.none"));
                                              tourney_ = reply->rgtourney[0];
                                              enableDlb(rgdlb[0].get(), true);
                                              TourneyMan::inst().clearRgTourney();
                                              TourneyMan::inst().addTourney(tourney_);
                                              describe();
                                              askWhetherBegun();
                                          }});
    }

private:
    void describe() {
        std::string prizes;
        for (const auto& [rank, coins] : tourney_->mp_rank_coin) {
            prizes += (prizes.empty() ? "" : ", ") + StringUtils::formatInteger(coins.toNumber());
        }
        const char* key = tourney_->fPartialComplete() ? "tourney.begun" : "tourney.about";
        text_->setText(LS(key, tourney_->casinogame ? tourney_->casinogame->displayName() : "",
                          StringUtils::formatInteger(tourney_->coinEntry.toNumber()), tourney_->creditsStarting, prizes,
                          Tourney::formatTimeLeft(tourney_->getMillisecondsLeft())));
    }

    // Then one goes on, for nothing.
    void askWhetherBegun() {
        make<SreqMyTournaments>(1)->send(
            {this, [this](SretvalOf<MyTourneys>* mine) {
                 const auto isBegun = [this](const MyTourneys::Row& row) {
                     return row.id == tourney_->id->v() && !row.done && row.status == Ktourneystatus::Entered.value();
                 };
                 tourney_->setFPartialComplete(mine && std::ranges::any_of(mine->rows, isBegun));
                 describe();
             }});
    }

    void enter() {
        if (!tourney_) return;
        WaitBox::send(make<SreqEnterTournament>(*tourney_->id),
                      {this, [this](SretvalOf<TourneyEntered>& reply) {
                           if (!reply.kserror.fSuccess()) {
                               return text_->setText(LS("tourney.closed"));
                           }
                           const Ref<DialogTournaments> keep(this);
                           close();
                           TourneyMan::inst().setTourneyPlaying(*tourney_);
                           shell_.gotoPlace({.room = "slotmachine/vodedudo",
                                             .details = {{Tag::kTagGameName, Types::STRING, std::string("vodedudo")},
                                                         {Tag::kDBContestID, Types::LONG, tourney_->id->v()}}});
                       }});
    }

    Shell& shell_;
    Ref<LocaleTextField> text_;
    Ref<Tourney> tourney_;
};

Ref<DisplayObject> makeTournaments(Shell& shell, int) {
    return make<DialogTournaments>(shell);
}

const ShellDialogs::Entry kTournaments("tournaments", &makeTournaments);

}  // namespace

}  // namespace zantalia
