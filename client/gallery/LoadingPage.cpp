#include <numbers>

#include "client/boot/Interface.h"
#include "client/gallery/WidgetPages.h"
#include "client/gpu/Gpu.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

namespace {

// Asks for 500 pictures at once, one of them missing, while something moves; and tells how smoothly it did.
class LoadingPage : public Sprite {
public:
    static constexpr int kCount = 500, kColumns = 25;

    LoadingPage() {
        const std::string folder = Interface::imagePathOffset() + "i/assets/textures/png/qv/en/1080/";
        const char* names[] = {
            TxShared::Mascots.veviv_001, TxShared::Icons.coin_super,   TxShared::Emoticons.laugh,
            TxShared::Mascots.max_001,   TxShared::Silhouettes.female, TxShared::Logos.main_logo_2500};
        for (int i = 0; i < kCount; ++i) {
            std::string url = folder + names[i % std::size(names)] + ".png?n=" + std::to_string(i);
            if (i == 60) url = folder + "none.png";
            auto box = make<SpriteLoader>(
                34, 24, url,
                SpriteLoader::Options{.fOutline = true, .onLoaded = {this, [this] { ++loaded_; }}, .qloadmgr = queue_});
            box->setPosition(20 + i % kColumns * 38, 70 + i / kColumns * 27);
            addChild(box);
        }
        ball_->graphics().beginFill(Colors::Coral);
        ball_->graphics().drawCircle(0, 0, 12);
        addChild(ball_);
        text_ = TextHelper::addDialogText(
            *this, FString(), 20, 16, TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Plum));
        listen("enterFrame", this, &LoadingPage::onFrame);
    }

private:
    void onFrame() {
        const double now = Clock::now();
        ball_->setPosition(700 + 250 * std::sin(now / 1000 * std::numbers::pi), 30);
        if (fReady_) return;
        if (last_ > 0) slowest_ = std::max(slowest_, now - last_);
        if (begin_ == 0) begin_ = now;
        last_ = now;
        fReady_ = queue_->rgqloader().empty();
        text_->setText(FString(
            std::to_string(loaded_) + " of " + std::to_string(kCount) + " pictures in " +
            std::to_string(int(now - begin_)) + " ms, the longest frame " + std::to_string(int(slowest_)) + " ms"));
    }

    Ref<Qloadmgr> queue_ = make<Qloadmgr>(10);
    Ref<Sprite> ball_ = make<Sprite>();
    Ref<LocaleTextField> text_;
    int loaded_ = 0;
    double begin_ = 0, last_ = 0, slowest_ = 0;
    bool fReady_ = false;
};

}  // namespace

Ref<DisplayObject> buildLoadingPage() { return make<LoadingPage>(); }

}  // namespace zantalia
