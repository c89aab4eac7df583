#include "client/model/Player.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLQueryString.h"
#include "client/diag/Output.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/EventChatStyleChanged.h"
#include "client/model/FacebookSingleton.h"
#include "client/model/Hotelfloor.h"
#include "client/model/Ktutorial.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerDetails.h"
#include "client/model/Props.h"
#include "client/model/VeskBoost.h"
#include "client/model/readField.h"
#include "runtime/Clock.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

namespace {

void readField(const MessageBody& body, Tag tag, Coins& value) { readField(body, tag, static_cast<Long&>(value)); }

enum class When { Made, Always, Present, Own, OwnPresent };

static_assert(
    [] {
        std::vector<int> tags;
#define PLAYER(access, type, name, initial, merge, when, tag) \
    if (When::when != When::Made) tags.push_back(Tag::tag.getValue());
#include "client/model/PlayerFields.def"
#undef PLAYER
        std::ranges::sort(tags);
        return std::ranges::adjacent_find(tags) == tags.end();
    }(),
    "Two rows of PlayerFields.def have the same tag: both would read one value");

template <class T>
void readPlayerField(const MessageBody& body, When when, Tag tag, bool fOwn, T& value) {
    const bool fWanted = when == When::Always || (when == When::Own && fOwn) ||
                         ((when == When::Present || (when == When::OwnPresent && fOwn)) && body.fHasField(tag));
    if (fWanted) readField(body, tag, value);
}

std::string withoutMarkers(const std::string& name) {
    const std::size_t first = name.find('!');
    if (first == std::string::npos) return name;
    if (first == 0) return name.substr(name.rfind('!') + 1);
    if (name.back() == '!') return name.substr(0, first);
    if (name[0] != 'n') return name;
    const std::size_t marker = name.substr(0, name.find(' ')).rfind('!');
    return marker == std::string::npos || marker < 2 ? name : name.substr(marker + 1);
}

}  // namespace

Player::Player(int userid, std::string name, std::string urlInput, int levelInput, Long moneyInput, bool isMaleInput,
               int membershipLevel, int bodytype)
    : userID_(userid), name_(std::move(name)) {
    url = std::move(urlInput);
    level = std::uint32_t(levelInput);
    money = Coins(moneyInput);
    isMale_ = isMaleInput;
    bodytype_ = bodytype;
    isMember = membershipLevel > 0;
    isGuest = lowerCase(name_).starts_with("guest");
}

Player::~Player() = default;

void Player::readFromMessage(const MessageBody& body) {
    const bool fOwn = body.fHasField(Tag::kDBYoung);
#define PLAYER(access, type, name, initial, merge, when, tag) readPlayerField(body, When::when, Tag::tag, fOwn, name);
#include "client/model/PlayerFields.def"
#undef PLAYER

    const auto more = readRecord<PlayerMore>(body);
    time_ = more.time;
    deltaTime_ = double(time_.value_or(0) - runtime::Clock::date());
    canShop_ = more.canShop == 1;
    isCanBeAskedForFriends_ = more.canBeAsked == 1;
    flags = more.flags.getLower();
    lockedFeatures = isCrew() ? Long() : more.lockedFeatures;
    canDo_ = CanDo(more.canDo, more.canDoMultiValue, more.canDoBinaryValue);
    const int question = more.secretQuestion;
    fRequestSecretQuestion_ |= question == 1 || question == 2;
    fDemandSecretQuestion_ |= question == 2;
    kpartyset = &Kpartyset::fromValue(more.partyTheme);
    fNewTransmutationsReady_ = more.readyToChange > 0;
    hotelfloorCurrent = &Hotelfloor::fromDbvalue(more.hotelCurrent);
    hotelfloorMax_ = &Hotelfloor::fromDbvalue(more.hotelMax);
    title_ = more.title;
    if (title_ == "Player.title.0" && !Kworld::current().fDazmora()) title_.clear();
    Output::trace(std::string("CanGamble set in player class: ") + (fCanGamble_ ? "true" : "false"));
    readOwnAccount(fOwn, more);
    if (more.bets) bzTotalWins_ = more.bets->wins, bzTotalBets_ = more.bets->bets;
    if (more.accounts) coinPendingResident_ = more.accounts->residentBonus.toNumber();
    boosts_.clear();
    for (const auto& [id, value] : more.boosts | std::views::reverse) boosts_.push_back({id, value});
    rgspingift_.clear();
    for (const auto& [itemid, count] : more.gifts | std::views::reverse) rgspingift_.push_back({itemid, count});
}

// Comes with the signed-in player's details only.
void Player::readOwnAccount(bool fOwn, const PlayerMore& more) {
    if (!fOwn) {
        whoCanChangePermissions_ = -1;
        inventoryCapacity_ = gems_ = 0;
        dateMembershipStarted_ = dateMembershipExpiration_ = datePlatinumExpiration_ = std::nullopt;
        emailVerified_.clear();
        jackpotTry = kNoNumber;
        return;
    }
    jackpotTry = double(runtime::Clock::date()) + 1000 * more.jackpotTry.toNumber();
    unlockGroup_ = &KunlockGroup::fromValue(more.unlockMethod);
    Ktutorial::setBitfield(more.tutorial);
}

Player& Player::copyFrom(const Player& player) {
    enum class Merge { Copied, Kept };
    userID_ = player.userID_;
#define PLAYER(access, type, name, initial, merge, when, tag) \
    if constexpr (Merge::merge == Merge::Copied) name = player.name;
#include "client/model/PlayerFields.def"
#undef PLAYER
    return *this;
}

Ref<Player> Player::clone() const {
    auto copy = runtime::make<Player>();
    copy->copyFrom(*this);
    return copy;
}

std::string Player::toString() const { return "[Player " + name_ + " userID: " + std::to_string(userID_) + "]"; }

void Player::tracePermissions() const {
    Output::trace(
        "communicate: " + std::to_string(chatLevel) + " comments: " + std::to_string(whoCanViewComments_) +
        " profile: " + std::to_string(whoCanViewProfile_) + " who can change " +
        std::to_string(whoCanChangePermissions_) + " email verified: " + (isEmailVerified_ ? "true" : "false"));
}

std::string Player::formatName(int userid, const std::string& nameToFormat, bool fGuest) {
    const std::string name = withoutMarkers(nameToFormat);
    if (!fGuest || nameToFormat.empty()) return name;
    const std::size_t digits = std::clamp<std::size_t>(name.size(), 5, 8) - 5;
    const std::string guest = LS("shell.guest").toString() + name.substr(name.size() - digits);
    const Player* me = Pcache::playerMe();
    return me && me->getUserID() == userid ? LS("shell.you").toString() + " (" + guest + ")" : guest;
}

std::string Player::getHeadImageUrl(const std::string& urlPlayer) {
    return Interface::cdnDynamicPersonal() + urlPlayer + "/head.png";
}

int Player::levelMax() { return Kworld::current().fDazmora() ? 50 : 150; }

LString Player::getHomeName() const {
    if (isGuest && getUserID() == Pcache::useridMe()) return LS("shell.menu.mycondo");  // he has no name yet
    return LS(isCrew() ? "shell.place.clubhouse" : "shell.place.userscondo_multi", getName());
}

std::string Player::getFloor() const {
    const int level = hotelfloorCurrent ? hotelfloorCurrent->level() : 0;
    return level ? LS("profile.hotel_floor.title", level).toString() : "";
}

std::string Player::getTitle() const { return hasTitle() ? LS(title_).toString() : std::string(); }

bool Player::isMe() const { return userID_ == Interface::userID(); }

void Player::setExpToNextLevel(std::uint32_t exp) {
    const auto gained = int(expToNextLevel_ - exp);
    if (gained > 0) lifetimeExp_ += std::uint32_t(gained);
    expToNextLevel_ = exp;
    const auto handlers = expToNextLevelChangedHandlers_;
    for (auto handler = handlers.rbegin(); handler != handlers.rend(); ++handler) (*handler)();
}

void Player::registerExpToNextLevelChangedHandler(const Callback<void()>& callback) {
    std::erase_if(expToNextLevelChangedHandlers_, [](const Callback<void()>& one) { return !one; });
    if (callback) expToNextLevelChangedHandlers_.push_back(callback);
}

double Player::getLevelPercentComplete() const {
    return totalExpToLevel ? 1 - double(expToNextLevel_) / totalExpToLevel : kNoNumber;
}

int Player::getBoost(int id) const {
    const auto found = std::find_if(boosts_.begin(), boosts_.end(), [&](const Boost& one) { return one.id == id; });
    return found == boosts_.end() ? 0 : found->value;
}

std::string Player::getRozUzirAccuracy() const {
    if (bzTotalBets_ == 0) return "0%";
    return HelperNumber::toText(std::floor(bzTotalWins_ / bzTotalBets_ * 100 + 0.5)) + "%";
}

bool Player::canTryForJackpot() const { return jackpotTry <= double(runtime::Clock::date()); }

std::optional<std::string> Player::getABTestValue(std::string_view key) const {
    return URLQueryString(aBtest_).getParameter(key);
}

int Player::consecutiveMonthsAsResident() const {
    if (!isMember || !dateCreated_ || !dateMembershipExpiration_ || !dateMembershipStarted_) return -1;
    return Time::getMonthsBetween(*dateMembershipStarted_, *dateMembershipExpiration_ - kWeeks);
}

void Player::fAccountCreatedToday(const Callback<void(bool)>& callback) const {
    const Ref<Player> self(const_cast<Player*>(this));
    CacheSystemInfo::ensureSystemInfo(
        {self, [created = dateCreated_, callback](ParamsEnsureSystemInfo* params) {
             callback(params && created && Time::compareDays(*created, params->systeminfo->dateCurrentTime()) == 0);
         }});
}

int Player::right(Permission permission) const {
    switch (permission) {
        case kPermissionChatLevel:
            return chatLevel;
        case kPermissionViewProfile:
            return whoCanViewProfile_;
        case kPermissionEnterCondo:
            return whoCanEnterCondo_;
        case kPermissionChangePermission:
            return whoCanChangePermissions_;
        default:
            return canDo_.value(Setting::of(permission));
    }
}

void Player::setOn(Permission permission, bool fOn) {
    const Setting& setting = Setting::of(permission);
    canDo_.set(setting, setting.valueOf(fOn));
}

void Player::setFAutoEquipFood(bool fEquip) {
    if (fEquip == fAutoEquipFood()) return;
    setOn(kPermissionAutoEquipFood, fEquip);
    dispatchEvent(runtime::Event("event_food_auto_equip_changed"));
}

void Player::dispatchChatStyleChanged(bool fValue) {
    dispatchEvent(EventChatStyleChanged(EventChatStyleChanged::ST_USE_ALTERNATE_STYLE, fValue));
}

std::string Player::getImageUrl(bool fAllowSocialPicture) {
    IFacebook* network = FacebookSingleton::instance;
    if (fAllowSocialPicture && Props::Social::fUseFacebookIcon() && network && network->fLoggedIn()) {
        if (!isMe() && fbPicUrl.empty()) network->setFacebookPic(*this);
        if (!fbPicUrl.empty()) return fbPicUrl;
    }
    if (url.empty()) throw std::runtime_error("Null url for head.png");
    return getHeadImageUrl(url) + "?v=" + std::to_string(imageVersion);
}

std::string Player::getBodyUrl() const {
    if (url.empty()) throw std::runtime_error("Null url for body.png");
    return Interface::cdnDynamicPersonal() + url + "/body.png?v=" + std::to_string(imageVersion);
}

std::string Player::getCondoUrl(bool version) const {
    return Interface::cdnDynamicPersonal() + url + "/condo.jpg" + (version ? "?v=" + std::to_string(imageVersion) : "");
}

std::string Player::getAlbumUrl() const { return Interface::cdnDynamicPhotos() + url; }

std::string Player::getCrewLogoUrl() const { return Interface::cdnDynamicCrews() + approvedURL_; }

}  // namespace zantalia
