#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "client/model/Item.h"

namespace zantalia {

// One thing that a figure wears, has worn or owns.
class ClothingItem : public runtime::Shared {
public:
    explicit ClothingItem(std::string url = {}, std::string location = {}, bool fWearing = false,
                          bool fTryingOn = false, bool fSpecial = false, int id = 0,
                          std::optional<double> timeWorn = std::nullopt, int rank = 0);

    // What covers a place by default, or none.
    static Ref<ClothingItem> getDefaultUnderwear(bool fMale, const std::string& location,
                                                 const std::string& pathOffset);
    Ref<ClothingItem> clone() const;
    void fromItem(const Ref<Item>& item, bool fTryingOn = false);
    Ref<Item> toItem() const;
    std::string getCategory() const;

    bool isLocationMatch(const std::string& location) const;
    bool canWearThisWithThat(const ClothingItem& other) const;
    void wear();
    // A special item whose time is not over keeps what it needs to come back.
    void remove();

    // Milliseconds, of the item's life and of how long it has been worn. 0: for good.
    void setDuration(double duration, double timeWorn = 0);
    double getTimeWorn() const;
    double getElapsed() const { return getTimeWorn(); }
    bool isExpired() const { return duration_ != 0 && getTimeWorn() >= duration_; }
    double getExpirationTime() const;  // on the runtime's clock; 0: never

    std::string getBeardBaseURL() const;  // empty for what is no beard
    void setBeardURL(const std::string& headType);
    std::string getHeadType() const;
    std::string getBeardType() const;
    std::string getName() const { return "character." + location_; }  // the key of its place's name
    bool isColorVariation(const ClothingItem& other) const;

    int getRank() const;
    void setRank(int rank);
    bool isRanked() const { return getRank() > 0; }
    bool isUnranked() const { return !isRanked(); }
    bool isTemporary() const { return duration_ > 0; }
    bool isPermanent() const { return !isTemporary(); }
    bool isWorn() const { return isWearing_; }
    bool isCarried() const { return !isWearing_; }
    bool isTryingOn() const { return isTryingOn_; }
    bool isSpecial() const { return isSpecial_; }
    bool isNotSpecial() const { return !isSpecial_; }
    bool isUnderwear() const { return isUnderwear_; }
    bool isSkin() const;
    bool isFeature() const { return isSkin() || isOwnHair_; }  // chosen at the mirror, and no clothes
    bool isBeard() const { return location_ == "bear"; }
    bool isHead() const { return location_ == "head"; }
    bool isHair() const { return location_ == "hair"; }
    bool isFacialHair() const { return isBeard() || location_ == "goat" || location_ == "mous"; }
    bool isTattoo() const;
    bool isVehicle() const;
    bool isNPCMarker() const;

    const std::string& getURL() const { return url_; }
    const Ref<Item>& getItem() const { return item_; }
    int getItemID() const { return id_; }
    const std::string& getLocation() const { return location_; }
    std::uint32_t getDuration() const { return duration_; }
    double getTimePutOn() const { return timePutOn_; }
    void setTryingOn(bool fTryingOn) { isTryingOn_ = fTryingOn; }
    std::string toString() const;

    std::string url_;       // with the path of images
    std::string location_;  // empty until it is known
    int id_;
    bool isWearing_;
    bool isWearingOnServer_ = false;
    bool isUnderwear_;
    Ref<Item> item_;
    bool isTryingOn_;
    bool isSpecial_;
    bool isOwnHair_ = false;      // hair out of a shop lies over it
    std::uint32_t duration_ = 0;  // milliseconds
    double timePutOn_;            // milliseconds since 1970; 0: never
    int rank_;                    // of an owned item
};

}  // namespace zantalia
