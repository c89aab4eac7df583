#include "client/slots/tourney/SpriteTourneyEnd.h"

#include "client/assets/ArtLibrary.h"
#include "client/catalog/TourneyRequests.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/Time.h"
#include "client/model/Pcache.h"
#include "client/slots/tourney/DialogTourneyWinnings.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kEndWidth = 390, kEndHeight = 372;
static constexpr std::uint32_t kQuiet = 0xE4F8DE;

void SpriteTourneyEnd::show(const Ref<Tourney>& tourney, const std::string& machine) {
    make<SreqCurrentTournamentScores>(*tourney->id)
        ->send({tourney, [tourney = tourney.get(), machine](SretvalOf<TourneyScores>* scores) {
                    int rank = 0, players = 1;
                    if (scores && !scores->rows.empty()) {
                        players = int(scores->rows.size());
                        for (const auto& row : scores->rows) {
                            if (row.userid == Pcache::useridMe()) rank = row.itourneyscore;
                        }
                    }
                    make<SpriteTourneyEnd>(machine, rank + 1, players, tourney->getMillisecondsLeft())
                        ->showModalTransition(Kshowtrans::ZoomIn);
                }});
}

SpriteTourneyEnd::SpriteTourneyEnd(const std::string& name, int rank, int players, double millisecondsLeft) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kEndWidth, kEndHeight, 0x009632, 8);
    DrawUtils::fillRoundRect(graphics(), 0, 0, kEndWidth, 100, 0x006225, 8);
    auto logo = addChild(ArtLibrary::create("MC_tourney_logo_tourney"));
    logo->setPosition((kEndWidth - 300) / 2, -45);
    const auto line = [&](const FString& text, double size, std::uint32_t color, double y) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, "FFF_LT65Bold", color));
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(330);
        addChild(field)->setPosition(30, y);
    };
    line(LS("tourney.end.complete2", name), 20, Colors::White, 58);
    DrawUtils::fillRoundRect(graphics(), 30, 124, 330, 32, 0, 6, 0.3);
    line(LS("tourney.time_left5", LS("tourney.minutes", int(millisecondsLeft / 60000) + 1)), 16, kQuiet, 129);
    line(LS("tourney.end.rank", rank, players), 18, Colors::White, 176);
    line(LS("tourney.end.check_prize"), 16, kQuiet, 210);
    const FString results = LS("tourney.end.rankings");
    auto green = make<Kbutton>("MC_Btn_Green", "MC_Btn_Green_Over", "MC_Btn_Green_Press",
                               TextHelper::setFormat(14, "FFF_LT65Bold", Colors::Ink));
    auto rankings = addChild(make<SpriteButtonIcon>(
        green, ArtLibrary::create("MC_QV_Leaderboard"), "", &results, true,
        Btncontrol::Function(this, [] { make<DialogTourneyWinnings>()->showModal(); }), 140, 40));
    rankings->setPosition(30, 310);
    auto back = addChild(make<SpriteButtonText>(Kbutton::Positive(), LS("tourney.end.back"),
                                                Btncontrol::Function(this, [this] { onEscape(); }), 170, 40));
    back->setPosition(190, 310);
}

void SpriteTourneyEnd::onEscape() {
    SystemLink::navigateTo("menu/casino?submenu=tourney");
    close();
}

}  // namespace zantalia
