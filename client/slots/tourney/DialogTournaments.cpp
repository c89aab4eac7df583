// The tournament of this hour: what it costs, what it pays, and the way to the machine.
#include <algorithm>

#include "client/catalog/CasinoGame.h"
#include "client/catalog/TourneyRequests.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Kcurrency.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/slots/SlotDialogs.h"
#include "client/slots/SlotMachineFrame.h"
#include "client/slots/tourney/DialogTourneyWinnings.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/StaysTrue.h"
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
        rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogTournaments::play);
        enableDlb(rgdlb[0].get(), false);  // until there is one
        rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, [] { make<DialogTourneyWinnings>()->showModal(); });
        name_ = addLine(20, Klocalefont::BOLD, 64);
        text_ = addLine(16, Klocalefont::NORMAL, 96);
        text_->setText(LS("dialog.processing_text"));
        load();
    }

private:
    void load() {
        make<SreqGetTournaments>()->send({this, [this](SretvalTournaments* reply) {
                                              if (reply && !reply->rgtourney.empty()) tourney_ = reply->rgtourney[0];
                                              if (!machine()) return text_->setText(LS("tourney.none"));
                                              TourneyMan::inst().clearRgTourney();
                                              TourneyMan::inst().addTourney(tourney_);
                                              askWhetherBegun();
                                          }});
    }

    Ref<LocaleTextField> addLine(double size, const char* font, double y) {
        auto line = addChild(TextHelper::buildDialogText(
            FS(""), TextHelper::setFormat(size, font, *Styles::textformatDialogText.color)));
        line->setMultiline(true);
        line->setWordWrap(true);
        line->setWidth(dxWidthInner() - 20);
        line->setPosition(xLeft() + 10, y);
        return line;
    }

    void describe() {
        name_->setText(FS(tourney_->casinogame->displayName()));
        if (left_) return showTimeLeft();
        constexpr double kPrizes = 164, kLine = 24, kValues = 140;
        addLine(16, Klocalefont::NORMAL, kPrizes)->setText(LS("tourney.prizes"));
        double x = xLeft() + kValues, y = kPrizes;
        for (const auto& [rank, coins] : tourney_->mp_rank_coin) {
            auto prize = addChild(
                make<SpriteMoney>(coins.toNumber(), Kcurrency::Coin, 16, *Styles::textformatDialogText.color, true));
            if (x + prize->width() > xLeft() + dxWidthInner()) {
                x = xLeft() + kValues;
                y += kLine;
            }
            prize->setPosition(x, y);
            x += prize->width() + 14;
        }
        y += kLine + 6;
        addLine(16, Klocalefont::NORMAL, y)->setText(LS("tourney.left"));
        left_ = addLine(16, Klocalefont::BOLD, y);
        left_->setX(xLeft() + kValues);
        showTimeLeft();
    }

    void showTimeLeft() {
        if (left_) left_->setText(FS(Tourney::formatTimeLeft(tourney_->getMillisecondsLeft())));
    }
    // Many wait here for the next one, while others play on.
    void stayTrue() {
        showTimeLeft();
        if (!left_) return;
        if (tourney_->getMillisecondsLeft() <= 0) return load();
        if (fPlayed_) askWhetherBegun();
    }

    // Who has begun a tournament goes on, for nothing. Who has played to the end hears his place.
    void askWhetherBegun() {
        make<SreqMyTournaments>(1)->send(
            {this, [this](SretvalOf<MyTourneys>* mine) {
                 describe();
                 const auto isThis = [this](const MyTourneys::Row& row) { return row.id == tourney_->id->v(); };
                 const MyTourneys::Row* held = nullptr;
                 if (mine) {
                     const auto found = std::ranges::find_if(mine->rows, isThis);
                     if (found != mine->rows.end()) held = &*found;
                 }
                 fPlayed_ = held && (held->done || held->status != Ktourneystatus::Entered.value());
                 tourney_->setFPartialComplete(held && !fPlayed_);
                 if (fPlayed_) return text_->setText(LS("tourney.played", held->position, held->count));
                 enableDlb(rgdlb[0].get(), true);
                 text_->setText(held ? FString(LS("tourney.begun"))
                                     : LS("tourney.about", StringUtils::formatInteger(tourney_->coinEntry.toNumber()),
                                          tourney_->creditsStarting));
             }});
    }

    // Who would lose jackpot tokens is asked before he pays.
    void play() {
        if (!SlotMachineFrame::losesTokensAt(machine())) return enter();
        SlotDialogs::confirmChange(*this, {this, &DialogTournaments::enter});
    }

    void enter() {
        WaitBox::send(
            make<SreqEnterTournament>(*tourney_->id),
            {this,
             [this](SretvalOf<TourneyEntered>& reply) {
                 if (!reply.kserror.fSuccess()) {
                     return text_->setText(
                         LS(reply.kserror == Kserror::InsufficientMoney ? "quickshop.buying.not_enough_coins"
                            : reply.kserror == Kserror::InsufficientPrivilege
                                ? "tourney.guest"
                                : "tourney.closed"));
                 }
                 const Ref<DialogTournaments> keep(this);
                 close();
                 TourneyMan::inst().setTourneyPlaying(*tourney_);
                 RoomDetails details = tourney_->casinogame->roomDetails();
                 details.add({Tag::kDBContestID, Types::LONG, tourney_->id->v()});
                 shell_.gotoPlace({.room = "slotmachine/" + machine()->name, .details = details});
             }},
            {.failed = {this, &DialogTournaments::load}});  // he may have paid, and reads so
    }

    const DataSlotMachine* machine() const { return tourney_ ? SlotMachineFrame::machineOf(*tourney_) : nullptr; }

    Shell& shell_;
    Ref<LocaleTextField> name_, text_, left_;
    Ref<Tourney> tourney_;
    bool fPlayed_ = false;
    StaysTrue true_{*this, {this, &DialogTournaments::stayTrue}};
};

Ref<DisplayObject> makeTournaments(Shell& shell, int) { return make<DialogTournaments>(shell); }

const ShellDialogs::Entry kTournaments("tournaments", &makeTournaments);

}  // namespace

}  // namespace zantalia
