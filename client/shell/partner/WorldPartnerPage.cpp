#include "client/shell/partner/WorldPartnerPage.h"

#include "client/boot/Kenv.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/web/URLHelper.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/ui/DialogBase2.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

using namespace runtime;

void WorldPartnerPage::install(const NamedValues& parameters) {
    const char* name = Kenv::current() == Kenv::Drummock ? "drummock_api_path" : "partnerpage";
    const std::string url = parameters.text(name).value_or("");
    // Some partners are told a secret.
    if (!URLHelper::fKeepsSecrets(url)) return PartnerPage::play(nullptr);
    PartnerPage::play([page = make<WorldPartnerPage>(url)](const std::string& function, const Json& argument) {
        page->call(function, argument);
    });
}

void WorldPartnerPage::call(const std::string& function, const Json& argument, bool fAgreed) {
    const auto request = make<HttpRequest>(url_, HttpMethod::Post);
    request->setVariables(
        {{"function", function}, {"argument", argument.write()}, {"agreed", fAgreed ? "true" : "false"}});
    const auto failed = [function, fAgreed](Event&) {
        PartnerPage::answer(fAgreed ? PartnerPage::kUnanswered : PartnerPage::kUnreached, function);
    };
    request->listen("complete", this, [this, function, argument, failed](Event& event) {
        const Json reply = Json::parse(event.targetAs<HttpRequest>()->text());
        reply.isNull() ? failed(event) : onReply(function, argument, reply);  // a hotel's page says nothing
    });
    for (const char* failure : {"ioError", "securityError"}) request->listen(failure, this, failed);
    request->startUnattended();
}

void WorldPartnerPage::onReply(const std::string& function, const Json& argument, const Json& reply) {
    if (reply.has("title")) return ask(function, argument, reply);
    if (reply.has("open")) URLHelper::openWindow(reply["open"].text());
    for (const Json& answer : reply["answers"]) PartnerPage::answer(answer["name"].text(), answer["argument"]);
}

void WorldPartnerPage::ask(const std::string& function, const Json& argument, const Json& question) {
    constexpr int kWidth = 420;
    const auto yes = make<Dlb>(FS(question["yes"].text()));
    const auto box = make<DialogMessageBox>(
        FS(question["title"].text()), FS(question["text"].text()),
        DialogBase2::Dlbs{yes, DialogBase2::createDlbCancel()}, kWidth);
    const auto fAgreed = std::make_shared<bool>(false);  // the box closes either way
    yes->listen(EventDlbClick::DLB_CLICK, box, [fAgreed] { *fAgreed = true; });
    box->listen("close", this, [this, function, argument, fAgreed, no = question["givenUp"]] {
        if (*fAgreed) return call(function, argument, true);
        PartnerPage::answer(no["name"].text(), no["argument"]);
    });
    box->showModal();
}

}  // namespace zantalia
