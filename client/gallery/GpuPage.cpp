#include "client/gallery/GpuPage.h"

#include "client/boot/Interface.h"

namespace zantalia {

using namespace runtime;

namespace {

// Stands in the classic tree for the page, which lies on the GPU stage below it.
class GpuPageHolder : public Sprite {
public:
    explicit GpuPageHolder(void (*fill)(GpuPage&)) : fill_(fill) {
        SpriteGpu::init();
        ManifestTexture::init(Interface::imagePathOffset(), "png", "qv", "en", "1080");
        ManifestTexture::load(nullptr, TxShared::manifest, {this, &GpuPageHolder::begin});
    }
    ~GpuPageHolder() override {
        if (page_) page_->removeFromParent(true);
    }

private:
    void begin() {
        SpriteGpu::getInst({this, [this](SpriteGpu& root) {
                                page_ = root.addChild(make<GpuPage>());
                                fill_(*page_);
                            }});
    }

    void (*fill_)(GpuPage&);
    Ref<GpuPage> page_;
};

}  // namespace

Ref<DisplayObject> GpuPage::show(void (*fill)(GpuPage&)) { return make<GpuPageHolder>(fill); }

GpuPage::GpuPage() { addChild(mkQuad(kWidth, kHeight, 0xCDBFE4)); }

GpuPage::~GpuPage() { dispose(); }

void GpuPage::dispose() {
    SpriteXAbstract::dispose();
    if (const Ref<Autoclean> scope = std::exchange(autoclean_, nullptr)) scope->dispose(this);
}

void GpuPage::addRow(const std::string& title, double y, const Layr::List& objects, double spacing) {
    constexpr double kLeft = 60, kTitle = 420;
    auto label = addChild(mkLabelString(title, KstyleText::BodySmall()));
    Layr::List row;
    for (const Layr::Layp& object : objects) {
        row.push_back(object);
        row.push_back(spacing);
    }
    Layr::listH(Layr::Left, kLeft + kTitle, row, this);
    Layr::alignY(Layr::Center, y, row);
    Layr::listH(Layr::Left, kLeft, {label});
    Layr::alignY(Layr::Center, y, label);
}

}  // namespace zantalia
