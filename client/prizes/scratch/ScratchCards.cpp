// Scratch cards of the sister world: one a day, and those that friends send.
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/menus/TopBarRow.h"
#include "client/model/Pcache.h"
#include "client/prizes/scratch/DialogScratchCard.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/Toast.h"

namespace zantalia {

using namespace runtime;

// Who closes a card before he has found what it wins gets it all the same.
static void tellUnseen(Shell& shell, const DialogScratchCard& card) {
    if (!card.wonUnseen()) return;
    shell.showToasterMessage(
        {.text = LS("scratchcard.won", StringUtils::formatInteger(card.wonUnseen())),
         .icon = "Icon_ScratchCard",
         .priority = 1});
}

static Weak<DialogScratchCard>& shownCard() {
    static auto& card = *new Weak<DialogScratchCard>;
    return card;
}

static void showCard(Shell& shell) {
    constexpr double kSettled = 500;
    Weak<DialogScratchCard>& shown = shownCard();
    if (shown && shown->stage()) return;
    ComponentFactory::createComponent(
        "games/info/scratchcard", nullptr,
        {&shell, [&shell, &shown](const Ref<DisplayObject>& module) {
             const auto card = as<DialogScratchCard>(module);
             shown = card;
             card->listen("close", &shell, [&shell, card = card.get()] { tellUnseen(shell, *card); });
             card->showModal();
             Delayer::call(kSettled, {&shell, [&shell] { shell.updatePlayer(); }});
         }});
}

static Ref<DisplayObject> openScratchCard(Shell& shell, int) {
    if (!Kworld::current().fSupportsScratchCards()) return nullptr;
    showCard(shell);  // at once: whoever asks again while the player comes anew finds it open
    Pcache::ensurePlayer({Pcache::useridMe()}, {&shell, [](ParamsGetPlayerInfo* params) {
                                                    if (params) ++params->player()->spinGiftsUsedToday;
                                                }});
    return nullptr;
}
static const ShellDialogs::Entry kScratchCard("scratchcard", &openScratchCard);
static const TopBarRow kRow{
    .name = "scratchcard",
    .icon = "Icon_ScratchCard",
    .text = "scratchcard.title",
    .link = "dialog/scratchcard",
    .fShows = [] { return Kworld::current().fDazmora(); }};
static const TopBarRow::Entry kRows[] = {{TopBarRow::Games, kRow}, {TopBarRow::Coins, kRow}};

static void onCards(Shell& shell, const MessageBody& body) {
    const auto news = readRecord<ScratchCardNews>(body);
    if (const Ref<DialogScratchCard> card = shownCard().lock()) card->setLeft(news.count);
    const FString text =
        news.from    ? LS("scratchcard.news.from", news.name)
        : news.coins ? LS("scratchcard.news.house")
                     : LS("scratchcard.news.today");
    shell.showToasterMessage(
        {.text = text,
         .icon = "Icon_ScratchCard",
         .link = "dialog/scratchcard",
         .priority = 1,
         .coinReward = std::to_string(news.coins)});
}
static const ServerNews::Entry kCards(MsgTag::kTagMessageGiftReceived, &onCards);

}  // namespace zantalia
