#pragma once
#include "client/garden/GameState.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// The critter book: the level, and what each kind of egg has brought.
class DialogStats : public DialogBase2 {
public:
    explicit DialogStats(GameState& gameState);

private:
    void show(const GameState& gameState);
    void addLevel(const GameState& gameState);
    double addEgg(const EggStats& egg, double y);
    void addRare(const GameState& gameState, double y);
    void addWords(const FString& text, double x, double y, double size, std::uint32_t color = Colors::Ink,
                  bool fBold = false);

    Ref<runtime::Sprite> page_;
};

}  // namespace zantalia
