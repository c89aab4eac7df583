#pragma once
#include <vector>

#include "client/menus/NavMenu.h"

namespace zantalia {

// Games side by side, each with its picture. Only those show that one can go to. Raises "select".
class GamesMenu2 : public NavMenu {
public:
    struct Row {
        FString title = {};     // of a game without a name of its own
        std::string icon = {};  // a movie below the content's pictures
        std::vector<std::string> games;
        std::string feature = {};  // that the platform must have
    };

    GamesMenu2(std::string id, const FString& title, const std::vector<Row>& rows);
    const std::string& getSelectedGame() const { return selected_; }
    bool isEmpty() const { return tiles_ == 0; }

    // The world's own games, and those of the sister world.
    static const std::vector<Row>& exclusives();
    static const std::vector<Row>& slotMachines();
    static const std::vector<Row>& dazmoraGames();

private:
    void addTile(const std::string& game, const Row& row);

    std::string id_, selected_;
    int tiles_ = 0;
};

}  // namespace zantalia
