#pragma once
#include <map>

#include "client/condo/FurnitureItem.h"
#include "client/core/localization/LString.h"
#include "client/garden/HatchlingEvent.h"
#include "runtime/Clip.h"
#include "runtime/InputEvents.h"
#include "runtime/Xml.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class CritterAuraSprite;
class SADLoader;
struct LoadedFile;

// What sits in a nest: an egg that ripens by the server's clock, then the critter that was in it. Raises HatchlingEvent
// HATCH when a ripe egg is tapped, and ESCAPE once, when nobody has come in time.
class Hatchling : public runtime::EventDispatcher {
public:
    using State = HatchlingState;

    explicit Hatchling(Ref<FurnitureItem> item);
    ~Hatchling() override;

    void updateState();
    void hurry(bool fOn);  // in the lesson nobody waits for his egg; off gives it its time back
    // To be shown in the nest. The temporary picture goes when the egg's own has come.
    Ref<runtime::Sprite> getImage(const Ref<runtime::DisplayObject>& temporary = nullptr);
    // The critter by itself, for dialogs; none before its description is there.
    Ref<SADLoader> loadImage2(const runtime::Listener& onLoaded) const;
    std::string getImageURL() const;  // for other networks
    void onClick(runtime::MouseEvent& event);
    void hatch(bool fSuccess);  // the server's answer
    std::optional<FString> getToolTipText();
    static FString formatDuration(unsigned minutes);
    void remove();

    void setEggItem(const FurnitureItem& egg);
    void setNestLevel(int level) { nestLevel_ = level; }
    int getNestLevel() const { return nestLevel_; }
    void setCanHatch(bool fCan);
    bool canHatch() const { return canHatch_; }
    bool canSell() const { return state_ == State::kHatched || state_ == State::kHatched2; }
    int getState() const { return state_; }
    const Ref<FurnitureItem>& getItem() const { return item_; }
    int getRank() const { return item_->rank_; }
    FString getName() const { return item_->getName(); }
    int getEggItemID() const { return eggItemID_; }
    double getIncubationTime() const { return incubationTime_; }

private:
    double age() const;
    int stateByTime() const;
    void onDescription(const LoadedFile& file);
    std::string folderOfEgg() const;
    void loadStage();
    void onStage();
    runtime::Clip* stageClip() const;
    void loadCritter();
    void onCritter();
    void showCritter();
    void attachAura();

    Ref<FurnitureItem> item_;
    double incubationTime_;
    int state_;
    int eggItemID_;
    int nestLevel_ = 0;
    bool canHatch_ = false, fHurried_ = false;
    std::string urlHatchling_;
    std::map<int, std::string> urlAuras_;  // by the nest's level
    Ref<runtime::Sprite> image_;
    Ref<SADLoader> stage_, critterLoader_;
    Ref<runtime::Clip> critter_;
    Ref<CritterAuraSprite> aura_;
    Ref<runtime::Timer> hatchTimer_, startTimer_;
};

}  // namespace zantalia
