#include "runtime/TextField.h"

#include <gtest/gtest.h>

#include "runtime/Clipboard.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/TextContent.h"

namespace runtime {
namespace {

// "Hi|b|http://a" for a bold link: text, flags and address of each stretch.
std::string described(const TextContent& content) {
    std::string result;
    int begin = 0;
    for (const TextContent::Run& run : content.runs()) {
        const TextFormat& f = run.format;
        if (!result.empty()) result += " + ";
        result += run.picture ? "<" + run.picture->address + ">" : content.text(begin, run.end);
        std::string flags = std::string(*f.bold ? "b" : "") + (*f.italic ? "i" : "") + (*f.underline ? "u" : "");
        if (*f.size != 12) flags += std::to_string(int(*f.size));
        if (*f.color != 0) flags += "#" + std::to_string(*f.color);
        if (f.align) flags += "LCR"[int(*f.align)];
        if (!flags.empty()) result += "|" + flags;
        if (!f.url->empty()) result += "|" + *f.url;
        begin = run.end;
    }
    return result;
}

TEST(TextMarkup, ReadsWhatItCanAndLosesNothing) {
    const struct {
        const char *markup, *shows;
    } rows[] = {
        {"plain", "plain"},
        {"a<b>b<i>c</b>d</i>", "a + b|b + c|bi + d"},
        {"<FONT COLOR=\"#0000ff\" SIZE='+2'>x</FONT>y", "x|14#255 + y"},
        {"<font face=\"FFF_LT55\" size=\"11\" color=\"#00000A\">never closed", "never closed|11#10"},
        {"<a href=\"event:onLink\"><u>go</u></a>", "go|u|event:onLink"},
        {"one<br>two<br/>three", "one\ntwo\nthree"},
        {"<p>one</p><p align='center'>two</p>three", "one\n + two\n|C + three"},
        {"1 &lt; 2 &amp;&amp; 3 &gt; 2 &#65;&#x42; &nbsp;&unknown; & &;", "1 < 2 && 3 > 2 AB \u00A0&unknown; & &;"},
        {"I <3 you <-- a < b > c", "I <3 you <-- a < b > c"},
        {"<blink>kept</blink><!-- not this --> too", "kept too"},
        {"<b", "<b"},
        {"x<font color=\"red>y</font> \"z\"", "xy \"z\""},
        {"<i>a</b></i>b", "a|i + b"},
        {"a<img src=\"i/x.png\" width='20'>b", "a + <i/x.png> + b"},
        {"line\r\nnext\rlast", "line\nnext\nlast"},
        {"bad \xFF\xC3 bytes \xED\xA0\x80", "bad \uFFFD\uFFFD bytes \uFFFD\uFFFD\uFFFD"},
    };
    for (const auto& row : rows) {
        TextContent content;
        appendMarkup(content, row.markup, {});
        EXPECT_EQ(described(content), row.shows) << row.markup;
    }
}

TEST(TextMarkup, ReadsHugeNonsenseQuickly) {
    std::string nonsense;
    for (int i = 0; i < 40000; ++i) nonsense += "<b <a href='";
    TextContent content;
    appendMarkup(content, nonsense, {});
    EXPECT_GT(content.length(), 100000);
}

class TextFieldTest : public testing::Test {
protected:
    TextFieldTest() {
        Clock::useTestTime();
        field = stage->addChild(make<TextField>());
    }
    ~TextFieldTest() override { Clock::useRealTime(); }

    Ref<Stage> stage = make<Stage>(400, 300);
    Ref<TextField> field;
};

TEST_F(TextFieldTest, MeasuresAndFitsItsBox) {
    field->setPosition(100, 0);
    field->setText("Hello");
    const double hello = field->textWidth();
    EXPECT_EQ(field->width(), 100);
    EXPECT_FLOAT_EQ(field->textHeight(), 12 * 1.2);
    field->setAutoSize(TextField::AutoSize::Left);
    EXPECT_DOUBLE_EQ(field->width(), hello + 4);
    EXPECT_FLOAT_EQ(field->height(), 12 * 1.2 + 4);

    // What a program sets holds until the next change of the text.
    field->setWidth(field->width() + 11);
    EXPECT_DOUBLE_EQ(field->width(), hello + 15);
    field->setTextFormat({.size = 24});
    EXPECT_NEAR(field->width(), 2 * hello + 4, 1e-4);

    const double right = field->x() + field->width();
    field->setAutoSize(TextField::AutoSize::Right);
    field->setText("A longer text");
    EXPECT_NEAR(field->x() + field->width(), right, 1e-4);

    field->setWordWrap(true);
    field->setWidth(45);
    EXPECT_EQ(field->width(), 45);
    EXPECT_EQ(field->numLines(), 3);
    EXPECT_FLOAT_EQ(field->height(), 3 * 12 * 1.2 + 4);
    EXPECT_EQ(field->lineText(1), "longer ");

    // The same lines at every scale.
    field->setScale(0.37);
    EXPECT_EQ(field->numLines(), 3);
    EXPECT_NEAR(field->width(), 45 * 0.37, 1e-9);
}

TEST_F(TextFieldTest, KnowsWhereCharactersAre) {
    field->setSize(300, 100);
    field->setText("a😀b\nשלום");
    EXPECT_EQ(field->length(), 9);  // the emoji takes two positions
    EXPECT_EQ(field->text(1, 3), "😀");
    const std::optional<Rect> a = field->charBounds(0), b = field->charBounds(3);
    ASSERT_TRUE(a && b);
    EXPECT_DOUBLE_EQ(a->x, 2);
    EXPECT_DOUBLE_EQ(a->y, 2);
    EXPECT_GT(b->x, a->right() + 10);
    EXPECT_FALSE(field->charBounds(4)) << "a line break has no box";
    EXPECT_FALSE(field->charBounds(9));
    EXPECT_EQ(field->charAtPoint(b->center()), 3);
    EXPECT_EQ(field->charAtPoint({200, 5}), -1);
    EXPECT_EQ(field->lineAtPoint({200, 20}), 1);
    EXPECT_EQ(field->lineAtPoint({200, 50}), -1);
    EXPECT_EQ(field->lineOfChar(5), 1);
    // Hebrew begins at the right.
    EXPECT_NEAR(field->charBounds(5)->right(), 298, 0.01);
    EXPECT_LT(field->charBounds(6)->x, field->charBounds(5)->x);

    // Nobody cuts a character in two.
    field->setText("😀x");
    field->replaceText(1, 2, "");
    EXPECT_EQ(field->text(), "x");
    field->setText("a😀");
    field->replaceText(2, 2, "b");
    EXPECT_EQ(field->text(), "ab😀");
    EXPECT_EQ(field->length(), 4);

    field->setText("name\x1B: x");
    EXPECT_EQ(field->charBounds(4)->width, 0) << "control characters take no room";
    EXPECT_EQ(field->textWidth(), (field->setText("name: x"), field->textWidth()));
}

TEST_F(TextFieldTest, ReadsBackFormats) {
    field->setDefaultTextFormat({.font = "FFF_LT65Bold", .size = 15});
    field->setText("red and blue");
    field->setTextFormat({.color = 0xFF0000}, 0, 3);
    EXPECT_EQ(field->textFormat(0, 3).color, 0xFF0000);
    EXPECT_FALSE(field->textFormat().color) << "mixed";
    EXPECT_EQ(field->textFormat().size, 15);
    field->setTextFormat({.color = 0}, 0, 3);
    EXPECT_EQ(field->textFormat(), field->defaultTextFormat());
}

TEST_F(TextFieldTest, AParagraphStandsAsItWouldAlone) {
    field->setSize(300, 100);
    const TextFormat formats[] = {
        {.align = TextAlign::Center},
        {.align = TextAlign::Right},
        {.leftMargin = 20},
        {.rightMargin = 20},
        {.indent = 10},
        {.size = 20}};
    const auto second = [&](const TextFormat& format) {
        const int at = field->text().starts_with("one") ? 4 : 0;
        field->setTextFormat(format, at, at + 3);
        return std::pair(field->charBounds(at)->x, field->charBounds(at + 2)->right());
    };
    for (const TextFormat& above : formats) {
        for (const TextFormat& format : formats) {
            field->setText("two");
            const auto alone = second(format);
            field->setText("one\ntwo");
            field->setTextFormat(above, 0, 4);
            EXPECT_EQ(second(format), alone) << &above - formats << " above " << &format - formats;
        }
    }
}

TEST_F(TextFieldTest, ScrollsByLines) {
    int scrolled = 0;
    field->listen("scroll", field.get(), [&] { ++scrolled; });
    field->setSize(100, 3 * 12 * 1.2 + 4);
    field->setText("1\n2\n3\n4\n5");
    EXPECT_EQ(field->maxScrollV(), 3);
    EXPECT_EQ(field->bottomScrollV(), 3);
    field->setScrollV(10);
    EXPECT_EQ(field->scrollV(), 3);
    EXPECT_EQ(field->bottomScrollV(), 5);
    EXPECT_EQ(scrolled, 1);
    EXPECT_DOUBLE_EQ(field->charBounds(4)->y, 2) << "the third line is on top";
    field->wheelTurned(1);
    EXPECT_EQ(field->scrollV(), 2) << "towards the beginning";
    field->setText("short");
    EXPECT_EQ(field->scrollV(), 1);
}

TEST_F(TextFieldTest, RaisesLinks) {
    std::string heard;
    stage->listen("link", stage.get(), [&](TextEvent& e) { heard += e.text(); });
    TextField::setLinkOpener([&](const std::string& url, const std::string&) { heard += "[" + url + "]"; });
    field->setSize(300, 40);
    field->setHtmlText("to <a href='event:shop/new'>shop</a> or <a href='http://x'>out</a>");
    for (int position : {0, 4, 12}) {
        const Point at = field->charBounds(position)->center(), end = at + Point{5, 0};  // fingers slip
        stage->pointerPressed(at);
        stage->pointerMoved(end);
        stage->pointerReleased(end);
    }
    EXPECT_EQ(heard, "shop/new[http://x]");
    TextField::setLinkOpener(nullptr);
}

// Keys: < > ^ v arrows, S before them with Shift, B Backspace, D Delete, N Enter, H Home, E End; C X P: copy, cut,
// paste; A: select all; anything in quotes is typed.
class TextInput : public TextFieldTest {
protected:
    TextInput() {
        field->setType(TextField::Type::Input);
        field->setSize(300, 100);
        field->listen("change", field.get(), [this] { ++changes; });
    }

    void play(std::string_view script) {
        Modifiers modifiers;
        for (std::size_t i = 0; i < script.size(); ++i) {
            const char c = script[i];
            if (c == '\'') {
                const std::size_t end = script.find('\'', i + 1);
                stage->typeText(script.substr(i + 1, end - i - 1));
                i = end;
            } else if (c == 'S') {
                modifiers.fShift = true;
            } else if (std::string_view("CXPAZY").find(c) != std::string_view::npos) {
                stage->keyPressed(c == 'P' ? 'V' : c, 0, {.fCtrl = true});
            } else {
                static const std::map<char, int> codes = {
                    {'<', key::Left},   {'>', key::Right}, {'^', key::Up},   {'v', key::Down}, {'B', key::Backspace},
                    {'D', key::Delete}, {'N', key::Enter}, {'H', key::Home}, {'E', key::End}};
                stage->keyPressed(codes.at(c), 0, std::exchange(modifiers, {}));
            }
        }
    }

    // With | at the caret, [ and ] around the selection.
    std::string shown() const {
        const int begin = field->selectionBegin(), end = field->selectionEnd();
        if (begin == end) return field->text(0, begin) + "|" + field->text(begin, -1);
        return field->text(0, begin) + "[" + field->text(begin, end) + "]" + field->text(end, -1);
    }

    int changes = 0;
};

TEST_F(TextInput, EditsAsKeysSay) {
    const struct {
        const char *text, *keys, *shows;
        int changes;
    } rows[] = {
        {"", "'Hello'", "Hello|", 1},
        {"ab", "'x'<<'y'", "ay|bx", 2},
        {"abc", "BB", "a|", 2},
        {"abc", "HD", "|bc", 1},
        {"abc", "HB", "|abc", 0},
        {"abc", "S<S<", "a[bc]", 0},
        {"abc", "S<S<'z'", "az|", 1},
        {"abc", "S<S<<", "a|bc", 0},
        {"abc", "AXPP", "abcabc|", 3},
        {"a letter", "A'f''g'ZZ", "[a letter]", 4},
        {"a letter", "A'f''g'ZZYY", "fg|", 6},
        {"a letter", "ABZ", "[a letter]", 2},
        {"abc", "S<CHP", "c|abc", 1},
        {"a👨‍👩‍👧b", "<B", "a|b", 1},
        {"one\nthree", "^", "one|\nthree", 0},
        {"one\nthree", "^N'two'", "one\ntwo|\nthree", 2},
        {"one\ntwo", "HS^", "[one\n]two", 0},
        {"שלום", "<", "שלום|", 0},  // forward is left
        {"שלום", ">", "שלו|ם", 0},
    };
    field->setMultiline(true);
    for (const auto& row : rows) {
        field->setText(row.text);
        stage->setFocus(field.get());
        field->setSelection(field->length(), field->length());
        changes = 0;
        play(row.keys);
        EXPECT_EQ(shown(), row.shows) << row.text << " " << row.keys;
        EXPECT_EQ(changes, row.changes) << row.text << " " << row.keys;
    }
}

TEST_F(TextInput, LetsOnlyAllowedTextIn) {
    const struct {
        std::optional<std::string> allowed;
        int maxChars;
        const char *typed, *text;
    } rows[] = {
        {{}, 0, "any Text 1", "any Text 1"},
        {"0-9\\-.", 0, "-1a2.5b", "-12.5"},
        {"^ ", 0, " a b ", "ab"},
        {"A-Z^Q", 0, "AQzB", "AB"},
        {"", 0, "abc", ""},
        {"a\\\\", 0, "\\ab", "\\a"},
        {{}, 4, "123456", "1234"},
        {"0-9", 3, "a1b2c3d4", "123"},
        {{}, 0, "two\nlines", "two lines"},
        {{}, 3, "ab😀", "ab"},
    };
    stage->setFocus(field.get());
    for (const auto& row : rows) {
        field->setText("");
        field->setRestrict(row.allowed);
        field->setMaxChars(row.maxChars);
        stage->typeText(row.typed);
        EXPECT_EQ(field->text(), row.text) << row.typed;
    }
}

TEST_F(TextInput, AsksBeforeTextComesIn) {
    stage->setFocus(field.get());
    std::string heard;
    field->listen("textInput", field.get(), [&](TextEvent& e) {
        heard += e.text() + ";";
        if (e.text().size() > 1) e.preventDefault();
    });
    Clipboard::setText("pasted");
    play("'a'P'b'");
    EXPECT_EQ(heard, "a;pasted;b;");
    EXPECT_EQ(field->text(), "ab");
    field->setText("by program");
    EXPECT_EQ(changes, 2);

    field->setDisplayAsPassword(true);
    play("AC");
    EXPECT_EQ(Clipboard::text(), "pasted") << "a password is not copied";
    Clipboard::setText("plum cake \n");  // as one marks it in a letter
    heard.clear();
    play("P");
    EXPECT_EQ(heard, "plum cake;");
}

TEST_F(TextInput, ShowsACompositionUntilItIsTyped) {
    field->setText("ab");
    stage->setFocus(field.get());
    field->setSelection(1, 1);
    const double before = field->textWidth();
    stage->compose("にほ", 0, 2);
    EXPECT_EQ(field->text(), "ab");
    EXPECT_GT(field->textWidth(), before + 20);
    EXPECT_GT(field->caretBox().x, 25);
    stage->compose("", 0, 0);
    stage->typeText("日本");
    EXPECT_EQ(shown(), "a日本|b");
    EXPECT_EQ(changes, 1);

    stage->compose("語", 0, 1);
    stage->setFocus(nullptr);
    EXPECT_EQ(field->text(), "a日本語b") << "who taps a button now means that word, too";
    stage->setFocus(field.get());

    field->setText("");
    stage->compose("にほ", 0, 2);
    EXPECT_EQ(field->charAtPoint({15, 10}), -1) << "what is not yet text can be pressed, too";
    stage->click({15, 10});
}

TEST_F(TextInput, AShorterTextBeginsAtItsEdge) {
    field->setSize(100, 20);
    stage->setFocus(field.get());
    stage->typeText("One that is much longer than its field");
    ASSERT_LT(field->lineMetrics(0).x, 0);
    stage->setFocus(nullptr);
    field->setText("Short");
    EXPECT_GT(field->lineMetrics(0).x, 0);
}

// On a phone whoever wants to read the beginning again would select it all, and lose it with the next letter.
TEST_F(TextInput, AFingerMovesTheTextAndSelectsNothing) {
    stage->setFingerSize(44);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setSize(100, 40);
    field->setText("one two three four five six seven eight nine ten eleven twelve");
    stage->setFocus(field.get());
    field->setSelection(field->length(), field->length());
    const int last = field->scrollV(), all = field->length();
    ASSERT_GT(last, 2);
    stage->touchBegan(1, {50, 5});
    stage->touchMoved(1, {50, 90});
    stage->touchEnded(1, {50, 90});
    EXPECT_LT(field->scrollV(), last);
    EXPECT_EQ(field->selectionBegin(), all);
    stage->typeText("!");
    EXPECT_EQ(field->length(), all + 1);
    EXPECT_EQ(field->scrollV(), last) << "he sees what he writes";
}

TEST_F(TextInput, SelectsWithThePointer) {
    field->setText("one two three");
    const auto at = [&](int position) { return field->charBounds(position)->center() - Point{1, 0}; };
    stage->click(at(5));
    EXPECT_EQ(shown(), "one t|wo three");
    stage->click(at(5));
    EXPECT_EQ(shown(), "one [two] three") << "a double click takes the word";
    Clock::advance(1000);
    stage->pointerPressed(at(4));
    stage->pointerMoved(at(8));
    stage->pointerReleased(at(8));
    EXPECT_EQ(shown(), "one [two ]three");

    field->setType(TextField::Type::Display);
    stage->setFocus(nullptr);
    stage->click(at(5));
    EXPECT_EQ(stage->focus(), nullptr);
    field->setSelectable(true);
    stage->click(at(5));
    EXPECT_EQ(stage->focus(), field.get());
    stage->typeText("x");
    EXPECT_EQ(field->text(), "one two three") << "read only";
}

}  // namespace
}  // namespace runtime
