#include "client/model/Player.h"

#include <ranges>
#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/core/helpers/URLQueryString.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/LString.h"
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

constexpr Date kDay = 24 * 60 * 60 * 1000;

enum class When { Made, Always, Present, Own, OwnPresent };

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

Player::Player(int userID, std::string name, std::string urlInput, int levelInput, Long moneyInput, bool isMaleInput,
               int membershipLevel, int bodytype)
    : m_userID(userID), m_name(std::move(name)) {
    url = std::move(urlInput);
    level = std::uint32_t(levelInput);
    money = Coins(moneyInput);
    m_isMale = isMaleInput;
    m_bodytype = bodytype;
    isMember = membershipLevel > 0;
    isGuest = lowerCase(m_name).starts_with("guest");
}

Player::~Player() = default;

void Player::readFromMessage(const MessageBody& body) {
    const bool fOwn = body.fHasField(Tag::kDBYoung);
#define PLAYER(access, type, name, initial, merge, when, tag) readPlayerField(body, When::when, Tag::tag, fOwn, name);
#include "client/model/PlayerFields.def"
#undef PLAYER

    const auto more = readRecord<PlayerMore>(body);
    m_time = more.time;
    m_delta_time = double(m_time.value_or(0) - runtime::Clock::date());
    m_canShop = more.canShop == 1;
    m_isCanBeAskedForFriends = more.canBeAsked == 1;
    flags = more.flags.getLower();
    lockedFeatures = isCrew() ? Long() : more.lockedFeatures;
    m_canDo = CanDo(more.canDo, more.canDoMultiValue, more.canDoBinaryValue);
    const int question = more.secretQuestion;
    m_fRequestSecretQuestion |= question == 1 || question == 2;
    m_fDemandSecretQuestion |= question == 2;
    kpartyset = &Kpartyset::fromValue(more.partyTheme);
    m_fNewTransmutationsReady = more.readyToChange > 0;
    hotelfloorCurrent = &Hotelfloor::fromDbvalue(more.hotelCurrent);
    m_hotelfloorMax = &Hotelfloor::fromDbvalue(more.hotelMax);
    m_stTitle = more.title;
    if (m_stTitle == "Player.title.0" && !Kworld::current().fDazmora()) m_stTitle.clear();
    Output::trace(std::string("CanGamble set in player class: ") + (m_fCanGamble ? "true" : "false"));
    readOwnAccount(fOwn, more);
    if (more.bets) m_bzTotalWins = more.bets->wins, m_bzTotalBets = more.bets->bets;
    if (more.accounts) m_coinPendingResident = more.accounts->residentBonus.toNumber();
    m_boosts.clear();
    for (const auto& [id, value] : more.boosts | std::views::reverse) m_boosts.push_back({id, value});
    m_rgspingift.clear();
    for (const auto& [itemid, count] : more.gifts | std::views::reverse) m_rgspingift.push_back({itemid, count});
}

// Comes with the signed-in player's details only.
void Player::readOwnAccount(bool fOwn, const PlayerMore& more) {
    if (!fOwn) {
        m_whoCanChangePermissions = -1;
        m_inventoryCapacity = m_gems = 0;
        m_dateMembershipStarted = m_dateMembershipExpiration = m_datePlatinumExpiration = std::nullopt;
        m_emailVerified.clear();
        jackpotTry = kNoNumber;
        return;
    }
    jackpotTry = double(runtime::Clock::date()) + 1000 * more.jackpotTry.toNumber();
    m_unlockGroup = &KunlockGroup::fromValue(more.unlockMethod);
    Ktutorial::setBitfield(more.tutorial);
}

Player& Player::copyFrom(const Player& player) {
    enum class Merge { Copied, Kept };
    m_userID = player.m_userID;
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

std::string Player::toString() const { return "[Player " + m_name + " userID: " + std::to_string(m_userID) + "]"; }

void Player::tracePermissions() const {
    Output::trace(
        "communicate: " + std::to_string(chatLevel) + " comments: " + std::to_string(m_whoCanViewComments) +
        " profile: " + std::to_string(m_whoCanViewProfile) + " who can change " +
        std::to_string(m_whoCanChangePermissions) + " email verified: " + (m_isEmailVerified ? "true" : "false"));
}

std::string Player::formatName(int userID, const std::string& nameToFormat, bool fGuest) {
    const std::string name = withoutMarkers(nameToFormat);
    if (!fGuest || nameToFormat.empty()) return name;
    const std::size_t digits = std::clamp<std::size_t>(name.size(), 5, 8) - 5;
    const std::string guest = LS("shell.guest").toString() + name.substr(name.size() - digits);
    const Player* me = Pcache::playerMe();
    return me && me->getUserID() == userID ? LS("shell.you").toString() + " (" + guest + ")" : guest;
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

std::string Player::getTitle() const { return hasTitle() ? LS(m_stTitle).toString() : std::string(); }

bool Player::isMe() const { return m_userID == Interface::userID(); }

void Player::setExpToNextLevel(std::uint32_t exp) {
    const auto gained = std::int32_t(m_expToNextLevel - exp);
    if (gained > 0) m_lifetimeExp += std::uint32_t(gained);
    m_expToNextLevel = exp;
    const auto handlers = _expToNextLevelChangedHandlers;
    for (auto handler = handlers.rbegin(); handler != handlers.rend(); ++handler) (*handler)();
}

void Player::registerExpToNextLevelChangedHandler(const Callback<void()>& functionCallBack) {
    std::erase_if(_expToNextLevelChangedHandlers, [](const Callback<void()>& one) { return !one; });
    if (functionCallBack) _expToNextLevelChangedHandlers.push_back(functionCallBack);
}

double Player::getLevelPercentComplete() const {
    return totalExpToLevel ? 1 - double(m_expToNextLevel) / totalExpToLevel : kNoNumber;
}

std::int32_t Player::getBoost(std::int32_t id) const {
    const auto found = std::find_if(m_boosts.begin(), m_boosts.end(), [&](const Boost& one) { return one.id == id; });
    return found == m_boosts.end() ? 0 : found->value;
}

std::string Player::getRozUzirAccuracy() const {
    if (m_bzTotalBets == 0) return "0%";
    return HelperNumber::toText(std::floor(m_bzTotalWins / m_bzTotalBets * 100 + 0.5)) + "%";
}

bool Player::canTryForJackpot() const { return jackpotTry <= double(runtime::Clock::date()); }

std::optional<std::string> Player::getABTestValue(std::string_view key) const {
    return URLQueryString(m_ABtest).getParameter(key);
}

int Player::consecutiveMonthsAsResident() const {
    if (!isMember || !m_dateCreated || !m_dateMembershipExpiration || !m_dateMembershipStarted) return -1;
    return Time::getMonthsBetween(*m_dateMembershipStarted, *m_dateMembershipExpiration - 7 * kDay);
}

void Player::fAccountCreatedToday(const Callback<void(bool)>& callback) const {
    const Ref<Player> self(const_cast<Player*>(this));
    CacheSystemInfo::ensureSystemInfo(
        {self, [created = m_dateCreated, callback](ParamsEnsureSystemInfo* params) {
             callback(params && created && Time::compareDays(*created, params->systeminfo->dateCurrentTime()) == 0);
         }});
}

void Player::setFAutoEquipFood(bool fEquip) {
    if (fEquip == fAutoEquipFood()) return;
    m_canDo.setMultiValue(15, fEquip ? kAutoEquipFoodEnabled : kAutoEquipFoodDisabled);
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

std::string Player::getCrewLogoUrl() const { return Interface::cdnDynamicCrews() + m_approvedURL; }

}  // namespace zantalia
