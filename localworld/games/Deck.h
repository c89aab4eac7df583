#pragma once
#include <random>
#include <vector>

#include "client/model/PlayingCard.h"

namespace localworld {

using zantalia::PlayingCard;

// 52 cards. The source has more states than there are orders of cards, and its start is as long: every deck can come,
// and nobody can tell the next one from those before. On the test clock it is the same in every new world.
class Deck {
public:
    Deck();
    // All cards again, in a new order.
    void shuffle();
    PlayingCard draw();
    std::vector<PlayingCard> draw(int count);

private:
    std::mt19937_64 source_;
    std::vector<PlayingCard> cards_;
};

}  // namespace localworld
