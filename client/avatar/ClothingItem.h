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
                          bool fTryingOn = false, bool fSpecial = false, std::int32_t id = 0,
                          std::optional<double> timeWorn = std::nullopt, std::int32_t rank = 0);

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
    bool isExpired() const { return m_duration != 0 && getTimeWorn() >= m_duration; }
    double getExpirationTime() const;  // on the runtime's clock; 0: never

    std::string getBeardBaseURL() const;  // empty for what is no beard
    void setBeardURL(const std::string& headType);
    std::string getHeadType() const;
    std::string getBeardType() const;
    std::string getName() const { return "character." + m_location; }  // the key of its place's name
    bool isColorVariation(const ClothingItem& other) const;

    std::int32_t getRank() const;
    void setRank(std::int32_t rank);
    bool isRanked() const { return getRank() > 0; }
    bool isUnranked() const { return !isRanked(); }
    bool isTemporary() const { return m_duration > 0; }
    bool isPermanent() const { return !isTemporary(); }
    bool isWorn() const { return m_isWearing; }
    bool isCarried() const { return !m_isWearing; }
    bool isTryingOn() const { return m_isTryingOn; }
    bool isSpecial() const { return m_isSpecial; }
    bool isNotSpecial() const { return !m_isSpecial; }
    bool isUnderwear() const { return m_isUnderwear; }
    bool isSkin() const;
    bool isFeature() const { return isSkin() || m_isOwnHair; }  // chosen at the mirror, and no clothes
    bool isBeard() const { return m_location == "bear"; }
    bool isHead() const { return m_location == "head"; }
    bool isHair() const { return m_location == "hair"; }
    bool isFacialHair() const { return isBeard() || m_location == "goat" || m_location == "mous"; }
    bool isTattoo() const;
    bool isVehicle() const;
    bool isNPCMarker() const;

    const std::string& getURL() const { return m_url; }
    const Ref<Item>& getItem() const { return m_item; }
    std::int32_t getItemID() const { return m_id; }
    const std::string& getLocation() const { return m_location; }
    std::uint32_t getDuration() const { return m_duration; }
    double getTimePutOn() const { return m_timePutOn; }
    void setTryingOn(bool fTryingOn) { m_isTryingOn = fTryingOn; }
    std::string toString() const;

    std::string m_url;       // with the path of images
    std::string m_location;  // empty until it is known
    std::int32_t m_id;
    bool m_isWearing;
    bool m_isWearingOnServer = false;
    bool m_isUnderwear;
    Ref<Item> m_item;
    bool m_isTryingOn;
    bool m_isSpecial;
    bool m_isOwnHair = false;      // hair out of a shop lies over it
    std::uint32_t m_duration = 0;  // milliseconds
    double m_timePutOn;            // milliseconds since 1970; 0: never
    std::int32_t m_rank;           // of an owned item
};

}  // namespace zantalia
