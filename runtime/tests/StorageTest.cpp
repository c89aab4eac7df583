#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Files.h"
#include "runtime/StoredValues.h"

namespace runtime {
namespace {

struct StorageTest : testing::Test {
    StorageTest() {
        char path[] = "/tmp/storage-test-XXXXXX";
        folder = mkdtemp(path);
        Files::setFolder(folder);
        StoredValues::forgetAll();
    }
    ~StorageTest() override {
        StoredValues::forgetAll();
        Files::setFolder(before);
        std::system(("rm -r " + folder).c_str());
    }
    std::string before = Files::folder();
    std::string folder;
};
using FilesTest = StorageTest;
using StoredValuesTest = StorageTest;
using FileCacheTest = StorageTest;

TEST_F(FilesTest, StayInTheirFolder) {
    EXPECT_TRUE(Files::write("a/b/c.txt", "text"));
    EXPECT_EQ(Files::read("a/b/c.txt"), "text");
    EXPECT_TRUE(Files::write("a/b/own", "x", Files::Access::Private));
    struct stat status{};
    stat((folder + "/a/b/own").c_str(), &status);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    EXPECT_EQ(Files::list("a/b").size(), 2u);

    for (const char* outside : {"../x", "a/../../x", "/tmp/x", "a/..", ""}) {
        EXPECT_FALSE(Files::write(outside, "bad")) << outside;
        EXPECT_FALSE(Files::read(outside)) << outside;
        EXPECT_FALSE(Files::remove(outside)) << outside;
    }
}

TEST_F(FilesTest, AFullDiskLeavesTheOldFileWhole) {
    ASSERT_TRUE(Files::write("settings", "old"));
    pid_t child = fork();
    if (child == 0) {
        signal(SIGXFSZ, SIG_IGN);
        rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        _exit(Files::write("settings", std::string(100000, 'n')) ? 1 : 0);
    }
    int status = 1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(Files::read("settings"), "old");
    EXPECT_EQ(Files::list(".").size(), 1u);
}

TEST_F(StoredValuesTest, KeepTheirKind) {
    auto values = StoredValues::open("shell 12/34");
    values->write("locale", "fr");
    values->write("level", 12);
    values->write("fMuted", true);
    values->write("seen", Json::list({1, "two"}));
    ASSERT_TRUE(values->flush());
    values->write("later", 1);
    StoredValues::forgetAll();

    auto again = StoredValues::open("shell 12/34");
    EXPECT_EQ(again->read("locale"), "fr");
    EXPECT_TRUE(again->read("level").isNumber());
    EXPECT_TRUE(again->read("fMuted").isFlag());
    EXPECT_EQ(again->read("seen")[1].text(), "two");
    EXPECT_FALSE(again->has("later"));
    EXPECT_EQ(StoredValues::open("shell 12/34"), again);
}

TEST_F(StoredValuesTest, WhatTheDiskRefusesIsWrittenTheNextTime) {
    ASSERT_TRUE(Files::write("stored", "a file in its way"));
    auto values = StoredValues::open("device");
    values->write("guest", 97123);
    EXPECT_FALSE(values->flush());
    Files::remove("stored");
    EXPECT_TRUE(values->flush());
    StoredValues::forgetAll();
    EXPECT_EQ(StoredValues::open("device")->read("guest").integer(), 97123);
}

// Somebody else's rights, or a disk that fails for a moment: it may be all that a guest comes back with.
TEST_F(StoredValuesTest, WhatCantBeReadIsNotWrittenOver) {
    StoredValues::open("device")->write("guest", 97123);
    ASSERT_TRUE(StoredValues::open("device")->flush());
    StoredValues::forgetAll();
    const std::string file = folder + "/stored/device.json";
    std::filesystem::remove(file + ".copy");
    std::filesystem::rename(file, folder + "/aside");
    std::filesystem::create_symlink("/proc/self/mem", file);  // opens, and can't be read
    StoredValues::open("device")->write("guest", 1);          // he seemed to be new here
    StoredValues::open("device")->write("other", 1);
    EXPECT_FALSE(StoredValues::open("device")->flush());
    std::filesystem::rename(folder + "/aside", file);
    EXPECT_EQ(StoredValues::open("device")->read("guest").integer(), 97123);
    EXPECT_TRUE(StoredValues::open("device")->flush());
    EXPECT_EQ(StoredValues::open("device")->all(), Json::object({{"guest", 97123}, {"other", 1}}));
}

TEST_F(StoredValuesTest, WhatHeChoosesOnceTheDiskWorksAgainIsKept) {
    ASSERT_TRUE(Files::write("aside", "{\"favorites\": \"wave\"}"));
    ASSERT_TRUE(std::filesystem::create_directory(folder + "/stored"));
    std::filesystem::create_symlink("/proc/self/mem", folder + "/stored/shell.json");
    const auto values = StoredValues::open("shell");
    std::filesystem::rename(folder + "/aside", folder + "/stored/shell.json");
    values->write("favorites", "dance");
    EXPECT_TRUE(values->flush());
    EXPECT_EQ(values->read("favorites"), "dance");
}

TEST_F(StoredValuesTest, OneWrongByteCostsNothing) {
    auto values = StoredValues::open("device", Files::Access::Private);
    values->write("guest", 97123);
    ASSERT_TRUE(values->flush());
    const std::string whole = *Files::read("stored/device.json");
    for (std::size_t at : {whole.find('{'), whole.find('9')}) {
        std::string damaged = whole;
        damaged[at] = '1';
        for (const char* file : {"stored/device.json", "stored/device.json.copy"}) {
            ASSERT_TRUE(Files::write("stored/device.json", whole));
            ASSERT_TRUE(Files::write("stored/device.json.copy", sha1(whole) + "\n" + whole));
            const std::string before = *Files::read(file);
            ASSERT_TRUE(Files::write(file, before.substr(0, before.size() - whole.size()) + damaged));
            StoredValues::forgetAll();
            EXPECT_EQ(StoredValues::open("device")->read("guest").integer(), 97123) << file << " " << at;
        }
    }
}

TEST_F(StoredValuesTest, WhatWasFlushedSurvivesAKillAtAnyMoment) {
    for (int round = 0; round < 12; ++round) {
        int report[2];
        ASSERT_EQ(pipe(report), 0);
        pid_t child = fork();
        if (child == 0) {
            StoredValues::forgetAll();
            auto values = StoredValues::open("register");
            std::string filling(20000, 'x');
            for (int i = int(values->read("count").integer()) + 1;; ++i) {
                values->write("count", i);
                values->write("filling", filling + std::to_string(i));
                if (!values->flush() || write(report[1], &i, sizeof(i)) != sizeof(i)) _exit(1);
            }
        }
        close(report[1]);
        int told = 0;
        for (int i = 0; i < 3 + round; ++i) ASSERT_EQ(read(report[0], &told, sizeof(told)), ssize_t(sizeof(told)));
        usleep(useconds_t(137 * round));  // somewhere in the middle of the next one
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        for (int next; read(report[0], &next, sizeof(next)) == sizeof(next);) told = next;
        close(report[0]);

        StoredValues::forgetAll();
        auto values = StoredValues::open("register");
        std::int64_t count = values->read("count").integer();
        EXPECT_TRUE(count == told || count == told + 1) << count << " after " << told;
        EXPECT_TRUE(values->read("filling").text().ends_with("x" + std::to_string(count)));
    }
}

TEST_F(StoredValuesTest, TwoProgramsKeepWhatBothWrite) {
    const auto inAnotherProgram = [](const std::function<void(StoredValues&)>& change) {
        const pid_t child = fork();
        if (child == 0) {
            StoredValues::forgetAll();
            const auto values = StoredValues::open("login");
            change(*values);
            _exit(values->flush() ? 0 : 1);
        }
        int status = 1;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
    };
    auto values = StoredValues::open("login");
    for (const char* key : {"brother", "friend", "last"}) values->write(key, 1);
    ASSERT_TRUE(values->flush());
    inAnotherProgram([](StoredValues& other) {
        other.write("sister", 2);
        other.write("last", 2);
        other.remove("friend");
    });
    EXPECT_EQ(StoredValues::open("login")->read("last").integer(), 2);

    values->write("last", 3);
    inAnotherProgram([](StoredValues& other) {
        other.write("last", 2);
        other.write("mother", 4);
    });
    ASSERT_TRUE(values->flush());
    StoredValues::forgetAll();
    EXPECT_EQ(
        StoredValues::open("login")->all(), Json::object({{"brother", 1}, {"last", 3}, {"sister", 2}, {"mother", 4}}));
}

TEST_F(FileCacheTest, MakesRoomForWhatCantBeLoadedAgain) {
    auto cache = make<FileCache>();
    cache->store("a", "a picture");
    EXPECT_TRUE(FileCache::makeRoomFor([] { return true; }));
    EXPECT_TRUE(cache->fetch("a"));
    EXPECT_TRUE(FileCache::makeRoomFor([&] { return !cache->fetch("a"); }));
}

TEST_F(FileCacheTest, ADamagedFileIsForgotten) {
    auto cache = make<FileCache>();
    cache->store("a", "a picture");
    const std::string file = "cache/" + Files::list("cache").front().name;
    Files::write(file, Files::read(file)->substr(0, 20));
    EXPECT_FALSE(cache->fetch("a"));
    EXPECT_FALSE(Files::exists(file));
}

TEST_F(FileCacheTest, LongestUnusedGoesFirst) {
    auto cache = make<FileCache>("cache", 1000, 600);
    auto age = [&](std::string name, int minutes) {
        for (const Files::Entry& e : Files::list("cache")) {
            if (Files::read("cache/" + e.name)->front() != name[0]) continue;
            timespec times[2] = {{time(nullptr) - 60 * minutes, 0}, {time(nullptr) - 60 * minutes, 0}};
            utimensat(AT_FDCWD, (folder + "/cache/" + e.name).c_str(), times, 0);
        }
    };
    for (const char* name : {"a", "b", "c"}) ASSERT_TRUE(cache->store(name, std::string(300, name[0])));
    age("a", 30);
    age("b", 20);
    age("c", 10);
    EXPECT_EQ(cache->fetch("a")->size(), 300u);  // now the freshest
    EXPECT_TRUE(cache->store("d", std::string(250, 'd')));
    EXPECT_TRUE(cache->fetch("a") && cache->fetch("d"));
    EXPECT_FALSE(cache->fetch("b") || cache->fetch("c"));
    EXPECT_EQ(cache->size(), 550u);

    EXPECT_TRUE(cache->store("d", "small"));
    EXPECT_EQ(make<FileCache>("cache", 1000, 600)->size(), 305u);
    EXPECT_FALSE(cache->store("huge", std::string(2000, 'h')));
    cache->purge();
    EXPECT_FALSE(cache->fetch("a"));
    EXPECT_EQ(cache->size(), 0u);
}

}  // namespace
}  // namespace runtime
