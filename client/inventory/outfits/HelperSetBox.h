#pragma once
#include "client/model/ItemEvents.h"
#include "runtime/Callback.h"

namespace zantalia {

class ClothingManager;
class Person;
class WaitBox;
struct ParamsGetItemInfo;

// In the sister world a box of clothes is put on as soon as it opens, and kept as an outfit with a picture. One object
// for each box; it needs nobody to hold it.
class HelperSetBox : public runtime::Shared {
public:
    HelperSetBox(Ref<Person> person, Ref<ClothingManager> clothingmanager);

    // What came out of the box with that name. The function is called when the outfit is kept, or can't be.
    void wearSetAndSaveOutfitFromSetboxOpen(const std::string& nameItem, const EventReceivedItemNotification& event,
                                            runtime::Callback<void()> onComplete);

    // "Deluxe Pirate Captain Costume Set" is the outfit "Deluxe Pirate Captain".
    static std::string outfitName(const std::string& nameItem);

private:
    void wear(ParamsGetItemInfo* info);
    void setListening(bool fListen);
    void onWorn();
    void save();
    void end();

    const Ref<Person> person_;
    const Ref<ClothingManager> clothes_;
    std::string name_;
    EventReceivedItemNotification::Numbers ranks_;
    runtime::Callback<void()> complete_;
    Ref<WaitBox> wait_;       // until all is put on: nobody closes the window with the figure, or opens the next box
    Ref<HelperSetBox> self_;  // until the outfit is kept
};

}  // namespace zantalia
