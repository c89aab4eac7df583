#pragma once
#include "client/gpu/Gpu.h"
#include "runtime/GpuSprite.h"

namespace runtime {
class KeyboardEvent;
}

namespace zantalia {

class SpriteLoader;

// Players of the Brackwell portal move to the world's own site. There this asks them to; once they have moved, it gives
// them a sign-in of their own. Each of the two stays until that is done. There is one at a time.
class DialogBrackwellMigrationGpu : public Dialog {
public:
    // Whether the player is on his way to the world's own site, and whether he has arrived.
    static bool isMerging();
    static bool hasMerged();
    // Shows the one that is due, if any.
    static void showIfDue();

    explicit DialogBrackwellMigrationGpu(bool fMerging);
    void dispose() override;

private:
    static Ref<const StyleDialog> makeStyle();
    void showThis(runtime::Container& root);
    void showPlayer();
    void placePlayer();
    void coverWindow();
    void addArt();

    void buildPrompt();
    void onMove();
    void onPlay();

    void buildForm();
    void mergeError(const std::string& text);
    void onKey(runtime::KeyboardEvent& event);
    void onMerge();
    void onMerged(bool fAnswered, const std::string& refusal);
    void letGo();

    const bool fMerging;
    bool fShowing = false;
    Ref<runtime::GpuQuad> quadOpaqueScrim;
    Ref<runtime::Sprite> scrimBesideStage;
    Ref<runtime::GpuSprite> spriteBackground;
    Ref<Label> labelMerge1, labelMerge2, labelMergeError;
    Ref<Textinput> textinputEmail, textinputPassword;
    Ref<Button> buttonLeave;
    Ref<SpriteLoader> bitmapPlayer;
};

}  // namespace zantalia
