#pragma once
#include <set>

#include "client/ui/tests/UiTest.h"
#include "runtime/Network.h"
#include "runtime/Pictures.h"

namespace zantalia {

// A content server in the same process. It notes what it is asked for.
struct LoadTest : UiTest {
    static constexpr int kPort = 8311;

    runtime::HttpReply answer(const runtime::HttpQuery& query) {
        const std::string path = query.path();
        asked.push_back(query.url.substr(query.url.find(path) + 1));
        if (stumbles > 0 && stumbles--) return {503, "One moment"};
        if (auto file = files.find(path.substr(1)); file != files.end()) return {200, file->second, "image/png"};
        return {404, "Not here"};
    }
    std::string at(const std::string& path) const { return "http://localhost:8311/" + path; }
    static std::string png(int size = 8) { return runtime::encodePng(runtime::Pixels(size, size, 0xFF35D0C5)); }
    void load(double milliseconds = 300) { step(milliseconds); }

    std::map<std::string, std::string> files;
    std::vector<std::string> asked;
    int stumbles = 0;  // so many times, it answers nothing
    double delay = 20;
    Ref<runtime::Server> server = runtime::Server::http(
        runtime::Reach::Here, "localhost", kPort, [this](const runtime::HttpQuery& query, const auto& reply) {
            runtime::HttpReply answer = this->answer(query);
            answer.delay = delay;
            reply(answer);
        });
};

}  // namespace zantalia
