#include <gtest/gtest.h>

#include <cstdio>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    int result = RUN_ALL_TESTS();
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    std::printf("\n%d passed, %d failed\n", all.successful_test_count(), all.failed_test_count());
    return result || all.test_to_run_count() == 0;
}
