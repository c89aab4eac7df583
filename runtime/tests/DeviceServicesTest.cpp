#include "runtime/DeviceServices.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "runtime/Clock.h"
#include "runtime/EventDispatcher.h"
#include "runtime/FileChooser.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

TEST(DeviceServices, AStoreThatIsNotThereSellsNothing) {
    Clock::useTestTime();
    auto owner = make<EventDispatcher>();
    std::string result;
    auto buy = [&] {
        result.clear();
        DeviceServices::call(DeviceService::Store, "purchase", Json::object({{"product", "gems100"}}),
                             {owner, [&](const Json& r) { result = r.write(); }});
        EXPECT_EQ(result, "");
        Loop::get().step(1);
        return result;
    };
    EXPECT_EQ(buy(), R"({"error":"This device has no app store"})");
    EXPECT_EQ(DeviceServices::calls().back().arguments["product"].text(), "gems100");

    DeviceServices::provide(DeviceService::Store, [](const DeviceServices::Call& call, const auto& answer) {
        answer(Json::object({{"receipt", call.operation + " " + call.arguments["product"].text()}}));
    });
    EXPECT_EQ(buy(), R"({"receipt":"purchase gems100"})");
    DeviceServices::provide(DeviceService::Store, nullptr);
    EXPECT_FALSE(DeviceServices::has(DeviceService::Store));
    Loop::get().reset();
    Clock::useRealTime();
}

TEST(DeviceServices, KnowsTheDevice) {
    DeviceFacts facts = DeviceServices::facts();
    EXPECT_FALSE(facts.os.empty());
    EXPECT_EQ(facts.osVersion.find_first_not_of("0123456789."), std::string::npos) << facts.osVersion;
    EXPECT_GE(facts.language.size(), 2u);
    EXPECT_GT(DeviceServices::memoryInUse(), 1);
}

TEST(FileChooser, GivesNameAndContent) {
    auto owner = make<EventDispatcher>();
    Files::write("pictures/me.png", "png");
    std::string path = *Files::fullPath("pictures/me.png"), result;
    FileChooser::setChooser([&] { return path; });
    auto choose = [&] {
        result.clear();
        FileChooser::open(
            "Images", {"*.png"},
            {owner, [&](const ChosenFile* file) { result = file ? file->name + "=" + file->bytes : "none"; }});
        EXPECT_TRUE(Loop::get().runUntil([&] { return !result.empty(); }));
        return result;
    };
    EXPECT_EQ(choose(), "me.png=png");
    path += "x";
    EXPECT_EQ(choose(), "none");
    FileChooser::setChooser(nullptr);

    // With a dialog program in the place of the desktop's.
    Files::write("bin/zenity", "#!/bin/sh\n[ \"$2\" = '--file-filter=Images | *.png *.PNG' ] && echo '" +
                                   path.substr(0, path.size() - 1) + "'\n");
    chmod(Files::fullPath("bin/zenity")->c_str(), 0755);
    std::string before = std::getenv("PATH");
    setenv("PATH", (*Files::fullPath("bin") + ":" + before).c_str(), 1);
    EXPECT_EQ(choose(), "me.png=png");
    setenv("PATH", before.c_str(), 1);
}

}  // namespace
}  // namespace runtime
