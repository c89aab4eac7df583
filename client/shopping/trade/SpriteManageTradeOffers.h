#pragma once
#include <set>

#include "client/model/SMessengerItemTrading.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/StaysTrue.h"
#include "client/ui/WaitBox.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What others offer for one's things. Offers for the same things stand together; each is accepted or declined.
class SpriteManageTradeOffers : public runtime::Sprite {
public:
    SpriteManageTradeOffers(int width, int height);

private:
    using Offers = std::vector<Ref<Tradeoffer>>;
    using Things = std::vector<std::pair<int, int>>;  // items and their copies, sorted
    static Things sorted(const std::vector<Tradeoffer::Thing>& things);
    static Things askedFor(const Tradeoffer& offer) { return sorted(offer.selling); }
    static bool fSame(const Ref<Tradeoffer>& one, const Ref<Tradeoffer>& other);
    void load();
    void onReceivedTradeOffers(ParamsRequestTradeOffers* answer);
    void buildTradeOfferGroups(const Offers& offers);
    std::size_t selected() const;
    void buildUI();
    void addGroup(SpriteListbox& list, std::size_t index);
    Ref<runtime::Sprite> makeOffer(const Ref<Tradeoffer>& offer, int width);
    Ref<Item> itemOf(const Tradeoffer::Thing& thing) const;
    void confirm(const Ref<Tradeoffer>& offer, bool fAccept);
    void answer(const Ref<Tradeoffer>& offer, bool fAccept);
    void tellAnswered(const Tradeoffer& offer, bool fAccept, Kserror status) const;
    Ref<runtime::DisplayObject> summaryOf(const Tradeoffer& offer) const;

    const int width_, height_;
    Ref<SMessengerItemTrading> messenger_;
    Ref<WaitBox> waiting_;
    std::map<int, Ref<Item>> mpitemid_item_;
    std::optional<Offers> offers_;  // none until they have come
    std::vector<Offers> groups_;
    std::set<Things> expanded_;  // groups whose things are listed
    Things selected_;            // what the chosen group asks for
    Ref<SpriteListbox> asked_, offered_;
    StaysTrue true_{*this, {this, &SpriteManageTradeOffers::load}};
};

}  // namespace zantalia
