/*
 * Web requests are sent to an HTTP server inside the test process, and both what arrives there and
 * what the callbacks get are compared. The fixture points the interface at that server and records
 * each query, while the test collects the replies in one string, so their order is checked too.
 * Requests and replies move only when the loop is stepped.
 */
#include "client/boot/Interface.h"
#include "client/core/helpers/NamedValues.h"
#include "client/diag/tests/LogCapture.h"
#include "client/protocol/WebserverRequest.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"

using namespace zantalia;

namespace {

struct WebRequests : testing::Test, runtime::Shared {
    WebRequests() {
        runtime::Clock::useTestTime();
        Interface::reset();
        NamedValues parameters;
        // The host must match the name and port 80 of the server below, or no query would reach
        // it.
        parameters.set("main", "http://web/");
        Interface::init(parameters);
        server = runtime::Server::http(
            runtime::Reach::Here, "web", 80, [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& reply) {
                // The query is stored before the reply is numbered, so the first one gets "reply
                // 1".
                queries.push_back(query);
                reply({status, "reply " + std::to_string(queries.size())});
            });
    }
    ~WebRequests() override {
        runtime::Loop::get().reset();
        Interface::reset();
        runtime::Clock::useRealTime();
    }
    // "-" stands for a variable that was not sent, to tell it from one sent empty, like orderID.
    std::string variable(std::size_t query, std::string_view name) {
        for (const auto& [key, value] : queries.at(query).variables()) {
            if (key == name) return value;
        }
        return "-";
    }

    LogCapture log;
    Ref<runtime::Server> server;
    std::vector<runtime::HttpQuery> queries;
    int status = 200;
    std::string replies;
};

}  // namespace

TEST_F(WebRequests, EachSendGetsItsOwnReply) {
    auto holder = runtime::make<NamedValues>();
    auto note = [&](std::string name) {
        return WebserverRequest::Function(holder, [this, name](runtime::Event& event) {
            replies += name + ":" + event.type().text() + ":" + event.targetAs<runtime::HttpRequest>()->text() + " ";
        });
    };
    WebserverRequest::kQuickBuy.addRequestHeader("X-Test", "on");
    WebserverRequest::kQuickBuy.send({{"method", "a&b"}, {"env", "mine"}}, note("first"));
    WebserverRequest::kPaymentGetCustomerDetails.send({{"orderID", ""}}, note("second"));
    // With only a failure callback the send returns null, yet its query still arrives as the
    // third. It succeeds, so "never" does not appear in the replies.
    EXPECT_EQ(WebserverRequest::kLogOut.send({}, nullptr, nullptr, note("never")), nullptr);
    EXPECT_THROW(WebserverRequest::kQuickBuy.send({}), std::logic_error);
    runtime::Loop::get().step(100);
    ASSERT_EQ(queries.size(), 3u);
    EXPECT_EQ(queries[0].path(), "/members/finance/quickBuy");
    EXPECT_EQ(queries[0].method, runtime::HttpMethod::Post);
    EXPECT_EQ(queries[0].header("X-Test"), "on");
    EXPECT_EQ(variable(0, "method"), "a&b");
    EXPECT_EQ(variable(0, "env"), "mine");
    EXPECT_EQ(variable(0, "platform"), "2");
    EXPECT_EQ(queries[1].method, runtime::HttpMethod::Get);
    EXPECT_EQ(variable(1, "orderID"), "");
    // The caller did not give env here, so a default is sent; in the first query "mine" took its
    // place.
    EXPECT_EQ(variable(1, "env"), "home");
    EXPECT_EQ(replies, "first:complete:reply 1 second:complete:reply 2 ");

    status = 500;
    WebserverRequest::kLogOut.send({}, note("done"), nullptr, note("failed"));
    runtime::Loop::get().step(100);
    // If the failure callback had not run, find would give npos and substr would throw. The text
    // of the reply is readable despite the status 500.
    EXPECT_EQ(replies.substr(replies.find("failed")), "failed:ioError:reply 4 ");
    EXPECT_TRUE(log.has("W [error] HttpStatus:500"));
}
