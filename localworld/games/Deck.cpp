#include "localworld/games/Deck.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

Deck::Deck() {
    std::array<std::random_device::result_type, 8> numbers{};
    std::random_device device;
    if (!runtime::Clock::isTestTime()) std::ranges::generate(numbers, std::ref(device));
    std::seed_seq start(numbers.begin(), numbers.end());
    source_.seed(start);
    shuffle();
}

void Deck::shuffle() {
    cards_.resize(PlayingCard::kCount);
    for (int i = 0; i < PlayingCard::kCount; ++i) cards_[std::size_t(i)] = {i};
    runtime::Chance::shuffle(cards_, source_);
}

PlayingCard Deck::draw() {
    if (cards_.empty()) throw std::logic_error("The deck is empty");
    const PlayingCard card = cards_.back();
    cards_.pop_back();
    return card;
}

std::vector<PlayingCard> Deck::draw(int count) {
    std::vector<PlayingCard> cards;
    for (int i = 0; i < count; ++i) cards.push_back(draw());
    return cards;
}

}  // namespace localworld
