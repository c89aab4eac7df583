#include "client/Options.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace zantalia {
namespace {

TEST(OptionsTest, EachOneMeansWhatItSays) {
    const Options options = Options::parse({"--size=844x390", "--seconds=1.5", "--dazmora", "--open=place/cafe",
                                            "--set=env=wistmoor", "--dump=tree", "--dump=frames", "--device=kindle"});
    EXPECT_EQ(std::pair(options.width, options.height), std::pair(844, 390));
    EXPECT_EQ(Options::parse({"--size=844x390@2.5"}).sharpness, 2.5);
    EXPECT_EQ(options.seconds, 1.5);
    EXPECT_EQ(options.dumps, (std::vector<std::string>{"tree", "frames"}));
    EXPECT_EQ(options.device, "kindle");
    EXPECT_EQ(options.parameters,
              (std::vector<std::pair<std::string, std::string>>{{"open", "place/cafe"}, {"env", "wistmoor"}}));
    // The sister world is somewhere else.
    EXPECT_NE(options.world, "");
    EXPECT_EQ(Options::parse({"--world=http://127.0.0.1:9/", "--dazmora"}).world, "http://127.0.0.1:9/");
    EXPECT_EQ(Options::parse({}).world, "");
}

TEST(OptionsTest, WhatMakesNoSenseIsRefused) {
    for (const char* wrong :
         {"--siz=1x1", "--size=800", "--size=0x10", "--size=10x9000", "--size=10x10@0", "--seconds=soon", "--picture",
          "--headless=yes", "--device=toaster", "--set=name", "--world=http://far/", "--dump=tre"}) {
        EXPECT_THROW(Options::parse({wrong}), std::invalid_argument) << wrong;
    }
}

}  // namespace
}  // namespace zantalia
