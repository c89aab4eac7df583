// The wishing fountain: each coin is a ticket, and once a day, early in the morning, one ticket wins them all.
#include <algorithm>
#include <ctime>
#include <limits>

#include "client/core/text/StringUtils.h"
#include "client/model/Lottery.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Players.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using zantalia::LotteryPurchase;
using zantalia::LotteryStatus;
using zantalia::LotteryWinner;

constexpr int kWishFountain = 1;
constexpr int kTownsCoins = 300;  // of those who live here, whose tickets are the first
constexpr int kDrawnAt = 5;       // o'clock, by the players' clock
constexpr double kLook = kMinutes;

std::int64_t nextDraw() {
    const std::time_t now = std::time_t(Clock::date() / 1000);
    std::tm day{};
    localtime_r(&now, &day);
    if (day.tm_hour >= kDrawnAt) ++day.tm_mday;
    day.tm_hour = kDrawnAt;
    day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::int64_t(std::mktime(&day)) * 1000;
}

// Programs hear no larger numbers.
int told(std::int64_t coins) { return int(std::min<std::int64_t>(coins, std::numeric_limits<std::int32_t>::max())); }

std::string filled(std::string text, const std::string& word) {
    const std::size_t at = text.find("{0}");
    return at == text.npos ? text : text.replace(at, 3, word);
}

class Fountain : public runtime::Shared {
public:
    explicit Fountain(World& world)
        : world_(world), timer_(runtime::make<runtime::Timer>(kLook, 0, runtime::Listener(this, &Fountain::look))) {
        Store& store = world_.store();
        store.run("CREATE TABLE IF NOT EXISTS wishes (player INTEGER PRIMARY KEY, coins INTEGER)");
        store.run(
            "CREATE TABLE IF NOT EXISTS fountain (one INTEGER PRIMARY KEY, ends INTEGER, winner INTEGER, coins "
            "INTEGER, name TEXT, picture TEXT)");
        if (store.one("SELECT ends FROM fountain").isNull()) {
            store.run("INSERT INTO fountain VALUES (1, ?, 0, 0, '', '')", {nextDraw()});
        }
        timer_->start();
    }

    LotteryStatus status(const Account& player) {
        look();
        const auto [ends, winner, coins, name, picture] =
            world_.store()
                .rows<std::int64_t, int, std::int64_t, std::string, std::string>(
                    "SELECT ends, winner, coins, name, picture FROM fountain")
                .at(0);
        LotteryStatus status;
        status.kind = kWishFountain;
        status.coinTotal = told(pot());
        status.dateEnd = ends;
        status.dateNow = Clock::date();
        status.coinTotalBought =
            told(world_.store().one("SELECT coins FROM wishes WHERE player = ?", {player.id}).number());
        status.fClosed = !mayGamble(world_, player);
        if (winner) status.last = LotteryWinner{winner, told(coins), name, picture};
        return status;
    }

    LotteryPurchase wish(Account& account, int coins) {
        const LotteryStatus now = status(account);
        if (now.fClosed) return {Kserror::InsufficientPrivilege};
        if (!now.isOpen()) return {Kserror::TooLate};
        if (coins <= 0 || account.coins < now.kLeastCoins) return {Kserror::InsufficientMoney};
        bool fPaid = false;
        world_.store().together([&] {
            fPaid = changePurse(world_, account, -coins, 0, "fountain");
            if (!fPaid) return;
            world_.store().run(
                "INSERT INTO wishes VALUES (?, ?) ON CONFLICT (player) DO UPDATE SET coins = coins + excluded.coins",
                {account.id, coins});
        });
        return fPaid ? LotteryPurchase{Kserror::Success, coins} : LotteryPurchase{Kserror::InsufficientMoney};
    }

private:
    std::int64_t townsCoins() const { return coinsHere(world_, kTownsCoins); }
    std::int64_t pot() {
        return townsCoins() + world_.store().one("SELECT COALESCE(SUM(coins), 0) FROM wishes").number();
    }

    void look() {
        const auto [ends, winner] = world_.store().rows<std::int64_t, int>("SELECT ends, winner FROM fountain").at(0);
        const bool fNew = winner == 0;  // somebody won yesterday, before any player came
        const std::int64_t left = ends - Clock::date();
        if (fNew || left <= 0 || left > 2 * kDays) draw();  // so long only when the clock was ahead
    }

    // Whose ticket it is. One of the people who live here has the first ones.
    int holderOf(std::int64_t ticket) {
        if (ticket >= townsCoins()) {
            ticket -= townsCoins();
            for (const auto& [player, coins] :
                 world_.store().rows<int, std::int64_t>("SELECT player, coins FROM wishes ORDER BY player")) {
                ticket -= coins;
                if (ticket < 0) return player;
            }
        }
        std::vector<int> neighbours;
        for (const auto& [id, person] : world_.people()) {
            if (!person->fPlayer) neighbours.push_back(id);
        }
        return neighbours.empty() ? 0 : Chance::oneOf(neighbours);
    }

    void draw() {
        const std::int64_t coins = pot();
        const int winner = holderOf(Chance::below(coins)), second = holderOf(Chance::below(coins));
        world_.store().together([&] {
            const Account* known = world_.account(winner);
            const std::string prize = zantalia::StringUtils::formatInteger(coins, ",");
            for (const auto& [player] : world_.store().rows<int>("SELECT player FROM wishes")) {
                if (known && player != winner && player != second) {
                    tellNews(world_, player, "lottery.soho.told", {known->name, prize});
                }
            }
            world_.store().run("DELETE FROM wishes");
            world_.store().run("UPDATE fountain SET ends = ?, winner = ?, coins = ?, name = ?, picture = ?",
                               {nextDraw(), winner, coins, known ? known->name : "", known ? known->picture : ""});
            if (Account* player = world_.accounts().find(winner)) {
                changePurse(world_, *player, coins, 0, "fountain");
                write(winner, "lottery.soho.letter.coins", prize);
            }
            const Item* swan = world_.catalogue().item(LotteryStatus::kSecondPrize);
            if (swan && world_.accounts().find(second)) {
                world_.accounts().give(second, *swan);
                write(second, "lottery.soho.letter.item", world_.texts(second).text(swan->name));
            }
        });
    }

    void write(int player, const char* text, const std::string& word) {
        Letter letter;
        letter.to = player;
        letter.subject = world_.texts(player).text("lottery.soho.letter.subject");
        letter.text = filled(world_.texts(player).text(text), word);
        letter.system = 1;
        letter.kind = Letter::kNotice;
        sendLetter(world_, letter);
    }

    World& world_;
    Ref<runtime::Timer> timer_;
};

}  // namespace

static const World::Entry kLotteryAnswers([](World& world) {
    const Ref<Fountain> fountain = runtime::make<Fountain>(world);
    world.on(MsgTag::kTagMessageLotteryStatus, [fountain](Connection& by, const Message& asked) {
        by.answer(asked, fountain->status(by.person()->account));
    });
    world.on(
        MsgTag::kTagMessageBuyLotteryTickets, [fountain](Connection& by, const Question<BuyLotteryTickets>& asked) {
            by.answer(asked, fountain->wish(by.person()->account, asked.coins));
        });
});

}  // namespace localworld
