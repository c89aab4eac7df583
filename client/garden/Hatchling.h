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
    void setNestLevel(int level) { m_nestLevel = level; }
    int getNestLevel() const { return m_nestLevel; }
    void setCanHatch(bool fCan);
    bool canHatch() const { return m_canHatch; }
    bool canSell() const { return m_state == State::kHatched || m_state == State::kHatched2; }
    int getState() const { return m_state; }
    const Ref<FurnitureItem>& getItem() const { return m_item; }
    std::int32_t getRank() const { return m_item->m_rank; }
    FString getName() const { return m_item->getName(); }
    std::int32_t getEggItemID() const { return m_eggItemID; }
    double getIncubationTime() const { return m_incubationTime; }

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

    Ref<FurnitureItem> m_item;
    double m_incubationTime;
    int m_state;
    std::int32_t m_eggItemID;
    int m_nestLevel = 0;
    bool m_canHatch = false, m_fHurried = false;
    std::string m_urlHatchling;
    std::map<int, std::string> m_urlAuras;  // by the nest's level
    Ref<runtime::Sprite> m_image;
    Ref<SADLoader> m_stage, m_critterLoader;
    Ref<runtime::Clip> m_critter;
    Ref<CritterAuraSprite> m_aura;
    Ref<runtime::Timer> m_hatchTimer, m_startTimer;
};

}  // namespace zantalia
