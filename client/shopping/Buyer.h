#pragma once
#include "client/shopping/HelperBuyItem.h"

namespace zantalia {

// Whether it is one thing: for coins it has another number than for gems.
bool isSameThing(const Item& one, const Item& other);
// Nobody wears a jacket twice; a second rake has nothing to clear, there is one garden to decorate, a jukebox plays a
// record from one copy, and a wardrobe that is larger already stays as it is.
bool isEnoughOnce(const Item& item);
// The text that asks whether he wants another one, of a group of texts. It says so where that would be in vain.
std::string textAboutAnother(const std::string& group, const Item& item);
Kinventory inventoryFor(const Item& item);  // where its owner has it
// The same thing, or all that is in its box.
bool isAmong(const Item::List& owned, const Item& item);

// Buys what the player chooses from a list, one thing after the other. What others sell for things of his opens the
// offer instead.
class Buyer : public runtime::Shared {
public:
    enum class End { Bought, Refused, GivenUp };  // the server's no, or the player's
    using Over = runtime::Callback<void(End)>;

    bool isBusy() const { return buying_.get(); }
    // Nothing while another purchase runs.
    void buy(const Ref<Item>& item, Purchase purchase, Over over = nullptr);

private:
    Ref<HelperBuyItem> buying_;
};

}  // namespace zantalia
