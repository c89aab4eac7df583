#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class Player;

// An icon to click.
class SpriteIcon : public runtime::Sprite {
public:
    using Function = runtime::Callback<void(SpriteIcon&)>;
    SpriteIcon(const Ref<runtime::DisplayObject>& icon, std::uint32_t nameIconId, Function onClick);

    const std::uint32_t nameIconId;

private:
    const Function onClick_;
};

// Sells the signs beside players' names. The club's are shown to others, too, behind a lock.
class DialogIconChooser : public DialogMessageBox {
public:
    static constexpr int cgemChangeIconCost = kGemsForName;
    DialogIconChooser(Ref<Player> player, runtime::Callback<void()> onChangeIcon);

private:
    void addOffered(runtime::Sprite& content);
    void addLocked(runtime::Sprite& content);
    void addPrice();
    void onIconClick(SpriteIcon& spriteIcon);
    void onChooseIcon();
    void buy();

    const Ref<Player> player_;
    const runtime::Callback<void()> onChangeIcon_;
    std::uint32_t nameIconSelectedId_ = 0;
    Ref<runtime::DisplayObject> spriteOutline_;
};

}  // namespace zantalia
