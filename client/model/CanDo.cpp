#include "client/model/CanDo.h"

#include <stdexcept>

namespace zantalia {

namespace {

constexpr int kRightBits = 4;

// The first bit of a value, within both words.
int rightStart(int ivalue) {
    const int start = kRightBits * ivalue;
    if (start < 0) {
        throw std::out_of_range(
            "Invalid parameters bitStart: " + std::to_string(start) + " cbit: " + std::to_string(kRightBits));
    }
    if (start + kRightBits > 128) throw std::out_of_range("Out of range");
    return start;
}

void checkRightBit(int ivalue) {
    if (ivalue < 0 || ivalue > 63) throw std::out_of_range("ivalue is out of range: " + std::to_string(ivalue));
}

}  // namespace

int CanDo::getMultiValue(int ivalue) const {
    const int start = rightStart(ivalue);
    return int((start < 64 ? longMulti1_ : longMulti2_).extractBits(start % 64, kRightBits));
}

void CanDo::setMultiValue(int ivalue, int value) {
    const int start = rightStart(ivalue);
    Long& word = start < 64 ? longMulti1_ : longMulti2_;
    word = Long::setBits(word, start % 64, kRightBits, std::uint32_t(value) & 15);
}

bool CanDo::getBooleanValue(int ivalue) const {
    checkRightBit(ivalue);
    return longBoolean_.extractBits(ivalue, 1);
}

void CanDo::setBooleanValue(int ivalue, bool fValue) {
    checkRightBit(ivalue);
    longBoolean_ = Long::setBit(longBoolean_, ivalue, fValue);
}

static int valueOf(const Setting& setting) { return setting.permission - 1; }
static int bitOf(const Setting& setting) { return setting.permission - Setting::kPermissionShowAdvancedCharmUI; }

int CanDo::value(const Setting& setting) const {
    return setting.isBit() ? getBooleanValue(bitOf(setting)) : getMultiValue(valueOf(setting));
}

void CanDo::set(const Setting& setting, int value) {
    if (setting.isBit()) return setBooleanValue(bitOf(setting), setting.isYes(value));
    setMultiValue(valueOf(setting), value);
}

}  // namespace zantalia
