#pragma once
#include <array>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// An amount of coins under silver, which goes where it is rubbed. Raises "open" once enough is gone to read it.
class ScratchField : public runtime::Sprite {
public:
    static constexpr int kWidth = 130, kHeight = 72;

    explicit ScratchField(int coins);

    int coins() const { return coins_; }
    bool isOpen() const { return fOpen_; }
    bool rub(runtime::Point from, runtime::Point to);  // in its own space; false: it found no silver
    void open();                                       // all at once
    void showWon();

private:
    static constexpr int kCell = 5, kColumns = kWidth / kCell, kRows = (kHeight + kCell - 1) / kCell;
    void drawPaper(std::uint32_t color);
    template <class Function>
    void forEachCell(const Function& function);
    void countRubbed(runtime::Point at);

    int coins_;
    bool fOpen_ = false;
    Ref<runtime::DisplayObject> silver_;
    Ref<runtime::Sprite> paper_, rubbed_;                      // it shows where that was drawn
    std::array<std::array<bool, kColumns>, kRows> gone_ = {};  // what needn't be rubbed any more to read the amount
    int countHidden_ = 0, mostHidden_ = 0;
};

}  // namespace zantalia
