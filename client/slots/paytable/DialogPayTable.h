#pragma once
#include <map>

#include "client/core/localization/LString.h"
#include "client/slots/SlotTheme.h"
#include "client/slots/SpinResult.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// What each symbol does and pays for the present bet, four panels a page. A tap on the reels shows one of them.
class DialogPayTable : public SpriteModal {
public:
    explicit DialogPayTable(const SlotTheme& theme);

    // "4|4|4:20:1" is a line, "3:1:8:4" are symbols anywhere. What it doesn't understand it leaves out.
    void readPayouts(const std::string& details, bool fTournament);
    void setBet(int bet);  // a line
    void open();

    // On the machine, over the symbol whose middle is given.
    void showPositionPayout(runtime::Container& machine, const KposType* type, runtime::Point center);
    void closePositionPayout();

private:
    struct Panel {
        const KposType* symbol = nullptr;  // none: words only
        FString title = {}, text = {};
        const char* short_ = nullptr;                     // what a tap on its symbol says, or the heading of its rows
        std::map<int, double> payouts = {};               // by length, for a bet of one
        const char* row = "slotmachine.paytable.payout";  // none: the amount alone
        bool fByBet = true;
    };
    void buildPanels();
    void updatePayout(const std::string& pattern, const DataPayout& payout);
    std::vector<FString> rowsOf(const Panel& panel) const;
    Ref<runtime::Sprite> drawPanel(const Panel& panel) const;
    void showPage(int page);

    const SlotTheme& theme_;
    std::map<std::string, std::map<int, double>> lines_;
    std::map<int, double> freeSpins_;
    std::vector<Panel> panels_;
    Ref<runtime::Sprite> page_, popup_;
    Ref<SpriteButtonText> previous_, next_, close_;
    int bet_ = 1, shown_ = 0;
    bool fTournament_ = false;
};

}  // namespace zantalia
