#include "client/slots/SpinResult.h"

#include <numeric>

#include "client/core/localization/LString.h"
#include "client/core/text/HelperNumber.h"

namespace zantalia {

int DataPayout::getTotal() const {
    return HelperNumber::toInt32(std::accumulate(amounts_.begin(), amounts_.end(), 0.0));
}

void DataPayout::add(const DataPayout& payout) {
    for (std::size_t i = 0; i < amounts_.size(); ++i) amounts_[i] += payout.amounts_[i];
}

std::string DataPayout::toString() const {
    std::string text;
    for (double amount : amounts_) text += (text.empty() ? "" : "|") + detail::numberParameter(amount);
    return text;
}

std::vector<Column> DataReel::columns(const std::vector<DataReel>& reels) {
    constexpr int kMostReels = 16;
    std::vector<Column> columns;
    for (const DataReel& reel : reels) {
        if (reel.id < 0 || reel.id >= kMostReels)
            throw std::invalid_argument("No such reel: " + std::to_string(reel.id));
        if (reel.id >= int(columns.size())) columns.resize(reel.id + 1);
        columns[reel.id] = KposType::parse(reel.symbols);
    }
    return columns;
}

}  // namespace zantalia
