#pragma once
#include "client/gpu/ui/Shortcuts.h"

namespace zantalia {

// A sprite of the GPU side that makes its widgets by itself: `addChild(mkLabel(LS("hello"), KstyleText::BodyLarge()))`.
class SpriteXAbstract
    : public runtime::GpuSprite,
      public ShortcutLabels,
      public ShortcutButtons,
      public ShortcutTxman,
      public ShortcutSlice,
      public ShortcutTextinput,
      public ShortcutCurrency,
      public ShortcutTweening,
      public ShortcutCheckboxes,
      public ShortcutRadioButtons,
      public ShortcutDropdowns,
      public ShortcutQuad,
      public ShortcutMascot {
public:
    // Calls with this sprite on a later frame, when all textures below its owner are there.
    void waitForAllTextureAssetsToLoad(const runtime::Callback<void(SpriteXAbstract&)>& callback);
};

// A part of a screen, which lends it its scope and its textures.
class SpriteX : public SpriteXAbstract, public Disposable {
public:
    SpriteX(Autocleaner* autocleaner, Txman& txman) : place_(autocleaner, this), txman_(&txman) {}
    void dispose() override;

protected:
    Autocleaner* autocleaner() override { return place_.scope(); }
    Txman& txman() override { return *txman_; }

private:
    AutocleanPlace place_;
    const Ref<Txman> txman_;
};

}  // namespace zantalia
