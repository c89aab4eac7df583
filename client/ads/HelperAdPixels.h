#pragma once
#include "runtime/Callback.h"
#include "runtime/Event.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Ref;

// Partners count by small pictures what came of their ads. The web server lists those that are due; the page around the
// game loads them. Without a page each is reported as not loaded.
class HelperAdPixels : public runtime::Shared {
public:
    enum State { SUCCESS = 1, FAILURE = 2, TIMEOUT = 5 };
    using Function = runtime::Callback<void(int userid)>;

    // Runs by itself, and calls when it has ended.
    static void run(int userid, Function callback = nullptr);
    HelperAdPixels(int userid, Function callback);

private:
    void get();
    void set();
    void onPixels(runtime::Event& event);
    void fire(std::int64_t id, const std::string& url);
    void note(std::int64_t id, State state, const std::string& errorText = {});
    void retry(void (HelperAdPixels::*request)());
    void onReported();
    void end();

    const int userID_;
    const Function callback_;
    Ref<HelperAdPixels> self_;  // while it runs
    runtime::Json responses_ = runtime::Json::list();
    int failures_ = 0;
};

}  // namespace zantalia
