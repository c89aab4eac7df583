/*
 * Runs a slot game that is only a drawing: it finds the parts by name, puts questions to the host
 * and turns the text that comes back into reels, words and amounts. A round goes from spin to
 * spinNow, whose answer reaches onSpin; the last reel leads to onReelsStand, which opens the bonus
 * round or calls goOn, and that starts a free spin or ends the round. asked_ says what the next
 * answer is about, so one question can be open at a time. InitGame has to come first, since onInit
 * makes the reels and the words open the game for spins.
 */
#include "client/slots/multislot/MovieSlotGame.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtFile.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/URLHelper.h"
#include "client/slots/SlotLines.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Loop.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRows = 3, kReels = 5;
static constexpr double kRowsASecond = 14;

// --- a reel ---

MovieReel::MovieReel(const MoviePtr& movie, std::string symbols, const Rect& window)
    : movie_(movie), symbols_(std::move(symbols)), rowHeight_(window.height / kRows) {
    setPosition(window.x, window.y);
    setClipRect(Rect{0, 0, window.width, window.height});
    strip_ = addChild(make<Sprite>());
    std::string letters;
    // Draws from symbols_, since the parameter symbols has been moved from by now. The set must
    // hold at least one letter, which onInit sees to.
    for (int row = 0; row < kRows; ++row) letters += Chance::oneOf(symbols_);
    fill(letters);
}

void MovieReel::fill(const std::string& letters) {
    strip_->removeChildren();
    for (std::size_t row = 0; row < letters.size(); ++row) {
        const Ref<DisplayObject> symbol = movie_->create(std::string_view(letters).substr(row, 1));
        if (symbol) strip_->addChild(symbol)->setY(double(row) * rowHeight_);
    }
}

void MovieReel::spin() {
    std::string letters = symbols_;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        std::swap(letters[i], letters[Chance::below(letters.size())]);
    }
    fill(letters + letters.substr(0, kRows));  // its end looks like its beginning
    started_ = Clock::now();
    fTurns_ = true;
    onFrame();
    EnterFrameHelper::addListener({this, &MovieReel::onFrame}, false);
}

void MovieReel::onFrame() {
    move();
    Loop::get().glide({this, &MovieReel::move});
}

void MovieReel::move() {
    // onFrame also hands move to the loop, so a call may still come after stop; without this test
    // it would overwrite the y that the tween is setting.
    if (!fTurns_) return;
    // The place comes from the time alone, so it makes no difference how often move is called.
    // With 8 symbols, one second gives 14 rows; 14 mod 8 is 6, and 6 - 8 puts the strip 2 rows up.
    // It runs down from -8 rows to 0, then jumps back to -8, where the three repeated letters show
    // the same picture.
    const double rows = (Clock::now() - started_) / 1000 * kRowsASecond;
    strip_->setY((std::fmod(rows, double(symbols_.size())) - double(symbols_.size())) * rowHeight_);
}

void MovieReel::stop(const std::string& letters, const Callback<void()>& done) {
    fTurns_ = false;
    EnterFrameHelper::removeListener({this, &MovieReel::onFrame}, false);
    fill(letters);
    make<TweenHelper>(strip_, "y", -rowHeight_, 0, 400, Easing::elasticOut)->start(0, false, done);
}

void MovieReel::light(int row) {
    for (int i = 0; i < strip_->numChildren(); ++i) strip_->childAt(i)->setAlpha(row == i || row == -2 ? 1 : 0.35);
}

// --- making ---

Ref<IEmbeddedGame> EmbeddedConnect(const Ref<DisplayObject>& root, IEmbeddingHost& host) {
    const Ref<Clip> movie = as<Clip>(root);
    if (!movie || !MovieSlotGame::isPlayable(*movie)) return nullptr;
    return make<MovieSlotGame>(movie, host);
}

bool MovieSlotGame::isPlayable(const Clip& root) {
    auto* drawing = const_cast<Clip*>(&root);
    return root.movie() && root.movie()->has("A") && SpriteHelper::getByName(drawing, "reel5") &&
           SpriteHelper::getByName(drawing, "btn_Spin");
}

MovieSlotGame::MovieSlotGame(const Ref<Clip>& root, IEmbeddingHost& host) : root_(root), host_(&host) {
    button(*root, "btn_Spin", {this, &MovieSlotGame::spin});
    button(*root, "btn_Less", {this, [this] { changeBet(-1); }});
    button(*root, "btn_More", {this, [this] { changeBet(1); }});
    for (const char* step : {"btn_Less", "btn_More"}) {
        if (const DisplayObject* part = SpriteHelper::getByName(root.get(), step)) countEachTap(*part);
    }
}

MovieSlotGame::~MovieSlotGame() = default;

void MovieSlotGame::button(Container& root, const std::string& name, const Callback<void()>& pressed) {
    auto* part = SpriteHelper::getByName<Container>(&root, name);
    if (!part) return;
    part->setButtonMode(true);
    part->setMouseChildren(false);
    part->listen("click", this, [pressed] { pressed(); });
}

void MovieSlotGame::say(const std::string& field, const std::string& text) {
    if (auto* label = SpriteHelper::getByName<TextField>(root_.get(), field)) label->setText(text);
}

std::string MovieSlotGame::word(const std::string& key) const {
    const auto found = words_.find(key);
    return found == words_.end() ? "" : found->second;
}

static std::string valueOf(const std::map<std::string, std::string>& form, const std::string& key) {
    const auto found = form.find(key);
    return found == form.end() ? "" : found->second;
}

static int numberOf(const std::map<std::string, std::string>& form, const std::string& key) {
    return Parsing::leadingInteger(valueOf(form, key));
}

// --- questions and answers ---

void MovieSlotGame::ask(Asked what, const std::string& data) {
    static constexpr const char* kPages[] = {"", "Init", "GetLangXml", "Spin", "BonusRound"};
    // Set before the call, because the host may answer from inside GameAction, and
    // GameActionResult then reads asked_.
    asked_ = what;
    host_->GameAction(code_, kPages[int(what)], data);
}

void MovieSlotGame::GameActionResult(const std::string& text) {
    // Cleared before the answer is handled, so that a handler can ask again without its question
    // being wiped afterwards. A text that was not asked for finds Nothing here and reaches no
    // handler.
    const Asked asked = std::exchange(asked_, Asked::Nothing);
    if (asked == Asked::Words) {
        for (const Xml& entry : Xml::parse(text).children("text")) words_[entry["id"]] = entry.text();
        say("message", word("press"));
        fReady_ = true;
        return;
    }
    Form form;
    for (const std::string& pair : HelperString::split(text, '&')) {
        const std::size_t equals = pair.find('=');
        // Splits at the first equals sign, so a=b=c gives a the value b=c; a pair without one is
        // dropped, and of two with the same key the later wins.
        if (equals != std::string::npos) form[pair.substr(0, equals)] = URLHelper::decode(pair.substr(equals + 1));
    }
    if (asked == Asked::Init) onInit(form);
    if (asked == Asked::Spin) onSpin(form);
    if (asked == Asked::Bonus) onBonus(form);
}

void MovieSlotGame::InitGame(const std::string&, const std::string& language, const std::string& gameCode,
                             const std::string&, const std::string& bonusRound) {
    code_ = gameCode;
    if (!bonusRound.empty()) bonusFile_ = ArtFile::get(bonusRound);
    ask(Asked::Init, "");
    // There is room for one open question, so the host must have answered Init before this line
    // overwrites asked_; MultislotMachine does it inside the call. The words come last because
    // they set fReady_, by which time the reels have to exist.
    ask(Asked::Words, "Lang=" + URLHelper::encode(language) + "&Game=" + URLHelper::encode(gameCode));
}

void MovieSlotGame::onInit(const Form& details) {
    lines_ = std::clamp(numberOf(details, "lines"), 1, int(kSlotLines.size()));
    coins_.clear();
    for (const std::string& coins : HelperString::split(valueOf(details, "coins"), ',')) {
        coins_.push_back(std::max(1, Parsing::leadingInteger(coins)));
    }
    // Starts with the last entry and lets showBet walk down to what the host says can be paid.
    // With 1,2,5 on one line and money for 3, 5 is refused and 2 stays, so iCoins_ ends at 1.
    iCoins_ = coins_.size() - 1;
    symbols_ = valueOf(details, "symbols");
    std::erase_if(symbols_, [this](char letter) { return !root_->movie()->has(std::string(1, letter)); });
    // MovieReel can't do with an empty set: it draws letters from it and takes a remainder by its
    // size.
    if (symbols_.empty()) symbols_ = "A";
    for (const Ref<MovieReel>& reel : std::exchange(reels_, {})) reel->removeFromParent();
    for (int i = 1; i <= kReels; ++i) {
        auto* box = SpriteHelper::getByName(root_.get(), "reel" + std::to_string(i));
        reels_.push_back(make<MovieReel>(root_->movie(), symbols_, box->bounds(root_.get())));
        root_->addChild(reels_.back());
    }
    showBet();
}

void MovieSlotGame::HideButton(const std::string& name) {
    if (DisplayObject* part = SpriteHelper::getByName(root_.get(), name)) part->setVisible(false);
}

void MovieSlotGame::PushButton(const std::string& name) {
    if (name == "btn_Spin") spin();
}

void MovieSlotGame::SetBalance(double coins) { say("balance", StringUtils::formatInteger(coins)); }

void MovieSlotGame::BeforeUnload() {
    // A step that still waits would otherwise run on a game that has been taken down.
    // ReadyForUnload comes last, as the host may let go of this object inside it; touch no member
    // after that call.
    if (next_) next_->cancel();
    closeBonus();
    host_->ReadyForUnload();
}

// --- a spin ---

void MovieSlotGame::showBet() {
    while (iCoins_ > 0 && !canAffordBet()) --iCoins_;
    say("bet", StringUtils::formatInteger(coins_[iCoins_] * lines_));
}

void MovieSlotGame::changeBet(int by) {
    if (fSpinning_ || (by < 0 && iCoins_ == 0) || (by > 0 && iCoins_ + 1 == coins_.size())) return;
    // by may be -1, which becomes the largest size_t; unsigned addition wraps, so 2 turns into 1.
    // The test above keeps the index inside coins_ at both ends.
    iCoins_ += std::size_t(by);
    showBet();
}

void MovieSlotGame::spin() {
    if (!fReady_ || fSpinning_) return;
    if (!canAffordBet()) return host_->InsufficientFunds();
    spinNow();
}

// Free spins enter here and not through spin, which would turn them away while fSpinning_ is still
// set and would ask for money once more.
void MovieSlotGame::spinNow() {
    fSpinning_ = true;
    say("won", "0");
    say("message", word("luck"));
    for (const Ref<MovieReel>& reel : reels_) reel->spin();
    ask(Asked::Spin, "lb=" + std::to_string(lines_) + "&lc=" + std::to_string(coins_[iCoins_]) + "&cv=0.01");
}

void MovieSlotGame::onSpin(const Form& result) {
    result_ = result;
    const std::vector<std::string> columns = HelperString::split(valueOf(result, "reels"), '|');  // begins with a bar
    for (std::size_t i = 0; i < reels_.size(); ++i) {
        const std::string letters = i + 1 < columns.size() ? columns[i + 1].substr(0, kRows) : "";
        const Callback<void()> done =
            i + 1 == reels_.size() ? Callback<void()>(this, &MovieSlotGame::onReelsStand) : Callback<void()>();
        const Ref<MovieReel> reel = reels_[i];
        // The five reels stop after 700, 950, 1200, 1450 and 1700 ms. Only the last carries done,
        // so onReelsStand runs once for a spin.
        Delayer::call(700 + 250 * double(i), {reel, [reel = reel.get(), letters, done] { reel->stop(letters, done); }});
    }
}

void MovieSlotGame::onReelsStand() {
    showHits();
    say("won", StringUtils::formatInteger(numberOf(result_, "cow")));
    if (!numberOf(result_, "bonus")) return goOn(numberOf(result_, "cow") > 0);
    say("message", word("bonus"));
    next_ = Delayer::call(1800, {this, &MovieSlotGame::openBonus});
}

// To the next free spin, or to the end.
void MovieSlotGame::goOn(bool fWon) {
    const int free = numberOf(result_, "frees");
    say("message", free > 0 ? word("free") + " " + std::to_string(free) : word(fWon ? "won" : "press"));
    if (free == 0) return endSpin();
    next_ = Delayer::call(1500, {this, &MovieSlotGame::spinNow});
}

// "line,length" for each.
void MovieSlotGame::showHits() {
    const std::string hits = valueOf(result_, "hits");
    if (hits.empty()) return;
    const std::vector<std::string> first = HelperString::split(HelperString::split(hits, ';')[0], ',');
    const int line = std::clamp(Parsing::leadingInteger(first[0]), 0, int(kSlotLines.size()) - 1);
    const int length = first.size() > 1 ? Parsing::leadingInteger(first[1]) : 0;
    for (int reel = 0; reel < int(reels_.size()); ++reel) {
        reels_[std::size_t(reel)]->light(reel < length ? kSlotLines[std::size_t(line)][std::size_t(reel)] : -1);
    }
}

void MovieSlotGame::endSpin() {
    // Cleared before the host is told, so a PushButton from inside PlaceYourBets can start the
    // next spin. showBet comes after it, because the host pays there and the balance decides which
    // bet still fits.
    fSpinning_ = false;
    host_->PlaceYourBets();
    showBet();
}

// --- the bonus round ---

void MovieSlotGame::openBonus() {
    if (!bonusFile_ || bonusFile_->hasFailed()) return ask(Asked::Bonus, "act=keep");  // it is paid all the same
    if (bonusFile_->isReady()) return showBonus();
    bonusFile_->listen("complete", this, &MovieSlotGame::showBonus);
    bonusFile_->listen("ioError", this, [this] { ask(Asked::Bonus, "act=keep"); });
}

void MovieSlotGame::showBonus() {
    bonus_ = as<Clip>(bonusFile_->create());
    if (!bonus_) return ask(Asked::Bonus, "act=keep");
    root_->addChild(bonus_);
    for (int i = 1; SpriteHelper::getByName(bonus_.get(), "pick" + std::to_string(i)); ++i) {
        const std::string name = "pick" + std::to_string(i);
        button(*bonus_, name, {this, [this, name] {
                                   if (asked_ != Asked::Nothing || !result_.contains("bonus")) return;
                                   // The key doubles as the mark that a pick is still owed, so a
                                   // second one does nothing. The act is the same for each of
                                   // them: the host is not told which was chosen.
                                   result_.erase("bonus");
                                   SpriteHelper::getByName(bonus_.get(), name)->setAlpha(0.4);
                                   ask(Asked::Bonus, "act=pick");
                               }});
    }
    const auto choice = [this](const char* name, const char* act) {
        button(*bonus_, name, {this, [this, act] {
                                   if (asked_ == Asked::Nothing) ask(Asked::Bonus, std::string("act=") + act);
                               }});
        if (DisplayObject* part = SpriteHelper::getByName(bonus_.get(), name)) part->setVisible(false);
    };
    choice("btn_Keep", "keep");
    choice("btn_Double", "double");
    for (const char* field : {"pick", "keep", "double"}) {
        if (auto* label = SpriteHelper::getByName<TextField>(bonus_.get(), field)) label->setText(word(field));
    }
}

void MovieSlotGame::onBonus(const Form& result) {
    const int prize = numberOf(result, "win");
    // Without a drawing there is no button to press for keep or double, so the round has to end
    // even if the answer offers more.
    const bool fMore = numberOf(result, "more") && bonus_;
    if (bonus_) {
        if (auto* label = SpriteHelper::getByName<TextField>(bonus_.get(), "prize")) {
            label->setText(StringUtils::formatInteger(prize));
        }
        for (const char* name : {"btn_Keep", "btn_Double"}) {
            if (DisplayObject* part = SpriteHelper::getByName(bonus_.get(), name)) part->setVisible(fMore);
        }
    }
    if (fMore) return;
    // win is the whole prize and replaces the one before: with cow at 20, a 50 doubled to 100
    // shows 120.
    say("won", StringUtils::formatInteger(numberOf(result_, "cow") + prize));
    next_ = Delayer::call(bonus_ ? 1500 : 0, {this, [this, prize] {
                                                  closeBonus();
                                                  goOn(prize > 0);
                                              }});
}

void MovieSlotGame::closeBonus() {
    if (bonus_) std::exchange(bonus_, nullptr)->removeFromParent();
}

}  // namespace zantalia
