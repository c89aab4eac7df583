#include "client/profile/achievements/AchievementGames.h"

namespace zantalia {

namespace {

using Theme = AchievementGames::Theme;

struct Row {
    int gameid;
    const char *name, *folder;
    Theme theme;
};
constexpr int kBetZone = 475;  // a game of its own only where the catalogue has none of that number
constexpr Row kRows[] = {
    {100001, "Lifetime Coins", "wealth", {0xB07A2C, 0x5E3A2C, Colors::White}},
    {100005, "Charms", "charm", {0xD9608A, 0x7A3A78, Colors::White}},
    {100003, "Scratch&Send", "scratch", {0xC65932, 0x843B21, Colors::White}},
    {100004, "PartyFavors", "food", {0xE8674F, 0x8E2350, Colors::White}},
    {100002, "Dedication", "dedication", {0x3F6FA8, 0x2B2F6E, Colors::White}},
    {100006, "Secret", "secret", {Colors::Violet, Colors::PlumDeep, Colors::White}},
    {kBetZone, "Bet Zone", "rozuzir", {}},
};

struct OwnGame {
    OwnGame(const Row& row, const CasinoGameCat& cat)
        : row(row),
          game(-1, kDazmoraWorld, -1, row.name, "", KgameStatus::Enabled),
          casinogame(&game, cat, options(row)) {}

    static CasinoGame::Options options(const Row& row) {
        return {.stfolder = std::string("achievements/") + row.folder,
                .rgkdazmora = {&Kdazmora::Not, &Kdazmora::Default, &Kdazmora::Bexmoor, &Kdazmora::Quessex,
                               &Kdazmora::Tumblegate, &Kdazmora::Pemberlit}};
    }
    static constexpr int kDazmoraWorld = 4;

    const Row& row;
    const Game game;
    CasinoGame casinogame;
};

// The menu of games never lists them.
struct Own {
    const CasinoGameCat::Editions nowhere{&Kdazmora::Not};
    CasinoGameCat general{-1, LS("games.cat.general"), "MC_QV_General", {}, nowhere},
        complete{-1, LS("games.cat.complete"), "i/qv/world/achievements/completed/icon_achieve.svg", {}, nowhere},
        other{-1, LS("games.cat.other"), "MC_QV_Other_Games", {}, nowhere},
        cardGames{-1, LS("games.cat.card_games"), "MC_QV_Solitaire", {}, nowhere};
    std::vector<OwnGame*> games;

    Own() {
        for (const Row& row : kRows) games.push_back(new OwnGame(row, row.gameid == kBetZone ? other : general));
    }
};

Own& own() {
    CasinoGameCat::all();  // the casino's own come first in the list
    static auto& all = *new Own;
    return all;
}

}  // namespace

const CasinoGameCat& AchievementGames::CasinoGameCatGeneral() { return own().general; }
const CasinoGameCat& AchievementGames::CasinoGameCatComplete() { return own().complete; }
const CasinoGameCat& AchievementGames::CasinoGameCatOther() { return own().other; }
const CasinoGameCat& AchievementGames::CasinoGameCatCardGames() { return own().cardGames; }

void AchievementGames::unlock() {
    for (OwnGame* one : own().games) one->casinogame.setFUnlockedBackend();
}

CasinoGame* AchievementGames::getCasinoGameAchievement(int gameid, bool fDazmora) {
    for (OwnGame* one : own().games) {
        if (one->row.gameid == gameid && !(fDazmora && gameid == kBetZone)) return &one->casinogame;
    }
    return CasinoGame::getCasinoGameByID(gameid);
}

Theme AchievementGames::getGradientCasinoGameValues(const CasinoGame* game) {
    for (const OwnGame* one : own().games) {
        if (&one->casinogame == game) return one->row.theme;
    }
    return {};
}

}  // namespace zantalia
