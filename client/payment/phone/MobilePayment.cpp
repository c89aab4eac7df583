#include "client/payment/phone/MobilePayment.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Purse.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/PropsData.h"
#include "client/payment/phone/Boku.h"
#include "client/protocol/UntilAnswered.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static Ref<DisplayObject> openMobilePayment(Shell&, int) {
    make<MobilePayment>()->showModal();
    return nullptr;
}
static const ShellDialogs::Entry kMobilePayment("mobilePayment", &openMobilePayment);

static TextFormat phoneFormat(double size, std::uint32_t color) {
    return TextHelper::setFormat(size, *Styles::textformatDialogHeading.font, color);
}

static constexpr int kHostedPack = 13, kTextPack = 4;  // of data/products.json
static constexpr double kCountryTop = 10, kPanelTop = 70;

MobilePayment::MobilePayment() : DialogBase2(650, 440, {}, LS("shell.mobile.purchase"), {.fCloseX = true}) {
    layout();
    showSearching(true);
    handler_ = make<MessageHandlerCountry>(MessageHandlerCountry::Function(this, &MobilePayment::queryMobileServlet));
    handler_->getPlayerCountry();
}

void MobilePayment::close() {
    const Ref<MobilePayment> keep(this);
    if (handler_) std::exchange(handler_, nullptr)->close();
    Interface::call("kvMobileUnload");
    DialogBase2::close();
}

void MobilePayment::showSearching(bool fShow) {
    constexpr int kWidth = 260, kHeight = 100;
    if (searching_) searching_->removeFromParent();
    searching_ = nullptr;
    if (!fShow) return;
    searching_ = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(searching_->graphics(), 0, 0, kWidth, kHeight, Colors::PlumLight, 14);
    const auto sign = searching_->addChild(ArtLibrary::create("Spin_Effect"));
    sign->setPosition((kWidth - sign->width()) / 2, 14);
    auto text =
        searching_->addChild(TextHelper::buildDialogText(LS("shell.mobile.searching"), phoneFormat(14, Colors::Cream)));
    text->setPosition((kWidth - text->width()) / 2, 64);
    searching_->setPosition(xCenter() - kWidth / 2, yCenter() - kHeight / 2);
}

void MobilePayment::clearPanel() {
    if (panel_) panel_->removeFromParent();
    panel_ = nullptr;
}

void MobilePayment::showGenericError() { inform(LS("register.dialog.error"), LS("shell.mobile.moberror")); }

// --- asking ---

void MobilePayment::fetch(const std::string& address, const OnXml& onReply) {
    const auto read = [this, onReply](Event& event) {
        if (const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text())) return onReply(reply);
        fail();
    };
    sendUntilAnswered(address, forThisChoice(read), forThisChoice([this](Event&) { fail(); }));
}

void MobilePayment::fail() {
    showSearching(false);
    showGenericError();
}

// What answers to an earlier choice says nothing any more.
Callback<void(Event&)> MobilePayment::forThisChoice(const std::function<void(Event&)>& function) {
    return {this, [this, function, choice = choice_](Event& event) {
                if (choice == choice_) function(event);
            }};
}

void MobilePayment::openOrder(int pack, FormVariables variables, const OnXml& onOrder) {
    showSearching(true);
    PaymentHelper::setRecipient(0);
    variables.emplace(variables.begin(), "productID", std::to_string(pack));
    variables.emplace_back("env", Kenv::current().toString());
    variables.emplace_back("userID", std::to_string(Interface::userID()));
    const auto ordered = [this, pack, onOrder](Event& event) {
        showSearching(false);
        const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
        const ParamsInitiatePaymentResponse order = PaymentHelper::readOrder(reply);
        if (order.kresult == ParamsInitiatePaymentResponse::KresultSuccess) return onOrder(reply);
        if (order.kresult != ParamsInitiatePaymentResponse::KresultOverLimit) {
            return !reply || order.error.empty() ? showGenericError() : showCheckoutError(order.error);
        }
        const Ref<MobilePayment> keep(this);
        close();  // nothing is left to do here until the limit is higher
        askForHigherLimit(pack);
    };
    sendUntilAnswered(WebserverRequest::kPaymentInitiate, std::move(variables), forThisChoice(ordered),
                      forThisChoice([this](Event&) { fail(); }));
}

void MobilePayment::queryMobileServlet(const std::string& country) {
    const std::string from = country.empty() ? "US" : country;
    const auto arrived = [this, from](Event& event) {
        const Xml providers = Xml::parse(event.targetAs<HttpRequest>()->text());
        showSearching(false);
        if (!providers) return showGenericError();
        onProviders(providers);
        picker_->selectNewLocaleAndLanguage(from, "EN");
    };
    sendUntilAnswered(WebserverRequest::kPreferredMobileProvider, {}, {this, arrived}, {this, &MobilePayment::fail});
}

void MobilePayment::onProviders(const Xml& providers) {
    if (picker_) picker_->removeFromParent();
    picker_ = addChild(make<SpriteCountryPicker>(providers));
    picker_->setPosition(xLeft() + 14, yTop() + kCountryTop);
    picker_->listen(SpriteCountryPicker::UPDATE, this, &MobilePayment::onPicked);
}

void MobilePayment::onPicked() {
    picker_->clearProviderUI();
    clearPanel();
    const PhoneProvider provider = picker_->selectedPreference();
    if (provider == provider_ && picker_->selectedLocale() == country_) return;
    ++choice_;
    provider_ = provider;
    country_ = picker_->selectedLocale();
    if (provider == PhoneProvider::Boku) return askBoku();
    if (provider == PhoneProvider::TxtNation && Kworld::current().fZantalia()) return orderText();
    inform(LS("register.dialog.error"), LS("paymentchoice.phone.none"));
}

// --- the hosted provider ---

static std::int64_t secondsNow() { return (Clock::date() + 500) / 1000; }

void MobilePayment::askBoku() {
    showSearching(true);
    fetch(BokuRequest::prices(country_, secondsNow()), [this](const Xml& reply) {
        if (reply.child("result-code").text() != "0") {
            showSearching(false);
            return showGenericError();
        }
        if (!BokuData::parse(reply, NativeProperties::kBokuServiceId)) showGenericError();
        orderFromBoku();
    });
}

void MobilePayment::orderFromBoku() {
    openOrder(kHostedPack,
              {{"paymentMethodID", "31"},
               {"gems", PropsData::product(kHostedPack)["gems"].text()},
               {"months", "0"},
               {"sub-merchant-name", Kworld::current().fDazmora() ? "qvgems" : "ztgems"}},
              [this](const Xml& order) { prepareBoku(order.child("orderID").text()); });
}

// Without a page around the game, the provider's own page opens beside it.
void MobilePayment::prepareBoku(const std::string& order) {
    fetch(BokuRequest::prepare(country_, secondsNow(), Interface::userID(), order), [this](const Xml& reply) {
        if (reply.child("result-code").text() != "0") return showGenericError();
        const std::string page = reply.child("buy-url").text();
        if (Interface::call("kvMobileLoad", page)) return;
        URLHelper::openWindow(page);
        showWhereItGoesOn(page);
    });
}

// The gems come by themselves once the player has said yes there, and then there is nothing left to do here.
void MobilePayment::showWhereItGoesOn(const std::string& page) {
    constexpr double kMargin = 14, kPadding = 16;
    clearPanel();
    panel_ = addChild(make<Sprite>());
    const auto gems = [] { return std::int64_t(Pcache::playerMe()->getGems()); };
    const std::int64_t paid = gems() + PropsData::product(kHostedPack)["gems"].integer();
    const auto look = [this, gems, paid] {
        if (gems() >= paid) close();
    };
    Purse::changed().registerObserver({panel_, look});
    panel_->setPosition(xLeft() + kMargin, yTop() + kPanelTop);
    const double width = panel_->addChild(ArtLibrary::create("Phone_Street"))->width() - 2 * kMargin;
    auto card = panel_->addChild(make<Sprite>());
    card->setPosition(kMargin, kMargin);
    auto text =
        TextHelper::buildWrappedText(phoneFormat(15, Colors::Ink), LS("shell.mobile.browser"), width - 2 * kPadding);
    auto again = make<SpriteButtonText>(Kbutton::Standard(), LS("shell.mobile.again"),
                                        Btncontrol::Function(this, [page] { URLHelper::openWindow(page); }));
    text->setPosition(kPadding, kPadding);
    again->setPosition(width - again->width() - kPadding, text->y() + text->height() + kPadding / 2);
    DrawUtils::fillRoundRect(card->graphics(), 0, 0, width, again->y() + again->height() + kPadding, Colors::Paper, 10);
    card->addChild(text);
    card->addChild(again);
}

// --- the provider by text message ---

void MobilePayment::orderText() {
    openOrder(kTextPack, {{"paymentMethodID", "21"}}, [this](const Xml& order) { onTextOrder(order); });
}

// The first value of the address is the country, the third the language.
void MobilePayment::onTextOrder(const Xml& order) {
    constexpr std::size_t kParameters = 6;
    const std::string address = order.child("redirectURL").text();
    const std::size_t query = address.find('?');
    std::vector<std::string> parts =
        query == std::string::npos ? std::vector<std::string>() : HelperString::split(address.substr(query + 1), '&');
    if (parts.size() < 3) return showGenericError();
    parts.resize(std::min(parts.size(), kParameters));
    const auto write = [&parts](std::size_t at, const std::string& value) {
        parts[at] = parts[at].substr(0, parts[at].find('=')) + "=" + URLHelper::encode(upperCase(value));
    };
    write(0, country_);
    write(2, picker_->selectedLanguage());
    addressText_ = address.substr(0, query + 1) + HelperString::join(parts, "&");
    orderText_ = order.child("orderID").text();
    showSearching(true);
    fetch(addressText_, [this](const Xml& reply) {
        showSearching(false);
        reply.child("status").text() == "error" ? showGenericError() : showInstructions(reply);
    });
}

// Rounded up to the next cent; binary fractions add none.
static int centsOf(const std::string& dollars) {
    return int(std::ceil(std::round(HelperString::toNumber(dollars).value_or(0) * 1e8) / 1e6));
}

void MobilePayment::showInstructions(const Xml& reply) {
    constexpr double kBar = 60, kGap = 10, kLargeGap = 26, kMargin = 14;
    const Xml flow = reply.child("flow"), data = reply.child("data");
    billedCents_ = centsOf(data.child("cost_in_request_currency").text());
    clearPanel();
    panel_ = addChild(make<Sprite>());
    panel_->setPosition(xLeft() + kMargin, yTop() + kPanelTop);
    const double width = dxWidthInner() - 2 * kMargin;
    double y = 0;
    for (const char* step : {"1", "2", "3"}) {
        DrawUtils::fillRoundRect(panel_->graphics(), 0, y, width, kBar, Colors::White, 10);
        auto text = panel_->addChild(TextHelper::buildWrappedText(
            phoneFormat(15, Colors::Ink), std::string(step) + ". " + flow.child(std::string("step_") + step).text(),
            step[0] == '3' ? width - 180 : width - 2 * kMargin));
        text->setPosition(kMargin, y + (kBar - text->height()) / 2);
        y += kBar + kGap;
    }
    password_ = panel_->addChild(buildTextEntry(120, 24));
    password_->setPosition(width - 120 - kMargin, y - kGap - kBar + (kBar - 24) / 2);
    password_->setName("phone.password");
    const auto terms = [title = flow.child("info_terms_title").text()] {
        const std::string& help = NativeProperties::kTxtNationSupport;
        const LString text = help.empty() ? LS("shell.mobile.terms") : LS("shell.mobile.terms_help", help);
        make<DialogMessageBox>(title, text, std::nullopt, 420)->showModal();
    };
    auto button = panel_->addChild(
        make<SpriteButtonText>(Kbutton::Standard(), LS("shell.mobile.txtterms"), Btncontrol::Function(this, terms)));
    button->setPosition(width - button->width(), y);
    y += button->height() + kLargeGap - kGap;
    DrawUtils::fillRoundRect(panel_->graphics(), 0, y, width, kBar, Colors::Ink, 10);
    auto price = panel_->addChild(TextHelper::buildDialogText(
        LS("shell.mobile.pricing", data.child("pricing").text(), PropsData::product(kTextPack)["gems"].text()),
        phoneFormat(18, Colors::Cream)));
    price->setPosition(kMargin, y + (kBar - price->height()) / 2);
    checkout_ = panel_->addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("shell.mobile.checkout"), Btncontrol::Function(this, [this] { sendPassword(); }),
        140));
    checkout_->setPosition(width - checkout_->width() - kMargin, y + (kBar - checkout_->height()) / 2);
    picker_->buildProviderUI();
}

// It may be paid from here on, whatever the player looks at by then: the answers are his, not this window's.
void MobilePayment::sendPassword() {
    checkout_->setFEnabled(false);
    const Order order{orderText_, billedCents_, checkout_, {panel_, [this] { close(); }}};
    const auto read = [order](Event& event) { onTextPaid(Xml::parse(event.targetAs<HttpRequest>()->text()), order); };
    sendUntilAnswered(addressText_ + "&password=" + URLHelper::encode(password_->text()), {Pcache::playerMe(), read},
                      {Pcache::playerMe(), [order] { onTextPaid({}, order); }});
}

// It is on his phone bill: the server has to hear of it, however late.
static void handIn(const FormVariables& payment, const WebserverRequest::Function& completed, bool fLate = false) {
    const auto later = [=](Event&) {
        if (!fLate) showCheckoutError(PaymentHelper::kUnknownOutcome);
        handIn(payment, completed, true);
    };
    sendUntilAnswered(WebserverRequest::kPaymentTxtNation, payment, completed, {Pcache::playerMe(), later});
}

void MobilePayment::onTextPaid(const Xml& reply, const Order& order) {
    const bool fPaid = reply.child("status").child("code").text() == "4";
    if (order.checkout) order.checkout->setFEnabled(true);
    if (!fPaid) return reply ? showGenericError() : showCheckoutError(PaymentHelper::kUnknownOutcome);
    if (order.checkout) order.checkout->setVisible(false);  // whoever asks again pays twice
    const auto completed = [order](Event& event) {
        if (Xml::parse(event.targetAs<HttpRequest>()->text()).child("status").text() != "1") {
            const std::string words = PaymentHelper::textNotFulfilled(std::atoi(order.id.c_str()));
            make<DialogMessageBox>(LS("register.dialog.error"), words, std::nullopt, 400)->showModal();
            return;
        }
        PaymentHelper::updateGems();
        inform(LS("shell.mobile.success"), LS("shell.mobile.txtsuccess"));
        order.end();
    };
    handIn({{"orderID", order.id},
            {"transactionID", reply.child("data").child("trans_id").text()},
            {"billedCents", std::to_string(order.cents)}},
           {Pcache::playerMe(), completed});
}

}  // namespace zantalia
