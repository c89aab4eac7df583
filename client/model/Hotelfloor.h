#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "runtime/Callback.h"
#include "runtime/Xml.h"

namespace zantalia {

// A floor of the casino world's hotel: the more coins, the higher. One record a floor for the whole run; until the
// floors file was read it knows its number only.
class Hotelfloor {
public:
    static constexpr char kFloorsFile[] = "i/qv/world/hotel/floors.xml";  // below the images
    using List = std::vector<Hotelfloor*>;

    // Reads the floors once; the function is called on a later frame, whatever came.
    static void init(bool fFuture = false, const runtime::Callback<void()>& onComplete = nullptr);
    static void read(const runtime::Xml& floors, bool fFuture = false);
    static bool fInitCalled();
    static bool fInitCompleted();
    static void reset();

    static Hotelfloor& fromDbvalue(int dbvalue);
    static const List& rghotelfloor();  // from the lowest, once the file was read
    static Hotelfloor* lowestValid();
    // Whose price is below what the player has; none below the first.
    static Hotelfloor* getHighestFloorForCoin(double coinPlayer);

    int dbvalue() const { return dbvalue_; }
    double coinRequired() const { return coinRequired_; }
    const std::string& url() const { return url_; }
    const FString& name() const { return name_; }
    int level() const { return level_; }  // from 1 on, 0 while it is not known
    bool fValid() const { return fValid_; }
    Hotelfloor* nextAbove() const { return next(1); }
    Hotelfloor* nextBelow() const { return next(-1); }

    explicit Hotelfloor(int dbvalue) : dbvalue_(dbvalue) {}

private:
    Hotelfloor* next(int step) const;

    int dbvalue_;
    double coinRequired_ = -1;
    std::string url_;
    FString name_;
    int level_ = 0;
    bool fValid_ = false;
};

}  // namespace zantalia
