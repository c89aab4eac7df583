#include "runtime/Codec.h"

#include <gtest/gtest.h>

#include "runtime/Json.h"
#include "runtime/NumberText.h"

using namespace std::string_literals;

namespace runtime {
namespace {

TEST(Codec, Base64) {
    struct Case {
        std::string bytes, text;
    };
    for (const Case& c :
         {Case{"", ""}, {"M", "TQ=="}, {"Ma", "TWE="}, {"Man", "TWFu"}, {"\xFF\xFE\xFD\0"s, "//79AA=="}}) {
        EXPECT_EQ(base64Encode(c.bytes), c.text);
        EXPECT_EQ(base64Decode(c.text), c.bytes);
    }
    EXPECT_EQ(base64Decode("TW\r\nE"), "Ma");
    for (const char* broken : {"T", "TQ==TQ==", "T?==", "TWFuT"}) EXPECT_FALSE(base64Decode(broken)) << broken;

    std::string bytes;  // of every length, with a line break in the middle of the text
    for (int i = 0; i < 200; ++i) {
        std::string text = base64Encode(bytes);
        EXPECT_EQ(base64Decode(text.insert(text.size() / 2, "\n")), bytes);
        bytes += char(i * 37);
    }
}

TEST(Codec, DigestsAndForms) {
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(crc32("123456789"), 0xCBF43926u);
    EXPECT_NE(randomBytes(16), randomBytes(16));

    std::vector<std::pair<std::string, std::string>> variables{
        {"to", "a+b@c.d"}, {"text", "Ça va, toi & moi?\n"}, {"e", ""}};
    EXPECT_EQ(formEncode(variables), "to=a%2Bb%40c.d&text=%C3%87a+va%2C+toi+%26+moi%3F%0A&e=");
    EXPECT_EQ(formVariables(formEncode(variables)), variables);
    EXPECT_EQ(formDecode("100%&%4"), "100%&%4");
    EXPECT_TRUE(formVariables(std::string(kMostFields, '&') + "late=1").empty()) << "who asks for one reads them all";
}

TEST(Codec, InflatesWhatItDeflatesAndNoBomb) {
    std::string text;
    for (int i = 0; i < 5000; ++i) text += "line " + std::to_string(i) + "\n";
    for (Deflated form : {Deflated::Zlib, Deflated::Raw}) {
        std::string packed = deflate(text, form);
        EXPECT_LT(packed.size(), text.size() / 2);
        EXPECT_EQ(inflate(packed, form), text);
        EXPECT_EQ(inflate(packed, form, text.size()), text);
        EXPECT_FALSE(inflate(packed, form, text.size() - 1));
        EXPECT_FALSE(inflate(packed.substr(0, packed.size() / 2), form));
        EXPECT_FALSE(inflate("nonsense", form));
        EXPECT_EQ(inflate(deflate("", form), form), "");
    }
}

TEST(Codec, ZipArchives) {
    std::string zeros(1 << 20, '\0');
    std::string archive = writeZip({{"a.txt", "first"}, {"folder/b.txt", zeros}, {"ü.txt", ""}});
    // Readers that walk from the front need the sizes there.
    EXPECT_EQ(archive.substr(0, 4), "PK\3\4");
    EXPECT_NE(archive.substr(18, 4), "\0\0\0\0"s);
    EXPECT_EQ(writeZip({{"a", "1"}}), writeZip({{"a", "1"}}));

    auto files = readZip(archive);
    ASSERT_TRUE(files);
    ASSERT_EQ(files->size(), 3u);
    EXPECT_EQ((*files)[0].bytes, "first");
    EXPECT_EQ((*files)[1].name, "folder/b.txt");
    EXPECT_EQ((*files)[1].bytes, zeros);
    EXPECT_EQ((*files)[2].name, "ü.txt");

    EXPECT_FALSE(readZip(archive, 1 << 19));
    EXPECT_FALSE(readZip("PK no archive"));
    EXPECT_FALSE(readZip(archive.substr(0, archive.size() / 2)));
    archive[40] = char(archive[40] ^ 0x55);
    EXPECT_FALSE(readZip(archive));
}

TEST(Codec, Amf3Values) {
    // {name: "hero", size: 1.5, bones: [1, -1, {name: "name"}], again: <bones>}
    std::string bytes =
        "\x0A\x0B\x01\x09name\x06\x09hero\x09size\x05\x3F\xF8\0\0\0\0\0\0"
        "\x0B"
        "bones\x09\x07\x01\x04\x01\x04\xFF\xFF\xFF\xFF\x0A\x01\0\x06\0\x01\x0B"
        "again\x09\x02\x01"
        "\x06\x07"
        "more"s;
    auto value = readAmf3(bytes);
    ASSERT_TRUE(value);
    EXPECT_EQ(
        value->write(), R"({"name":"hero","size":1.5,"bones":[1,-1,{"name":"name"}],"again":[1,-1,{"name":"name"}]})");

    for (std::size_t cut = 0; cut < bytes.size() - 6; ++cut) EXPECT_FALSE(readAmf3(bytes.substr(0, cut))) << cut;
    EXPECT_FALSE(readAmf3("\x09\x03\x01\x09\0"s));  // a list that holds itself
    std::string deep;
    for (int i = 0; i < 5000; ++i) deep += "\x09\x03\x01";
    EXPECT_FALSE(readAmf3(deep));
    EXPECT_FALSE(readAmf3("\x0D\xFF\xFF\xFF\xFF\x01"s));  // a long list of nothing
}

TEST(Numbers, AsTextAndBack) {
    struct Case {
        double number;
        const char* text;
    };
    for (const Case& c :
         {Case{5, "5"},
          {-0.0, "0"},
          {0.1, "0.1"},
          {1e20, "100000000000000000000"},
          {1e21, "1e+21"},
          {1.5e-7, "1.5e-7"},
          {0.000001, "0.000001"},
          {-12.25, "-12.25"}}) {
        EXPECT_EQ(toText(c.number), c.text);
        EXPECT_EQ(toNumber(c.text), c.number);
    }
    EXPECT_EQ(toNumber(" 0xFF00ff\n"), 0xFF00FF);
    EXPECT_EQ(toNumber("+.5"), 0.5);
    EXPECT_EQ(toNumber("1e-999"), 0.0);
    for (const char* none : {"", " ", "-", "12px", "nan", "infinity", "0x", "1 2", "--1", "+-1"}) {
        EXPECT_FALSE(toNumber(none)) << none;
    }
}

// Two numbers lie equally far, or nearly so, from some of these.
TEST(Numbers, AreTheNearestOnes) {
    const std::pair<const char*, double> cases[] = {
        {"0.30000000000000004", 0.30000000000000004},
        {"9007199254740993", 9007199254740992.},
        {"9007199254740995", 9007199254740996.},
        {"9007199254740993.1", 9007199254740994.},
        {"1.8014398509481987e-3", 1.8014398509481987e-3},
        {"18014398509481990", 18014398509481992.},
        {"9007199254740993.00000000000000001", 9007199254740994.},
        {"4.9e-324", 4.9e-324},
    };
    for (const auto& [text, number] : cases) EXPECT_EQ(toNumber(text), number) << text;
}

}  // namespace
}  // namespace runtime
