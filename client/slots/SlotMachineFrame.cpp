#include "client/slots/SlotMachineFrame.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/catalog/CasinoGame.h"
#include "client/catalog/Tourney.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/shell/Places.h"
#include "client/shopping/CharmLuck.h"
#include "client/slots/Ksubgame.h"
#include "client/slots/SlotDialogs.h"
#include "client/slots/ThemedMachine.h"
#include "client/slots/multislot/MultislotMachine.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/world/RoomRequest.h"
#include "runtime/InputEvents.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr Point SLOTMACHINE_LOCATION{6, 53};
static constexpr double kPatience = 10000, kRollsUp = 14400;

// Which list of bets; 0 where none is named.
static int betsOf(const RoomDetails& details) { return details.getInteger(Tag::kTagLevel); }

// The bets of who comes without having chosen any.
static int usualBets() {
    const Place* hall = Places::getPlace("slotmachine");
    return hall ? std::max(1, betsOf(hall->getDetails())) : 1;
}

static const DataSlotMachine* machineAt(const RoomDetails& place) { return DataSlotMachine::find(place.machine()); }

const DataSlotMachine* SlotMachineFrame::machineOf(const Tourney& tourney) {
    return tourney.casinogame ? machineAt(tourney.casinogame->roomDetails()) : nullptr;
}

SlotMachineFrame::SlotMachineFrame() {
    setName("slotMachineFrame");
    s_current = this;
    Ksubgame::set(Kenv::current() == Kenv::Slots ? "slots" : "main");
    cabinet_ = addChild(ArtLibrary::create("SlotMachine_Background"));
    SpriteHelper::replaceTextWithLocalizedStrings(cabinet_.get());
    cabinet_->listen("click", this, &SlotMachineFrame::onBackground);
    pot_ = addChild(TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(18, Klocalefont::BOLD, Colors::White)));
    setMeant(*pot_, Meant::Outside);  // the rays of a jackpot pass behind it
    // On phones its heading stands beside it: there is no room for two lines.
    const bool fPhone = TextHelper::isOnPhone();
    constexpr const char* kHeading = "slotmachine.label.jackpot";
    if (DisplayObject* heading = SpriteHelper::getByName(cabinet_.get(), kHeading)) heading->setVisible(!fPhone);
    progressive_ = make<NumberTweened>(0, NumberTweened::Function(this, [this, fPhone](double value) {
                                           const std::string pot = StringUtils::formatInteger(value);
                                           pot_->setText(FS(fPhone ? LS(kHeading).toString() + " " + pot : pot));
                                           pot_->setPosition(328 - pot_->width() / 2, fPhone ? 12 : 19);
                                       }));
    credits_ = make<NumberTweened>(0, NumberTweened::Function(this, &SlotMachineFrame::showCredits));
    score_ = make<NumberTweened>(0);
    help_ = addChild(make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, [this] {
                                            if (machine_) machine_->showPaytable();
                                        })));
    help_->setName("paytable");
    help_->setScale(34 / help_->height());
    help_->setPosition(608, 9);
    buildList();
    bar_ = make<LoaderProgressBar>(LS("slotmachine.loading"));
    multislot_ = make<MultislotMachine>();
    tester_ = make<SlotTester>();
    const auto sound = [](const char* url) {
        return make<RoomSound>(Interface::imagePathOffset() + URLHelper::urlWithVersion(url), -1, 0.7, true);
    };
    payout_ = sound("i/world/slotmachine/sounds/payout.mp3");
    jackpot_ = sound("i/world/slotmachine/sounds/jackpot.mp3");
    ClientSocket::addLostListener({this, [this](const std::string& type) {
                                       if (patience_ && type == ClientSocket::kTypeTown) await();
                                   }});
}

SlotMachineFrame::~SlotMachineFrame() { CharmLuck::coinJackpot = 0; }

bool SlotMachineFrame::losesTokensAt(const DataSlotMachine* machine) {
    return s_current && s_current->machine_ && s_current->selected_ != machine &&
           s_current->machine_->getJackpotTokens() > 0;
}

// --- the list ---

void SlotMachineFrame::buildList() {
    static const ComboBoxStyles style{
        "SlotMachine_ComboBox_Header_Open_Down",
        "SlotMachine_ComboBox_Header_Open_Down",
        "SlotMachine_ComboBox_Header_MouseOver",
        "SlotMachine_ComboBox_Header",
        "ComboBox_Expander_Up",
        "ComboBox_Expander_Up"};
    list_ = addChild(make<SpriteCombobox>(180, SpriteCombobox::Options{.dyBoxHeight = 36, .style = &style}));
    list_->setName("machines");
    list_->setPosition(6, 7);
    for (const DataSlotMachine& machine : DataSlotMachine::all()) {
        const auto entry = [&](double height, bool fWhole) {
            auto row = make<Sprite>();
            row->addChild(ArtLibrary::create(machine.classIcon))->setPosition(5, (height - 20) / 2);
            auto name = TextHelper::buildDialogText(
                FS(machine.displayName), TextHelper::setFormat(12, Klocalefont::BOLD, Colors::White));
            if (!fWhole) TextHelper::scaleToSize(*name, 120);
            row->addChild(name)->setPosition(30, (height - name->height()) / 2);
            row->graphics().beginFill(0, 0);
            row->graphics().drawRect(0, 0, 30 + std::max(name->width(), 120.0), height);
            row->setMouseChildren(false);
            return row;
        };
        // The list of fingers has room for all names in one size.
        list_->addItem(entry(30, Plat::current().fUseLargeComboBoxes()), entry(24, false), machine.name);
    }
    list_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, &SlotMachineFrame::onListChanged);
}

// Without doing what a choice of the player does.
void SlotMachineFrame::selectListed(const DataSlotMachine& wanted) {
    fSelecting_ = true;
    list_->selectItemByValue(wanted.name);
    fSelecting_ = false;
}

void SlotMachineFrame::enableList(bool fEnabled) {
    list_->setClickable(fEnabled);
    list_->setAlpha(fEnabled ? 1 : 0.8);
}

void SlotMachineFrame::onListChanged() {
    if (fSelecting_) return;
    const DataSlotMachine* wanted = DataSlotMachine::find(list_->getSelectedValue().text().value_or(""));
    if (!wanted || !selected_ || (wanted == selected_ && machine_ && machine_->hasDetails())) return;
    if (!machine_ || machine_->getJackpotTokens() == 0) return change(*wanted);
    selectListed(*selected_);  // until he says yes
    SlotDialogs::confirmChange(*this, {this, [this, wanted] { change(*wanted); }});
}

// --- one machine after the other ---

void SlotMachineFrame::change(const DataSlotMachine& wanted) {
    selectListed(wanted);
    endJackpotShow();
    hideWinnings();
    if (!machine_) return load(wanted);
    const Ref<SlotMachine> leaving = std::exchange(machine_, nullptr);
    leaving->prepareForUnload({this, [this, leaving = leaving.get(), &wanted] {
                                   leaving->removeFromParent();
                                   load(wanted);
                               }});
}

void SlotMachineFrame::load(const DataSlotMachine& wanted) {
    selected_ = &wanted;
    // The tournament's credits wait until he comes back to its machine.
    Tourney& playing = TourneyMan::inst().tourneyPlaying();
    if (isTournament() && machineOf(playing) != &wanted) {
        waiting_ = Ref<Tourney>(&playing);
        TourneyMan::inst().setTourneyPlaying(Tourney::None());
    } else if (waiting_ && machineOf(*waiting_) == &wanted) {
        const Ref<Tourney> waiting = std::exchange(waiting_, nullptr);
        if (!isTournament() && waiting->getMillisecondsLeft() > 0) TourneyMan::inst().setTourneyPlaying(*waiting);
    }
    tester_->reset();
    Kmoneylock::SlotmachineSpin.unlock();
    MoneyMeUI::showBalance();
    bar_->reset();
    bar_->show(this, Point{SLOTMACHINE_LOCATION.x + SlotMachine::GAME_WIDTH / 2,
                           SLOTMACHINE_LOCATION.y + SlotMachine::GAME_HEIGHT / 2});
    const std::string folder = Kworld::current().fDazmora() ? "i/qv/world/" : "i/world/",
                      address = Interface::imagePathOffset() + folder + wanted.moduleURL;
    const auto isWanted = [this, &wanted] { return selected_ == &wanted && !machine_; };
    if (wanted.multislot) {
        return multislot_->loadSlotMachine(
            address + ".svg", *wanted.multislot,
            {.loaded = {this,
                        [this, isWanted] {
                            if (isWanted()) onSlotMachineLoaded(multislot_);
                        }},
             .progress = {bar_, &LoaderProgressBar::setProgress},
             .failed = {this, &SlotMachineFrame::onMissing}});
    }
    if (!ComponentFactory::isRegistered(address)) return onMissing();
    ComponentFactory::createComponent(
        address, make<NamedValues>(), {this, [this, isWanted](const Ref<DisplayObject>& module) {
                                           if (isWanted()) onSlotMachineLoaded(as<SlotMachine>(module));
                                       }});
}

void SlotMachineFrame::onMissing() {
    bar_->close();
    enableList(true);
    inform(FS(selected_->displayName), LS("shell.place.comingsoon"), this);
}

void SlotMachineFrame::onSlotMachineLoaded(const Ref<SlotMachine>& machine) {
    bar_->close();
    if (!machine || !isHere()) return;
    machine_ = machine;
    machine->setPosition(SLOTMACHINE_LOCATION.x, SLOTMACHINE_LOCATION.y);
    machine->setParentFrame(*this);
    machine->setTournamentUI(isTournament());
    machine->setChipCount(credits(), false);
    addChildAt(machine, childIndex(cabinet_.get()) + 1);
    help_->setVisible(!machine->isMultislot());
    if (fRevealed_) machine->playBackgroundMusic();
    getSlotMachineDetails();
    popUpWelcome();
}

void SlotMachineFrame::getSlotMachineDetails() {
    const Tourney& tourney = TourneyMan::inst().tourneyPlaying();
    const std::int64_t id = isTournament() ? tourney.id->v().to64() : 0;
    Output::info("SlotMachineMessageHandler: getting details for " + std::to_string(machine_->getGameID()) +
                 " bet range " + std::to_string(betRange_) + " tournament ID " + (id ? std::to_string(id) : "NONE"));
    enableList(false);
    make<SreqGetSlotMachineDetails>(SlotMachineWish{machine_->getGameID(), betRange_, id})->send();
    await();
}

// --- the room ---

void SlotMachineFrame::onStart() {
    linkHandler_ = {this, &SlotMachineFrame::doLink};
    SystemLink::addHandler(linkHandler_);
    SystemLink::navigateTo("setsleep?enabled=false");
    keys_ = {this, &SlotMachineFrame::onKey};
    for (bool fCapture : {true, false}) {  // the stage itself is the target when nothing has the focus
        stage2d()->addEventListener("keyDown", keys_, fCapture, 100);
    }
    coinsChanged_ = {this, [this] {
                         if (machine_ && fUseCoins_ && !isTournament()) {
                             machine_->setChipCount(MoneyMeUI::coin().valueTweening(), false);
                         }
                     }};
    MoneyMeUI::coin().addEventListener("change", coinsChanged_);
    Pcache::changed().registerObserver({this, [this] {
                                            if (isHere() && machine_ && !machine_->isSpinning()) checkPurse();
                                        }});
}

void SlotMachineFrame::onMyEntry() {
    if (!knowsMe() || std::exchange(fEntered_, true)) return;
    checkPurse();
    const DataSlotMachine* wanted = nullptr;
    betRange_ = usualBets();
    if (const RoomRequest* request = world().getRoomRequest()) {
        wanted = machineAt(request->details());
        if (const int chosen = betsOf(request->details())) betRange_ = chosen;
    }
    if (!wanted) wanted = &DataSlotMachine::all().front();
    selectListed(*wanted);
    load(*wanted);
}

// A game of others would begin anew.
void SlotMachineFrame::onReturn() {
    if (isTournament() || (machine_ && !machine_->isMultislot())) lookAnew();
}

// After a lost connection or answer only the server knows the bets and a tournament's credits.
void SlotMachineFrame::lookAnew() {
    fLooksAnew_ = machine_ && machine_->isSpinning();
    if (machine_ && !fLooksAnew_) getSlotMachineDetails();
}

void SlotMachineFrame::onReveal() {
    fRevealed_ = true;
    if (machine_) machine_->playBackgroundMusic();
    popUpWelcome();
}

// Once each visit, in the main world.
void SlotMachineFrame::popUpWelcome() {
    const auto* machine = dynamic_cast<const ThemedMachine*>(machine_.get());
    if (!fRevealed_ || !machine || Kworld::current().fDazmora() || std::exchange(fWelcomed_, true)) return;
    make<DialogWelcome>(machine->theme(), fUseCoins_)->showFor(*this);
}

void SlotMachineFrame::onMyExit() {
    if (isTournament() && selected_ && machineOf(TourneyMan::inst().tourneyPlaying()) == selected_) {
        TourneyMan::inst().setTourneyPlaying(Tourney::None());
    }
    SystemLink::removeHandler(linkHandler_);
    SystemLink::navigateTo("setsleep?enabled=true");
    for (bool fCapture : {true, false}) stage2d()->removeEventListener("keyDown", keys_, fCapture);
    MoneyMeUI::coin().removeEventListener("change", coinsChanged_);
    stopWaiting();
    endJackpotShow();
    tester_->removeFromParent();
    if (machine_) machine_->prepareForUnload(nullptr);
    Kmoneylock::SlotmachineSpin.unlock();
    MoneyMeUI::showBalance();
}

bool SlotMachineFrame::doLink(const std::string& link, const SystemLink::Parameter& parameter) {
    if (link == "gemcentral-close") {  // it has music of its own
        if (fRevealed_ && machine_) machine_->playBackgroundMusic();
        return true;
    }
    if (link != "change-slotmachine" || !parameter.values || !fEntered_) return false;
    const DataSlotMachine* wanted = DataSlotMachine::find(parameter.values->text("game").value_or(""));
    const bool fTourney = parameter.values->number("tournament").value_or(0) != 0;
    const int named = int(parameter.values->number("range").value_or(0)), range = named > 0 ? named : usualBets();
    if (!wanted || (wanted == selected_ && range == betRange_ && !fTourney && !isTournament())) return true;
    const auto goOver = [this, wanted, range, fTourney] {
        if (!fTourney) {
            TourneyMan::inst().setTourneyPlaying(Tourney::None());
            waiting_ = nullptr;  // he has chosen to play for coins
        }
        betRange_ = range;
        change(*wanted);
    };
    // Who comes for a tournament was asked before he paid for it.
    if (!machine_ || machine_->getJackpotTokens() == 0 || wanted == selected_ || fTourney) {
        goOver();
    } else {
        SlotDialogs::confirmChange(*this, {this, goOver});
    }
    return true;
}

// The space bar spins, unless something else has the focus or covers the machine.
void SlotMachineFrame::onKey(KeyboardEvent& event) {
    if (event.keyCode() != key::Space || event.isRepeat() || SpriteStage2d::focus()) return;
    if (!machine_ || !machine_->visible() || !stage() || !stage()->isReached(*machine_)) return;
    event.preventDefault();
    event.stopPropagation();
    machine_->onPressSpin();
}

void SlotMachineFrame::onBackground() {
    if (!Future::fEnabled()) return;
    inform(FS("HMMM..."), FS("And what, pray tell, do you think YOU'RE doing here?"), this);
    stage2d()->addChild(tester_);
    tester_->setPosition(5, 90);
}

// --- messages ---

void SlotMachineFrame::onMessage(const Message& message) {
    const MessageBody& body = message.getBody();
    const MsgTag& tag = message.getTag();
    if (tag == MsgTag::kTagMessageSavePhotos) return onPhotoSaved(readRecord<SavePhotosReply>(body));
    if (!machine_) return;
    if (tag == MsgTag::kTagMessageGetSlotMachineDetails) {
        onDetails(readRecord<SlotMachineDetails>(body));
    } else if (tag == MsgTag::kTagMessagePlaySlotMachine) {
        onPlay(readRecord<SlotMachinePlay>(body));
    } else if (tag == MsgTag::kTagMessageSlotMachinePowerUp) {
        onPowerUp(readRecord<SlotPowerUp>(body));
    } else if (tag == MsgTag::kTagMessageBuyJackpotTokens) {
        const auto tokens = readRecord<JackpotTokens>(body);
        if (tokens.error.fSuccess()) return machine_->setJackpotTokens(tokens.tokens);
        inform(LS("dialog.title_sorry"),
               LS(tokens.error == Kserror::InsufficientMoney ? "quickshop.buying.not_enough_gems"
                                                             : "slotmachine.noanswer"),
               this);
    }
}

void SlotMachineFrame::onDetails(const SlotMachineDetails& details) {
    if (details.gameID != machine_->getGameID()) return;
    if (machine_->isSpinning()) return lookAnew();  // he was quicker: the reels and his stake stay as they are
    stopWaiting();
    enableList(true);
    if (!details.error.fSuccess()) return noAnswer();
    setProgressive(std::max(0.0, double(details.progressiveJackpot) - kRollsUp), false);
    setProgressive(double(details.progressiveJackpot));
    if (isTournament()) {
        credits_->setValue(details.tournamentCredits);
        score_->setValue(double(details.tournamentScore));
        TourneyMan::inst().tourneyPlaying().setScoreAndCredits(score_, credits_);
    }
    purseThen_ = credits();
    machine_->updateSlotMachineFromMessage(details, betRange_);
    machine_->setUIEnabled(true);
}

void SlotMachineFrame::onPlay(const SlotMachinePlay& play) {
    stopWaiting();
    enableList(true);
    if (!machine_->isSpinning()) return;
    if (!play.error.fSuccess()) {
        if (isTournament() && play.error == Kserror::InsufficientMoney) {  // its time is over
            machine_->stopReels();
            return popUpTourneyEntryComplete();
        }
        Output::warn("SlotMachineFrame: onSlotMachineResult got error " + std::to_string(play.error.code()));
        return refused(play.error);
    }
    staked_ = 0;
    if (play.debugResult) {
        tester_->setText(*play.debugResult);
        return machine_->stopReels();
    }
    if (double(play.progressiveJackpot) < getProgressive()) {  // it has fallen
        setProgressive(std::max(0.0, double(play.progressiveJackpot) - kRollsUp), false);
    }
    setProgressive(double(play.progressiveJackpot));
    tester_->setPlay(play, machine_->getTotalBet());
    plays_ += play.numPlays();
    lastPlay_ = play;
    machine_->completeReelSpin(play);
}

void SlotMachineFrame::onPowerUp(const SlotPowerUp& result) {
    stopWaiting();
    if (!machine_->isSpinning()) return;
    if (!result.error.fSuccess()) {
        Output::warn("Slot Machine: Bonus game error " + std::to_string(result.action));
        return refused(result.error);
    }
    hideWinnings();
    SystemLink::navigateTo("hidechat");
    machine_->onPowerUp(result);
}

// A very slow line brings late what he has paid for; one that breaks doesn't.
void SlotMachineFrame::await() {
    stopWaiting();
    const bool fAway = ClientSocket::isAway(ClientSocket::kTypeTown);
    patience_ = Delayer::call(fAway ? kPatience : WaitBox::kPatience, {this, &SlotMachineFrame::noAnswer});
}

void SlotMachineFrame::stopWaiting() {
    if (patience_) std::exchange(patience_, nullptr)->cancel();
}

void SlotMachineFrame::noAnswer() { stopFor("slotmachine.noanswer"); }

void SlotMachineFrame::refused(Kserror why) {
    why == Kserror::InsufficientMoney ? stopFor("quickshop.buying.not_enough_coins") : noAnswer();
}

// What he has stands at the top again, and he may go on.
void SlotMachineFrame::stopFor(const char* why) {
    stopWaiting();
    // Who was told so doubles nothing any more once he is back.
    Deeds::forget(ClientSocket::kTypeTown, [](MsgTag kind) { return kind == MsgTag::kTagMessageSlotMachinePowerUp; });
    enableList(true);
    if (machine_ && machine_->isSpinning()) {
        machine_->stopReels();
        if (const double staked = std::exchange(staked_, 0)) updateChipCount(staked, false);
        lookAnew();
    }
    static Weak<DialogMessageBox> told;
    if (const auto before = told.lock(); before && before->stage()) return;  // the line is still away
    const auto box = make<DialogMessageBox>(LS("dialog.title_sorry"), LS(why));
    box->showFor(*this);
    told = box;
}

static const Components::Entry<SlotMachineFrame> kSlotMachineFrameModule("slotmachine");

}  // namespace zantalia
