/*
 * Seats a hosted slot game in the program and plays the server for it. loadSlotMachine fetches the
 * drawing and onLoaded wraps it as a game; updateSlotMachineFromMessage then starts it with the
 * details it will ask for. From there the game drives: GameAction takes its questions, passes bets
 * and bonus choices to frame(), and results go back to it as form text through answer. Wins gather
 * in won_ and bonusWon_ until the game calls PlaceYourBets, which pays them. Unloading also runs
 * through the game, which ends it with ReadyForUnload.
 */
#include "client/slots/multislot/MultislotMachine.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "client/boot/Interface.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

using namespace runtime;

static constexpr char kFolder[] = "i/qv/world/slotmachine/multislot/";

static void logGame(const std::string& text) { Output::info("Multislot: " + text); }

// "lb=9&lc=2", as web forms are written.
static std::map<std::string, std::string> decodeForm(const std::string& text) {
    std::map<std::string, std::string> form;
    for (const std::string& pair : HelperString::split(text, '&')) {
        const std::size_t equals = pair.find('=');
        if (equals == std::string::npos) continue;
        form[URLHelper::decode(pair.substr(0, equals))] = URLHelper::decode(pair.substr(equals + 1));
    }
    return form;
}

static double numberOf(const std::map<std::string, std::string>& form, const char* key) {
    const auto found = form.find(key);
    const double number = found == form.end() ? 0 : std::strtod(found->second.c_str(), nullptr);
    // strtod also reads nan and inf, and 1e999 overflows to infinity. These become 0, since a
    // clamp lets NaN through and the cast to int in spin would then be undefined.
    return std::isfinite(number) ? number : 0;
}

// It becomes part of an address.
static bool isPlainName(const std::string& name) {
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
    return !name.empty() && std::ranges::all_of(name, isPlain);
}

MultislotMachine::MultislotMachine() : SlotMachine(-1) {
    setName("multislot");
    setClipRect(Rect{0, 0, GAME_WIDTH, GAME_HEIGHT});
}

MultislotMachine::~MultislotMachine() = default;

// --- from the first byte to the last ---

void MultislotMachine::loadSlotMachine(const std::string& address, const DataMultislotMachine& game,
                                       const Loading& loading) {
    game_ = game;
    loading_ = loading;
    setGameID(game.gameID);
    details_.clear();
    gameLoader_ = make<SADLoader>();
    gameLoader_->listen("progress", this, [this] { loading_.progress(gameLoader_->percentDone()); });
    gameLoader_->listen("complete", this, &MultislotMachine::onLoaded);
    gameLoader_->listen("ioError", this, [this] { loading_.failed(); });
    gameLoader_->load(URLHelper::urlWithVersion(address));
}

void MultislotMachine::onLoaded() {
    slotmachine_ = EmbeddedConnect(Ref<DisplayObject>(gameLoader_->content()), *this);
    if (!slotmachine_) {
        logGame("> Loading Exception: that is no slot game");
        return loading_.failed();
    }
    gameLoader_->setScale(game_.gameScale);
    addChild(gameLoader_);
    loading_.loaded();
}

void MultislotMachine::updateSlotMachineFromMessage(const SlotMachineDetails& details, int) {
    // Stored before InitGame is called, because the game asks for Init inside that call and gets
    // details_ as the answer.
    details_ = details.details;
    if (!slotmachine_) return;
    slotmachine_->HideButton("btn_Lobby");  // the cabinet has a list of machines
    const std::string bonus =
        game_.bonusGameURL.empty()
            ? ""
            : Interface::imagePathOffset() +
                  URLHelper::urlWithVersion(kFolder + ("Lib/" + game_.bonusGameURL) + ".svg");
    slotmachine_->InitGame(std::to_string(Interface::userID()), "en", game_.gameCode, "FAK,,,d,5,-2", bonus);
}

void MultislotMachine::prepareForUnload(const Callback<void()>& onReady) {
    logGame("Unloading previous game");
    // Kept before BeforeUnload is called, as MovieSlotGame comes back with ReadyForUnload inside
    // that call.
    onUnloadReady_ = onReady;
    spinResults_.clear();
    fIsSpinning_ = false;
    slotmachine_ ? slotmachine_->BeforeUnload() : ReadyForUnload();
}

void MultislotMachine::ReadyForUnload() {
    logGame("Removing previous game");
    if (gameLoader_) {
        gameLoader_->unloadAndStop();
        gameLoader_->removeFromParent();
    }
    gameLoader_ = nullptr;
    slotmachine_ = nullptr;
    words_ = nullptr;
    // Emptied before it runs, so the callback may already load the next game or ask for another
    // unload.
    std::exchange(onUnloadReady_, nullptr)();
}

// --- what the game asks for ---

void MultislotMachine::GameAction(const std::string& game, const std::string& page, const std::string& data) {
    logGame("Calling GameAction:" + game + "." + page + ": " + data);
    const Form form = decodeForm(data);
    if (page == "Init") return answer(details_);
    if (page == "GetLangXml") return getLangXml(form);
    if (page == "Spin") return spin(form);
    if (page == "BonusRound") return bonusRound(form);
    logGame("Server call " + page + " not recognized.");
}

void MultislotMachine::answer(const std::string& text) {
    logGame("Received Response:" + text);
    if (slotmachine_) slotmachine_->GameActionResult(text);
}

void MultislotMachine::getLangXml(const Form& data) {
    const auto name = [&](const char* key) { return data.contains(key) ? data.at(key) : std::string(); };
    const std::string folder = name("Lang"), file = name("Game");
    if (!isPlainName(folder) || !isPlainName(file)) return logGame("There are no such words");
    const std::string address = kFolder + ("Languages/" + folder) + "/" + file + ".xml";
    words_ = make<HttpRequest>(Interface::imagePathOffset() + URLHelper::urlWithVersion(address));
    words_->listen("complete", this, [this] { answer(words_->text()); });
    // The game lets nobody spin before its words have come, so a failed request is answered too,
    // with an empty text.
    words_->listen("ioError", this, [this] { answer(""); });
    words_->start();
}

// --- a spin ---

void MultislotMachine::spin(const Form& data) {
    if (!spinResults_.empty()) return animateNextResult(false);  // a free one comes by itself: he may write meanwhile
    SpriteStage2d::setFocus(nullptr);
    // Clamped while still a double, as a cast from beyond the range of int is undefined.
    msPaylines_ = std::max(1, int(std::clamp(numberOf(data, "lb"), 1.0, 1e3)));
    msBet_ = int(std::clamp(numberOf(data, "lc") * numberOf(data, "cv") * 100, 0.0, 1e9));
    won_ = bonusWon_ = 0;
    fIsSpinning_ = true;
    if (!frame().canSend()) return stopReels();
    frame().playSlotMachine(msPaylines_, msBet_, false);
}

void MultislotMachine::animateNextResult(bool) {
    const std::string result = takeResult().multislot.value_or("");
    // Adds up over a chain of free spins, as spin resets won_ only when it starts a new bet: 10, 0
    // and 25 are paid as 35 in PlaceYourBets.
    won_ += numberOf(decodeForm(result), "cow");
    answer(result);
}

// A result without a win: the game's spin ends with it.
void MultislotMachine::stopReels() {
    spinResults_.clear();
    if (!fIsSpinning_) return;
    // The reels can show this answer, since isPlayable asks for the symbol A. With no win, no free
    // spins and no bonus in it, the game goes through goOn to endSpin, and from there to
    // PlaceYourBets.
    answer("iserr=0&reels=|AAA|AAA|AAA|AAA|AAA|&hits=&cow=0&frees=0&bal=" + detail::numberParameter(coins_ / 100) +
           "&gid=" + std::to_string(getGameID()));
}

void MultislotMachine::PlaceYourBets() {
    // Pays once for a spin: the flag is taken down along with the test. prepareForUnload clears it
    // too, so a game that is being unloaded pays nothing.
    if (!std::exchange(fIsSpinning_, false)) return;
    frame().payChips(won_ + bonusWon_);
    KpopupFirstCharmPayout::Slots.trigger();
    SystemLink::navigateTo("updatetotems");
    frame().onSpinsComplete();
}

void MultislotMachine::InsufficientFunds() { frame().popUpNoCoins(); }

void MultislotMachine::setTournamentUI(bool fTournament) {
    if (slotmachine_) slotmachine_->NameMoney(moneyName(fTournament).toString());
}

void MultislotMachine::setChipCount(double chips, bool) {
    coins_ = std::round(chips);
    if (slotmachine_) slotmachine_->SetBalance(coins_);
}

void MultislotMachine::onPressSpin() {
    // Goes through the game's own button, so its tests for ready, spinning and money hold here
    // too.
    if (slotmachine_) slotmachine_->PushButton("btn_Spin");
}

// --- a bonus round ---

void MultislotMachine::bonusRound(const Form& data) {
    // When a double can't be sent, the last answer is given again: after "win=50&more=1" the game
    // shows 50 and leaves both buttons up.
    const std::string act = data.contains("act") ? data.at("act") : "";
    logGame("Bonus game data - " + act);
    if (act == "keep") return frame().completeBonusGame();
    // The coin falls while he looks, or not at all.
    if (act == "double") return frame().canSend() ? frame().doubleOrNothing() : answer(bonus_);
    frame().playBonusGame();
}

void MultislotMachine::onPowerUp(const SlotPowerUp& result) {
    const std::string text = result.details.value_or("");
    if (text.empty()) return logGame("No bonus game result in message.");
    logGame("Bonus: " + text);
    // Replaces the earlier amount: 50 doubled to 100 pays 100, not 150. The text is kept in bonus_
    // for a later double that can't be sent.
    bonusWon_ = numberOf(decodeForm(text), "win");
    answer(bonus_ = text);
}

}  // namespace zantalia
