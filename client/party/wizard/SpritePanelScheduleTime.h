#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/party/Kparty.h"
#include "client/party/wizard/SpritePanelBase.h"

namespace zantalia {

class SpriteCombobox;
struct Partyplace;

// Third: where is it, and when does it begin?
class SpritePanelScheduleTime : public SpritePanelBase {
public:
    // In place of a place's number.
    static constexpr int KlocationCondo = -1, KlocationCrew = -2;
    static constexpr int kPlaceVIPOnly = 208;
    static int placeidWeddingChapel();

    SpritePanelScheduleTime(const Kparty& kparty, int width, int height);
    int placeidCurrent() const;
    void updateEventMessage(PartyWish& wish) override;

private:
    Ref<SpriteCombobox> addChoice(const char* name, const char* label, int x, int heightMax = -1, int dxColumn = -1);
    void addLocations();
    void addTownPlaces();
    void addPlace(const Partyplace& partyplace);
    void addDays();
    void addTimes();
    void followCalendar();
    void onDay();
    void showPicture();
    Date dateStart() const;

    const Kparty& kparty_;
    Ref<SpriteCombobox> location_, day_, time_;
    Ref<runtime::DisplayObject> guests_;
    Ref<runtime::Sprite> picture_;  // of the place, beside them
    Ref<Cancellable> midnight_;
    bool fToday_ = true;
};

}  // namespace zantalia
