#include "client/prizes/scratch/DialogScratchCard.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/prizes/scratch/DialogSendGiftScratch.h"
#include "client/prizes/scratch/ScratchField.h"
#include "client/protocol/ServerLine.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr int kGap = 8, kInRow = 3;
static constexpr int kSheetWidth = kInRow * ScratchField::kWidth + (kInRow - 1) * kGap;
static constexpr int kSheetHeight = kInRow * ScratchField::kHeight + (kInRow - 1) * kGap;
static constexpr int kWords = 44;

DialogScratchCard::DialogScratchCard()
    : DialogBase2(kSheetWidth + 60, kSheetHeight + kWords + 140,
                  {make<Dlb>(LS("scratchcard.another"), nullptr, false),
                   make<Dlb>(
                       LS("scratchcard.send"), [](EventDlbClick&) { DialogSendGiftScratch::choose(); }, false)},
                  LS("scratchcard.title"), {.fCloseX = true, .fEnableAutoDialogScaling = true}),
      paper_(addChild(ArtLibrary::create("Scratch_Card"))),
      sheet_(addChild(make<Sprite>())),
      another_(rgdlb[0]),
      send_(rgdlb[1]) {
    setName("scratchcard");
    layout();
    paper_->setPosition(xLeft(), yTop());
    paper_->setTouchable(false);
    sheet_->setPosition(xCenter() - kSheetWidth / 2, yTop() + kWords);
    another_->listen(EventDlbClick::DLB_CLICK, this, &DialogScratchCard::ask);
    constexpr int kAround = 25;  // one may begin to rub beside a field
    DrawUtils::fillRect(
        sheet_->graphics(), -kAround, -kAround, kSheetWidth + 2 * kAround, kSheetHeight + 2 * kAround, 0, 0);
    Drag::follow(*sheet_, {.begin = {this, [this](MouseEvent& press) { last_ = press.stagePosition(); }},
                           .move = {this, &DialogScratchCard::onRub},
                           .reach = Drag::kReach});
    ask();
}

void DialogScratchCard::say(const FString& text, double size, std::uint32_t color) {
    if (said_) said_->removeFromParent();
    constexpr int kStar = 44;  // on either side
    const double room = fields_.empty() ? kWords + kSheetHeight / 2.0 : kWords;
    auto words = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = size, .color = color}, text, dxWidthInner() - 2 * kStar);
    words->setPosition(xLeft() + kStar, yTop() + (room - words->height()) / 2);
    said_ = addChild(words);
}

// What it wins is paid already: the purse shows it when the player has found it.
void DialogScratchCard::ask() {
    showDlb(another_.get(), false);
    showDlb(send_.get(), false);
    card_ = {};
    fDone_ = false;
    say(LS("dialog.processing_text"));
    Kmoneylock::ScratchCard.lock(this);
    make<SreqScratchCard>()->send({this, &DialogScratchCard::onCard});
}

void DialogScratchCard::onCard(SretvalOf<ScratchCard>* card) {
    sheet_->removeChildren();
    fields_.clear();
    card_ = card ? *card : ScratchCard{.kserror = Kserror::BadConnection};
    if (card_.kserror.fSuccess() && card_.coins.size() == ScratchCard::kFields) return layCard();
    fDone_ = true;
    Kmoneylock::ScratchCard.unlock();
    say(LS(card_.kserror == Kserror::Missing         ? "scratchcard.none"
           : ServerLine::isJustRefused()             ? "shell.connection.refused"
           : card_.kserror == Kserror::BadConnection ? "wait.lost"
                                                     : "boot.error.reply"));
    showDlb(send_.get(), card_.kserror == Kserror::Missing);
}

void DialogScratchCard::layCard() {
    for (const int coins : card_.coins) {
        const int number = int(fields_.size());
        fields_.push_back(sheet_->addChild(make<ScratchField>(coins)));
        fields_.back()->setPosition(
            number % kInRow * (ScratchField::kWidth + kGap), number / kInRow * (ScratchField::kHeight + kGap));
        fields_.back()->listen("open", this, &DialogScratchCard::onOpen);
        fields_.back()->listen("click", fields_.back(), &ScratchField::open);
    }
    say(LS("scratchcard.how", ScratchCard::kSame));
}

void DialogScratchCard::onRub(MouseEvent& event) {
    const Point to = event.stagePosition(), from = std::exchange(last_, to);
    const std::vector<Ref<ScratchField>> fields = fields_;
    bool fSilver = false;
    for (const Ref<ScratchField>& field : fields) {
        fSilver = field->rub(field->globalToLocal(from), field->globalToLocal(to)) || fSilver;
    }
    if (fSilver) scrape();
}

// The coin sounds once to and fro, as long as he rubs.
void DialogScratchCard::scrape() {
    constexpr double kStroke = 300;
    static const auto& kSound = *new Ref<Ksound>(Ksound::mk("i/audio/games/scratch.mp3"));
    if (Clock::now() < scraped_ + kStroke) return;
    scraped_ = Clock::now();
    kSound->play(this);
}

// Three open fields are enough to know; the rest is shown then.
void DialogScratchCard::onOpen() {
    if (fDone_) return;
    scrape();
    std::vector<Ref<ScratchField>> won;
    for (const Ref<ScratchField>& field : fields_) {
        if (field->isOpen() && card_.won && field->coins() == card_.won) won.push_back(field);
    }
    const bool fAll = std::ranges::all_of(fields_, &ScratchField::isOpen);
    if (fAll || won.size() == ScratchCard::kSame) finish(won);
}

void DialogScratchCard::finish(const std::vector<Ref<ScratchField>>& won) {
    constexpr double kCoinsFly = 1500;
    fDone_ = true;
    for (const Ref<ScratchField>& field : fields_) field->open();
    for (const Ref<ScratchField>& field : won) field->showWon();
    Kmoneylock::ScratchCard.unlock();
    if (card_.won) {
        static const auto& kSound = *new Ref<Ksound>(Ksound::mk("i/audio/prize.mp3"));
        kSound->play(this);
        const Point middle =
            SpriteStage2d::mapCoordToGlobal(won[1].get(), {ScratchField::kWidth / 2.0, ScratchField::kHeight / 2.0});
        ShellAddCoinsAnimation::start(middle, card_.won, kCoinsFly);
        say(LS("scratchcard.won", StringUtils::formatInteger(card_.won)), 26, Colors::GoldLight);
    } else {
        say(LS("scratchcard.lost", ScratchCard::kSame));
    }
    showAnother();
    showDlb(send_.get(), true);
}

void DialogScratchCard::setLeft(int cards) {
    card_.left = cards;
    if (fDone_) showAnother();
}

void DialogScratchCard::showAnother() {
    setDlbLabel(another_.get(), LS("scratchcard.another", card_.left));
    showDlb(another_.get(), card_.left > 0);
}

static const Components::Entry<DialogScratchCard> kDialogScratchCardModule("scratchcard");

}  // namespace zantalia
