#include "client/party/wizard/DialogAddParty2.h"

#include "client/core/web/SystemLink.h"
#include "client/model/Kcurrency.h"
#include "client/model/Pcache.h"
#include "client/party/PartyRecord.h"
#include "client/shopping/HelperBuyItemDialogs.h"
#include "client/shopping/SpriteButtonPrice.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHeadHeight = 30, kFootHeight = 55;

// --- what it costs ---

SpritePublish::SpritePublish(int coinPublish, int gemPublish, const Chosen& chosen) {
    constexpr int kGemsWidth = 95, kGap = 8;
    const auto word = [](const char* key) {
        return TextHelper::buildDialogText(
            LS(key), TextHelper::setFormat(14, Klocalefont::BOLD, SpritePanelBase::colorText()));
    };
    const auto price = [&](const char* name, const Kcurrency& kcurrency, int money, int width) {
        auto button = make<SpriteButtonPrice>(
            kcurrency, money, Btncontrol::Function(this, [chosen, &kcurrency] { chosen(kcurrency); }), width);
        button->setName(name);
        return button;
    };
    Layr::List row{word("event_dialog.create.publish")};
    if (coinPublish > 0) row.insert(row.end(), {kGap, price("publishForCoins", Kcurrency::Coin, coinPublish, -1)});
    if (coinPublish > 0 && gemPublish > 0) row.insert(row.end(), {kGap, word("event_dialog.create.publish_or")});
    if (gemPublish > 0) row.insert(row.end(), {kGap, price("publishForGems", Kcurrency::Gem, gemPublish, kGemsWidth)});
    Layr::listH(Layr::Left, 0, row, this);
    Layr::alignY(Layr::Center, height() / 2, row);
}

void SpritePublish::setFEnabled(bool fEnabled) {
    setAlpha(fEnabled ? 1 : 0.5);
    setMouseChildren(fEnabled);
}

// --- from panel to panel ---

SpriteContainer::SpriteContainer(Ref<PartySystemMessageHandler> msghandler, int width, int height, int coinPublish,
                                 int gemPublish)
    : msghandler_(std::move(msghandler)),
      dxWidthPanel_(width),
      dyHeightPanel_(height - kHeadHeight - kFootHeight),
      coinPublish_(coinPublish),
      gemPublish_(gemPublish) {
    const int foot = height - kFootHeight;
    const auto addLine = [&](int y) {
        auto line = addChild(make<Sprite>());
        DrawUtils::fillRect(line->graphics(), 0, y, width, 1, Colors::PaperEdge);
        return line;
    };
    headLine_ = addLine(kHeadHeight);
    addLine(foot);
    labelTitle_ = addChild(TextHelper::buildDialogText(
        FString::Empty, TextHelper::setFormat(15, Klocalefont::NORMAL, SpritePanelBase::colorText())));
    labelTitle_->setY(4);
    room_ = addChild(make<Sprite>());
    room_->setY(kHeadHeight);
    buttonBack_ = make<SpriteButtonText>(
        Kbutton::Negative(), LS("event_dialog.create.back"), Btncontrol::Function(this, &SpriteContainer::onBack));
    buttonNext_ = make<SpriteButtonText>(
        Kbutton::Positive(), LS("event_dialog.create.next"), Btncontrol::Function(this, &SpriteContainer::onNext));
    spritePublish_ =
        make<SpritePublish>(coinPublish, gemPublish, SpritePublish::Chosen(this, &SpriteContainer::onPublish));
    const int middle = foot + kFootHeight / 2;
    buttonBack_->setPosition(0, middle - buttonBack_->height() / 2);
    buttonNext_->setPosition(width - buttonNext_->width(), middle - buttonNext_->height() / 2);
    spritePublish_->setPosition(width - spritePublish_->width(), middle - spritePublish_->height() / 2);
    spritePanelPartyType_ = make<SpritePanelPartyType>(dxWidthPanel_, dyHeightPanel_);
    show(spritePanelPartyType_);
    Unfinished::watch(*this, {this, [this] {
                                  if (spritePanelPersonalize_) spritePanelPersonalize_->keepWords();
                              }});
}

void SpriteContainer::forgetWords() const {
    if (spritePanelPersonalize_) spritePanelPersonalize_->forgetWords();
}

void SpriteContainer::show(const Ref<SpritePanelBase>& panel) {
    if (panel == spritePanelCurrent_) return;
    panel->onShowContinueChanged = {this, &SpriteContainer::updateButtons};
    if (spritePanelCurrent_) spritePanelCurrent_->removeFromParent();
    spritePanelCurrent_ = room_->addChild(panel);
    labelTitle_->setText(panel->stSubtitle());
    headLine_->setVisible(panel->stSubtitle().length() > 0);
    updateButtons();
    dispatchEvent(Event("change"));
}

void SpriteContainer::updateButtons() {
    const bool fPublish = currentPanel().fPublishButton(), fGoesOn = currentPanel().fShowContinueButton();
    const auto offer = [this](const Ref<Sprite>& button, bool fOffer) {
        fOffer ? void(addChild(button)) : button->removeFromParent();
    };
    offer(buttonBack_, currentPanel().fBackButton());
    offer(buttonNext_, !fPublish);
    offer(spritePublish_, fPublish);
    buttonNext_->setVisible(fGoesOn);
    spritePublish_->setVisible(fGoesOn);
}

void SpriteContainer::enable(bool fEnabled) {
    buttonBack_->setFEnabled(fEnabled);
    buttonNext_->setFEnabled(fEnabled);
    spritePublish_->setFEnabled(fEnabled);
}

// Nothing can be changed while the panel looks at it.
void SpriteContainer::whenValid(void (SpriteContainer::*goOn)()) {
    enable(false);
    spritePanelCurrent_->setMouseChildren(false);
    spritePanelCurrent_->validate({this, [this, goOn](bool fGood) {
                                       enable(true);
                                       spritePanelCurrent_->setMouseChildren(true);
                                       if (fGood) (this->*goOn)();
                                   }});
}

void SpriteContainer::onNext() { whenValid(&SpriteContainer::goOn); }

void SpriteContainer::goOn() {
    const int width = dxWidthPanel_, height = dyHeightPanel_;
    if (spritePanelCurrent_ == spritePanelPartyType_) {
        leaveType();
        if (!spritePanelPersonalize_)
            spritePanelPersonalize_ = make<SpritePanelPersonalize>(width, height, *kpartySelected_);
        spritePanelPersonalize_->kpartySelected = kpartySelected_;
        show(spritePanelPersonalize_);
    } else if (spritePanelCurrent_ == spritePanelPersonalize_) {
        if (!spritePanelScheduleTime_)
            spritePanelScheduleTime_ = make<SpritePanelScheduleTime>(*kpartySelected_, width, height);
        show(spritePanelScheduleTime_);
    } else if (spritePanelCurrent_ == spritePanelScheduleTime_) {
        const bool fFee = *kpartySelected_ == Kparty::Totem;
        const auto ends = fFee ? SpritePanelBase::Ends::WithNext : SpritePanelBase::Ends::WithPublish;
        if (!spritePanelWhoCanAttend_) spritePanelWhoCanAttend_ = make<SpritePanelWhoCanAttend>(width, height, ends);
        spritePanelWhoCanAttend_->updateButtonResidentOnly(spritePanelScheduleTime_->placeidCurrent());
        show(spritePanelWhoCanAttend_);
    } else {
        if (!spritePanelEntranceFee_) spritePanelEntranceFee_ = make<SpritePanelEntranceFee>(width, height);
        show(spritePanelEntranceFee_);
    }
}

// He has chosen another kind of party: what was chosen for the old one no longer fits.
void SpriteContainer::leaveType() {
    const Kparty& kparty = spritePanelPartyType_->kpartySelected();
    if (kpartySelected_ == &kparty) return;
    const auto isSpecial = [](const Kparty* kind) { return kind && (kind->fChat() || *kind == Kparty::Totem); };
    if (isSpecial(kpartySelected_) || isSpecial(&kparty)) {
        forgetWords();
        spritePanelPersonalize_ = nullptr;
    }
    spritePanelScheduleTime_ = nullptr;
    spritePanelWhoCanAttend_ = nullptr;
    spritePanelEntranceFee_ = nullptr;
    kpartySelected_ = &kparty;
}

void SpriteContainer::onBack() {
    const Ref<SpritePanelBase> way[] = {
        spritePanelPartyType_, spritePanelPersonalize_, spritePanelScheduleTime_, spritePanelWhoCanAttend_,
        spritePanelEntranceFee_};
    for (std::size_t i = 1; i < std::size(way); ++i) {
        if (way[i] == spritePanelCurrent_) return show(way[i - 1]);
    }
    throw std::logic_error("Need to handle this panel");
}

// --- publishing ---

void SpriteContainer::onPublish(const Kcurrency& kcurrency) {
    kcurrencyPublish_ = &kcurrency;
    if (canPay()) whenValid(&SpriteContainer::send);
}

bool SpriteContainer::canPay() const {
    const Player& me = *Pcache::playerMe();
    if (*kcurrencyPublish_ == Kcurrency::Coin) {
        if (me.money.to64() >= coinPublish_) return true;
        showNeedMoney(LS("shell.events.no_coins"));
    } else if (int(me.getGems()) < gemPublish_) {
        showNeedMoney(LS("shell.events.error.gems"));
    } else if (spritePanelEntranceFee_ && int(me.getGems()) < spritePanelEntranceFee_->getTotalPrice()) {
        showNeedMoney(LS("shell.events.error.gems.two"));
    } else {
        return true;
    }
    return false;
}

void SpriteContainer::showNeedMoney(const FString& text) const {
    if (*kcurrencyPublish_ == Kcurrency::Coin) return HelperBuyItemDialogs::showNeedCoinsDialog(text);
    HelperBuyItemDialogs::showNeedGemsDialog(LS("shell.events.error.gems.title"), text);
}

void SpriteContainer::send() {
    PartyWish wish;
    wish.itemid = *kcurrencyPublish_ == Kcurrency::Coin ? PartyWish::kPaidInCoins : PartyWish::kPaidInGems;
    for (const Ref<SpritePanelBase>& panel :
         {Ref<SpritePanelBase>(spritePanelPersonalize_), Ref<SpritePanelBase>(spritePanelScheduleTime_),
          Ref<SpritePanelBase>(spritePanelWhoCanAttend_), Ref<SpritePanelBase>(spritePanelEntranceFee_)}) {
        if (panel) panel->updateEventMessage(wish);
    }
    enable(false);
    msghandler_->listen(EventManageParty::ADD_PARTY, this, &SpriteContainer::onAnswer);
    waiting_ = WaitBox::open({.failed = {this, [this] { enable(true); }}});
    if (!msghandler_->createEvent(wish)) waiting_->end(WaitBox::End::ConnectionLost);
}

// An answer that comes late counts, too: the party exists and is paid.
void SpriteContainer::onAnswer(EventManageParty& event) {
    msghandler_->removeEventListener(EventManageParty::ADD_PARTY, {this, &SpriteContainer::onAnswer});
    if (const Ref<WaitBox> waiting = std::exchange(waiting_, nullptr)) waiting->end(WaitBox::End::Answered);
    enable(true);
    if (!event.status.fSuccess()) return showRefusal(event.status);
    inform(LS("event_dialog.create.success.title"), LS("event_dialog.create.success.message"));
    dispatchEvent(Event("close"));
}

void SpriteContainer::showRefusal(Kserror status) const {
    const auto tell = [](const FString& title, const char* text) { inform(title, LS(text)); };
    if (status == Kserror::InsufficientMoney) {
        const bool fCoins = *kcurrencyPublish_ == Kcurrency::Coin;
        showNeedMoney(LS(fCoins ? "shell.events.no_coins" : "shell.events.error.gems"));
    } else if (status == Kserror::BadWords) {
        tell("Opps", "shell.events.error.badwords");
    } else if (status == Kserror::TooSoon) {
        tell(LS("shell.events.error.toosoon.title"), "shell.events.error.toosoon.text");
    } else if (status == Kserror::NotPossible) {
        tell(LS("dialog.title_error"), "shell.events.error.notpossible.text");
    } else if (status == Kserror::InsufficientPrivilege) {
        tell(LS("shell.events.error.insufficientprivilege.title"), "shell.events.error.insufficientprivilege.text");
    }
}

// --- the dialog ---

DialogAddParty2::DialogAddParty2(const Ref<PartySystemMessageHandler>& msghandler)
    : DialogBase2(668, 472, {}, LS("event_dialog.create.event_type.title"),
                  {.fCloseX = true, .fEnableAutoDialogScaling = true}) {
    layout();
    wizard_ = make<SpriteContainer>(msghandler, dxWidthInner(), dyHeightInner(), PartyWish::kCoins, PartyWish::kGems);
    addChild(wizard_)->setPosition(xLeft(), yTop());
    wizard_->listen("change", this, [this] { labelTitle->setText(wizard_->currentPanel().stTitle()); });
    wizard_->listen("close", this, [this] { onButtonClose(); });
    // Whoever closes it himself has thrown his party away; a phone that ends the program hasn't.
    listen(EVENT_CLOSEX_CLICK, this, [this] { wizard_->forgetWords(); });
    auto guidelines = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.events.guidelines_label"),
        Btncontrol::Function(this, &DialogAddParty2::showGuidelines)));
    guidelines->setPosition(xRight() - guidelines->width() - 40, 8);
}

void DialogAddParty2::showGuidelines() const {
    constexpr int kTextWidth = 720, kWidth = 780;
    auto text = make<LocaleTextField>();
    text->setDefaultTextFormat(TextHelper::setFormat(15, Klocalefont::NORMAL, SpritePanelBase::colorText()));
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(kTextWidth);
    text->setAutoSize(TextField::AutoSize::Left);
    text->setHtmlText(LS("shell.events.guidelines"));
    make<DialogMessageBox>(
        LS("shell.events.guidelines_label"), DialogRows{Ref<DisplayObject>(text)}, DialogBase2::Dlbs(), kWidth, true)
        ->showModal();
}

}  // namespace zantalia
