#include <gtest/gtest.h>
#include <sys/stat.h>

#include <unistd.h>

#include <filesystem>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Machineid.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/diag/tests/LogCapture.h"
#include "client/signin/HelperLoginData.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

struct Storage : testing::Test {
    Storage() : before(runtime::Files::folder()) {
        std::filesystem::remove_all(folder);
        runtime::Files::setFolder(folder);
        restart();
    }
    ~Storage() override {
        restart();
        Kenv::use(Kenv::Home);
        runtime::Files::setFolder(before);
    }
    void restart() {
        runtime::StoredValues::forgetAll();
        Machineid::reset();
    }
    std::string folder = testing::TempDir() + "zantalia_storage" + std::to_string(getpid()), before;
    LogCapture log;
};

TEST_F(Storage, FlushedValuesOutlastARestart) {
    SharedObjectHelper::write("locale", "pt", true);
    SharedObjectHelper::write("size", 12.5);
    SharedObjectHelper::write("on", true, true, "world7");
    EXPECT_EQ(SharedObjectHelper::readNumber("locale") != SharedObjectHelper::readNumber("locale"), true);  // no number
    Kenv::use(Kenv::Bexmoor);
    EXPECT_FALSE(SharedObjectHelper::hasValue("locale"));
    Kenv::use(Kenv::Home);
    restart();
    EXPECT_EQ(SharedObjectHelper::readString("locale"), "pt");
    EXPECT_EQ(SharedObjectHelper::readNumber("size"), 0);
    EXPECT_TRUE(SharedObjectHelper::readBoolean("on", "world7"));
}

TEST_F(Storage, TheMachineIdStaysAndStaysSecret) {
    std::string id = Machineid::getInstance().id();
    EXPECT_EQ(id.size(), 32u);
    restart();
    EXPECT_EQ(Machineid::getInstance().id(), id);
    // Another program has begun at the same moment.
    id = std::string(32, 'e');
    runtime::StoredValues::open("device")->write("machineID", id);
    EXPECT_EQ(Machineid::getInstance().id(), id);
    Output::info("id " + id);
    EXPECT_EQ(log.lines.back(), "I id (hidden)");
}

TEST_F(Storage, RemembersASignInWithoutThePassword) {
    HelperLoginData::storeEmailRegistration("mia@example.org", "pässword", true);
    std::string hash = HelperLoginData::passhash();
    EXPECT_EQ(HelperLoginData::passAsterisks(), "********");
    HelperLoginData::storeEmailRegistration("mia@example.com", "********", true);
    EXPECT_EQ(HelperLoginData::passhash(), hash);
    HelperLoginData::noteRefused();
    EXPECT_FALSE(HelperLoginData::isRemembered());
    HelperLoginData::storeEmailRegistration("mia@example.com", "pässword", true);
    EXPECT_TRUE(HelperLoginData::isRemembered()) << "he has signed in since";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        struct stat status{};
        stat(entry.path().c_str(), &status);
        if (entry.is_regular_file()) EXPECT_EQ(status.st_mode & 077, 0u) << entry.path();
    }
    HelperLoginData::storeEmailRegistration("mia@example.com", "********", false);
    EXPECT_EQ(HelperLoginData::passhash(), "");

    // Brother and sister both want to be remembered. A friend doesn't, and leaves no trace.
    const auto othersAre = [](std::vector<std::string> expected) {
        EXPECT_EQ(HelperLoginData::otherAddresses(), expected);
    };
    HelperLoginData::storeEmailRegistration("mia@example.com", "pässword", true);
    HelperLoginData::storeEmailRegistration("Tom@example.com", "secret", true);
    othersAre({"mia@example.com"});
    HelperLoginData::storeEmailRegistration("friend@example.com", "friendly", false);
    EXPECT_EQ(HelperLoginData::email(), "Tom@example.com");
    EXPECT_EQ(HelperLoginData::passAsterisks(), "******");
    restart();
    HelperLoginData::recall("mia@example.com");
    EXPECT_EQ(HelperLoginData::email(), "mia@example.com");
    EXPECT_EQ(HelperLoginData::passhash(), hash);
    othersAre({"tom@example.com"});
    HelperLoginData::storeEmailRegistration("tom@example.com", "secret", false);
    othersAre({});
    // His sister has the same password, and types her address only.
    HelperLoginData::storeEmailRegistration("tom@example.com", "secret", true);
    Interface::setDefaultUserID(1002);
    HelperLoginData::storeEmailRegistration("eve@example.com", "******", true);
    Interface::setDefaultUserID(0);
    othersAre({"mia@example.com", "tom@example.com"});

    HelperLoginData::storeLogin(1001, "", true);
    restart();
    EXPECT_EQ(HelperLoginData::guestUserID(), 1001);
    HelperLoginData::storeLogin(1001, "Mia", false, true);
    EXPECT_EQ(HelperLoginData::guestUserID(), 0);
}

}  // namespace
}  // namespace zantalia
