#include <gtest/gtest.h>

#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/diag/FileLog.h"
#include "client/diag/tests/LogCapture.h"
#include "client/gpu/core/Output.h"
#include "runtime/Clock.h"
#include "runtime/Crash.h"
#include "runtime/Loop.h"

namespace zantalia {
namespace {

TEST(Output, LevelsRepetitionsAndSecrets) {
    LogCapture log;
    Interface::setDefaultSessionID("s1001");
    Output::hide("abc");  // too short to be one
    Output::info("session s1001 of abc");
    Output::debug("off by default");
    Output::warn("again", false, true);
    Output::warn("again", false, true);
    Output::error("broken");
    EXPECT_EQ(log.lines, (std::vector<std::string>{"I session (hidden) of abc", "W again", "E broken"}));
    Interface::reset();
}

TEST(Output, ErrorsRaiseInDeveloperModeAndAreLoggedOnceByTheLoop) {
    LogCapture log;
    Future::setFEnabled(true);
    runtime::guarded("Timer", [] { Output::error("broken"); });
    EXPECT_THROW(gpu::Output::error("a.b::Widget", "odd"), std::logic_error);
    Output::setFDisableAllExceptionOnError(true);
    EXPECT_NO_THROW(Output::error("calm"));
    Future::reset();
    EXPECT_EQ(log.lines, (std::vector<std::string>{"E broken", "E Widget: odd", "E calm"}));
}

TEST(Output, ASinkThatLogsDoesNotCallItself) {
    LogCapture log;
    int calls = 0;
    Output::addSink([&](OutputLevel, std::string_view) {
        ++calls;
        Output::trace("from a sink");
    });
    Output::info("once");
    EXPECT_EQ(calls, 1);
}

TEST(FileLog, KeepsThePreviousRunAndEndsWhenFull) {
    runtime::Clock::useTestTime();
    std::string folder = testing::TempDir() + "zantalia_log" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    FileLog::open(folder)->write(OutputLevel::Error, "first\nrun");
    auto log = FileLog::open(folder);
    log->write(OutputLevel::Info, std::string(5 << 20, 'x'));
    log->write(OutputLevel::Info, "too late");
    log.reset();
    auto read = [&](const char* name) {
        std::ifstream file(folder + name);
        return (std::stringstream() << file.rdbuf()).str();
    };
    EXPECT_EQ(read("/log.previous.txt").substr(23), " E first\n    run\n");
    EXPECT_EQ(read("/log.txt"), "The log ends here: it is full.\n");
    runtime::Clock::useRealTime();
}

TEST(FileLog, EndsWithTheCrash) {
    const std::string folder = testing::TempDir() + "zantalia_crash" + std::to_string(getpid());
    const auto die = [&] {
        const auto log = FileLog::open(folder);
        log->write(OutputLevel::Info, "so far");
        runtime::tellCrashes("commit 123");
        std::abort();
    };
    EXPECT_EXIT(die(), testing::KilledBySignal(SIGABRT), "Crashed: Aborted, commit 123");
    std::ifstream file(folder + "/log.txt");
    const std::string text = (std::stringstream() << file.rdbuf()).str();
    const std::size_t crash = text.find("so far\nCrashed: Aborted, commit 123\n");
    EXPECT_NE(text.find("tests(", crash), std::string::npos) << text;
}

TEST(FileLog, SaysTheSameTenTimesAnHour) {
    runtime::Clock::useTestTime();
    const std::string folder = testing::TempDir() + "zantalia_repeats" + std::to_string(getpid());
    const auto log = FileLog::open(folder);
    for (int minute = 0; minute < 120; ++minute) {
        log->write(OutputLevel::Error, "no server");
        runtime::Clock::advance(60000);
    }
    std::ifstream file(folder + "/log.txt");
    std::string line;
    int lines = 0;
    while (std::getline(file, line)) ++lines;
    EXPECT_LE(lines, 30);
    runtime::Clock::useRealTime();
}

}  // namespace
}  // namespace zantalia
