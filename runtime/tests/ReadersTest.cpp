#include <gtest/gtest.h>

#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace runtime {
namespace {

TEST(Json, ReadsRepliesStraightThrough) {
    Json reply = Json::parse(R"({"id": 9007199254740993, "price": "12.5", "open": true, "who": null,
                                 "offers": [{"name": "Hüte \u2603"}, {"name": "b"}], "id2": -1e3})");
    EXPECT_EQ(reply["id"].integer(), 9007199254740993);
    EXPECT_EQ(reply["price"].number(), 12.5);
    EXPECT_TRUE(reply["open"].flag());
    EXPECT_TRUE(reply.has("who") && reply["who"].isNull());
    EXPECT_EQ(reply["offers"][0]["name"].text(), "Hüte ☃");
    EXPECT_EQ(reply["offers"][7]["name"]["deeper"].text("none"), "none");
    EXPECT_EQ(reply["id2"].integer(), -1000);
    EXPECT_EQ(reply["offers"].number(3), 3);
    std::string names;
    for (const Json& offer : reply["offers"]) names += offer["name"].text().substr(0, 1);
    EXPECT_EQ(names, "Hb");
    EXPECT_EQ(Json::parse(reply.write()), reply);
    EXPECT_EQ(Json::parse(reply.write(2)), reply);
}

TEST(Json, WritesValues) {
    Json value = Json::object({{"a", 1}, {"b", Json::list({1.5, "q\"\n", nullptr, false})}});
    EXPECT_EQ(value.write(), R"({"a":1,"b":[1.5,"q\"\n",null,false]})");
    EXPECT_EQ(value.write(2), "{\n  \"a\": 1,\n  \"b\": [\n    1.5,\n    \"q\\\"\\n\",\n    null,\n    false\n  ]\n}");
    EXPECT_EQ(Json("cut \xC3").write(), "\"cut \xEF\xBF\xBD\"");

    Json copy = value;
    for (int i = 0; i < 40; ++i) copy.set("k" + std::to_string(i), i);
    copy.remove("k3");
    EXPECT_EQ(value.size(), 2u);
    EXPECT_EQ(copy.size(), 41u);
    EXPECT_EQ(copy["k39"].integer(), 39);
    EXPECT_TRUE(copy["k3"].isNull());
}

TEST(Json, RefusesWhatIsBroken) {
    std::string error;
    std::string deep = std::string(100000, '[') + std::string(100000, ']');
    for (const std::string& text : {std::string("{\"a\":1"), std::string("{\"a\":1} x"), std::string(), deep}) {
        error.clear();
        EXPECT_TRUE(Json::parse(text, &error).isNull());
        EXPECT_FALSE(error.empty());
    }
}

const char* const kRoom = R"(<?xml version="1.0"?>
<!DOCTYPE room [<!ENTITY secret SYSTEM "file:///etc/hostname">]>
<room name="caf&#233;" scale="1.5" dark="TRUE">
  <!-- what hangs there -->
  <layers><layer id="sky" depth="1"/><layer id="wall" depth="3">grey <b>&amp; old</b></layer></layers>
  <layer id="loose" depth="0x10">&secret;</layer>
</room>)";

TEST(Xml, ReadsByPathsAndFilters) {
    Xml room = Xml::parse(kRoom);
    EXPECT_EQ(room["name"], "café");
    EXPECT_EQ(room.number("scale", 1), 1.5);
    EXPECT_EQ(room.number("missing", 7), 7);
    EXPECT_TRUE(room.flag("dark"));
    EXPECT_EQ(room.children().size(), 2u);
    EXPECT_EQ(room.descendants("layer").size(), 3u);
    EXPECT_EQ(room.first("layers/layer[@depth > 2]")["id"], "wall");
    EXPECT_EQ(room.child("layers").childWith("layer", "id", "wall").text(), "grey & old");
    EXPECT_EQ(room.child("layer").integer("depth"), 16);
    EXPECT_EQ(room.child("layer").text(), "&secret;");  // stays what it is
    EXPECT_FALSE(room.child("nothing").child("below"));
    EXPECT_EQ(room.child("nothing").child("below").text(), "");
    EXPECT_EQ(room.child("layer").parent(), room);

    Xml wall = Xml::parse(kRoom).first("//layer[2]");  // keeps its document
    EXPECT_EQ(wall.parent().name(), "layers");
}

TEST(Xml, RefusesWhatIsBroken) {
    std::string deep;
    for (int i = 0; i < 100000; ++i) deep += "<a>";
    for (int i = 0; i < 100000; ++i) deep += "</a>";
    for (const std::string& text :
         {std::string("<a><b></a>"), std::string("no xml"), std::string("<a"), std::string(), deep}) {
        std::string error;
        EXPECT_FALSE(Xml::parse(text, &error));
        EXPECT_FALSE(error.empty());
    }
    EXPECT_EQ(Xml::parseList("<a/><b/>").size(), 2u);
}

TEST(Xml, WritesTwoBlanksALevel) {
    Xml picture = Xml::make("picture");
    picture.set("background", "a<b & \"c\"\n").set("x", 12.50);
    picture.add("ball").set("id", 5);
    Xml lines = picture.add("lines");
    lines.add("line", "1 < 2 & 3 > 2");
    Xml gone = lines.add("gone", "still here");
    Xml(gone).remove();
    EXPECT_EQ(gone.text(), "still here");
    picture.add(Xml::parse("<t>mixed <b>text</b></t>"));
    std::string text = picture.write();
    EXPECT_EQ(text, R"(<picture background="a&lt;b &amp; &quot;c&quot;&#xA;" x="12.5">
  <ball id="5"/>
  <lines>
    <line>1 &lt; 2 &amp; 3 &gt; 2</line>
  </lines>
  <t>mixed <b>text</b></t>
</picture>)");
    EXPECT_EQ(Xml::parse(text).write(Xml::Layout::OneLine), picture.write(Xml::Layout::OneLine));
    EXPECT_EQ(Xml::parse(text)["background"], "a<b & \"c\"\n");
}

}  // namespace
}  // namespace runtime
