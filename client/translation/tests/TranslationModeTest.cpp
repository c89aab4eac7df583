#include "client/boot/Future.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/translation/DialogTranslate.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationManager.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

using namespace runtime;

// A text on the screen, and a translator in front of it.
struct TranslationModeTest : UiTest {
    TranslationModeTest() {
        Future::setFEnabled(true);
        Interface::init({{"image", "http://localhost/"}, {"cdn", "http://localhost/"}});
        manager->enable(false, "de");
        TranslationInfo::getInstance()->parseStrings("shell.menu.mycondo = My home\n");
        text->setAutoSize(TextField::AutoSize::Left);
        text->setLocaleText(LS("shell.menu.mycondo"));
        text->setPosition(60, 60);
        stage2d()->addChild(text);
        stage2d()->listen("mouseDown", stage, [this] { ++presses; });
    }
    ~TranslationModeTest() override {
        manager = nullptr;
        TranslationInfo::forget();
        GlobalStringResources::reset();
    }
    bool isOpen() const {
        return std::ranges::any_of(
            stage2d()->children(), [](const auto& child) { return bool(as<DialogTranslate>(child)); });
    }
    void tap(Point at) {
        stage->touchBegan(1, at);
        step(50);
        stage->touchEnded(1, at);
    }

    Ref<TranslationManager> manager = make<TranslationManager>();
    Ref<LocaleTextField> text = make<LocaleTextField>();
    const Point at{75, 70};
    int presses = 0;
};

TEST_F(TranslationModeTest, AClickWithAltIsNoneForTheGame) {
    stage->pointerPressed(at);
    stage->pointerReleased(at);
    step(1000);
    stage->pointerPressed(at, {.fAlt = true, .fShift = true});
    stage->pointerReleased(at);
    EXPECT_EQ(presses, 2);
    EXPECT_FALSE(isOpen());
    step(1000);
    stage->pointerPressed(at, {.fAlt = true});
    stage->pointerReleased(at, {.fAlt = true});
    EXPECT_EQ(presses, 2);
    EXPECT_TRUE(isOpen());
}

TEST_F(TranslationModeTest, AFingerChoosesTheTextWithItsNextTap) {
    stage->touchBegan(1, at);
    step(700);
    stage->touchEnded(1, at);
    const auto item = Script::find(*stage, LS("translate.menu.translate").toString());
    ASSERT_TRUE(item);
    tap(item->at);
    EXPECT_FALSE(isOpen());
    presses = 0;
    tap(at);
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(presses, 0);
}

TEST_F(TranslationModeTest, HisWordsGoWithTheLanguageThatHeTranslatedInto) {
    const std::string before = text->text();
    TranslateUtils::updateKey("shell.menu.mycondo", "Mein Zuhause");
    EXPECT_EQ(text->text(), "Mein Zuhause");
    manager->enable(false, "fr");
    EXPECT_EQ(text->text(), before);
}

}  // namespace
}  // namespace zantalia
