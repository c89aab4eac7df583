#include "client/payment/card/CardExpiry.h"

#include "client/core/text/HelperString.h"
#include "client/model/CacheSystemInfo.h"
#include "client/payment/card/CardRules.h"
#include "client/protocol/WebserverRequest.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

CardExpiry::CardExpiry() : month_(addChild(make<SpriteCombobox>(90))), year_(addChild(make<SpriteCombobox>(110))) {
    constexpr int kYears = 12;
    const auto [thisYear, thisMonth] = CardRules::yearAndMonth(CacheSystemInfo::now());
    for (int month = 1; month <= 12; ++month) month_->addTextItem(HelperString::padLeft(month, 2), month);
    for (int year = thisYear, end = year + kYears; year < end; ++year) year_->addTextItem(std::to_string(year), year);
    month_->setName("cardMonth");
    month_->selectItemByValue(thisMonth);
    year_->setName("cardYear");
    year_->setPosition(100, 0);
}

int CardExpiry::month() const { return int(month_->getSelectedValue().number().value_or(0)); }
int CardExpiry::year() const { return int(year_->getSelectedValue().number().value_or(0)); }

FormVariables CardExpiry::variables() const {
    return {{"ccExpirationMM", HelperString::padLeft(month(), 2)},
            {"ccExpirationYY", HelperString::padLeft(year() % 100, 2)}};
}

namespace {

class DialogCardExpiry : public DialogMessageBox {
public:
    DialogCardExpiry(const Ref<CardExpiry>& expiry, int orderID, Callback<void()> updated)
        : DialogMessageBox(LS("profile.email.button.card"),
                           DialogRows{LS("payment.card.until"), 10, DialogRows::Row(Ref<DisplayObject>(expiry))},
                           Dlbs{make<Dlb>(LS("dialog.button_save"), nullptr, false), createDlbCancel()}),
          expiry_(expiry),
          orderID_(orderID),
          updated_(std::move(updated)) {
        setName("cardExpiry");
        rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogCardExpiry::onSave);
    }

private:
    static void refuse(const FString& why) { inform(LS("dialog.title_error"), why); }

    void onSave() {
        if (CardRules::isOver(expiry_->month(), expiry_->year(), CacheSystemInfo::now())) {
            return refuse(LS("paymentchoice.PaymentForm.error.expired"));
        }
        FormVariables variables = expiry_->variables();
        variables.emplace_back("orderID", std::to_string(orderID_));
        const WebserverRequest::Function answered(this, &DialogCardExpiry::onReply);
        wait_ = WaitBox::open({.fGame = false});
        WebserverRequest::kCreditCardUpdateExpiration.send(variables, answered, answered, answered);
    }

    void onReply(Event& event) {
        if (!wait_->end(WaitBox::End::Answered)) return;
        const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
        if (!reply) return refuse(LS("boot.error.connection"));
        if (reply.child("status").text() != "1") return refuse(FS(reply.child("statusMessage").text()));
        const Ref<DialogCardExpiry> keep(this);
        close();
        updated_();
    }

    const Ref<CardExpiry> expiry_;
    const int orderID_;
    const Callback<void()> updated_;
    Ref<WaitBox> wait_;
};

}  // namespace

void CardExpiry::askForNew(int orderID, const Callback<void()>& updated) {
    make<DialogCardExpiry>(make<CardExpiry>(), orderID, updated)->showModal();
}

}  // namespace zantalia
