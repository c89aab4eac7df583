#pragma once
#include <tuple>

#include "client/model/Setting.h"
#include "client/protocol/Long.h"

namespace zantalia {

// A player's further rights: 32 values of four bits and 64 single bits.
class CanDo {
public:
    constexpr CanDo(Long longMulti1, Long longMulti2, Long longBoolean)
        : longMulti1_(longMulti1), longMulti2_(longMulti2), longBoolean_(longBoolean) {}
    // As it is before anything was read: every value 5, everybody may.
    constexpr CanDo() : CanDo(Long(0x55555555, 0x55555555), Long(0x55555555, 0x55555555), Long()) {}

    int getMultiValue(int ivalue) const;
    void setMultiValue(int ivalue, int value);
    bool getBooleanValue(int ivalue) const;
    void setBooleanValue(int ivalue, bool fValue);
    // For settings without a field of their own.
    int value(const Setting& setting) const;
    void set(const Setting& setting, int value);
    std::tuple<Long, Long, Long> words() const { return {longMulti1_, longMulti2_, longBoolean_}; }
    bool operator==(const CanDo&) const = default;

private:
    Long longMulti1_, longMulti2_, longBoolean_;
};

}  // namespace zantalia
