#include "client/account/SaveCharacter.h"

#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/core/web/URLHelper.h"
#include "client/model/Pcache.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/WaitBox.h"

namespace zantalia {
namespace {

// A guest in the edition of a partner who has accounts of his own.
struct SaveCharacterTest : ShellTest {
    SaveCharacterTest() {
        Plat::init(PlatDevice::Android, {.fOwnDevice = true});
        Kenv::use(Kenv::QuessexCasino);
        NativeProperties::kQuessexSignIn = "https://quessex.example/signin";
        NativeProperties::kQuessexClient = "0123";
        URLHelper::setOpener([this](const std::string& url) { opened += url + " "; });
        stage2d()->addChild(form);
        form->init();
    }
    ~SaveCharacterTest() override {
        URLHelper::setOpener(nullptr);
        NativeProperties::reset();
        Kenv::use(Kenv::Home);
        Plat::init(PlatDevice::Android);
    }
    void typeName(const std::string& name) {
        auto* field = dynamic_cast<TextField*>(labelled(*form, "textinputName"));
        stage->setFocus(field);
        field->selectAll();
        stage->keyPressed(name[0], std::uint8_t(name[0]));
        stage->typeText(name);
        step(100);
    }

    static constexpr char kUse[] = "save_character.button.quessexAccount.signUp",
                          kSignIn[] = "save_character.button.quessexAccount.signIn";
    std::string opened;
    Ref<SaveCharacter> form = make<SaveCharacter>();
};

TEST_F(SaveCharacterTest, APartnersPlayerKeepsANameAndSignsInThere) {
    press(kUse);
    typeName("Hazel Moth");
    EXPECT_FALSE(labelled(*form, kSignIn)->visible()) << "nobody has looked at the name yet";
    press("Check the name");
    EXPECT_TRUE(labelled(*form, kSignIn)->visible());
    typeName("Marlo Quince");
    EXPECT_FALSE(labelled(*form, kSignIn)->visible()) << "it is another name now";
    press("Check the name");
    press("Marlo Quince 2");
    press(kSignIn);
    EXPECT_NE(opened.find("https://quessex.example/signin?client_id=0123&"), std::string::npos) << opened;
}

TEST_F(SaveCharacterTest, AnAnswerIsAboutTheNameThatWasLookedAt) {
    press(kUse);
    typeName("Hazel Moth");
    stage->click(labelled(*form, "Check the name")->bounds(nullptr).center());
    typeName("Marlo Quince");
    step(1000);
    EXPECT_FALSE(labelled(*form, kSignIn)->visible());
}

struct SaveFormTest : ShellTest {
    SaveFormTest() {
        stage2d()->addChild(form);
        form->init();
        form->listen("close", form, [this] { ++saved; });
    }
    void type(const char* field, const std::string& text) {
        stage->setFocus(dynamic_cast<TextField*>(labelled(*form, field)));
        stage->typeText(text);
    }
    void fill() {
        type("textinputEmail", "hazel@example.com");
        type("textinputPassword", "marmalade");
        type("textinputPasswordConfirm", "marmalade");
        dynamic_cast<SpriteCombobox&>(*labelled(*form, "years")).selectItem(30);
    }

    int saved = 0;
    Ref<SaveCharacter> form = make<SaveCharacter>();
};

TEST_F(SaveFormTest, ItPromisesWhatTheServerGives) {
    NativeProperties::ccoinForSaving = 1234;
    const Ref<SaveCharacter> next = stage2d()->addChild(make<SaveCharacter>());
    next->init();
    NativeProperties::reset();
    EXPECT_NE(textsIn(*next).find("1,234 coins"), std::string::npos) << textsIn(*next);
}

TEST_F(SaveFormTest, TwoTapsSaveOnce) {
    fill();
    const Point save = labelled(*form, "Save")->bounds(nullptr).center();
    stage->click(save);
    stage->click(save);
    step(WaitBox::kPatience + 1000);
    EXPECT_EQ(saved, 1) << textsIn(*form);
    EXPECT_EQ(textsIn(*stage2d()).find("no answer"), std::string::npos) << "a second box waited for nothing";
}

TEST_F(SaveFormTest, AHotelsPageCanBeClosed) {
    std::string page = "<html>";
    for (int i = 0; i < 3000; ++i) page += "<p>\n";
    world->on("/ext/saveGuest", [page](const HttpQuery&) { return HttpReply(200, page); });
    fill();
    press("Save");
    EXPECT_LT(labelled(*stage2d(), "Close")->bounds(nullptr).bottom(), stage->stageHeight());
}

TEST_F(SaveFormTest, WhoWasCalledAwayFindsTheNameThatHeChose) {
    const auto name = [this] { return dynamic_cast<TextField*>(labelled(*form, "textinputName")); };
    ASSERT_EQ(name()->text(), Pcache::playerMe()->getName());
    name()->setText("Hazel Moth");
    form->removeFromParent();
    form = stage2d()->addChild(make<SaveCharacter>());
    form->init();
    EXPECT_EQ(name()->text(), "Hazel Moth");
}

}  // namespace
}  // namespace zantalia
