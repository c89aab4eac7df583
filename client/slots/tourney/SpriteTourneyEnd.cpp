#include "client/slots/tourney/SpriteTourneyEnd.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/prizes/LevelUpDialog.h"
#include "client/slots/tourney/DialogTourneyWinnings.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kEndWidth = 390, kEndHeight = 372;

void SpriteTourneyEnd::show(const Tourney& tourney, const std::string& machine) {
    auto end = make<SpriteTourneyEnd>(machine, tourney.getMillisecondsLeft());
    end->showModalTransition(Kshowtrans::ZoomIn);
    make<SreqAsk<TourneyScores>>(MsgTag::kTagMessageCurrentTournamentScores, CurrentTournamentScores(tourney.id->v()))
        ->send({end, [end = end.get()](SretvalOf<TourneyScores>* scores) {
                    if (scores) end->showPlace(*scores);
                }});
}

void SpriteTourneyEnd::showPlace(const TourneyScores& scores) {
    const auto mine = std::ranges::find(scores.rows, Pcache::useridMe(), &TourneyScores::Row::userid);
    if (mine == scores.rows.end()) return;
    place_->setText(
        LS(fOver_ ? "tourney.end.place" : "tourney.end.rank", mine->itourneyscore + 1, int(scores.rows.size())));
}

SpriteTourneyEnd::SpriteTourneyEnd(const std::string& name, double millisecondsLeft) : fOver_(millisecondsLeft <= 0) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kEndWidth, kEndHeight, Colors::Plum, 8);
    DrawUtils::fillRoundRect(graphics(), 0, 0, kEndWidth, 100, Colors::PlumDeep, 8);
    auto light = addChild(make<Sprite>());
    light->setTouchable(false);
    light->setClipRect(Rect{0, 0, kEndWidth, kEndHeight});
    DrawUtils::drawRoundRect(light->graphics(), 1, 1, kEndWidth - 2, kEndHeight - 2, Colors::Gold, 8);
    constexpr double kNoStarOnWords = 1.5;
    addBurst(*light, {kEndWidth / 2, 0}, kNoStarOnWords);
    auto logo = addChild(ArtLibrary::create("MC_tourney_logo_tourney"));
    logo->setPosition((kEndWidth - 300) / 2, -45);
    const auto line = [&](const FString& text, double size, std::uint32_t color, double y) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, color));
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(330);
        addChild(field)->setPosition(30, y);
        return field;
    };
    line(LS("tourney.end.complete2", name), 20, Colors::White, 58);
    DrawUtils::fillRoundRect(graphics(), 30, 124, 330, 32, 0, 6, 0.3);
    line(fOver_ ? LS("tourney.end.over") : LS("tourney.time_left5", Tourney::formatTimeLeft(millisecondsLeft)), 16,
         Colors::LilacLight, 129);
    place_ = line(FS(""), 18, Colors::White, 176);
    line(LS(fOver_ ? "tourney.end.prize" : "tourney.end.check_prize"), 16, Colors::LilacLight, 210);
    const FString results = LS("tourney.end.rankings");
    auto rankings = addChild(make<SpriteButtonIcon>(
        Kbutton::ZTStandard(), ArtLibrary::create("MC_QV_Leaderboard"), "", &results, true,
        Btncontrol::Function(this, [] { make<DialogTourneyWinnings>()->showModal(); }), 140, 40));
    rankings->setPosition(30, 310);
    auto back = addChild(make<SpriteButtonText>(
        Kbutton::Positive(), LS("tourney.end.back"), Btncontrol::Function(this, [this] { onEscape(); }), 170, 40));
    back->setPosition(190, 310);
}

void SpriteTourneyEnd::onEscape() {
    SystemLink::navigateTo("menu/casino?submenu=tourney");
    close();
}

}  // namespace zantalia
