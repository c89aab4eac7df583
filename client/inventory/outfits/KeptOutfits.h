#pragma once
#include "client/avatar/OutfitRequests.h"
#include "client/inventory/outfits/Outfitter.h"

namespace zantalia {

// The outfits of one kind that a player keeps under a name. There is one list for all who show them: they save, wear
// and delete here, and show it anew with each "change".
class KeptOutfits : public runtime::EventDispatcher {
public:
    static KeptOutfits& of(Koutfit koutfit, int userid);

    const std::vector<SavedOutfit>& outfits() const { return outfits_; }
    void refresh();  // "change" follows

    struct Wearer {
        Ref<Outfitter> outfitter;
        Ref<Person> person = {};  // to be photographed
    };
    // What he wears now, in the first free slot (-1) or in that one. Its picture follows.
    void save(const std::string& name, const Wearer& wearer, int islot = -1, const Callback<void()>& onEnd = {});
    void wear(int islot, const Wearer& wearer, bool fNeedsPicture);
    void remove(int islot);

    KeptOutfits(Koutfit koutfit, int userid) : koutfit_(koutfit), userid_(userid) {}

private:
    void onSaved(const SretvalSaveOutfit& reply, const std::string& name, const Wearer& wearer, int islot);
    void photograph(int islot, const Wearer& wearer);

    const Koutfit koutfit_;
    const int userid_;
    std::vector<SavedOutfit> outfits_;
    Ref<Sreq> asked_;
};

}  // namespace zantalia
