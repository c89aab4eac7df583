#pragma once
#include <string>

#include "client/core/localization/LString.h"

namespace zantalia {

// A floor of the casino world's hotel. One record a floor for the whole run; until the floors file was read it knows
// its number only.
class Hotelfloor {
public:
    static Hotelfloor& fromDbvalue(int dbvalue);

    int dbvalue() const { return dbvalue_; }
    double coinRequired() const { return coinRequired_; }
    const std::string& url() const { return url_; }
    const FString& name() const { return name_; }
    int level() const { return level_; }
    bool fValid() const { return fValid_; }

private:
    explicit Hotelfloor(int dbvalue) : dbvalue_(dbvalue) {}

    int dbvalue_;
    double coinRequired_ = -1;
    std::string url_;
    FString name_;
    int level_ = 0;
    bool fValid_ = false;
};

}  // namespace zantalia
