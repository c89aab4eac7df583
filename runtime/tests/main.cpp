#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

#include "runtime/Chance.h"
#include "runtime/Files.h"

// Text and window libraries keep what they once made.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libharfbuzz\nleak:libfontconfig\nleak:libcairo\nleak:libglib\nleak:libSDL2\n";
}

extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
// Comes with the compiler; without it reports name no functions.
extern "C" const char* __asan_default_options() { return "external_symbolizer_path=/usr/bin/addr2line"; }

struct SameChanceEachTime : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { runtime::Chance::begin(1); }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new SameChanceEachTime);
    // Several checkouts test beside each other, and none of them touches a player's files. Whatever tests leave behind
    // lies in this folder, too.
    std::string folder = testing::TempDir() + "zantalia-test-XXXXXX";
    if (!mkdtemp(folder.data())) return 1;
    runtime::Files::setFolder(folder);
    for (const char* name : {"TEST_TMPDIR", "TMPDIR"}) setenv(name, (folder + "/").c_str(), 1);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    std::printf("\n%d passed, %d failed\n", all.successful_test_count(), all.failed_test_count());
    return result || all.test_to_run_count() == 0;
}
