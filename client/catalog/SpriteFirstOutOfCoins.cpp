#include "client/catalog/SpriteFirstOutOfCoins.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Props.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/StringUtils.h"
#include "client/model/PlayerRequests.h"
#include "client/ui/Kmascot.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/TextHelper.h"
#include "client/ui/UIFlag.h"

namespace zantalia {

using namespace runtime;

// The coins of the top bar, which stay in sight.
static constexpr Rect kCoinMeter{626, 0, 132, 34};

namespace {

// Holds itself until it is answered.
class BoostQuestion : public Shared {
public:
    using Function = SpriteFirstOutOfCoins::Function;
    BoostQuestion(Function functionNotShown, Function functionShow)
        : functionNotShown_(std::move(functionNotShown)), functionShow_(std::move(functionShow)) {}

    void ask(const Ref<BoostQuestion>& self) {
        self_ = self;
        Props::Shell::getfBonusCoinsRunOutEnabled({this, [this](bool fEnabled) {
                                                       if (!fEnabled) return end(nullptr);
                                                       make<SreqOutOfCoinsBoost>()->send({this, &BoostQuestion::end});
                                                   }});
    }

private:
    void end(SretvalOutOfCoinsBoost* reply) {
        const Ref<BoostQuestion> keep = std::move(self_);
        if (!reply || !reply->kserror.fSuccess()) return functionNotShown_();
        UIFlag::fDazmoraRanOutOfCoins.setFEnabled(true);
        make<SpriteFirstOutOfCoins>(int(reply->coin()), functionShow_)->showModal();
    }

    Ref<BoostQuestion> self_;
    Function functionNotShown_, functionShow_;
};

}  // namespace

void SpriteFirstOutOfCoins::show(const Function& functionNotShown, const Function& functionShow) {
    const auto question = make<BoostQuestion>(functionNotShown, functionShow);
    question->ask(question);
}

SpriteFirstOutOfCoins::SpriteFirstOutOfCoins(int coin, Function functionContinue)
    : coin_(coin), functionContinue_(std::move(functionContinue)) {
    const auto background = addChild(ArtLibrary::create("MC_FirstOutOfCoinsDialog"));
    const double width = background->width(), height = background->height();
    const auto label = [&](double size, const char* font, std::uint32_t color, const FString& text, double y) {
        auto line = TextHelper::buildCenteredLabel(TextHelper::setFormat(size, font, color), text, width - 60);
        line->setPosition(30, y);
        addChild(line);
    };
    label(18, "FFF_LT55", Colors::Cream, LS("shell.dialog_outofcoins.text"), 40);
    label(48, "FFF_LT65Bold", Colors::Gold, FS(StringUtils::formatInteger(coin)), height / 2 - 24);
    button_ = make<SpriteButtonText>(Kbutton::BigOrange(), LS("Continue"),
                                     Btncontrol::Function(this, [this] { onContinue(); }));
    button_->setPosition((width - button_->width()) / 2, height - button_->height() - 24);
    addChild(button_);
}

void SpriteFirstOutOfCoins::showModal(Container* dobcParent, std::uint32_t colorOverlay, double alphaOverlay,
                                      int dxWidthModal, int dyHeightModal) {
    SpriteModal::showModal(dobcParent, colorOverlay, alphaOverlay, dxWidthModal, dyHeightModal);
    coverAllButCoins();
    Kmoneylock::FirstOutOfCoins.lock(this);
    Kmascot::style2.load({this, [this](QloaderAsset& loaded) {
                              const Ref<DisplayObject> mascot = loaded.loader()->content();
                              if (!mascot) return;
                              mascot->setScale(0.6);
                              mascot->setPosition(-mascot->width(), -60);
                              addChildAt(mascot, 0);
                          }});
}

void SpriteFirstOutOfCoins::coverAllButCoins() {
    Container* overlay = spriteParentOverlay();
    if (!overlay) return;
    auto cover = overlay->addChildAt(SpriteHelper::buildCoverupSprite(std::nullopt, kCoinMeter, false, 0, 0.5), 0);
    const auto left = overlay->addChildAt(ArtLibrary::create("MC_staranim_left"), 1);
    left->setPosition(kCoinMeter.x - left->width(), kCoinMeter.y);
    overlay->addChildAt(ArtLibrary::create("MC_staranim_right"), 1)
        ->setPosition(kCoinMeter.x + kCoinMeter.width, kCoinMeter.y);
}

void SpriteFirstOutOfCoins::onContinue() {
    constexpr double kCoinsFly = 3000, kStays = 1500;
    if (!button_->fEnabled()) return;
    Kmoneylock::FirstOutOfCoins.unlock();
    button_->setFEnabled(false);
    const Point middle{SpriteModal::dxStage() / 2.0, SpriteModal::dyStage() / 2.0};
    ShellAddCoinsAnimation::start({middle.x + 100, middle.y - 100}, coin_, kCoinsFly,
                                  ShellAddCoinsAnimation::kPathSineRandom);
    Delayer::call(kStays, {this, [this] {
                               functionContinue_();
                               close();
                           }});
}

}  // namespace zantalia
