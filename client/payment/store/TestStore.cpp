#include "client/payment/store/TestStore.h"

#include "client/core/helpers/NamedValues.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/store/IStore.h"
#include "client/protocol/UntilAnswered.h"
#include "client/ui/DialogBase2.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

using namespace runtime;
using Answer = DeviceServices::Answer;

// `answer` hears the world's reply, or else `silence` as an error.
static void askWorld(FormVariables variables, const Answer& answer,
                     const std::string& silence = LS("playmoney.store.silent").toString()) {
    static const Ref<NamedValues>& always = *new Ref(make<NamedValues>());
    const Json error = Json::object({{"error", silence}});
    const auto failed = [answer, error](Event&) { answer(error); };
    const auto read = [answer, error](Event& event) {
        const Json reply = Json::parse(event.targetAs<HttpRequest>()->text());
        answer(reply.isObject() ? reply : error);
    };
    sendUntilAnswered(WebserverRequest::kTestStore, std::move(variables), {always, read}, {always, failed});
}

// Some of the program's lists leave the price to the store.
static std::string priceOf(const Prod& prod) { return "$" + prod.sortPrice; }

static void tellProducts(const Answer& answer) {
    askWorld({{"operation", "open"}}, [answer](Json reply) {
        Json products = Json::list();
        for (const Ref<Prod>& prod : IStore::knownProducts()) {
            if (std::ranges::count(reply["sold"], Json(prod->idprod)) == 0) continue;
            products.append(Json::object({{"id", prod->stExternalProductId()}, {"price", priceOf(*prod)}}));
        }
        reply.set("products", products);
        answer(reply);
    });
}

static void sell(const std::string& id, const std::string& order, const Answer& answer) {
    std::string title = id, price;
    for (const Ref<Prod>& prod : IStore::knownProducts()) {
        if (prod->stExternalProductId() != id) continue;
        title = prod->productTitle;
        price = priceOf(*prod);
    }
    auto buy = make<Dlb>(LS("playmoney.store.buy"));
    auto box = make<DialogMessageBox>(LS("playmoney.store.title"), LS("playmoney.store.text", title, price),
                                      DialogBase2::Dlbs{buy, DialogBase2::createDlbCancel()}, 400);
    const auto bought = make<NamedValues>();  // the box closes either way
    buy->listen(EventDlbClick::DLB_CLICK, box, [order, answer, bought] {
        bought->set("yes", true);
        ProcessingNotice::show(ProcessingNotice::Closable::Yes);
        askWorld({{"operation", "buy"}, {"orderID", order}}, answer, PaymentHelper::kUnknownOutcome);
    });
    box->listen("close", box, [answer, bought] {
        if (!bought->flag("yes")) answer(Json::object({{"cancelled", true}}));
    });
    box->showModal();
}

void TestStore::provide() {
    DeviceServices::provide(DeviceService::Store, [](const DeviceServices::Call& call, const Answer& answer) {
        const Json& arguments = call.arguments;
        if (call.operation == "products") return tellProducts(answer);
        if (call.operation == "buy") return sell(arguments["id"].text(), arguments["order"].text(), answer);
        if (call.operation == "finish") {
            return askWorld({{"operation", "finish"}, {"receipt", arguments["receipt"].text()}}, answer);
        }
        answer(Json::object({{"error", call.operation}}));
    });
}

}  // namespace zantalia
