#include "client/slots/SlotTester.h"

#include "client/core/text/StringUtils.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SlotTester::SlotTester() {
    setName("slotTester");
    setTouchable(false);
    DrawUtils::fillRoundRect(graphics(), 0, 0, 300, 96, Colors::Ink, 8, 0.85);
    text_ = addChild(
        TextHelper::buildWrappedText(TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream), FS("-"), 284));
    text_->setPosition(8, 6);
}

void SlotTester::setText(const std::string& text) { text_->setText(FS(text)); }

void SlotTester::setPlay(const SlotMachinePlay& play, double stake) {
    DataPayout payout;
    for (const DataSpinResult& result : play.spinResults) {
        for (const DataPayline& win : result.winningPaylines) payout.add(win.winnings());
        for (const DataScatter& win : result.winningScatters) payout.add(win.winnings());
    }
    const double won = payout.getValue(DataPayout::TYPE_COINS) + payout.getValue(DataPayout::TYPE_JACKPOT);
    ++plays_;
    staked_ += stake;
    won_ += won;
    setText("stake " + StringUtils::formatInteger(stake) + ", spins " + std::to_string(play.numPlays()) + ", won " +
            payout.toString() + "\nplays " + std::to_string(plays_) + ", staked " +
            StringUtils::formatInteger(staked_) + ", from lines " + StringUtils::formatInteger(won_));
}

}  // namespace zantalia
