#include "client/slots/tourney/DialogTourneyWinnings.h"

#include "client/assets/ArtLibrary.h"
#include "client/catalog/CasinoGame.h"
#include "client/catalog/TourneyRequests.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Time.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Kcurrency.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RecordList.h"
#include "client/ui/SpriteMoney.h"

namespace zantalia {

using namespace runtime;

static constexpr int kColumns[] = {12, 134, 320, 430, 520}, kResultRow = 52;

static Ref<DisplayObject> makeResult(const MyTourneys::Row& result, const LazyimgDob& cell) {
    auto row = make<Sprite>();
    DrawUtils::fillRect(row->graphics(), 0, 0, cell.dxWidth(), kResultRow, Colors::Plum);
    DrawUtils::fillRect(row->graphics(), 4, kResultRow - 1, cell.dxWidth() - 8, 1, Colors::VioletDeep);
    const auto put = [&](int column, const Ref<DisplayObject>& thing) {
        row->addChild(thing)->setPosition(kColumns[column], (kResultRow - thing->height()) / 2);
    };
    const auto say = [&](int column, const FString& text, std::uint32_t color) {
        put(column, TextHelper::buildDialogText(text, TextHelper::setFormat(14, Klocalefont::NORMAL, color)));
    };
    const CasinoGame* game = CasinoGame::getCasinoGameByID(result.gameid);
    say(0, FS(Time::formatDate(result.done.value_or(result.created), "M/D/YYYY")), Colors::Lilac);
    say(1, FS(game ? game->displayName() : ""), Colors::White);
    say(2, FS(Ktourneyslots::fromValue(result.type).name()), Colors::Lilac);
    const Ktourneystatus& status = Ktourneystatus::fromValue(result.status);
    if (status == Ktourneystatus::RanOutOfTime) {
        say(3, LS("tourney.ran_out"), Colors::Gold);
    } else if (status == Ktourneystatus::Refunded) {
        say(3, LS("tourney.refunded"), Colors::Gold);
    } else if (status.fOpen()) {
        const double left = double(result.end - CacheSystemInfo::now());
        say(3, LS("tourney.time_left3", Tourney::formatTimeLeft(left)), Colors::Gold);
    } else {
        say(3, FS(std::to_string(result.position) + " / " + std::to_string(result.count)), Colors::Lilac);
        if (result.prize.to64() > 0) {
            put(4, make<SpriteMoney>(result.prize.toNumber(), Kcurrency::Coin, 14, Colors::White));
        } else {
            say(4, LS("tourney.try"), Colors::White);
        }
    }
    return row;
}

DialogTourneyWinnings::DialogTourneyWinnings()
    : DialogBase2(730, 570, {}, LS("tourney.tourney_winnings"), Options{.fCloseX = true}) {
    layout();
    addChild(ArtLibrary::create("Tourney_Podium"))->setPosition(6, 80);
    auto header = addChild(make<Sprite>());
    header->setPosition(10, 52);
    DrawUtils::fillRoundRect(header->graphics(), 0, 0, dxWidthInner() + 12, 28, Colors::PlumDeep, 4);
    int column = 0;
    for (const char* title : {"date", "tourney", "type", "rank", "winnings"}) {
        auto text = TextHelper::buildDialogText(
            LS(std::string("tourney.column.") + title), TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Gold));
        header->addChild(text)->setPosition(kColumns[column++], 3);
    }
    using Results = RecordList<MyTourneys::Row>;
    auto list = addChild(make<Results>(
        dxWidthInner() + 12, 470, Results::Rows{.height = kResultRow, .none = LS("tourney.none"), .make = &makeResult},
        Results::Options{.colorBackground = Colors::Plum, .alphaBackground = 0}));
    list->setPosition(10, 82);
    list->load(make<SreqMyTournaments>(100), &MyTourneys::rows);
}

}  // namespace zantalia
