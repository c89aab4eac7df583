#pragma once
#include <gtest/gtest.h>

#include <map>

#include "client/avatar/FigureColors.h"
#include "client/avatar/Person.h"
#include "client/avatar/Skeleton.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/NamedValues.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Network.h"

namespace zantalia {

// Items of one small part each, unless a test describes them. Whatever contains "missing" is not there.
struct AvatarTest : UiTest {
    AvatarTest() {
        static int tests = 0;  // what one has loaded is no news for the next one
        path = "http://localhost/" + std::to_string(++tests) + "/";
        server = runtime::Server::http(runtime::Reach::Here, "localhost", 80, [this](auto& query, auto& send) {
            const auto answer = [&](runtime::HttpReply reply) {
                reply.delay = delay;
                send(std::move(reply));
            };
            const std::string path = query.path().substr(query.path().find('/', 1) + 1);
            ++asked[path];
            if (path.find("missing") != std::string::npos) return answer(runtime::HttpReply(404, ""));
            auto file = files.find(path);
            if (file != files.end()) return answer(runtime::HttpReply(200, file->second));
            answer(path.ends_with(".xml") ? runtime::HttpReply(200, describe("torso_upper_marker", 10))
                                          : runtime::HttpReply(path.ends_with(".svg") ? 200 : 404, kArt));
        });
        NamedValues paths;
        paths.set("image", path);
        Interface::init(paths);
        Skeleton::set(kSkeleton);
    }

    static std::string describe(const std::string& marker, int layer, const std::string& attributes = "") {
        return "<item><part category='" + marker + "' layer='" + std::to_string(layer) + "' " + attributes +
               "><view source='art'/></part></item>";
    }
    std::string url(const std::string& name) const { return path + name; }
    // Until everything on its way has come.
    void load() { step(1500); }

    static constexpr const char* kArt =
        "<svg xmlns='http://www.w3.org/2000/svg'><g id='part' data-frames='1'><g data-frame='1'>"
        "<rect x='-5' y='-10' width='10' height='20' fill='#EFB790'/></g></g></svg>";
    static constexpr const char* kSkeleton = R"({"markers": {
        "base_marker": {"parent": null, "female": [0, 0, 0], "male": [0, 0, 0]},
        "pelvis_marker": {"parent": "base_marker", "female": [0, 0, 80], "male": [0, 0, 80]},
        "torso_upper_marker": {"parent": "pelvis_marker", "female": [0, 0, 100], "male": [0, 0, 100]},
        "head_marker": {"parent": "torso_upper_marker", "female": [0, 0, 120], "male": [0, 0, 120]},
        "arm_upper_left_marker": {"parent": "torso_upper_marker", "female": [10, 0, 110], "male": [10, 0, 110]},
        "arm_upper_right_marker": {"parent": "torso_upper_marker", "female": [-10, 0, 110], "male": [-10, 0, 110]}},
        "animations": {
        "static": {"length": 1000, "loop": true, "keys": [{"at": 0, "move": [0, 0, 0], "turn": {}}]},
        "jump": {"length": 400, "loop": false, "keys": [{"at": 0, "move": [0, 0, 0], "turn": {}},
            {"at": 200, "move": [0, 0, 50], "turn": {}}, {"at": 400, "move": [0, 0, 0], "turn": {}}]}}})";

    std::string path;
    runtime::Ref<runtime::Server> server;
    std::map<std::string, std::string> files;
    std::map<std::string, int> asked;
    double delay = 0;  // of each answer
};

}  // namespace zantalia
