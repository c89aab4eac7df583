#include "client/party/wizard/SpritePanelScheduleTime.h"

#include <algorithm>
#include <ctime>

#include "client/boot/Future.h"
#include "client/boot/Kworld.h"
#include "client/model/Pcache.h"
#include "client/party/Partyinfo.h"
#include "client/party/Partyplace.h"
#include "client/shell/Places.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kComboWidth = 200, kHoursADay = 24;
static constexpr auto& kSoonest = PartyWish::kSoonest;  // the entries after the hours

static std::tm localCalendar(Date date) {
    const std::time_t seconds = std::time_t(date / 1000);
    std::tm time{};
    localtime_r(&seconds, &time);
    return time;
}

// That hour of the day so many days after the date's.
static Date hourOf(Date date, int days, int hour) {
    std::tm time = localCalendar(date);
    time.tm_mday += days;
    time.tm_hour = hour;
    time.tm_min = time.tm_sec = 0;
    time.tm_isdst = -1;
    return Date(std::mktime(&time)) * 1000;
}

int SpritePanelScheduleTime::placeidWeddingChapel() { return Kworld::current().fDazmora() ? 177 : 174; }

SpritePanelScheduleTime::SpritePanelScheduleTime(const Kparty& kparty, int width, int height)
    : SpritePanelBase(
          width, height, LS("event_dialog.create.schedule_time.title"), FString::Empty, true, Ends::WithNext),
      kparty_(kparty) {
    constexpr int kGap = 12, kListHeight = 200, kColumn = 90;
    location_ = addChoice("partyPlace", "event_dialog.create.schedule_location", 0);
    day_ = addChoice("partyDay", "event_dialog.create.schedule_date", kComboWidth + kGap);
    time_ = addChoice("partyTime", "event_dialog.create.schedule_time", 2 * (kComboWidth + kGap), kListHeight, kColumn);
    guests_ = addGuests();
    addLocations();
    addDays();
    addTimes();
    showPicture();
    location_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, &SpritePanelScheduleTime::showPicture);
    day_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, &SpritePanelScheduleTime::onDay);
    listen("addedToStage", this, [this] {
        if (day_->icbitemFromValue(double(hourOf(Partyinfo::dateNow(), 0, 0))) != 0) followCalendar();
    });
}

Ref<SpriteCombobox> SpritePanelScheduleTime::addChoice(
    const char* name, const char* label, int x, int heightMax, int dxColumn) {
    constexpr int kTop = 60, kHeightOnPhones = 28;
    auto text = TextHelper::buildDialogText(LS(label), TextHelper::setFormat(14, Klocalefont::BOLD, colorText()));
    addChild(text)->setPosition(x, kTop + std::min(0.0, 21 - text->height()));  // on phones it is larger
    auto combo = addChild(make<SpriteCombobox>(
        kComboWidth, SpriteCombobox::Options{.heightMax = heightMax,
                                             .dxColumnWidth = dxColumn,
                                             .dyBoxHeight = TextHelper::isOnPhone() ? kHeightOnPhones : -1}));
    combo->setName(name);
    combo->setPosition(x, kTop + 22);
    return combo;
}

// --- where ---

void SpritePanelScheduleTime::addLocations() {
    const Player& me = *Pcache::playerMe();
    const bool fInTown = kparty_ == Kparty::GeneralEvent || kparty_ == Kparty::MatchUp;
    const TextFormat& bold = Styles::textformatEventComboBoxBold;
    if (fInTown || kparty_ == Kparty::Totem) location_->addTextItem(LS("shell.menu.mycondo"), KlocationCondo, bold);
    if (kparty_ == Kparty::GeneralEvent && me.crewID > 0) {
        location_->addTextItem(LS("condo.door.clubhouse"), KlocationCrew, bold);
    }
    if (fInTown) addTownPlaces();
    if (kparty_ == Kparty::Wedding) location_->addTextItem(LS("shell.place.name174"), placeidWeddingChapel());
    if (kparty_.fChat()) location_->addTextItem(LS("event_dialog.create.chat_room"), Kparty::idChatRoom);
    location_->selectItem(0);
}

void SpritePanelScheduleTime::addTownPlaces() {
    const Player& me = *Pcache::playerMe();
    for (const Partyplace& partyplace : Partyplace::rgpartyplaceWorld()) {
        const Place* place = Places::getPlaceByID(partyplace.placeid);
        if (place && (!place->isResidentOnly() || me.isMember)) addPlace(partyplace);
    }
    if (me.isMember || me.isPlatinum) addPlace({kPlaceVIPOnly, true});
}

void SpritePanelScheduleTime::addPlace(const Partyplace& partyplace) {
    const Place* place = Places::getPlaceByID(partyplace.placeid);
    if (!place || place->isFuture() || (partyplace.fFuture && !Future::fEnabled())) return;
    if (partyplace.fMajor) {
        location_->addTextItem(place->getDisplayName(), partyplace.placeid, Styles::textformatEventComboBoxBold);
    } else {
        location_->addTextItem("   " + place->getDisplayName().toString(), partyplace.placeid);
    }
}

int SpritePanelScheduleTime::placeidCurrent() const {
    return int(location_->getSelectedValue().number().value_or(KlocationCondo));
}

void SpritePanelScheduleTime::showPicture() {
    constexpr int kSize = 86;
    if (picture_) picture_->removeFromParent();
    picture_ = addChild(make<Sprite>());
    picture_->setPosition(guests_->x() + 18, guests_->y() + 40);
    const Kpartyset* kpartyset = Pcache::playerMe()->kpartyset;
    if (location_->getSelectedIndex() == 0 && kpartyset != &Kpartyset::None && kparty_ != Kparty::Wedding) {
        constexpr int kTitle = 26, kMargin = 8;
        const TextFormat format = TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream);
        auto title = picture_->addChild(TextHelper::buildDialogText(LS("Current Party Set:"), format));
        title->setY(-kTitle);
        // The guests' lamps would shine through its letters.
        const double width = std::max<double>(title->width(), kSize) + 2 * kMargin;
        DrawUtils::fillRoundRect(picture_->graphics(), -kMargin, -kTitle - 4, width, kTitle + kSize + 4 + kMargin,
                                 Colors::PlumDeep, 10, 0.85);
        picture_->addChild(make<SpriteLoader>(kSize, kSize, kpartyset->getFilepathMovie()));
        return;
    }
    const std::string icon = Partyplace::urlIcon(placeidCurrent());
    if (icon.empty()) return;
    constexpr int kHigh = 48, kFrame = 4;  // as high as pictures of places are
    DrawUtils::fillRoundRect(picture_->graphics(), -kFrame, (kSize - kHigh) / 2 - kFrame, kSize + 2 * kFrame,
                             kHigh + 2 * kFrame, Colors::Paper, 9);
    picture_->addChild(make<SpriteLoader>(kSize, kSize, icon));
}

// --- when ---

void SpritePanelScheduleTime::addDays() {
    static constexpr const char* kWeekdays[] = {
        "sunday", "monday", "tuesday", "wednesday", "thursday", "friday", "saturday"};
    const Date now = Partyinfo::dateNow();
    for (int i = 0; i < PartyWish::kDaysAhead; ++i) {
        const Date midnight = hourOf(now, i, 0);
        const std::string day = i == 0 ? "today" : i == 1 ? "tomorrow" : kWeekdays[localCalendar(midnight).tm_wday];
        day_->addTextItem(LS("shell.events.create.date." + day), double(midnight));
    }
    day_->selectItem(0);
    if (midnight_) midnight_->cancel();
    midnight_ = Delayer::call(double(hourOf(now, 1, 0) - now), {this, &SpritePanelScheduleTime::followCalendar});
}

// "Tomorrow" is another day after midnight. What he has chosen stays.
void SpritePanelScheduleTime::followCalendar() {
    if (!stage()) return;
    const Value day = day_->getSelectedValue(), time = time_->getSelectedValue();
    day_->removeItems();
    addDays();
    day_->selectItemByValue(day);
    addTimes();
    time_->selectItemByValue(time);
}

void SpritePanelScheduleTime::addTimes() {
    constexpr Date kLeast = *std::rbegin(kSoonest) * kMinutes;
    const Date now = Partyinfo::dateNow();
    time_->removeItems();
    for (int i = 0; fToday_ && i < int(std::size(kSoonest)); ++i) {
        time_->addTextItem(LS("shell.events.create.time.inxmin", kSoonest[i]), kHoursADay + i);
    }
    for (int hour = 0; hour < kHoursADay; ++hour) {
        if (fToday_ && hourOf(now, 0, hour) <= now + kLeast) continue;
        const int shown = hour % 12 == 0 ? 12 : hour % 12;
        time_->addTextItem(std::to_string(shown) + (hour < 12 ? " am" : " pm"), hour);
    }
    time_->selectItem(0);
}

void SpritePanelScheduleTime::onDay() {
    const bool fToday = day_->getSelectedIndex() == 0;
    if (std::exchange(fToday_, fToday) != fToday) addTimes();
}

Date SpritePanelScheduleTime::dateStart() const {
    const int time = int(time_->getSelectedValue().number().value_or(kHoursADay));
    if (time >= kHoursADay) return Partyinfo::dateNow() + kSoonest[time - kHoursADay] * kMinutes;
    return hourOf(Date(day_->getSelectedValue().number().value_or(0)), 0, time);
}

void SpritePanelScheduleTime::updateEventMessage(PartyWish& wish) {
    const int location = placeidCurrent();
    const Place* home = Places::getPlace(Place::getCondoRoom());
    const bool fHome = location == KlocationCondo || location == KlocationCrew;
    wish.placeid = fHome && home ? home->getID() : location;
    wish.useridPlaceOwner = location == KlocationCrew ? Pcache::playerMe()->crewID : Pcache::useridMe();
    wish.dateStart = dateStart();
}

}  // namespace zantalia
