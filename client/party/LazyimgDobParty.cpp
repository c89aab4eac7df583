#include "client/party/LazyimgDobParty.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Serverlog.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/party/PartyDoor.h"
#include "client/party/PartyRequests.h"
#include "client/party/PartySystemMessageHandler.h"
#include "client/party/Partyplace.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/SretvalRoomFull.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kGoWidth = 70, kGoHeight = 44;

// Of the three lines that a row has room for.
static double lineTop(int line) { return TextHelper::isOnPhone() ? 1 + 23 * line : 8 + 21 * line; }

static void centreIn(const Ref<DisplayObject>& object, int column, double y) {
    const int left = LazyimgDobParty::kColumns[column];
    const int right = column == 3 ? LazyimgDobParty::dxWidthRow : LazyimgDobParty::kColumns[column + 1];
    object->setPosition(left + (right - left - object->width()) / 2, y - object->height() / 2);
}

static TextFormat boldWhite() { return TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White); }

static constexpr int kSize = 24;

static Ref<Sprite> flag() {
    auto flag = make<Sprite>();
    DrawUtils::fillRect(flag->graphics(), 7, 5, 2, 14, Colors::White);
    flag->graphics().beginFill(Colors::White);
    flag->graphics().moveTo(9, 5);
    flag->graphics().lineTo(19, 9);
    flag->graphics().lineTo(9, 13);
    flag->graphics().endFill();
    return flag;
}

static Ref<Sprite> cross() {
    auto cross = make<Sprite>();
    cross->graphics().lineStyle(2.5, Colors::White);
    for (const int from : {7, kSize - 7}) {
        cross->graphics().moveTo(from, 7);
        cross->graphics().lineTo(kSize - from, kSize - 7);
    }
    return cross;
}

// For what is seldom needed.
static Ref<Sprite> smallButton(const char* name, const Ref<Sprite>& sign, const FString& tip,
                               Btncontrol::Function onClick) {
    auto button = make<Sprite>();
    button->setName(name);
    DrawUtils::fillRoundRect(button->graphics(), 0, 0, kSize, kSize, Colors::Plum, 8, 1);
    DrawUtils::drawRoundRect(button->graphics(), 0, 0, kSize, kSize, Colors::Lilac, 8, 1, 1.5);
    button->addChild(sign);
    button->setButtonMode(true);
    button->setMouseChildren(false);
    SpriteHelper::addScaleListeners(button.get(), 1.2, kSize / 2, kSize / 2);
    ToolTip::addTooltipToObject(button.get(), tip);
    TouchButtonHelper::addClickAndHighlight(button.get(), std::move(onClick));
    return button;
}

LazyimgDobParty::LazyimgDobParty(Ref<Partyinfo> partyinfo, Ref<PartySystemMessageHandler> handler, bool fLastlyListed,
                                 bool fDisable)
    : LazyimgDob(partyinfo, dxWidthRow, dyHeightRow, [this](LazyimgDob&) { return build(); }),
      party_(std::move(partyinfo)),
      handler_(std::move(handler)),
      fLast_(fLastlyListed),
      fDisable_(fDisable) {}

void LazyimgDobParty::clearImage() {
    LazyimgDob::clearImage();
    go_ = nullptr;
    wave_ = nullptr;
    when_ = nullptr;
}

// --- the row ---

Ref<Sprite> LazyimgDobParty::build() {
    auto row = make<Sprite>();
    row->setName("party." + party_->title);
    DrawUtils::fillRoundRect(
        row->graphics(), 0, 0, dxWidthRow, dyHeightInner, Colors::White, 12, party_->fCharmParty() ? 0.25 : 0.18);
    for (const int x : kColumns) {
        if (x) DrawUtils::fillRect(row->graphics(), x, 0, 1, fLast_ ? dyHeightInner : dyHeightRow, Colors::White, 0.35);
    }
    addWhat(*row);
    addDetails(*row);
    addEntry(*row);
    showWhen(*row);
    if (fDisable_) {
        row->setAlpha(0.85);
        row->setMouseChildren(false);
    }
    return row;
}

std::string LazyimgDobParty::picture() const {
    const std::string events = Interface::imagePathOffset() + "i/world/events/";
    if (party_->kparty() == Kparty::Wedding) return events + "wedding.svg";
    if (party_->kparty() == Kparty::MatchUp) return events + "veroziduda.svg";
    if (party_->fCharmParty()) return events + "charmparty.svg";
    if (party_->kpartyset() != Kpartyset::None) return party_->kpartyset().getFilepathMovie(true);
    const std::string place = Partyplace::urlIcon(party_->placeid);
    return place.empty() ? events + "party.svg" : place;
}

FString LazyimgDobParty::place() const {
    if (party_->kparty().fChat()) return LS("shell.events.location.chat");
    const Place* place = Places::getPlaceByID(party_->placeid);
    if (place && (place->isCondo() || place->hasCondo())) {
        return LS(
            party_->useridPlaceOwner == party_->useridHost ? "shell.events.condo_short" : "shell.events.clubhouse");
    }
    if (party_->placeid >= 0) return place ? place->getDisplayName() : FString();
    return LS("shell.events.condo_short");
}

void LazyimgDobParty::addWhat(Sprite& row) {
    constexpr int kText = 96;
    row.addChild(make<SpriteLoader>(80, 46, picture()))->setPosition(8, 14);
    auto title =
        TextHelper::buildDialogText(party_->title, TextHelper::setFormat(16, Klocalefont::BOLD, Colors::White));
    TextHelper::scaleToSize(*title, kColumns[1] - kText - 8);
    row.addChild(title)->setPosition(kText, lineTop(0));
    if (party_->useridHost <= 0 || fTutorial()) return;  // the house is nobody
    Pcache::ensurePlayer(
        {party_->useridHost},
        {&row, [this, self = Weak<LazyimgDobParty>(this), row = &row](ParamsGetPlayerInfo* params) {
             const Player* host = params && self.get() ? params->getPlayer(party_->useridHost) : nullptr;
             if (host) addHost(*row, *host);
         }});
}

void LazyimgDobParty::addHost(Sprite& row, const Player& host) {
    constexpr int kLeft = 96, kHead = 20, kLongestPlace = 13;
    const auto line = [](const FString& text, std::uint32_t color) {
        return TextHelper::buildDialogText(text, TextHelper::setFormat(14, Klocalefont::NORMAL, color));
    };
    auto by = row.addChild(line(LS("shell.events.by"), Colors::Cream));
    by->setPosition(kLeft, lineTop(1));

    auto link = row.addChild(make<Sprite>());
    link->setName("host");
    link->setPosition(by->x() + by->width() + 4, lineTop(1));
    auto head = link->addChild(make<RoundHead>(kHead / 2));
    head->setPosition(kHead / 2, by->height() / 2);
    head->show(RoundHead::urlOf(const_cast<Player&>(host)));
    link->addChild(line(host.getName(), 0x7FE6FF))->setPosition(kHead + 4, 0);
    link->setButtonMode(true);
    link->setMouseChildren(false);
    TouchButtonHelper::addClickAndHighlight(
        link.get(), {this, [this] {
                         dispatchEvent(Event("close"));
                         SystemLink::navigateTo("profile?userid=" + std::to_string(party_->useridHost));
                     }});

    std::string place = this->place().toString();
    if (place.empty()) return;
    if (FString(place).length() > kLongestPlace) place = std::string(utf16Prefix(place, kLongestPlace)) + "...";
    row.addChild(line(LS("shell.events.at", place), Colors::Cream))->setPosition(kLeft, lineTop(2));
}

void LazyimgDobParty::addDetails(Sprite& row) {
    constexpr int kWidth = 274, kButtons = 620;
    const auto [top, height] = TextHelper::isOnPhone() ? std::pair(-2, 76) : std::pair(8, 71);  // three lines fill it
    auto text = row.addChild(make<Sprite>());
    text->setPosition(kColumns[1] + 8, top);
    auto field =
        TextHelper::buildDialogText(party_->description, TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Cream));
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(kWidth);
    text->addChild(field);
    text->setScrollRect(Rect{0, 0, kWidth, double(height)});
    if (fTutorial()) return;
    if (!Props::Social::isAlone()) {
        const Btncontrol::Function report(this, &LazyimgDobParty::onReport);
        row.addChild(smallButton("reportParty", flag(), LS("shell.events.tip.report"), report))
            ->setPosition(kButtons, 9);
    }
    const bool fMay =
        party_->useridHost == Pcache::useridMe() && party_->dateStart - Partyinfo::dateNow() > PartyWish::kFixedBefore;
    if (!fMay) return;
    row.addChild(smallButton("deleteParty", cross(), LS("shell.events.tip.delete"), {this, &LazyimgDobParty::onDelete}))
        ->setPosition(kButtons, 41);
}

void LazyimgDobParty::addEntry(Sprite& row) {
    if (!party_->fCharmParty()) {
        auto label = TextHelper::buildDialogText(
            LS(party_->isForEverybody() ? "shell.events.all" : "shell.events.limited"), boldWhite());
        TextHelper::scaleToSize(*label, kColumns[3] - kColumns[2] - 8);
        return centreIn(row.addChild(label), 2, dyHeightInner / 2);
    }
    const auto onItem = [self = Weak<LazyimgDobParty>(this), row = &row](ParamsGetItemInfo* params) {
        const Item* item = params && self.get() ? params->rgitem.front().get() : nullptr;
        if (item) self.get()->addFee(*row, *item);
    };
    Mcache::getItemInfo({party_->itemidEntranceFee}, {&row, onItem});
}

void LazyimgDobParty::addFee(Sprite& row, const Item& item) {
    constexpr int kPicture = 32, kUpper = 24, kLower = 57;
    auto fee = row.addChild(make<Sprite>());
    auto count =
        fee->addChild(TextHelper::buildDialogText(std::to_string(party_->countEntranceFee) + "x", boldWhite()));
    count->setY(8);
    fee->addChild(make<SpriteLoader>(kPicture, kPicture, item.getInventoryImageURL()))->setX(count->width() + 2);
    centreIn(fee, 2, kUpper);
    if (!fTutorial()) {
        const int gems = item.getBuyPriceGems() * party_->countEntranceFee;
        return centreIn(row.addChild(make<SpriteMoney>(gems, Kcurrency::Gem, 14, Colors::White, true)), 2, kLower);
    }
    auto pass = row.addChild(make<Sprite>());
    DrawUtils::fillRoundRect(pass->graphics(), 0, 0, 80, 22, Colors::PlumDeep, 8, 0.8);
    auto text = TextHelper::buildDialogText(LS("shell.events.intro_pass"), boldWhite());
    Layr::centerX(40, text, pass.get());
    Layr::centerY(11, {text});
    centreIn(pass, 2, kLower);
}

void LazyimgDobParty::followClock() {
    if (dob()) showWhen(static_cast<Sprite&>(*dob()));
}

void LazyimgDobParty::showWhen(Sprite& row) {
    if (go_) return;
    if (party_->dateStart != 0 && !party_->fCurrentlyRunning()) return showTime(row);
    if (when_) when_->removeFromParent();
    const bool fOrange = party_->fCharmParty() || !Kworld::current().fDazmora();
    auto go = make<SpriteButtonText>(fOrange ? Kbutton::BigOrange() : Kbutton::BigSilver(), LS("shell.events.go_cap"),
                                     Btncontrol::Function(this, &LazyimgDobParty::onGo), kGoWidth, kGoHeight);
    if (!fOrange) go->setTextColor(Colors::Blue);
    go->setName("goToParty");
    go->setFEnabled(!fDisable_);
    go_ = go;
    centreIn(row.addChild(go), 3, dyHeightInner / 2);
}

void LazyimgDobParty::showTime(Sprite& row) {
    constexpr int kTextWidth = 200;
    const Date start = party_->dateStart, left = start - Partyinfo::dateNow();
    if (!when_) {
        when_ = row.addChild(make<LocaleTextField>());
        when_->setDefaultTextFormat(
            {.font = Klocalefont::BOLD,
             .size = TextHelper::legible(14),
             .color = Colors::White,
             .align = TextAlign::Center});
        when_->setMultiline(true);
        when_->setWidth(kTextWidth);
    }
    when_->setUpperCase(left >= kHours);
    when_->setText(
        left < kHours ? LS("shell.events.create.time.inxmin", std::max<Date>(1, (left + kMinutes / 2) / kMinutes))
                      : FString(Time::formatDate(start, "MMMM D\nL:NN A")));
    when_->setHeight(when_->textHeight() + 4);
    centreIn(when_, 3, dyHeightInner / 2);
}

// --- going there ---

void LazyimgDobParty::onGo() {
    if (fTutorial()) return void(SystemLink::navigateTo("place/party_intro"));
    if (!go_ || wave_ || !ShellSingleton::instance()) return;
    wave_ = KspriteLoading::Wave.create(Colors::White);
    wave_->setScale(0.7);
    centreIn(go_->parent()->addChild(wave_), 3, dyHeightInner / 2);
    go_->setVisible(false);
    asked_ = Partyinfo::dateNow();
    // Nothing is done yet that he would have to look for: after a short loss he goes, after a long one he taps again.
    asking_ = WaitBox::open({.failed = {this, [this] { restore(true); }}, .fGame = false, .fTells = false});
    const auto answered = [self = Ref<LazyimgDobParty>(this)](const SretvalRoomFull& reply) {
        self->onRoomFull(reply);
    };
    ShellSingleton::instance()->requestRoomFull(
        party_->partyid, party_->placeid, party_->useridPlaceOwner, {handler_, answered});
}

void LazyimgDobParty::onRoomFull(const SretvalRoomFull& reply) {
    const Ref<WaitBox> asking = std::exchange(asking_, nullptr);
    if (!asking || !asking->end(WaitBox::End::Answered)) return;
    if (reply.kserror == Kserror::Missing) {
        inform(LS("shell.events.off.title"), LS("shell.events.off.text"));
        restore(false);
        dispatchEvent(Event("off"));
    } else if (reply.kserror.fSuccess() && reply.cplayerCurrent >= reply.cplayerTotal) {
        Serverlog::send("Party: room full", "milliseconds", int(Partyinfo::dateNow() - asked_));
        make<SpritePartyFull>()->showModal();
        restore(false);
    } else if (party_->kparty() == Kparty::ChatWithPoll) {
        restore(true);
        showPartyPoll(*party_, {handler_, [self = Ref<LazyimgDobParty>(this)](int answer) { self->go(answer); }});
    } else {
        go(0);
    }
}

// In a full room nobody need ask again before the list is fetched anew.
void LazyimgDobParty::restore(bool fWorks) {
    asking_ = nullptr;
    if (wave_) wave_->removeFromParent();
    wave_ = nullptr;
    if (go_) {
        go_->setVisible(true);
        go_->setFEnabled(fWorks);
    }
}

void LazyimgDobParty::go(int answer) {
    const auto number = [](auto value) { return std::to_string(value); };
    std::string link =
        "party?partyid=" + number(party_->partyid.to64()) + "&hostid=" + number(party_->useridHost) +
        "&server=" + number(party_->serverid) + "&placeid=" + number(party_->placeid) +
        "&ownerid=" + number(party_->useridPlaceOwner);
    if (party_->fCharmParty()) {
        link += "&itemid=kDBItemId,INTEGER," + number(party_->itemidEntranceFee) + "&count=kDBCount,INTEGER," +
                number(party_->countEntranceFee);
    }
    if (answer) link += "&details=kDBAnswer,INTEGER," + number(answer);
    SystemLink::navigateTo(link);
    dispatchEvent(Event("close"));
}

// --- what is seldom needed ---

void LazyimgDobParty::onReport() {
    ask(LS("shell.events.report.confirm.title"), LS("shell.events.report.confirm.text"),
        {handler_, [handler = handler_.get(), party = party_] {
             handler->reportNaughtyEvent(*party);
             inform(LS("shell.events.report.success.title"), LS("shell.events.report.success.text"));
         }});
}

void LazyimgDobParty::onDelete() {
    ask(LS("shell.events.delete.confirm.title"), LS("shell.events.delete.confirm.text"),
        {handler_, [self = Ref<LazyimgDobParty>(this)] { self->dispatchEvent(Event("callOff")); }});
}

}  // namespace zantalia
