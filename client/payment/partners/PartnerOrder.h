#pragma once
#include "client/protocol/WebserverRequest.h"
#include "client/shell/partner/PartnerPage.h"
#include "runtime/Timer.h"

namespace zantalia {

class FString;

// What the payments with partners have in common.
struct PartnerOrder {
    static void showError(const FString& text);
    // Registers what the page answers with, and asks it. Without a page nobody could pay: the player hears so at once.
    static void ask(const char* function, const runtime::Json& purchase,
                    const std::vector<std::pair<const char*, PartnerPage::Function>>& answers);
    // The player hears of it, and the gems are fetched.
    static void paid();
    // Has the web server complete an order that is paid. `refusal` says that nobody knows how it went.
    static void complete(WebserverRequest& request, runtime::FormVariables variables, const char* refusal,
                         const std::function<void()>& onPaid);
};

// A partner whose services must begin before he sells anything. Whoever buys sooner waits behind a notice.
class PartnerSession : public runtime::Shared {
public:
    static constexpr double kPatience = 20000;

    // `connect` asks the page to begin; begun() says that it has.
    explicit PartnerSession(std::function<void()> connect) : connect_(std::move(connect)) {}
    void begin();
    void begun();
    void whenBegun(std::function<void()> pay);
    bool fBegun() const { return fBegun_; }

private:
    void giveUp();

    const std::function<void()> connect_;
    std::function<void()> pay_;
    Ref<runtime::Timer> patience_;
    bool fBegun_ = false;
};

}  // namespace zantalia
