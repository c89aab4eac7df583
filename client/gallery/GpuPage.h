#pragma once
#include "client/gpu/ui/SpriteX.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A screen of the GPU side in the gallery, 3240 x 2160 units. It has a scope and textures of its own, and takes both
// with it when it goes.
class GpuPage : public SpriteXAbstract, public Autocleaner, public Disposable {
public:
    static constexpr double kWidth = 3240, kHeight = 2160;

    // Fills a page as soon as the textures are known. The page lives with the object that comes back.
    static Ref<runtime::DisplayObject> show(void (*fill)(GpuPage& page));

    GpuPage();
    ~GpuPage() override;
    Autoclean* autoclean() override { return autoclean_.get(); }
    void dispose() override;

    Autocleaner* autocleaner() override { return this; }
    Txman& txman() override { return *txman_; }

    // Objects in a row from the left, with a title before them.
    void addRow(const std::string& title, double y, const Layr::List& objects, double spacing = 40);

private:
    Ref<Autoclean> autoclean_ = runtime::make<Autoclean>(nullptr, this);
    Ref<Txman> txman_ = runtime::make<Txman>(*this);
};

void buildGpuTexts(GpuPage& page);
void buildGpuButtons(GpuPage& page);
void buildGpuFigures(GpuPage& page);
void buildGpuDialogs(GpuPage& page);
void buildGpuForms(GpuPage& page);

}  // namespace zantalia
