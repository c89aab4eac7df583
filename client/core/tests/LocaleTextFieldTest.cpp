#include "client/core/localization/LocaleTextField.h"

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/tests/TickTest.h"
#include "runtime/Sprite.h"

namespace zantalia {
namespace {

using runtime::make;

struct LocaleTextFieldTest : TickTest {
    LocaleTextFieldTest() { GlobalStringResources::reset(); }
    ~LocaleTextFieldTest() override { GlobalStringResources::reset(); }
};

TEST_F(LocaleTextFieldTest, FollowsTheLanguageAndKeepsItsCentre) {
    auto bundle = GlobalStringResources::bundleGlobal();
    bundle->parseStrings("hi=Hi <b>{0}</b>");
    auto field = make<LocaleTextField>();
    field->setAutoSize(runtime::TextField::AutoSize::Left);
    field->setXCenter(100);
    field->setHtmlText(LS("hi", "<b>x"));
    EXPECT_EQ(field->text(), "Hi <b>x");
    bundle->parseStrings("hi=Good evening, dear {0}");
    LocaleTextField::refreshAll();
    EXPECT_EQ(field->text(), "Good evening, dear <b>x");
    EXPECT_NEAR(field->x() + (field->textWidth() + 5) / 2, 100, 0.01);
    field->setUpperCase(true);
    field->setText("straße");
    EXPECT_EQ(field->text(), "STRASSE");
    EXPECT_FALSE(field->isLocalized());
}

TEST_F(LocaleTextFieldTest, ShrinksWhatDoesNotFitAndGrowsBack) {
    auto field = make<LocaleTextField>(80);
    field->setDefaultTextFormat({.size = 20});
    field->setReduceFontSizeToFit(true);
    field->setText("A rather long name");
    EXPECT_LT(*field->textFormat().size, 14);
    field->setText("Bo");
    EXPECT_EQ(*field->textFormat().size, 20);
}

TEST_F(LocaleTextFieldTest, TakesAFieldsPlaceInArt) {
    auto parent = make<runtime::Sprite>();
    auto old = make<runtime::TextField>();
    old->setName("title");
    old->setDefaultTextFormat({.font = "Lato Bold", .size = 17, .color = 0x123456});
    old->setSize(120, 30);
    old->setPosition(5, 6);
    old->setScale(2);
    parent->addChild(old);
    parent->addChild(make<runtime::Sprite>());
    auto field = LocaleTextField::replaceTextField(old.get(), LS("boot.ok"));
    EXPECT_EQ(parent->childAt(0), field.get());
    EXPECT_EQ(parent->childByName("title"), field.get());
    EXPECT_EQ(field->text(), "OK");
    EXPECT_EQ(field->textFormat().font, Klocalefont::BOLD);
    EXPECT_EQ(field->textFormat().color, 0x123456u);
    EXPECT_EQ(field->width(), old->width());
    EXPECT_EQ(field->x(), 5);
    field->setText("Become a resident");
    EXPECT_LT(*field->textFormat().size, 17) << "longer than its place";
    EXPECT_LE(field->textWidth(), 120);
    field->setText("OK");
    EXPECT_EQ(field->textFormat().size, 17);
}

}  // namespace
}  // namespace zantalia
