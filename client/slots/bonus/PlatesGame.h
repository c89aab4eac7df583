#pragma once
#include <vector>

#include "client/core/audio/Ksound.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/slots/bonus/BonusGame.h"
#include "runtime/Clip.h"

namespace zantalia {

// Six covered plates on a belt. Whichever one lifts, it holds what the spin has won; the others show what might have
// been.
class PlatesGame : public BonusGame {
public:
    PlatesGame();
    void update(const Prize& prize) override;
    void animateIn() override;
    void animateOut() override;

private:
    struct Plate {
        Ref<runtime::Sprite> holder;
        Ref<runtime::Clip> plate;
        Ref<LocaleTextField> label;
    };
    void pick(std::size_t index);
    void reveal(const Plate& plate, double amount) const;

    std::vector<Plate> plates_;
    std::vector<int> decoys_{50, 100, 150, 200, 250, 300};
    Ref<runtime::Clip> riceBomb_;
    Ref<Ksound> select_, music_;
    bool fPicked_ = false;
};

}  // namespace zantalia
