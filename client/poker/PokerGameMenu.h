#pragma once
#include "client/boot/Component.h"
#include "client/poker/SimpleButtonMimic.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The lobby of the card tables: the levels and what they cost. Without its menu ("fShowMenu") the purse decides.
class PokerGameMenu : public runtime::Sprite, public IComponentParams {
public:
    bool initComponent(const Ref<NamedValues>& params) override;
    void close();

private:
    struct Level {
        int id, buyin, blind;
    };
    static std::vector<Level> levels();
    void start(bool fShowMenu);
    void buildUI();
    void determineDefaultRoom();
    void choose(const Level& level);
    void sendToPokerRoom(const Level& level);
    void showNotEnough(int coins);
    void gotoRoom(int mode);
    void show(const Ref<runtime::DisplayObject>& content);

    Ref<SpriteModal> modal_;
    Ref<PokerGameMenu> self_;  // while it is shown, though nobody else holds it
    std::vector<Ref<SimpleButtonMimic>> mimics_;
};

}  // namespace zantalia
