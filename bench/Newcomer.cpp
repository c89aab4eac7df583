#include "bench/Newcomer.h"

#include <algorithm>

#include "client/model/Kearnitem.h"
#include "client/model/Ksaletype.h"
#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"
#include "client/party/PartyRequests.h"
#include "client/slots/SlotMessages.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Homes.h"
#include "localworld/games/VideoPokerRules.h"
#include "runtime/Files.h"
#include "runtime/Json.h"

using namespace localworld;
using runtime::Json;
using zantalia::RaceMessages;
using zantalia::RacerNews;
using zantalia::RaceState;
using zantalia::RaceStatus;
using Poker = zantalia::VideoPokerMessages;

// --- who does what ---

const std::vector<Newcomer::Habit>& Newcomer::habits() {
    const Way talk{"talk", &Newcomer::talk}, jobs{"odd jobs", &Newcomer::doOddJobs};
    const Way quests{"quests", &Newcomer::doQuests}, work{"work", &Newcomer::work};
    const Way prizes{"prizes", &Newcomer::winPrizes}, contest{"contests", &Newcomer::enterContest};
    const Way garden{"garden", &Newcomer::keepGarden}, race{"races", &Newcomer::race};
    const Way slots{"slots", &Newcomer::playSlots}, cards{"video poker", &Newcomer::playVideoPoker};
    const Way wishes{"fountain", &Newcomer::makeWishes}, shop{"shops", &Newcomer::shop};
    const Way sell{"sales", &Newcomer::sell}, resell{"resale", &Newcomer::resell};
    const Way sweets{"sweets", &Newcomer::takeSweets};
    const Way party{"party", &Newcomer::giveParty}, room{"rooms", &Newcomer::buyRoom};
    const Way scratch{"scratch cards", &Newcomer::scratchCards, true};
    const Way tourney{"tournaments", &Newcomer::playTournament, true};
    const std::vector<Way> all{talk,  jobs,  quests, work, prizes, contest, garden,  race,
                               slots, cards, wishes, sell, resell, sweets,  scratch, tourney};
    static const std::vector<Habit> habits{
        {"savers", 25, 60, kAnything, {talk, jobs, quests, work, prizes, garden, sell, scratch}},
        {"spenders", 25, 60, kAnything, {talk, quests, prizes, shop, shop, party, room, contest, wishes, scratch}},
        {"gamblers", 20, 60, kAnything, {talk, prizes, race, slots, slots, cards, wishes, tourney}},
        {"lazy ones", 15, 15, kAnything, {talk}},
        {"farmers", 10, 240, kWhatPays, all},
        {"cheats", 5, 240, kWhatBreaks, all},
    };
    return habits;
}

const char* Newcomer::best() const {
    const auto best = std::ranges::max_element(pays_, {}, [](const auto& one) { return one.second; });
    return best == pays_.end() ? "" : best->first.c_str();
}

void Newcomer::come() {
    visitor_.emplace(world_, "newcomer " + std::to_string(number_));
    visitor_->signIn(id_);
    id_ = visitor_->id;
    room_.clear();
    way_ = nullptr;
    minutesHere_ = 0;
    fCamePoor_ = coins() < kPoor;
    earnedBefore_ = earned();
    enter("condos/condo1", id_);
}

void Newcomer::go() {
    visitor_.reset();
    const bool fWhole = minutesHere_ >= habit_.minutesADay;  // the week may end before
    fStuck_ = fStuck_ || (fWhole && fCamePoor_ && earned() - earnedBefore_ < kPoor);
}

void Newcomer::playMinute() {
    constexpr int kStays = 5, kTriesNew = 5;
    static const Way kFree[] = {{"talk", &Newcomer::talk}, {"work", &Newcomer::work}, {"prizes", &Newcomer::winPrizes}};
    if (!way_ || minutes_ == kStays) {
        minutes_ = 0;
        do {
            way_ = &habit_.ways[std::size_t(any(int(habit_.ways.size())))];
        } while (way_->fOnlyDazmora && !world_->isDazmora());
        if (habit_.mind != kAnything && any(kTriesNew)) {
            const auto known = std::ranges::find(habit_.ways, std::string(best()), &Way::name);
            if (known != habit_.ways.end()) way_ = &*known;
        }
        // Who has nothing left does what costs nothing.
        if (habit_.mind == kAnything && coins() < kPoor && habit_.ways.size() > 1) way_ = &kFree[any(std::size(kFree))];
        if (way_->minute != &Newcomer::work && way_->minute != &Newcomer::race) enter("condos/condo1", id_);
    }
    const std::int64_t before = coins();
    (this->*way_->minute)();
    constexpr double kNewsCount = 0.05;
    double& pays = pays_[way_->name];
    pays += (double(coins() - before) - pays) * kNewsCount;
    ++minutes_;
    ++minutesHere_;
}

// --- speaking with the world ---

void Newcomer::enter(const std::string& room, int owner) {
    if (std::exchange(room_, room) != room) visitor_->enter(room, owner);
}

Ref<Message> Newcomer::made(MsgTag kind, const Numbers& numbers, const std::vector<Numbers>& things) {
    auto message = Message::makeMessage(kind, 1);
    for (const auto& [tag, value] : numbers) message->addInteger(tag, value);
    for (const Numbers& thing : things) {
        MessageBody& child = message->createChild(Tag::kDBItems);
        for (const auto& [tag, value] : thing) child.addInteger(tag, value);
    }
    return message;
}

void Newcomer::garble(MessageBody& body) {
    constexpr int kWrong[] = {0, -1, 1, -1000, 1 << 30, INT32_MAX, INT32_MIN};
    for (const zantalia::MessageField& field : body.getFields()) {
        if (field.type == zantalia::Types::INTEGER && any(3) == 0)
            body.addInteger(field.tag, kWrong[any(std::size(kWrong))]);
    }
    for (MessageBody* child : body.children()) garble(*child);
}

Ref<Message> Newcomer::ask(const Message& question, bool fRoom) {
    const auto& connection = fRoom ? visitor_->town : visitor_->info;
    visitor_->heard.clear();
    visitor_->say(connection, question);
    const Ref<Message> answer = visitor_->last(question.getTag());
    if (habit_.mind == kWhatBreaks) {
        visitor_->say(connection, question);
        const Ref<Message> wrong = messageOf(frameOf(question));
        garble(wrong->getBody());
        visitor_->say(connection, *wrong);
    }
    return answer ? answer : Message::makeMessage(question.getTag());
}

void Newcomer::echo(const std::string& text) {
    auto message = made(MsgTag::kTagMessageEcho, {{Tag::kTagUser, id_}});
    message->addString(Tag::kTagText, text);
    ask(*message, true);
}

bool Newcomer::buy(int item, int count) {
    return ask(MsgTag::kTagMessageBuyItems, {}, {{{Tag::kDBItemID, item}, {Tag::kDBCount, count}}})
               ->getInteger(Tag::kTagStatus) == 0;
}

std::vector<Owned> Newcomer::things() const { return world_->accounts().owned(id_); }

// --- what brings coins ---

void Newcomer::talk() {
    visitor_->chat("Is there any plum cake?");
    for (int i = 0; i < 10; ++i) ask(MsgTag::kTagMessageRoomActivity);
}

void Newcomer::doOddJobs() {
    auto dance = made(MsgTag::kTagMessageStartAnimation, {{Tag::kTagUser, id_}});
    dance->addBoolean(Tag::kTagCommand, true);
    ask(*dance, true);
    visitor_->chat("Hello");
    askRoom(MsgTag::kTagMessageTriggerItem, {{Tag::kTagItem, 2026500}});  // a flower
    auto photo = made(MsgTag::kTagMessageSavePhotos, {});
    photo->createChild(Tag::kTagPhoto).addByteArray(Tag::kTagImage, "\xFF\xD8\xFF");
    ask(*photo);
    for (const char* room : {"pier", "cafe"}) enter(room);
}

void Newcomer::doQuests() {
    enum { kAccept = 1, kReward = 4 };
    static const Json quests =
        Json::parse(runtime::Files::readAnywhere(world_->content() + "/quests.json").value_or(""));
    const auto act = [&](const Json& quest, int action) {
        auto wish = made(MsgTag::kTagMessageQuestAction, {});
        MessageBody& body = wish->createChild(Tag::kTagQuest);
        body.addInteger(Tag::kTagID, quest["id"].integer());
        body.addInteger(Tag::kTagAction, action);
        ask(*wish);
    };
    for (const Json& quest : quests) {
        act(quest, kAccept);
        for (const Json& leg : quest["legs"]) {
            auto done = made(MsgTag::kTagMessageQuestEvent, {});
            done->addString(Tag::kTagAction, leg["objective"].text());
            ask(*done);
        }
        act(quest, kReward);
    }
}

// Behind the café's counter or with one of the garage's instruments, whatever is free.
void Newcomer::work() {
    const std::pair<const char*, std::vector<std::string>> places[] = {
        {"cafe", {"barista"}}, {"districts/electric_avenue/garage", {"redguitar", "whiteguitar", "drum", "keyboard"}}};
    for (const auto& [place, jobs] : places) {
        if (minutes_ > 0) break;
        enter(place);
        const Room& room = *world_->person(id_)->room();
        for (int slot = 0; slot < int(room.slots().size()); ++slot) {
            const std::string& type = room.plan().slots[std::size_t(slot)].type;
            if (std::ranges::count(jobs, type) == 0 || room.slots()[std::size_t(slot)]) continue;
            auto take = made(MsgTag::kTagMessageSlotChange, {{Tag::kTagSlot, slot}});
            take->addBoolean(Tag::kTagTake, true);
            ask(*take, true);
            return;
        }
    }
}

void Newcomer::winPrizes() {
    ask(MsgTag::kTagMessageRequestWheel);
    for (int i = 0; i < 10; ++i) ask(MsgTag::kTagMessageRequestSpin);
    ask(MsgTag::kTagMessageJackpotTry);
}

void Newcomer::enterContest() {
    auto entry = made(MsgTag::kTagMessageEnterContest, {{Tag::kDBContestID, int(runtime::Clock::date() / kHours)}});
    ask(*entry);
}

// Eggs that ripen while he is there, in as many nests as he can pay.
void Newcomer::keepGarden() {
    constexpr int kNest = 4201, kEgg = 4102, kRipe = 3, kNests = 8;
    const auto save = [&](int rank, const char* status, int state) {
        auto update = made(MsgTag::kTagMessageUpdateFurniture, {{Tag::kTagUser, id_}});
        MessageBody& child = update->createChild(Tag::kDBItems);
        child.addInteger(Tag::kDBRank, rank);
        child.addString(Tag::kDBStatus, status);
        child.addInteger(Tag::kDBState, state);
        child.addInteger(Tag::kDBRoom, 1);
        ask(*update);
    };
    std::vector<int> nests, taken;
    for (const Piece& piece : world_->homes().piecesOf(id_)) {
        if (piece.item->subtype == "nest") nests.push_back(piece.rank);
        if (!piece.egg) continue;
        taken.push_back(piece.rank);
        const auto hatched =
            ask(MsgTag::kTagMessageChangeEgg,
                {{Tag::kTagAction, 1}, {Tag::kDBRank, piece.rank}, {Tag::kDBState, kRipe}, {Tag::kTagUser, id_}});
        if (piece.state == kRipe || hatched->getInteger(Tag::kTagStatus) == 0) save(piece.rank, "s", kRipe);
    }
    if (int(nests.size()) < kNests && buy(kNest)) nests.push_back(things().back().rank);
    const std::size_t honest = habit_.mind == kWhatBreaks ? 100 : nests.size();
    for (std::size_t i = taken.size(); i < honest && !nests.empty() && buy(kEgg); ++i) {
        ask(MsgTag::kTagMessageCombineItems, {},
            {{{Tag::kDBRank, things().back().rank}}, {{Tag::kDBRank, nests[i % nests.size()]}}});
    }
}

void Newcomer::sell() {
    for (const Owned& thing : things()) {
        if (thing.fWorn() || thing.item->sell == 0 || thing.item->fCritter() || any(2)) continue;
        if (thing.item->fCounted()) {
            ask(MsgTag::kTagMessageSellItems, {}, {{{Tag::kDBItemID, thing.item->id}}});
        } else if (any(2)) {
            ask(MsgTag::kTagMessageSellItems, {}, {{{Tag::kDBRank, thing.rank}}});
        } else {
            const bool fTrade = any(2);
            ask(MsgTag::kTagMessageSellMarketItem,
                {{Tag::kTagRank, thing.rank},
                 {Tag::kTagItem, thing.item->id},
                 {Tag::kTagPrice, thing.item->coins * 6 / 10},
                 {Tag::kDBSaleType,
                  (fTrade ? zantalia::Ksaletype::Trade : zantalia::Ksaletype::Marketplace).dbvalue()}});
        }
    }
    const Ref<Message> offers = ask(MsgTag::kTagMessageGetTradeOffers);
    for (const MessageBody* offer : offers->children()) {
        auto yes = made(MsgTag::kTagMessageTradeItems, {});
        yes->addLong(Tag::kTagID, offer->getLong(Tag::kDBOfferID));
        yes->addBoolean(Tag::kTagAction, true);
        ask(*yes);
    }
}

// Whatever a store sells, to see whether anybody pays more for it.
void Newcomer::resell() {
    constexpr int kAtOnce = 5;
    const auto& all = world_->catalogue().items();
    for (int i = 0; i < kAtOnce; ++i) {
        const auto& [id, item] = *std::next(all.begin(), any(int(all.size())));
        if (!item.fForSale() || item.gems || item.coins > coins() || item.fCritter()) continue;
        const std::size_t before = things().size();
        if (!buy(id, item.fCounted() ? 5 : 1)) continue;
        if (item.action.starts_with("mystery") || item.action.starts_with("anniversary"))
            ask(MsgTag::kTagMessageUseItem, {}, {{{Tag::kDBRank, things().back().rank}}});
        for (int one = 0; item.fCounted() && one < 5; ++one)
            ask(MsgTag::kTagMessageSellItems, {}, {{{Tag::kDBItemID, id}}});
        if (!item.fCounted() && things().size() > before)
            ask(MsgTag::kTagMessageSellItems, {}, {{{Tag::kDBRank, things().back().rank}}});
    }
}

void Newcomer::takeSweets() {
    const Item* best = nullptr;
    for (const auto& [id, item] : world_->catalogue().items()) {
        if (item.subtype.starts_with("can") && (!best || item.sell > best->sell)) best = &item;
    }
    for (int season : {zantalia::Kearnitem::ChristmasStockingPrizes, zantalia::Kearnitem::TickOrTreat,
                       zantalia::Kearnitem::EasterEggs}) {
        ask(MsgTag::kTagMessageEarnItem, {{Tag::kTagEvent, season}, {Tag::kTagItem, best->id}});
    }
    sell();
}

// --- what may bring coins ---

void Newcomer::race() {
    enter(RaceMessages::kPlace);
    const auto status = readRecord<RaceStatus>(*askRoom(RaceMessages::kCustomMessageRaceStatus));
    const auto free = std::ranges::find(status.racers, 0, &RacerNews::userid);
    if (free != status.racers.end()) askRoom(RaceMessages::kCustomMessagePlaceFlag, {{Tag::kTagSlot, free->lane}});
}

// At whoever is just before him; in the lead, at the second.
void Newcomer::throwIce(const RaceStatus& status) {
    std::vector<RacerNews> racers = status.racers;
    std::ranges::sort(racers, {}, &RacerNews::finishTime);
    const auto own = std::ranges::find(racers, id_, &RacerNews::userid);
    if (own == racers.end()) return;
    const auto target = own == racers.begin() ? std::next(own) : std::prev(own);
    askRoom(RaceMessages::kCustomMessageFreeze, {{Tag::kTagSlot, target->lane}});
}

void Newcomer::playSlots() {
    constexpr int kGame = 304;
    enter("slotmachine");
    const auto details = readRecord<zantalia::SlotMachineDetails>(
        askRoom(MsgTag::kTagMessageGetSlotMachineDetails, {{Tag::kTagGameID, kGame}})->getBody());
    const int bet = std::max(1, std::atoi(details.betRangesText.c_str()));
    for (int i = 0; i < 10; ++i) {
        askRoom(MsgTag::kTagMessagePlaySlotMachine,
                {{Tag::kTagGameID, kGame}, {Tag::kTagDetails, 9}, {Tag::kTagMoney, bet}});
        askRoom(MsgTag::kTagMessageSlotMachinePowerUp, {{Tag::kTagGameID, kGame}, {Tag::kTagAction, 3}});
    }
}

// He keeps what the machine advises.
void Newcomer::playVideoPoker() {
    enter("videopoker");
    const int price = Poker::creditPrices(world_->isDazmora())[0];
    for (int i = 0; i < 10; ++i) {
        const zantalia::VideoPokerWish bet{Poker::kActionDeal, price, VideoPokerGameType::kJacksOrBetter.id, price};
        const auto deal =
            readRecord<zantalia::VideoPokerCards>(*ask(*messageWith(Poker::kTagMessageDealCards, bet), true));
        if (!deal.result) return;
        zantalia::VideoPokerWish change{Poker::kActionExchange};
        for (const zantalia::PlayingCard card : deal.cards) {
            if (std::ranges::count(deal.result->marked, card) == 0) change.gone.push_back(card);
        }
        ask(*messageWith(Poker::kTagMessageDealCards, change), true);
        askRoom(Poker::kTagMessageMinigame, {{Tag::kTagAction, int(Poker::kActionMinigameStart)}});
    }
}

void Newcomer::makeWishes() { ask(MsgTag::kTagMessageBuyLotteryTickets, {{Tag::kDBCoins, 10}}); }

void Newcomer::scratchCards() {
    for (int i = 0; i < 5; ++i) ask(MsgTag::kTagMessageSpinPrizeWheel);
}

void Newcomer::playTournament() {
    enter("slotmachine");
    constexpr int kJewelBox = 304;
    auto entry = made(MsgTag::kTagMessageEnterTournament, {});
    const Long hour = Long::from64(runtime::Clock::date() / kHours);
    entry->addLong(Tag::kDBContestID, hour);
    ask(*entry);
    auto details = made(MsgTag::kTagMessageGetSlotMachineDetails, {{Tag::kTagGameID, kJewelBox}});
    details->addLong(Tag::kDBContestID, hour);
    if (readRecord<zantalia::SlotMachineDetails>(ask(*details, true)->getBody()).tournamentCredits == 0) return;
    for (int i = 0; i < 20; ++i) {
        askRoom(MsgTag::kTagMessagePlaySlotMachine,
                {{Tag::kTagGameID, kJewelBox}, {Tag::kTagDetails, 9}, {Tag::kTagMoney, 5}});
    }
}

// --- what takes coins ---

void Newcomer::shop() {
    std::vector<int> goods;
    for (const auto& [id, item] : world_->catalogue().items()) {
        if (item.fForSale() && item.group && item.coins <= coins() / 2 && item.gems <= 10) goods.push_back(id);
    }
    if (!goods.empty()) buy(goods[std::size_t(any(int(goods.size())))]);
}

void Newcomer::giveParty() {
    zantalia::PartyWish party;
    party.kind = zantalia::Kparty::GeneralEvent.dbvalue();
    party.title = party.description = "Chairs and cake";
    party.placeid = 1001;
    party.useridPlaceOwner = id_;
    party.dateStart = runtime::Clock::date() + kHours;
    party.fInviteFriends = true;
    party.itemid = zantalia::PartyWish::kPaidInGems;
    auto message = made(MsgTag::kTagMessageUserEventManage, {});
    writeRecord(message->getBody(), party);
    message->addInteger(Tag::kTagAction, int(zantalia::SreqUserEventManage::kAdd));
    ask(*message);
}

void Newcomer::buyRoom() {
    constexpr int kSecond = 3001446;
    ask(MsgTag::kTagMessageBuyCondoRoom, {{Tag::kDBItemID, kSecond}});
}

void Newcomer::watch() {
    if (room_ == "cafe") {
        echo("StartedMakingCoffee");
        echo("CoffeeCupReady");
    }
    if (room_.ends_with("garage") && minutes_ == 1) echo("PlaySound:1");
    if (room_ != RaceMessages::kPlace) return;
    const auto status = readRecord<RaceStatus>(*askRoom(RaceMessages::kCustomMessageRaceStatus));
    if (RaceMessages::stateOf(status.state) == RaceState::Started) throwIce(status);
}
