#include "client/slots/SlotMachineFrame.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/catalog/KjackpotBenefit.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/catalog/Tourney.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/URLHelper.h"
#include "client/mail/album/DialogFBPhotoMessage.h"
#include "client/model/Pcache.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shopping/CharmLuck.h"
#include "client/slots/DialogJackpotShare.h"
#include "client/slots/tourney/SpriteTourneyEnd.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/RoomRequest.h"
#include "runtime/InputEvents.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kMachineAt{6, 53};
static constexpr double kAreaWidth = 642, kAreaHeight = 482;
static constexpr double kPatience = 10000;
static constexpr int kTokensForGem = 20, kPlaysBetweenOffers = 50, kLeastStake = 9;

static const SlotTheme* const kMachines[] = {&SlotTheme::ZizirUraz(), &SlotTheme::VodedudoJackpot()};

SlotMachineFrame::SlotMachineFrame() {
    setName("slotMachineFrame");
    cabinet_ = addChild(ArtLibrary::create("SlotMachine_Background"));
    SpriteHelper::replaceTextWithLocalizedStrings(cabinet_.get());
    pot_ = addChild(TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(18, "FFF_LT65Bold", Colors::White)));
    progressive_ = make<NumberTweened>(0, NumberTweened::Function(this, [this](double value) {
                                           pot_->setText(FS(StringUtils::formatInteger(value)));
                                           pot_->setPosition(328 - pot_->width() / 2, 19);
                                       }));
    auto help = addChild(make<SpriteButtonText>(Kbutton::Small(), FS("?"),
                                                Btncontrol::Function(this,
                                                                     [this] {
                                                                         if (machine_) machine_->showPaytable();
                                                                     }),
                                                32, 28));
    help->setName("paytable");
    help->setPosition(612, 11);
    buildList();
    const auto sound = [](const char* file) {
        const std::string url = URLHelper::urlWithVersion(std::string("i/world/slotmachine/sounds/") + file);
        return make<RoomSound>(Interface::imagePathOffset() + url, -1, 0.7, true);
    };
    payout_ = sound("payout.mp3");
    jackpot_ = sound("jackpot.mp3");
}

SlotMachineFrame::~SlotMachineFrame() {
    CharmLuck::coinJackpot = 0;
}

// --- machines ---

void SlotMachineFrame::buildList() {
    static const ComboBoxStyles style{"SlotMachine_ComboBox_Header_Open_Down",
                                      "SlotMachine_ComboBox_Header_Open_Down",
                                      "SlotMachine_ComboBox_Header_MouseOver",
                                      "SlotMachine_ComboBox_Header",
                                      "ComboBox_Expander_Up",
                                      "ComboBox_Expander_Up"};
    list_ = addChild(make<SpriteCombobox>(180, SpriteCombobox::Options{.dyBoxHeight = 36, .style = &style}));
    list_->setName("machines");
    list_->setPosition(6, 7);
    for (const SlotTheme* theme : kMachines) {
        const auto entry = [&](double height) {
            auto row = make<Sprite>();
            row->graphics().beginFill(0, 0);
            row->graphics().drawRect(0, 0, 150, height);
            const char* icon = theme == kMachines[0] ? "SlotMachine_Icon_Sushi" : "SlotMachine_Icon_Vodedudo";
            row->addChild(ArtLibrary::create(icon))->setPosition(5, (height - 20) / 2);
            auto name =
                TextHelper::buildDialogText(FS(theme->title), TextHelper::setFormat(12, "FFF_LT65Bold", Colors::White));
            row->addChild(name)->setPosition(30, (height - name->height()) / 2);
            row->setMouseChildren(false);
            return row;
        };
        list_->addItem(entry(30), entry(24), theme->key);
    }
    list_->addEventListener(SpriteCombobox::SELECTED_ITEM_CHANGED, {this, &SlotMachineFrame::onListChanged});
}

void SlotMachineFrame::selectListed(const std::string& key) {
    fSelecting_ = true;
    list_->selectItemByValue(key);
    fSelecting_ = false;
}

static const SlotTheme* themeOf(const std::string& key) {
    for (const SlotTheme* theme : kMachines) {
        if (theme->key == key) return theme;
    }
    return nullptr;
}

void SlotMachineFrame::onListChanged() {
    if (fSelecting_) return;
    const SlotTheme* wanted = themeOf(list_->getSelectedValue().text().value_or(""));
    if (!wanted || !machine_ || &machine_->theme() == wanted) return;
    TourneyMan::inst().setTourneyPlaying(Tourney::None());
    if (machine_->getJackpotTokens() == 0) return load(*wanted);
    selectListed(machine_->theme().key);  // until he says yes
    ask(LS("slotmachine.change.title"), LS("slotmachine.change.text"), {this, [this, wanted] {
                                                                            selectListed(wanted->key);
                                                                            load(*wanted);
                                                                        }});
}

void SlotMachineFrame::load(const SlotTheme& theme) {
    endJackpotShow();
    hideWinnings();
    if (machine_) {
        machine_->prepareForUnload();
        machine_->removeFromParent();
    }
    Kmoneylock::SlotmachineSpin.unlock();
    MoneyMeUI::showBalance();
    machine_ = make<SlotMachine>(theme, *this);
    machine_->setName(theme.key);
    machine_->setPosition(kMachineAt.x, kMachineAt.y);
    machine_->setScale(kAreaWidth / theme.width);
    addChildAt(machine_, 1);
    machine_->showCoins(coins());
    if (fRevealed_) machine_->playBackgroundMusic();
    getSlotMachineDetails();
}

void SlotMachineFrame::getSlotMachineDetails() {
    list_->setClickable(false);
    make<SreqGetSlotMachineDetails>(machine_->theme().gameID, 1, tourney())->send();
}

// --- the room ---

void SlotMachineFrame::onStart() {
    linkHandler_ = {this, &SlotMachineFrame::doLink};
    SystemLink::addHandler(linkHandler_);
    SystemLink::navigateTo("setsleep?enabled=false");
    keys_ = {this, &SlotMachineFrame::onKey};
    stage2d()->addEventListener("keyDown", keys_, true, 100);
    coinsChanged_ = {this, [this] {
                         if (machine_ && !machine_->isSpinning()) machine_->showCoins(coins());
                     }};
    MoneyMeUI::coin().addEventListener("change", coinsChanged_);
}

void SlotMachineFrame::onReveal() {
    fRevealed_ = true;
    if (machine_) machine_->playBackgroundMusic();
    welcome();
}

// Once on each device, in the main world.
void SlotMachineFrame::welcome() {
    constexpr char kSeen[] = "slots_welcome";
    if (!fRevealed_ || !machine_ || Kworld::current().fDazmora() || SharedObjectHelper::readBoolean(kSeen)) return;
    SharedObjectHelper::write(kSeen, true, true);
    const FString text =
        fUseCoins_
            ? FS("Bet Coins for a chance to win big!\n\nFor an even bigger win, buy Jackpot Tokens and play for a "
                 "chance to win the Progressive Jackpot!")
            : FS("Play for fun, these machines are free!");
    make<DialogMessageBox>(FS("Welcome!"), text, DialogBase2::Dlbs{make<Dlb>(FS("Play!"))}, 360)->showModal();
}

void SlotMachineFrame::onMyEntry() {
    if (std::exchange(fHere_, true)) return;
    const Player* me = Pcache::playerMe();
    fUseCoins_ = !me || me->isAdult();
    const SlotTheme* wanted = nullptr;
    if (const RoomRequest* request = world().getRoomRequest()) {
        wanted = themeOf(request->details().getString(Tag::kTagGameName));
    }
    if (!wanted) wanted = kMachines[0];
    selectListed(wanted->key);
    load(*wanted);
    welcome();
}

void SlotMachineFrame::onMyExit() {
    TourneyMan::inst().setTourneyPlaying(Tourney::None());
    SystemLink::removeHandler(linkHandler_);
    SystemLink::navigateTo("setsleep?enabled=true");
    stage2d()->removeEventListener("keyDown", keys_, true);
    MoneyMeUI::coin().removeEventListener("change", coinsChanged_);
    if (patience_) patience_->cancel();
    endJackpotShow();
    if (machine_) machine_->prepareForUnload();
    Kmoneylock::SlotmachineSpin.unlock();
    MoneyMeUI::showBalance();
}

bool SlotMachineFrame::doLink(const std::string& link, const SystemLink::Parameter& parameter) {
    if (link != "change-slotmachine" || !parameter.values) return false;
    const std::string key = parameter.values->get("game").text().value_or("");
    const SlotTheme* wanted = themeOf(key);
    const bool fTourney = parameter.values->get("tournament").number().value_or(0) != 0;
    if (!fTourney) TourneyMan::inst().setTourneyPlaying(Tourney::None());
    if (!wanted || !machine_) return true;
    if (fTourney) {
        selectListed(key);
        load(*wanted);
    } else if (&machine_->theme() != wanted) {
        list_->selectItemByValue(key);
    }
    return true;
}

// The space bar spins, and writes no blank into the chat line.
void SlotMachineFrame::onKey(KeyboardEvent& event) {
    if (event.keyCode() != key::Space || !machine_ || !machine_->parent() || event.isRepeat()) return;
    const auto* field = dynamic_cast<LocaleTextField*>(SpriteStage2d::focus());
    if (field && !field->text().empty()) return;
    event.preventDefault();
    event.stopPropagation();
    machine_->onPressSpin(false);
}

// --- messages ---

void SlotMachineFrame::onMessage(const Message& message) {
    if (!machine_) return;
    const MessageBody& body = message.getBody();
    if (message.getTag() == MsgTag::kTagMessageGetSlotMachineDetails) {
        const auto details = readRecord<SlotMachineDetails>(body);
        list_->setClickable(true);
        if (!details.error.fSuccess() || details.gameID != machine_->theme().gameID) return;
        setProgressive(std::max(0.0, double(details.progressiveJackpot) - 14400), false);
        setProgressive(double(details.progressiveJackpot), true);
        if (tourney()) {
            credits_ = details.tournamentCredits;
            machine_->showCoins(credits_);
            SlotMachineDetails played = details;
            played.betRangesText = "1,2,3,4,5";
            machine_->setDetails(played);
        } else {
            machine_->setDetails(details);
        }
    } else if (message.getTag() == MsgTag::kTagMessagePlaySlotMachine) {
        const auto play = readRecord<SlotMachinePlay>(body);
        if (patience_) patience_->cancel();
        if (!machine_->isSpinning()) return;
        if (!play.error.fSuccess()) return noAnswer();
        plays_ += play.numPlays();
        setProgressive(double(play.progressiveJackpot), true);
        benefit_ = play.benefit;
        benefitCoins_ = play.jackpotCoins();
        machine_->completeReelSpin(play);
    } else if (message.getTag() == MsgTag::kTagMessageSlotMachinePowerUp) {
        const auto result = readRecord<SlotPowerUp>(body);
        if (patience_) patience_->cancel();
        if (!machine_->isSpinning()) return;
        if (!result.error.fSuccess()) return noAnswer();
        hideWinnings();
        SystemLink::navigateTo("hidechat");
        machine_->onBonusResult(result);
    } else if (message.getTag() == MsgTag::kTagMessageSavePhotos) {
        if (body.getBoolean(Tag::kTagInvalid)) {
            make<DialogMessageBox>(FString(LS("shell.camera.errortitle")), FS(body.getString(Tag::kTagText)))
                ->showModal();
        }
        const Kserror error = body.getKserror();
        if (error != Kserror::InsufficientInventorySpace && error != Kserror::Unknown) return;
        const char* why = error == Kserror::Unknown ? "unknown" : "nospace";
        make<DialogMessageBox>(FString(LS("shell.camera.errortitle")),
                               FString(LS(std::string("slotmachine.photosave.error.") + why)))
            ->showModal();
    } else if (message.getTag() == MsgTag::kTagMessageBuyJackpotTokens) {
        const auto tokens = readRecord<JackpotTokens>(body);
        if (tokens.error.fSuccess()) machine_->setJackpotTokens(tokens.tokens);
    }
}

void SlotMachineFrame::await() {
    if (patience_) patience_->cancel();
    patience_ = Delayer::call(kPatience, {this, &SlotMachineFrame::noAnswer});
}

void SlotMachineFrame::noAnswer() {
    if (!machine_ || !machine_->isSpinning()) return;
    machine_->giveUp();
    make<DialogMessageBox>(FString(LS("slotmachine.noanswer.title")), FString(LS("slotmachine.noanswer")))->showModal();
}

void SlotMachineFrame::setProgressive(double value, bool fAnimate) {
    if (Kworld::current().fDazmora()) CharmLuck::coinJackpot = int(value);
    progressive_->setValue(value, fAnimate ? 250 : 0);
}

// --- money ---

bool SlotMachineFrame::canAffordBet(double total) const {
    return (!fUseCoins_ && !tourney()) || coins() >= total;
}

double SlotMachineFrame::coins() const {
    if (tourney()) return credits_;
    return fUseCoins_ ? MoneyMeUI::coin().value() : chips_;
}

void SlotMachineFrame::play(int paylines, int betPerLine, bool fForJackpot) {
    list_->setClickable(false);
    endJackpotShow();
    hideWinnings();
    const double stake = double(paylines) * betPerLine;
    if (tourney()) {
        credits_ -= stake;
    } else if (fUseCoins_) {
        Kmoneylock::SlotmachineSpin.lock(this);
        MoneyMeUI::coin().addValue(&Kmoneylock::SlotmachineSpin, -stake);
    } else {
        chips_ -= stake;
    }
    machine_->showCoins(coins());
    SystemLink::navigateTo("notifyBetPlaced");
    make<SreqPlaySlotMachine>(machine_->theme().gameID, paylines, betPerLine, fForJackpot)->send();
    await();
}

void SlotMachineFrame::askBonus(SlotPowerUp::Action action) {
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageSlotMachinePowerUp);
    message->addInteger(Tag::kTagGameID, machine_->theme().gameID);
    message->addInteger(Tag::kTagAction, int(action));
    world().sendMessage(*message);
    await();
}

// From which win on a picture is offered: more and more stakes as the player rises.
static double photoRatio(int level) {
    return level < 5 ? 10 : 10 + std::pow(std::min(level, 20) - 5, 2) / 22.5;
}

void SlotMachineFrame::showWinnings(double winnings, double stake) {
    const bool fBig = winnings >= stake * kBigWin && !tourney();
    if (tourney()) {
        // They count for his place, not for his purse.
    } else if (fUseCoins_) {
        MoneyMeUI::coin().addValue(&Kmoneylock::SlotmachineSpin, winnings, 1000);
    } else {
        chips_ += winnings;
    }
    world().startAnimation(myId(), "cheer");
    payout_->play();
    if (winnings_) winnings_->removeFromParent();
    winnings_ = addChild(make<BigMoney>(kAreaWidth));
    winnings_->setAmount(winnings);
    winnings_->setPosition(kMachineAt.x + kAreaWidth / 2, kMachineAt.y + kAreaHeight / 2 - 60);
    make<TweenHelper>(winnings_, "scaleX", 0, 1, 750, Easing::bounceOut)->start();
    make<TweenHelper>(winnings_, "scaleY", 0, 1, 750, Easing::bounceOut)->start();
    if (fBig) {
        jackpotShow_ = make<Sprite>();
        jackpotShow_->setTouchable(false);
        auto rays = ArtLibrary::create<Clip>("SlotMachine_Jackpot_Animation");
        auto confetti = ArtLibrary::create<Clip>("MC_jackpot_overlay");
        jackpotShow_->addChild(rays)->setPosition(kAreaWidth / 2, kAreaHeight / 3 + 20);
        jackpotShow_->addChild(confetti)->setPosition(kAreaWidth / 2 - 330, kAreaHeight / 3 - 130);
        ClipHelper::playRealtime(rays.get(), 1, rays->totalFrames(), 24, {}, nullptr, true, 60);
        ClipHelper::playRealtime(confetti.get(), 1, confetti->totalFrames(), 24, {}, nullptr, true, 1);
        jackpotShow_->setPosition(kMachineAt.x, kMachineAt.y);
        addChildAt(jackpotShow_, childIndex(winnings_.get()));
        jackpot_->play();
        const Player* me = Pcache::playerMe();
        if (Kworld::current().fDazmora() && me && winnings >= stake * photoRatio(int(me->level)) && !fSpinsItself()) {
            Delayer::call(800, {this, [this, winnings] { takePhoto(winnings); }});
        }
        if (Kworld::current().fDazmora() && me && me->fPublishBigSlotWins()) {
            const std::string &title = machine_->theme().title, won = StringUtils::formatInteger(winnings);
            const LString line = me->level < 5 ? LS("slotmachine.jackpot.chat.underfive", title)
                                               : LS("slotmachine.jackpot.chat", won, title);
            world().sendChat(myId(), line.toString(), "FFF_LT55,11,ffcc00,,0");
        }
    } else {
        Delayer::call(2200, {this, &SlotMachineFrame::hideWinnings});
    }
    if (const auto benefit = std::exchange(benefit_, std::nullopt)) showBenefit(*benefit);
    KpopupFirstCharmPayout::Slots.trigger();
    SystemLink::navigateTo("updatetotems");
}

// What a charm has added to the jackpot.
void SlotMachineFrame::showBenefit(const JackpotBenefit& benefit) {
    const KjackpotBenefit& kind = KjackpotBenefit::fromID(benefit.type);
    if (kind == KjackpotBenefit::BonusJackpot_2xJackpot_2for1Charm) {
        CharmLuck::jackpotId = benefit.id;
        CharmLuck::jackpotUserId = benefit.userId;
    }
    make<DialogMessageBox>(LS("slotmachine.benefit.title"), LS("slotmachine.benefit." + std::to_string(kind.value()),
                                                               StringUtils::formatInteger(double(benefitCoins_))))
        ->showModal();
}

// Of the machine with all that lies over it.
void SlotMachineFrame::takePhoto(double winnings) {
    if (!winnings_ || !jackpotShow_) return;
    photo_ = std::make_shared<Pixels>(int(kAreaWidth), int(kAreaHeight), 0xFF000000);
    PixelTools::draw(*photo_, *this, Matrix{1, 0, 0, 1, -kMachineAt.x, -kMachineAt.y});
    save_ = addChild(make<SpriteButtonText>(Kbutton::Positive(), LS("slotmachine.button.save"),
                                            Btncontrol::Function(this, [this, winnings] { savePhoto(winnings); }), 190,
                                            44));
    save_->setPosition(kMachineAt.x + (kAreaWidth - save_->width()) / 2, kMachineAt.y + kAreaHeight / 2 + 20);
    if (SocialHelper::isConnected()) offerToShare(winnings);
}

void SlotMachineFrame::offerToShare(double winnings) {
    const std::string words =
        LS("slotmachine.share.message", StringUtils::formatInteger(winnings), machine_->theme().title).toString();
    const auto post = [photo = photo_, words] { DialogFBPhotoMessage::postPhotos({photo}, {words}, "jackpotPhoto"); };
    const auto share = [words] {
        SocialHelper::publishTouch({.trackingTag = "jackpot",
                                    .stTitle = LS("slotmachine.share.title").toString(),
                                    .stDescription = words,
                                    .imgUrl = Interface::imagePathOffset() + "i/qv/partners/shared/jackpot.png",
                                    .stAction = LS("spin.share.dialog.confirmation").toString()});
    };
    make<DialogJackpotShare>(photo_, DialogJackpotShare::Function(this, post),
                             DialogJackpotShare::Function(this, share))
        ->showModal();
}

void SlotMachineFrame::savePhoto(double winnings) {
    hideWinnings();
    constexpr int kJpeg = 2;
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageSavePhotos);
    MessageBody& photo = message->createChild(Tag::kTagPhoto);
    photo.addInteger(Tag::kTagFormat, kJpeg);
    photo.addByteArray(Tag::kTagImage, encodeJpeg(*photo_, 80));
    photo.addString(
        Tag::kTagDescription,
        LS("slotmachine.share.message", StringUtils::formatInteger(winnings), machine_->theme().title).toString());
    photo.addInteger(Tag::kTagPlace, 0);
    world().sendMessage(*message);
}

void SlotMachineFrame::hideWinnings() {
    if (save_) std::exchange(save_, nullptr)->removeFromParent();
    endJackpotShow();
    const Ref<BigMoney> flying = std::exchange(winnings_, nullptr);
    if (!flying) return;
    make<TweenHelper>(flying, "scaleX", 1, 0, 400)->start();
    make<TweenHelper>(flying, "scaleY", 1, 0, 400)->start();
    make<TweenHelper>(flying, "x", flying->x(), kMachineAt.x + 140, 400)->start();
    make<TweenHelper>(flying, "y", flying->y(), kMachineAt.y + 365, 400)->start(0, true);
}

void SlotMachineFrame::endJackpotShow() {
    if (!jackpotShow_) return;
    for (const Ref<DisplayObject>& clip : jackpotShow_->children()) {
        ClipHelper::stopRealtime(dynamic_cast<Clip*>(clip.get()));
    }
    jackpotShow_->removeFromParent();
    jackpotShow_ = nullptr;
}

// The whole town may read it.
void SlotMachineFrame::wonJackpot(double winnings) {
    const Player* me = Pcache::playerMe();
    if (!me) return;
    const std::string won = me->getName() + " just won " + std::to_string(std::int64_t(winnings));
    const bool fSushi = &machine_->theme() == kMachines[0];
    SystemLink::toast((fSushi ? "Banzai! " + won + " coins playing Zizir Uraz!"
                              : "BLING BLING! " + won + " chips playing Vodedudo Jackpot") +
                      "&icon=Coin_Big&link=place/slotmachine/" + machine_->theme().key);
}

// In the casino world, for who has set it so.
bool SlotMachineFrame::fSpinsItself() const {
    const Player* me = Pcache::playerMe();
    return Kworld::current().fDazmora() && me && me->fEnableAutoSpin();
}

void SlotMachineFrame::spinOver() {
    Kmoneylock::SlotmachineSpin.unlock();
    MoneyMeUI::showBalance();
    machine_->showCoins(coins(), 1000);
    list_->setClickable(true);
    if (tourney()) {
        if (credits_ < kLeastStake) endTourney();
        return;
    }
    if (plays_ < kPlaysBetweenOffers) return;
    plays_ = 0;
    const Player* me = Pcache::playerMe();
    if (me && fUseCoins_ && me->getGems() > 0 && !fSpinsItself()) buyTokens();
}

std::int64_t SlotMachineFrame::tourney() {
    const Tourney& playing = TourneyMan::inst().tourneyPlaying();
    return &playing == &Tourney::None() ? 0 : playing.id->v().to64();
}

void SlotMachineFrame::endTourney() {
    const Ref<Tourney> played(&TourneyMan::inst().tourneyPlaying());
    played->ktourneystatus = &Ktourneystatus::UsedAllCredits;
    SpriteTourneyEnd::show(played, machine_->theme().title);
    TourneyMan::inst().setTourneyPlaying(Tourney::None());
    machine_->showCoins(coins());
    getSlotMachineDetails();  // from here on for coins again
}

void SlotMachineFrame::noCoins() {
    if (tourney()) return endTourney();
    if (Kworld::current().fDazmora()) {
        return SpriteFirstOutOfCoins::show({this, [] {
                                                ask(LS("slotmachine.broke.title"), LS("slotmachine.broke.coins"),
                                                    [] { SystemLink::navigateTo("menu/coin"); });
                                            }});
    }
    make<DialogMessageBox>(FString(LS("slotmachine.broke.title")), FString(LS("slotmachine.broke.text")))->showModal();
}

void SlotMachineFrame::buyTokens() {
    const Player* me = Pcache::playerMe();
    const std::string pot = StringUtils::formatInteger(progressive_->value());
    if (!me || me->getGems() < 1) {
        return ask(LS("slotmachine.gems.title"), LS("slotmachine.gems.text", pot),
                   {this, [] { SystemLink::navigateTo("payment/buygems"); }});
    }
    ask(LS("slotmachine.tokens.title"), LS("slotmachine.tokens.text", kTokensForGem, pot),
        {this, [this] {
             if (machine_) make<SreqBuyJackpotTokens>(kTokensForGem, 1, machine_->theme().gameID)->send();
         }});
}

// In the machine's place, as large as the machine.
void SlotMachineFrame::showBonusGame(const Ref<BonusGame>& game) {
    machine_->setVisible(false);
    game->setPosition(kMachineAt.x, kMachineAt.y);
    game->setScale(kAreaWidth / BonusGame::kWidth);
    addChild(game);
}

}  // namespace zantalia
