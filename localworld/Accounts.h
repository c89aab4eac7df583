#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/model/Setting.h"
#include "client/protocol/Tag.h"
#include "localworld/Rates.h"
#include "runtime/Json.h"

namespace localworld {

class Catalogue;
struct Item;
class Store;
using zantalia::Setting;

enum class Membership { Resident, Club };

// Coins or gems in a purse. Everybody may look; they come and go by way of Accounts::book() only.
template <class Number>
class Balance {
public:
    operator Number() const { return amount_; }

private:
    friend class Accounts;
    Number amount_ = 0;
};

// What the world keeps of a player, or knows of an inhabitant.
struct Account {
    int id = 0;
    std::string name;
    bool fMale = false;
    int level = 1;
    int experience = 0;  // in this level
    Balance<std::int64_t> coins;
    Balance<int> gems;
    std::int64_t created = 0;
    std::string picture;  // folder below personal/
    int pictureVersion = 1;
    // Everything else, by the name that its feature gives it. What several files use has functions instead.
    runtime::Json facts;
    // What his program sets and reads back with his details.
    const runtime::Json& property(zantalia::Tag tag) const;
    void setProperty(zantalia::Tag tag, runtime::Json value);
    const runtime::Json& colour(const std::string& part) const;  // of his skin, hair, eye or brow
    void setColour(const std::string& part, int colour);
    std::string language() const;  // that he has chosen, or else his program's
    void setProgramsLanguage(const std::string& language);
    std::string newDevice() const;  // on which he plays, until he has confirmed it: presents and trades wait for that
    void setNewDevice(const std::string& digest);
    int moderator() const;  // one of Player's ranks
    void setModerator(int rank);
    int nameIcon() const;  // the sign beside his name
    void setNameIcon(int icon);
    int partyTheme() const;  // a value of Kpartyset
    void setPartyTheme(int theme);
    int tokens() const;  // for prizes
    void addTokens(int more);
    std::int64_t coinsEarned() const;
    int gemsIn(int month) const;  // all that came in, this month or in the last one

    // Until when somebody is a member, and whether a month more follows by itself.
    std::int64_t memberUntil(Membership membership) const;
    bool renews(Membership membership) const;
    bool hasRenewed(Membership membership) const;
    void setMember(Membership membership, std::int64_t until, std::optional<bool> fRenews = {});
    // Members: residents, and those of the club, who are residents too.
    bool isInClub() const;
    bool isResident() const;
    bool isGuest() const { return name.starts_with("Guest"); }  // not saved yet
    // Somebody waits for him with a first quest. Until that is done or refused nobody else asks for him, for an hour at
    // most.
    bool isExpected() const;
    void setExpected(bool fExpected);
    int day() const;       // 1 on the one on which he first came
    bool isSaved() const;  // his character
    int yearBorn() const;  // as he said when he saved it; 0: he was never asked
    void setSaved(int yearBorn);
    int experienceOfLevel() const {
        return rates().levels.firstExperience + rates().levels.moreExperience * (level - 1);
    }
    // Who has enough already, as levels have become shorter since, reaches the next one with the next that he gets.
    int experienceToNextLevel() const { return std::max(1, experienceOfLevel() - experience); }
    int bodyType() const { return fMale ? 2 : 1; }

    static constexpr int kEverybody = Setting::kAccessAll, kFriends = Setting::kAccessFriends;
    int right(Setting::Permission permission) const;  // what he has chosen, or what holds until then
    void setRight(Setting::Permission permission, int value);
};

// One thing that somebody owns. The rank is its own number.
struct Owned {
    int rank = 0;
    const Item* item = nullptr;
    std::string status;  // "w" worn, "c" carried
    int count = 1;
    std::int64_t since = 0;
    std::int64_t firstWorn = 0;  // 0: never yet

    bool fWorn() const { return status == "w"; }
    bool fStands() const { return status == "h"; }  // in his home
    bool fExpired() const;
};

enum class Purchase { Done, TooExpensive, Unknown };

struct Wish {
    const Item* item = nullptr;
    int count = 1;
    double discount = 0;  // the part taken off
};

// All that is kept of a password or a secret answer.
std::string secretDigest(const std::string& secret, const std::string& salt);

class Accounts {
public:
    Accounts(Store& store, const Catalogue& catalogue);

    Account* find(int id);  // none when there is no such player
    Account* findByName(const std::string& name);
    Account* findByAddress(const std::string& email) { return load("email", email); }
    // The player who signed in with that session; a session ends with the next sign-in.
    Account* signedIn(const std::string& session);

    // The device's id is known by its digest only. None when it is another device than the guest's.
    Account* guest(int id, const std::string& device);
    // Without a figure it is one by chance.
    Account& newcomer(bool fMale, const std::string& device, const std::string& figure = {}, bool fExpected = false);
    int newcomersCoins = rates().newcomers.coins;
    // Newcomers have names of their own and may do everything. With this, they are guests as elsewhere: nameless, and
    // silent until they are saved.
    bool fGuestsMustBeSaved = false;
    // Address and password in the form in which they were saved. None for both kinds of mistake.
    Account* login(const std::string& email, const std::string& password);
    bool hasLogin(const Account& account) { return !address(account).empty(); }
    std::string address(const Account& account);
    // Both are false when the address is taken.
    bool saveLogin(Account& account, const std::string& email, const std::string& password);
    bool setAddress(const Account& account, const std::string& email);
    bool hasPassword(const Account& account);
    // The old one works until the new one has been used once.
    void setNextPassword(Account& account, const std::string& password);
    static bool awaitsPassword(const Account& account);
    std::string newSession(const Account& account);
    void endSession(const Account& account);

    // Writes first: when that fails, memory is as before, and so it is when the changes around it fail.
    void change(Account& account, const std::function<void(Account&)>& change);
    static constexpr std::string_view kGivenBack = "given back";  // what he had paid: he hasn't earned it
    // The one place where coins and gems come and go. The books keep what each day brought and took, by what it was for
    // ("work", "slots"); their sum is what he has. False when there are not enough.
    bool book(Account& account, std::string_view why, std::int64_t coins, std::int64_t gems = 0);

    std::vector<Owned> owned(int player);  // without what has lasted its time
    void forgetExpired(int player);
    std::set<int> everHad(int player);  // items; of what is gone, only what has lasted its time
    // The money goes and the things come, or nothing happens.
    Purchase buy(Account& account, const std::vector<Wish>& wishes, std::vector<Owned>* bought);
    Purchase pay(Account& account, const Item& fee);
    Owned give(int player, const Item& item, int count = 1, const char* status = "c");
    void take(int player, int rank);  // it is gone
    void setStatus(int player, int rank, const std::string& status);
    void setSince(int rank, std::int64_t since);  // from when on it ripens, blooms or lasts
    void become(int rank, const Item& item);      // as a better nest
    // False when there is none left.
    bool useOne(int player, const Item& item);

private:
    std::vector<Owned> everything(int player);
    void save(const Account& account);
    Account* load(std::string_view condition, const std::string& value);
    void write(int player, std::string_view why, std::int64_t coins, std::int64_t gems);
    std::string freeName();

    Store& store_;
    const Catalogue& catalogue_;
    std::map<int, std::unique_ptr<Account>> accounts_;
    std::map<std::string, int> sessions_;  // by digest
};

}  // namespace localworld
