#pragma once
#include <limits>
#include <string>
#include <vector>

#include "runtime/Callback.h"

namespace runtime {
class Xml;
}

namespace zantalia {

// One bracket of the tax on market sales.
struct Taxbracket {
    double rate = 0;
    int threshold = 0;
};

// What operators change without a new client: fees, rates, the ids of partners. NativeProperties.def lists the values.
class NativeProperties {
public:
    static constexpr const char* kNativePropertiesXML = "config/properties.xml";
    static constexpr double kUnset = std::numeric_limits<double>::quiet_NaN();

#define PROPERTY(type, name, initial, element, attribute) static inline type name = initial;
#include "client/model/NativeProperties.def"
#undef PROPERTY
    static inline Taxbracket taxbracketFlat;
    static inline std::vector<Taxbracket> rgtaxbracketProgressive;

    // Once a run; calls back when the values are there, or the file cannot be had.
    static void load(const runtime::Callback<void()>& onComplete = nullptr);
    static bool fLoaded() { return fLoaded_; }
    // What the document lacks becomes 0 or empty.
    static void init(const runtime::Xml& xml);
    static void reset();

private:
    static inline bool fLoaded_ = false;
};

}  // namespace zantalia
