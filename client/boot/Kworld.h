#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// The world that runs. Rows are compared by identity.
class Kworld {
public:
    static const Kworld Zantalia, Dazmora;
    static constexpr char kFirstRoom[] = "arcadia-boardwalk-exterior";

    // Until a world is set, the expected one: Zantalia, unless somebody said otherwise.
    static const Kworld& current();
    static void expect(const Kworld& world);
    // Once a run; another world later raises an error.
    static void set(const Kworld& world);
    static void reset();
    // None for an unknown value; 5 is the running world.
    static const Kworld* fromValue(int value);
    static const Kworld& fromImageExtension(std::string_view text);
    // The case of the letters doesn't matter. Zantalia, if there is none of that name.
    static const Kworld& fromName(std::string_view name);

    constexpr Kworld(int value, std::string_view name, std::string_view imageExtension, std::string_view stringPrefix,
                     bool fDazmora)
        : value_(value),
          name_(name),
          imageExtension_(imageExtension),
          stringPrefix_(stringPrefix),
          fDazmora_(fDazmora) {}
    Kworld(const Kworld&) = delete;
    bool operator==(const Kworld& other) const { return this == &other; }

    int value() const { return value_; }
    std::string name() const { return std::string(name_); }
    std::string toString() const { return name(); }
    std::string imageExtension() const { return std::string(imageExtension_); }
    std::string stringPrefix() const { return std::string(stringPrefix_); }
    bool fZantalia() const { return !fDazmora_; }
    bool fDazmora() const { return fDazmora_; }
    bool fDazmoraWorld() const { return fDazmora_; }
    bool hasResidency() const { return true; }
    bool hasPlayerTitles() const { return fDazmora_; }
    bool fQuestHeadsDisabled() const { return fDazmora_; }
    bool translateOverrides() const { return fDazmora_; }
    bool fSupportsScratchCards() const { return fDazmora_; }
    bool fSupportsResidencyGiftViaProfile() const { return fDazmora_; }
    const char* firstRoom() const {  // where players begin, and where they go when another one is closed to them
        return fDazmora_ ? "districts/dazmora/exterior" : kFirstRoom;
    }
    static bool fAllowCoinItemGifts() { return current().fDazmora_; }
    static bool hasQuickBuyEnabled();  // buying with a stored card
    std::string popupBlockSupportURL() const;

private:
    int value_;
    std::string_view name_, imageExtension_, stringPrefix_;
    bool fDazmora_;
};

}  // namespace zantalia
