#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/boot/Kworld.h"
#include "client/core/helpers/Kenum.h"
#include "client/core/localization/LString.h"
#include "client/protocol/RoomDetails.h"

namespace zantalia {

class KgameStatus : public Kenum {
public:
    using Kenum::Kenum;
    static const KgameStatus Disabled, Enabled, QA, ComingSoon, VIPOnly;
};

// A game of the catalogue, which is built in (Games.def). Some are places of the world, others are shown in a wrapper
// room.
class Game {
public:
    enum Flag : std::uint32_t {
        kNew = 0x40000000,
        kPlace = 0x20000000,
        kFeatured = 0x10000000,
        kExternalLink = 0x08000000,
    };
    enum Category { Puzzle, Strategy, Arcade, Matching, Action };
    // The sister world's, played in a wrapper.
    static constexpr const char* DazmoraGames[] = {"jacks", "maxroulette", "pokahjong", "pokersuperstars2"};
    static constexpr const char* CategoryNames[] = {"Puzzle", "Strategy", "Arcade", "Matching", "Action"};

    // The id has the flags above its lower half.
    Game(int id, int gameWorld, int category, std::string name, std::string icon, const KgameStatus& status,
         std::string downloadURL = {}, double scoreMultiplier = 1, int iMenuRank = 0);

    int getID() const { return id_; }
    const std::string& getName() const { return name_; }
    int getCategory() const { return category_; }
    const Kworld* kworld() const { return kworld_; }
    const std::string& getIconSymbol() const { return iconSymbol_; }
    const std::string& getDownloadURL() const { return downloadURL_; }
    double getScoreMultiplier() const { return scoreMultiplier_; }
    int getMenuRank() const { return iMenuRank_; }
    bool isNew() const { return flags_ & kNew; }
    bool isPlace() const { return flags_ & kPlace; }
    bool isFeatured() const { return flags_ & kFeatured; }
    bool hasExternalLink() const { return flags_ & kExternalLink; }
    bool isFuture() const { return enabledStatus_ == KgameStatus::QA; }
    bool fVipOnly() const { return enabledStatus_ == KgameStatus::VIPOnly; }
    bool isDazmoraGame() const;
    bool shouldExcludeFromMenu() const;
    // Whether its place is open. What needs a web page can't be played here.
    bool fCanBePlayed() const;

    std::string getNameKey() const { return "game.name" + std::to_string(id_); }
    std::string getDescKey() const { return "game.desc" + std::to_string(id_); }
    std::string getDisplayName() const { return LS(getNameKey()).toString(); }
    FString getDescription() const { return LS(getDescKey()); }
    FString getDescLong() const { return LS("game.desc_long" + std::to_string(id_)); }
    // How long people play it, from the server's statistics.
    double getAverageTime() const { return averageTime_; }
    void setAverageTime(double time) { averageTime_ = time; }

    // The room in which it is shown.
    std::string getWrapper() const;
    // Of a game that is a place: where it is, and what tells it apart there.
    std::string getPlaceAndDetails(RoomDetails& details) const;
    std::string toString() const { return "[Game " + name_ + "]"; }

    static void forEachGame(const std::function<void(Game&)>& callback);
    // The last one with that name or id.
    static Game* getGameByName(std::string_view name);
    static Game* getGameByID(int id);
    static std::vector<Game*> getFeaturedGames();
    static std::vector<Game*> getNewGames(std::size_t max);  // the latest first
    static std::vector<Game*> getGamesByCategory(int category);
    // Below 0 when the first comes first. Titles come in reverse order.
    static double comparePopularity(const Game& a, const Game& b);
    static int compareTitle(const Game& a, const Game& b);
    static int compareID(const Game& a, const Game& b) { return a.id_ - b.id_; }

    // Tells whether a place is open; the places of the world do.
    static inline std::function<bool(const std::string& place)> fPlaceIsOpen;

private:
    int id_;
    std::uint32_t flags_;
    mutable std::string name_;  // some move to other rooms, see getPlaceAndDetails
    int category_;
    std::string iconSymbol_, downloadURL_;
    const Kworld* kworld_;
    double averageTime_ = 0, scoreMultiplier_;
    int iMenuRank_;
    const KgameStatus& enabledStatus_;
};

// The tables of the catalogue, one a category.
class Games {
public:
    static constexpr int kCategories = 5;
    static int getNumCategories() { return kCategories; }
    static std::vector<Game>* getGames(int category);  // none for an unknown one
    static Game* getGame(std::string_view name);       // the first of that name
    static const char* getCategoryName(int category);
    static void reset();  // another world runs
};

}  // namespace zantalia
