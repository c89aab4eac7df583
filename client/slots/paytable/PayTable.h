#pragma once
#include <map>

#include "client/core/localization/LString.h"
#include "client/slots/SlotTheme.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// What each symbol does and pays for the present bet, four panels a page. A tap on the reels shows one of them.
class PayTable : public SpriteModal {
public:
    explicit PayTable(const SlotTheme& theme);

    // "4|4|4:20:1" is a line, "3:1:8:4" are symbols anywhere. What it doesn't understand it leaves out.
    void setPays(const std::string& details);
    void open(int bet);
    void showSymbol(runtime::Container& machine, const KposType* kind, int bet, const runtime::Rect& reels, int reel,
                    int row);

private:
    struct Panel {
        const KposType* symbol = nullptr;  // none: words only
        FString title, text;
        std::map<int, double> pays;  // by length, for a bet of one
        const char* row = "slotmachine.paytable.payout";
        bool fByBet = true;
    };
    void buildPanels();
    std::vector<FString> rowsOf(const Panel& panel, int bet) const;
    Ref<runtime::Sprite> draw(const Panel& panel, int bet) const;
    void showPage(int page);

    const SlotTheme& theme_;
    std::map<std::string, std::map<int, double>> lines_;
    std::map<int, double> freeSpins_;
    std::vector<Panel> panels_;
    Ref<runtime::Sprite> page_, popup_;
    Ref<SpriteButtonText> back_, on_, close_;
    int bet_ = 1, shown_ = 0;
};

}  // namespace zantalia
