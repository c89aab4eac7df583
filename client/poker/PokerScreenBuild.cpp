// The card table's screen: what it is made of.
#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LString.h"
#include "client/core/text/StringUtils.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using runtime::Clip;
using runtime::Listener;
using runtime::make;
using runtime::Point;
using runtime::Rect;
using runtime::TextAlign;
using runtime::TextFormat;

// Indexed by position on the screen, not by seat number: place 0 is the player's own, as
// positionOf counts them.
static constexpr Point kSeatPlaces[] = {{108, 258}, {253, 217}, {399, 199}, {545, 199}, {704, 217}, {839, 258}};
static_assert(std::size(kSeatPlaces) == PokerRoomData::SEATS);
static constexpr double kResultHold = 5000, kBlink = 1000;
// The order counts: buildActionPanel pairs these with its words by index and treats 0 as fold and
// 3 as raise.
static constexpr const char* kActionButtons[] = {"buttonFold", "buttonCheck", "buttonCall", "buttonRaise"};
// playByItself compares the chosen name with these same strings, so a name changed here must
// change there too.
static constexpr const char* kAutoChoices[] = {"buttonCheck", "buttonCallAny", "buttonAllIn"};

// --- helpers ---

Ref<Clip> ZantaliaPokerGameUI::partOf(runtime::Container& parent, const std::string& name) {
    // Throws when the part is missing or isn't a Clip, so callers can use the result without
    // testing it, and a drawing that doesn't fit the code fails at once with the part's name.
    runtime::DisplayObject* part = parent.childByName(name);
    Clip* clip = dynamic_cast<Clip*>(part);
    if (!clip) throw std::logic_error("The card table's drawing has no " + name);
    return Ref<Clip>(clip);
}

// Like partOf, but the pointer is borrowed: the field belongs to its parent and must not be kept
// longer than that.
runtime::TextField* ZantaliaPokerGameUI::textOf(runtime::Container& parent, const char* name) {
    auto* field = dynamic_cast<TextField*>(parent.childByName(name));
    if (!field) throw std::logic_error(std::string("The card table's drawing has no text ") + name);
    return field;
}

// Also makes the field visible, which showPlayer relies on: it hides the raise amount at a new
// round and shows it again simply by setting a number.
void ZantaliaPokerGameUI::setNumber(runtime::Container& parent, const char* name, int value) {
    TextField* field = textOf(parent, name);
    field->setText(StringUtils::formatInteger(value));
    field->setVisible(true);
}

Ref<LocaleTextField> ZantaliaPokerGameUI::addLabel(runtime::Container& parent, const Rect& box, const FString& text,
                                                   const Label& look) {
    auto label = make<LocaleTextField>();
    label->setDefaultTextFormat({.font = look.font, .size = look.size, .color = look.color, .align = look.align});
    label->setSize(box.width, box.height);
    label->setPosition(box.x, box.y);
    // Labels lie on top of buttons, and must let the press through to what is below.
    label->setTouchable(false);
    label->setReduceFontSizeToFit(true);
    label->setText(text);
    return parent.addChild(label);
}

// The drawing holds a named part that marks where the text belongs. Its bounds are taken in the
// parent's own coordinates, because the label becomes a child of the same parent.
Ref<LocaleTextField> ZantaliaPokerGameUI::addLabelAt(runtime::Container& parent, const char* place, const FString& text,
                                                     const Label& look) {
    const runtime::DisplayObject* box = parent.childByName(place);
    if (!box) throw std::logic_error(std::string("The card table's drawing has no place ") + place);
    return addLabel(parent, box->bounds(&parent), text, look);
}

// Unlike partOf, a missing place isn't an error here: the result is then a default Point.
Point ZantaliaPokerGameUI::placeOf(const std::string& name) const {
    const runtime::DisplayObject* place = table_->childByName(name);
    return place ? place->position() : Point();
}

// --- cards ---

static constexpr const char* kSuits[] = {"mcSpades", "mcHearts", "mcClubs", "mcDiamonds"};

// Turns a card on its back and makes it visible, with suit, number and flip hidden. Callers that
// want no card to be seen must hide it afterwards, as buildTable does.
void ZantaliaPokerGameUI::initCard(Clip& card) {
    for (const char* suit : kSuits) partOf(card, suit)->setVisible(false);
    textOf(card, "txtCardNumber")->setVisible(false);
    const Ref<Clip> flip = partOf(card, "mcFlip");
    flip->gotoAndStop(1);
    flip->setVisible(false);
    card.childByName("mcBack")->setVisible(true);
    card.setVisible(true);
}

void ZantaliaPokerGameUI::showMyCard(Clip* card, const poker::Card& face) {
    constexpr std::uint32_t kRed = 0xFB0505;
    // A negative value stands for a card that isn't known; it stays as initCard left it, on its
    // back.
    if (!card || face.value < 0) return;
    // The suit's name must give one of kSuits once "mc" is put before it; otherwise no suit is
    // shown.
    const std::string shown = "mc" + face.getSuit(false);
    for (const char* suit : kSuits) partOf(*card, suit)->setVisible(shown == suit);
    TextField* number = textOf(*card, "txtCardNumber");
    number->setTextColor(shown == "mcHearts" || shown == "mcDiamonds" ? kRed : Colors::Black);
    number->setText(face.getValue());
    number->setVisible(true);
    card->childByName("mcCardFront")->setVisible(true);
    card->childByName("mcBack")->setVisible(false);
}

// --- building ---

void ZantaliaPokerGameUI::setup(ZantaliaPokerCore& controller) {
    s_current = this;
    controller_ = &controller;
    main_ = make<runtime::Sprite>();
    // The order of these calls counts. Children added later lie above earlier ones, so the table
    // comes over the seats, and buildActionPanel needs checkout_, which buildTable makes.
    buildSeats();
    buildTable();
    buildActionPanel();
    buildAutoPlay();
    addChild(main_);
    // One banner for each betting round, found later by its index in banners_. They wait hidden
    // above the upper edge.
    for (int round = 0; round < 4; ++round) {
        const Ref<Clip> banner = ArtLibrary::create<Clip>("classTextStart");
        textOf(*banner, "label")->setText(LS("poker.round" + std::to_string(round)).toString());
        banner->setPosition(450, -300);
        banner->setVisible(false);
        banner->setTouchable(false);
        banners_.push_back(main_->addChild(banner));
    }
    // Made after the table and the panels, so that flying chips pass over them.
    chip_ = makeChips();
    for (Seat& seat : seats_) {
        for (Ref<Clip>& chips : seat.chips) chips = makeChips();
    }
    buildPopups();
    buildHelp();
    // Only made here, not started. When it runs out, checkForNextPokerState ends the hold of a
    // result and resets the timer for the next one.
    resultHold_ = make<runtime::Timer>(kResultHold, 1, Listener(this, &ZantaliaPokerGameUI::checkForNextPokerState));
    rebuyTimer_ = make<runtime::Timer>(kBlink, 0, Listener(this, &ZantaliaPokerGameUI::blinkRebuyWarning));
    rebuyTimer_->start();
    // buildTable has already added this text; adding it again moves it above what was added since.
    main_->addChild(rebuyText_);  // before the ferns
    setAutoPlay(kManual);
    for (const char* button : kActionButtons) setAnimationButtonState(button, "disabled");
    addActivity("Init State: 0");
}

// The stack starts small, hidden and deaf to the pointer, as a child of main_ and not of a seat,
// so its position is in the coordinates of the whole screen.
Ref<Clip> ZantaliaPokerGameUI::makeChips() {
    const Ref<Clip> chips = ArtLibrary::create<Clip>("classChipStack");
    chips->setScale(0.25);
    chips->gotoAndStop(1);
    chips->setVisible(false);
    chips->setTouchable(false);
    return main_->addChild(chips);
}

void ZantaliaPokerGameUI::buildSeats() {
    using Font = Klocalefont;
    for (int i = 0; i < kSeats; ++i) {
        // Filled as a local and moved into seats_ at the end. The Refs inside still point to the
        // same clips, so what was set up on them stays valid.
        Seat seat;
        seat.clip = ArtLibrary::create<Clip>("classPlayerInstance");
        seat.clip->setName("player" + std::to_string(i));
        seat.clip->setPosition(kSeatPlaces[i].x, kSeatPlaces[i].y);
        main_->addChild(seat.clip);
        for (int card = 0; card < 2; ++card) {
            seat.cards[card] = partOf(*seat.clip, "card" + std::to_string(card));
            initCard(*seat.cards[card]);
        }
        seat.name = addLabelAt(*seat.clip, "name", "", {Font::NORMAL, 14, Colors::Cream});
        // Begins with the waiting text, which showPlayer recognises and takes away once the player
        // is in a hand.
        seat.status = addLabelAt(*seat.clip, "status", LS("poker.waiting"), {Font::BOLD, 17, Colors::White});
        seat.raise = addLabelAt(*seat.clip, "raise", "", {Font::BOLD, 14, Colors::White});
        for (const auto& label : {seat.status, seat.raise})
            label->setFilters({runtime::Filter::glow(0x1C1338, 1, 3, 3, 6)});
        TextField* amount = textOf(*seat.clip, "txtRaiseAmount");
        amount->setFilters({runtime::Filter::glow(0x1C1338, 1, 3, 3, 6)});
        setMeant(*seat.clip, runtime::Meant::Outside);  // these stand on the backs of the cards
        if (i == 0) {
            // The player's own cards lie open: what he did stands below them, in one line.
            constexpr double kBelow = 189, kLeft = 20, kRight = 34;
            seat.status->setY(kBelow);
            seat.raise->setPosition(seat.raise->x() - kLeft, kBelow);
            amount->setPosition(amount->x() + kRight, kBelow + 1);
        }
        const Ref<Clip> result = partOf(*seat.clip, "mcResult");
        seat.rank = addLabelAt(*result, "rank", "", {Font::BOLD, 14.5, Colors::Ink});
        textOf(*result, "txtResultRed")->setVisible(false);
        // The result lies above the cards and what is written on them.
        seat.clip->addChild(result);
        result->setVisible(false);
        const Ref<Clip> win = partOf(*seat.clip, "mcWin");
        // Stopped and hidden until somebody wins; the script on its last frame then puts it away
        // again.
        win->gotoAndStop(1);
        win->setVisible(false);
        win->setFrameScript(win->totalFrames(), {this, &ZantaliaPokerGameUI::stopWin});
        partOf(*seat.clip, "mcDisplay")->gotoAndStop(1);
        partOf(*seat.clip, "mcLoading")->stop();
        for (const char* text : {"txtStake", "txtRaiseAmount"}) textOf(*seat.clip, text)->setText("");
        // showSeats makes it visible when a player sits here.
        seat.clip->setVisible(false);
        seats_.push_back(std::move(seat));
    }
}

// Called from the last frame of one seat's clip, but it stops and hides the clips of all seats, so
// several winners finish together.
void ZantaliaPokerGameUI::stopWin() {
    for (const Seat& seat : seats_) {
        const Ref<Clip> win = partOf(*seat.clip, "mcWin");
        win->gotoAndStop(win->totalFrames());
        win->setVisible(false);
    }
}

void ZantaliaPokerGameUI::buildTable() {
    using Font = Klocalefont;
    table_ = ArtLibrary::create<Clip>("classPokerTable");
    table_->setPosition(-45, -65);
    main_->addChild(table_);
    for (int i = 0; i < kTableCards; ++i) {
        const std::string number = std::to_string(i);
        // Each table card has two drawings: the one that lies there, and a skewed one for the way
        // to its place. Both start hidden.
        const Ref<Clip> card = partOf(*table_, "cardCommunity" + number),
                        flying = partOf(*table_, "communitySkew" + number);
        initCard(*card);
        initCard(*flying);
        card->setVisible(false);
        flying->setVisible(false);
        const Ref<Clip> flip = partOf(*flying, "mcFlip");
        // The script runs at the end of the flip, and reports the card only if the flip is
        // visible, because initCard hides flips that aren't in use. It captures a plain pointer: a
        // Ref held by the clip's own script would keep the clip alive for good.
        flip->setFrameScript(flip->totalFrames(), {this, [this, i, flip = flip.get()] {
                                                       flip->stop();
                                                       if (flip->visible()) cardFlipped(i);
                                                   }});
    }
    // Taken before showTableCards has moved a card, since that computes each card's height from
    // this value.
    cardsTop_ = partOf(*table_, "cardCommunity0")->y();
    partOf(*table_, "mcCoins")->gotoAndStop(1);
    textOf(*table_, "txtTotalPot")->setText(" 0");
    addLabelAt(*table_, "potLabel", LS("poker.pot"), {Font::BOLD, 14, Colors::Cream, TextAlign::Right});
    turnText_ = addLabelAt(*table_, "turnText", LS("poker.waitingForPlayers"), {Font::BOLD, 15, Colors::Cream});

    const Ref<Clip> dealer = partOf(*table_, "mcDealer");
    dealer->setButtonMode(true);
    runtime::DisplayObject* tip = dealer->childByName("mcTooltipBG");
    // Measured in the dealer's coordinates, where the label is added; four units stay free at
    // either side.
    const Rect box = tip->bounds(dealer.get());
    dealerTip_ = addLabel(*dealer, {box.x + 4, box.y + 3, box.width - 8, 36}, "", {Font::NORMAL, 12, Colors::Cream});
    dealerTip_->setWordWrap(true);
    dealerTip_->setText(LS("poker.dealerTooltip"));
    dealerTip_->setVisible(false);
    for (const bool fOver : {true, false}) {
        dealer->listen(fOver ? "rollOver" : "rollOut", this, [this, tip, fOver] {
            tip->setVisible(fOver);
            dealerTip_->setVisible(fOver);
        });
    }
    dealer->listen("click", this, &ZantaliaPokerGameUI::debugToggle);

    debug_ = partOf(*table_, "mcDebug");
    // Adding it again raises the log above the labels that the table has received meanwhile.
    table_->addChild(debug_);
    debug_->setVisible(false);
    for (const char* tab : {"radioActivity", "radioMessages"}) {
        const Ref<Clip> radio = partOf(*debug_, tab);
        radio->gotoAndStop(1);
        radio->setButtonMode(true);
        // The text inside must not become the target of the click, so the whole radio button
        // answers as one.
        radio->setMouseChildren(false);
        TouchButtonHelper::addClickSound(radio.get());
        radio->listen("click", this, [this, name = std::string(tab)] { clickLog(name); });
    }
    // Gives the tabs their labels and brings the two text fields into a defined state, with one
    // visible.
    clickLog("radioActivity");

    constexpr double kBesideMeter = 82, kWidth = 112;  // the token meter stands in the corner
    checkout_ = ArtLibrary::create<Clip>("classCheckoutButton");
    // The key is drawn three times, once for each state, so each drawing needs its own label.
    for (const char* layer : {"mcDefault", "mcOver", "mcDown"})
        addLabel(*partOf(*partOf(*checkout_, layer), "mc"), {0, -1, 72, 20}, LS("poker.checkout"),
                 {Font::BOLD, TextHelper::legible(14), Colors::White});
    // Makes a listener that shows one of the three drawings and hides the other two. The name is
    // copied into a string, so the listener doesn't depend on the caller's pointer.
    const auto look = [this](const char* shown) {
        return Listener(this, [this, shown = std::string(shown)] {
            for (const char* layer : {"mcDefault", "mcOver", "mcDown"})
                partOf(*checkout_, layer)->setVisible(shown == layer);
        });
    };
    // Called directly once, with an event made up for it, so that the key begins with a single
    // drawing visible.
    look("mcDefault")(*std::make_unique<runtime::Event>("set"));
    checkout_->addEventListener("mouseDown", look("mcDown"));
    checkout_->addEventListener("rollOver", look("mcOver"));
    checkout_->addEventListener("rollOut", look("mcDefault"));
    // A press may end or be lost without the pointer rolling out; without these the key would stay
    // drawn as pressed.
    for (const char* end : {"pressEnd", "pressLost"}) checkout_->addEventListener(end, look("mcDefault"));
    checkout_->listen("click", this, &ZantaliaPokerGameUI::cashoutClick);
    TouchButtonHelper::addClickSound(checkout_.get());
    checkout_->setButtonMode(true);
    checkout_->setMouseChildren(false);
    // The keys here share their left edge at 82. The warning stands right of the rebuy key, at 82
    // + 112 + 4 = 198.
    checkout_->setPosition(kBesideMeter, 478);
    checkout_->setVisible(false);
    main_->addChild(checkout_);

    rebuy_ = make<SpriteButtonText>(Kbutton::Standard(), LS("poker.rebuy"),
                                    Btncontrol::Function(this, &ZantaliaPokerGameUI::clickRebuyin), kWidth, 34);
    rebuy_->setPosition(kBesideMeter, 528);
    rebuy_->setVisible(false);  // until he has a seat
    chooseRoom_ = make<SpriteButtonText>(
        Kbutton::Standard(), LS("poker.differentRoom"), Btncontrol::Function(this, &ZantaliaPokerGameUI::onChooseRoom),
        kWidth, 34);
    chooseRoom_->setPosition(kBesideMeter, 568);
    main_->addChild(rebuy_);
    main_->addChild(chooseRoom_);
    rebuyText_ = addLabel(*main_, {kBesideMeter + kWidth + 4, 526, 76, 40}, "", {Font::BOLD, 14, Colors::Gold});
    rebuyText_->setWordWrap(true);
    rebuyText_->setText(LS("poker.rebuyWarning"));
    rebuyText_->setVisible(false);
}

void ZantaliaPokerGameUI::buildActionPanel() {
    using Font = Klocalefont;
    static constexpr const char* kWords[] = {"poker.fold", "poker.check", "poker.call", "poker.raise"};
    actions_ = ArtLibrary::create<Clip>("classNormalPlayInstance");
    actions_->setPosition(183, 492);
    // Inserting at the index of checkout_ puts the panel just below that key, and so below the
    // rebuy and room keys, which were added after it.
    main_->addChildAt(actions_, main_->childIndex(checkout_.get()));  // its palms reach behind the keys
    for (int i = 0; i < 4; ++i) {
        const std::string name = kActionButtons[i];
        const Ref<Clip> button = partOf(*actions_, name);
        addLabel(*button, {7, 77, 96, 20}, LS(kWords[i]), {Font::BOLD, 14, Colors::Cream});
        for (const char* layer : {"mcOff", "mcOver", "mcDown", "mcReact", "mcDisabled"}) {
            const Ref<Clip> clip = partOf(*button, layer);
            const bool fPress = std::string(layer) == "mcDown";
            // Each layer is an animation that stops on its last frame. Only mcDown reports the end
            // of a press, and only while visible, since a hidden layer may reach its last frame
            // too.
            clip->setFrameScript(clip->totalFrames(), {this, [this, clip = clip.get(), fPress] {
                                                           clip->stop();
                                                           if (fPress && clip->visible()) pressEnded();
                                                       }});
        }
        runtime::DisplayObject* hit = button->childByName("mcHit");
        // Added again so that it lies above the layers and the label and receives the pointer for
        // the whole button. The Ref holds it while it changes its place among the children.
        button->addChild(Ref<runtime::DisplayObject>(hit));
        hit->listen("rollOver", this, [this, name] { setAnimationButtonState(name, "over", false); });
        hit->listen("rollOut", this, [this, name] { setAnimationButtonState(name, "off", false); });
        // Check and call are two drawings with one handler: 1 and 2 both lead to clickCall.
        hit->listen("click", this, [this, i] {
            if (i == 0) return clickFold();
            i == 3 ? clickRaise() : clickCall();
        });
    }
    partOf(*actions_, "mcExtraFern")->setVisible(false);
    partOf(*actions_, "mcPalms")->gotoAndStop(2);
    partOf(*actions_, "mcTorches")->setVisible(false);
    // Check and call stand for the same decision, and showMyTurn shows one of them according to
    // the amount.
    partOf(*actions_, "buttonCheck")->setVisible(false);
    textOf(*actions_, "txtCallAmount")->setText("");
    callChip_ = makeChips();
    callChip_->setScale(0.1);
    // The chip is a child of main_, not of the panel, so the panel's position is added by hand:
    // 415 and 590. If the panel moves, these numbers must follow.
    callChip_->setPosition(183 + 232, 492 + 98);
}

void ZantaliaPokerGameUI::buildAutoPlay() {
    static constexpr const char* kWords[] = {"poker.auto.check", "poker.auto.callAny", "poker.auto.allIn"};
    autoPlay_ = ArtLibrary::create<Clip>("classAutoPlayInstance");
    autoPlay_->setPosition(650, 496);
    autoPlay_->setVisible(false);
    main_->addChild(autoPlay_);
    // The part that opens and closes, with the three choices. The toggle stays outside it and so
    // remains reachable while it is closed.
    const Ref<Clip> pilot = partOf(*autoPlay_, "mcAutoPilot");
    pilot->setVisible(false);
    for (int i = 0; i < 3; ++i) {
        const Ref<Clip> choice = partOf(*pilot, kAutoChoices[i]);
        addLabel(*choice, {30, 9, 98, 24}, LS(kWords[i]), {Klocalefont::BOLD, TextHelper::legible(12), Colors::Cream});
        choice->gotoAndStop(1);
        choice->setButtonMode(true);
        choice->setMouseChildren(false);
        for (const int frame : {2, 1}) {
            choice->listen(frame == 2 ? "rollOver" : "rollOut", this, [choice = choice.get(), frame] {
                // A choice on frame 3 keeps that frame when the pointer comes and goes; the others
                // change between 1 and 2.
                if (choice->currentFrame() != 3) choice->gotoAndStop(frame);
            });
        }
        TouchButtonHelper::addClickSound(choice.get());
        choice->listen("click", this, [this, i] { setAutoPlay(kAutoChoices[i]); });
    }
    for (const char* toggle : {"buttonAutoToggle", "buttonAutoToggleAlt"}) {
        const Ref<Clip> button = partOf(*autoPlay_, toggle);
        button->gotoAndStop(1);
        button->setButtonMode(true);
        button->setMouseChildren(false);
        TouchButtonHelper::addClickSound(button.get());
        // Asks whether the part is visible at the moment of the click, so no separate flag can get
        // out of step with it.
        button->listen("click", this, [this] { showAutoPilot(!partOf(*autoPlay_, "mcAutoPilot")->visible()); });
    }
    partOf(*autoPlay_, "buttonAutoToggleAlt")->setVisible(false);  // one is enough
    partOf(*autoPlay_, "buttonCloseAutoPlay")->setVisible(false);
    mimics_.push_back(make<SimpleButtonMimic>(
        partOf(*autoPlay_, "buttonCloseAutoPlay").get(),
        SimpleButtonMimic::Function(this, [this](runtime::MouseEvent&) {
            // Closing this way also drops the choice, while the toggle only hides the choices and
            // leaves the chosen one in force.
            setAutoPlay(kManual);
            showAutoPilot(false);
        })));
}

void ZantaliaPokerGameUI::buildPopups() {
    using Font = Klocalefont;
    const Label heading{Font::BOLD, 16, Colors::Cream}, pale{Font::BOLD, 15, Colors::White},
        dark{Font::BOLD, 15, Colors::Ink};  // on coral
    // Lays the text over the key, in the popup's coordinates, and makes the clip clickable through
    // a helper that mimics_ keeps. As labels let the pointer through, the text doesn't block the
    // key.
    const auto addButton = [&](const Ref<Clip>& popup, const char* name, const char* key, Label look, auto onClick) {
        const Ref<Clip> clip = partOf(*popup, name);
        const Rect box = clip->bounds(popup.get());
        addLabel(*popup, {box.x + 4, box.y + 9, box.width - 8, 22}, LS(key), look);
        mimics_.push_back(make<SimpleButtonMimic>(clip.get(), SimpleButtonMimic::Function(this, onClick)));
    };
    poor_ = ArtLibrary::create<Clip>("classNotEnoughCoins");
    addLabelAt(*poor_, "heading", LS("poker.youNeed"), heading);
    addLabel(*poor_, {20, 98, 260, 20}, LS("poker.toJoin"), {Font::NORMAL, 14, Colors::Ink});
    // This popup offers no way to stay: its one button and the escape key both leave the table.
    addButton(poor_, "buttonOK", "poker.ok", dark, [this](runtime::MouseEvent&) { controller_->leaveTable(); });
    leave_ = ArtLibrary::create<Clip>("classJoinLeave");
    addLabelAt(*leave_, "heading", LS("poker.leaveGame"), heading);
    // In spite of its name in the drawing, buttonBuyin carries the words for cashing out and
    // leaves the table. Cancel and escape only hide the popup.
    addButton(
        leave_, "buttonBuyin", "poker.cashOut", dark, [this](runtime::MouseEvent&) { controller_->leaveTable(); });
    addButton(
        leave_, "buttonCancel", "poker.cancel", pale, [this](runtime::MouseEvent&) { leave_->setVisible(false); });
    poor_->listen("escape", this, [this] { controller_->leaveTable(); });
    leave_->listen("escape", this, [this] { leave_->setVisible(false); });
    // They get their place here but no parent yet; both stay hidden until somebody needs them.
    for (const Ref<Clip>& popup : {poor_, leave_}) {
        popup->setPosition(312, 150);
        popup->setVisible(false);
    }
}

void ZantaliaPokerGameUI::buildHelp() {
    help_ = ArtLibrary::create<Clip>("classHelpDialog");
    help_->setPosition(128, 70);
    SpriteHelper::enableDialogScaling(help_.get());
    // Takes the dialog off its parent without destroying it, since help_ still holds a reference
    // and toggleHelp can add it again.
    help_->listen("escape", this, [this] { help_->removeFromParent(); });
    localizeHelpScreen();
    const Ref<Clip> close = partOf(*help_, "buttonCloseHelp");
    close->setScale(1.5);
    close->setPosition(close->x() - 14, close->y());
    // The cross and the question mark do the same thing, so the question mark also closes an open
    // dialog.
    const auto toggle = [this](runtime::MouseEvent&) { toggleHelp(); };
    mimics_.push_back(make<SimpleButtonMimic>(close.get(), SimpleButtonMimic::Function(this, toggle)));
    const auto question = make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, [this] { toggleHelp(); }));
    question->setScale(1.5);
    question->setPosition(-20, 60);
    main_->addChild(question);
}

void ZantaliaPokerGameUI::toggleHelp() {
    // Whether the help is open is told by its having a parent; there is no flag for it.
    if (help_->parent()) return help_->removeFromParent();
    // The cross may still stand on the frame it had when the dialog was last closed.
    partOf(*help_, "buttonCloseHelp")->gotoAndStop(1);
    controller_->pages().addChild(help_);
}

void ZantaliaPokerGameUI::localizeHelpScreen() {
    static constexpr const char* kHands[] = {
        "straightFlush", "fourKind", "fullHouse", "flush", "straight", "threeKind", "twoPair", "onePair", "highCard"};
    using Font = Klocalefont;
    const TextAlign left = TextAlign::Left;
    addLabel(*help_, {99, 24, 100, 20}, LS("poker.pokerHands"), {Font::BOLD, 16, Colors::Black});
    // The words must keep the order of the hands in the drawing, whose rows are 39 apart: the
    // first text is at 61, the ninth at 61 + 312 = 373.
    for (int i = 0; i < 9; ++i)
        addLabel(*help_, {166, 61 + 39.0 * i, 128, 22}, LS(std::string("poker.") + kHands[i]),
                 {Font::BOLD, 15, Colors::Black, left});
    addLabel(*help_, {306, 24, 213, 24}, LS("poker.howTo"), {Font::BOLD, 16, Colors::Black, left});
    const auto text = addLabel(*help_, {306, 61, 345, 340}, "", {Font::NORMAL, 15, Colors::Black, left});
    // A long text that wraps over many lines: it keeps its font size instead of shrinking to fit.
    // The text is set last, after the wrapping.
    text->setReduceFontSizeToFit(false);
    text->setWordWrap(true);
    text->setMultiline(true);
    text->setText(LS("poker.help"));
}

// --- the hidden log ---

void ZantaliaPokerGameUI::log(const char* field, const std::string& line) {
    // Nothing is gathered while the log is hidden, so it begins with what happens after it is
    // opened. The first test lets other methods log before buildTable has made it.
    if (!debug_ || !debug_->visible()) return;
    TextField* text = textOf(*debug_, field);
    text->appendText(line + "\n");
    // Read after the line has been appended, because the new line can raise the limit; the newest
    // line stays in view.
    text->setScrollV(text->maxScrollV());
}

// Shows one tab and empties the field of the other. Lines logged to the hidden field after that
// are still gathered there, and can be read when its tab is clicked.
void ZantaliaPokerGameUI::clickLog(const std::string& tab) {
    const bool fActivity = tab == "radioActivity";
    partOf(*debug_, "radioActivity")->gotoAndStop(fActivity ? 2 : 1);
    partOf(*debug_, "radioMessages")->gotoAndStop(fActivity ? 1 : 2);
    textOf(*partOf(*debug_, "radioActivity"), "txtLabel")->setText("Activity");
    textOf(*partOf(*debug_, "radioMessages"), "txtLabel")->setText("Messages");
    textOf(*debug_, "txtLog")->setVisible(fActivity);
    textOf(*debug_, "txtMessages")->setVisible(!fActivity);
    textOf(*debug_, fActivity ? "txtMessages" : "txtLog")->setText("");
}

void ZantaliaPokerGameUI::debugToggle() {
    constexpr int kShift = 16, kCtrl = 17;
    // A plain click on the dealer does nothing here: both keys must be held down.
    if (isKeyDown(kShift) && isKeyDown(kCtrl)) debug_->setVisible(!debug_->visible());
}

}  // namespace zantalia
