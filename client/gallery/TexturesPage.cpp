#include "client/boot/Interface.h"
#include "client/gallery/WidgetPages.h"
#include "client/gpu/Gpu.h"

namespace zantalia {

using namespace runtime;

namespace {

// Textures by name that fade in, and what their managers hold.
class TexturesPage : public Sprite, public Autocleaner {
public:
    TexturesPage() {
        ManifestTexture::init(Interface::imagePathOffset(), "png", "qv", "en", "1080");
        ManifestTexture::load(this, TxShared::manifest, {this, &TexturesPage::onManifest});
    }
    ~TexturesPage() override {
        if (autoclean_) autoclean_->dispose(this);
    }
    Autoclean* autoclean() override { return autoclean_.get(); }

private:
    void onManifest() {
        txman_ = make<Txman>(*this);
        double x = 20;
        for (const char* name : {TxShared::Mascots.veviv_009, TxShared::Mascots.misc_005, TxShared::Icons.gem_350,
                                 TxShared::Emoticons.wink, TxShared::Ui.Buttons.Primary.up}) {
            Ref<ImageX> image = addChild(txman_->createImage(name));
            image->setScale(0.27);
            image->setPosition(x, 20);
            image->fadeInUponLoad(this, 600);
            x += image->width() + 20;
        }
        auto panel = addChild(make<SpriteTxmanDebugger>(950, 260));
        panel->setPosition(20, 340);
    }

    Ref<Autoclean> autoclean_ = make<Autoclean>(nullptr, this);
    Ref<Txman> txman_;
};

}  // namespace

Ref<DisplayObject> buildTexturesPage() { return make<TexturesPage>(); }

}  // namespace zantalia
