#include "localworld/Accounts.h"

#include <nettle/pbkdf2.h>

#include <random>

#include "client/model/ShopMessages.h"
#include "client/model/UIFlag.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Store.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"

namespace localworld {

using runtime::Chance;

namespace {

constexpr const char* kFirstNames[] = {
    "Amber", "Basil",  "Clover", "Dusky",  "Ember", "Fern", "Ginger", "Hazel", "Indigo", "Juniper", "Kindly", "Lilac",
    "Maple", "Nutmeg", "Olive",  "Pepper", "Quiet", "Rosy", "Sunny",  "Thyme", "Velvet", "Willow",  "Cosy",   "Merry"};
constexpr const char* kLastNames[] = {
    "Otter", "Finch", "Moth",  "Heron", "Fox",   "Wren", "Badger", "Lark", "Newt",
    "Robin", "Hare",  "Swift", "Mole",  "Crane", "Seal", "Dove",   "Lynx", "Toad"};

}  // namespace

std::string secretDigest(const std::string& secret, const std::string& salt) {
    std::string digest(32, '\0');
    pbkdf2_hmac_sha256(secret.size(), reinterpret_cast<const std::uint8_t*>(secret.data()), 20000, salt.size(),
                       reinterpret_cast<const std::uint8_t*>(salt.data()), digest.size(),
                       reinterpret_cast<std::uint8_t*>(digest.data()));
    return runtime::hex(digest);
}

// Players' files have these names.
static constexpr const char *kCoinsEarned = "coinsEarned", *kElsewhere = "elsewhere", *kExpected = "expected",
                            *kGemsOfMonth = "gemsOfMonth", *kLanguage = "language", *kModerator = "moderator",
                            *kNameIcon = "nameIcon", *kPartyTheme = "partyTheme", *kSaved = "saved",
                            *kTokens = "tokens", *kYearBorn = "yearBorn";
static constexpr const char *kUntil[] = {"residentUntil", "clubUntil"}, *kRenews[] = {"residentRenews", "clubRenews"};
// These hold the tag's name: who gives that tag another one in Tags.def loses what they have set.
static std::string propertyName(zantalia::Tag tag) { return "property." + tag.toDebugString(); }
static std::string colourName(const std::string& part) { return "colour." + part; }

const runtime::Json& Account::property(zantalia::Tag tag) const { return facts[propertyName(tag)]; }
void Account::setProperty(zantalia::Tag tag, runtime::Json value) { facts.set(propertyName(tag), std::move(value)); }
const runtime::Json& Account::colour(const std::string& part) const { return facts[colourName(part)]; }
void Account::setColour(const std::string& part, int colour) { facts.set(colourName(part), colour); }
std::string Account::language() const {
    const std::string chosen = property(zantalia::Tag::kDBLocale).text();
    return chosen.empty() ? facts[kLanguage].text() : chosen;
}
void Account::setProgramsLanguage(const std::string& language) { facts.set(kLanguage, language); }
std::string Account::newDevice() const { return facts[kElsewhere].text(); }
void Account::setNewDevice(const std::string& digest) { facts.set(kElsewhere, digest); }
int Account::moderator() const { return int(facts[kModerator].integer()); }
void Account::setModerator(int rank) { facts.set(kModerator, rank); }
int Account::nameIcon() const { return int(facts[kNameIcon].integer()); }
void Account::setNameIcon(int icon) { facts.set(kNameIcon, icon); }
int Account::partyTheme() const { return int(facts[kPartyTheme].integer()); }
void Account::setPartyTheme(int theme) { facts.set(kPartyTheme, theme); }
int Account::tokens() const { return int(facts[kTokens].integer()); }
void Account::addTokens(int more) { facts.set(kTokens, tokens() + more); }
int Account::yearBorn() const { return int(facts[kYearBorn].integer()); }
bool Account::isSaved() const { return facts[kSaved].flag(); }
void Account::setSaved(int yearBorn) {
    facts.set(kYearBorn, yearBorn);
    facts.set(kSaved, true);
}
std::int64_t Account::coinsEarned() const { return facts[kCoinsEarned].integer(); }
int Account::gemsIn(int month) const {
    const runtime::Json& known = facts[kGemsOfMonth];
    const std::int64_t later = known["month"].integer() - month;
    return later == 0 ? int(known["sum"].integer()) : later == 1 ? int(known["before"].integer()) : 0;
}

std::int64_t Account::memberUntil(Membership membership) const {
    const std::int64_t until = facts[kUntil[int(membership)]].integer(), late = runtime::Clock::date() - until;
    return until && renews(membership) && late >= 0 ? until + (late / kMonths + 1) * kMonths : until;
}
bool Account::renews(Membership membership) const { return facts[kRenews[int(membership)]].integer() > 0; }
bool Account::hasRenewed(Membership membership) const {
    return memberUntil(membership) > facts[kUntil[int(membership)]].integer();
}
void Account::setMember(Membership membership, std::int64_t until, std::optional<bool> fRenews) {
    facts.set(kUntil[int(membership)], until);
    if (fRenews) facts.set(kRenews[int(membership)], int(*fRenews));
}

static std::string rightName(Setting::Permission permission) { return "right." + std::to_string(permission); }
int Account::right(Setting::Permission permission) const {
    const runtime::Json& value = facts[rightName(permission)];
    return value.isNull() ? Setting::of(permission).first : int(value.integer());
}
void Account::setRight(Setting::Permission permission, int value) { facts.set(rightName(permission), value); }

bool Account::isInClub() const { return memberUntil(Membership::Club) > runtime::Clock::date(); }
bool Account::isResident() const { return isInClub() || memberUntil(Membership::Resident) > runtime::Clock::date(); }
// Who came by a clock that was ahead has been here for some days, too.
int Account::day() const { return 1 + int(std::abs(dayNow() - dayOf(created))); }
bool Account::isExpected() const { return facts[kExpected].integer() && runtime::Clock::date() < created + kHours; }
void Account::setExpected(bool fExpected) { facts.set(kExpected, int(fExpected)); }

Accounts::Accounts(Store& store, const Catalogue& catalogue) : store_(store), catalogue_(catalogue) {
    store_.run(
        "CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT UNIQUE COLLATE NOCASE, "
        "male INTEGER, level INTEGER, experience INTEGER, coins INTEGER CHECK (coins >= 0), "
        "gems INTEGER CHECK (gems >= 0), created INTEGER, picture TEXT, pictureVersion INTEGER, facts TEXT, "
        "device TEXT, session TEXT, email TEXT UNIQUE COLLATE NOCASE, salt TEXT, password TEXT)");
    store_.run("CREATE TABLE IF NOT EXISTS had (player INTEGER, item INTEGER, PRIMARY KEY (player, item))");
    store_.run(
        "CREATE TABLE IF NOT EXISTS things (rank INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER REFERENCES "
        "players(id), item INTEGER, status TEXT, count INTEGER CHECK (count >= 0), since INTEGER)");
    if (store_.addColumn("things", "firstWorn")) {
        store_.run("UPDATE things SET firstWorn = since WHERE status = 'w'");
    }
    store_.run("CREATE INDEX IF NOT EXISTS thingsOfPlayer ON things(player, item)");
    store_.run(
        "CREATE TABLE IF NOT EXISTS books (player INTEGER, day INTEGER, why TEXT, times INTEGER, coinsIn INTEGER, "
        "coinsOut INTEGER, gemsIn INTEGER, gemsOut INTEGER, PRIMARY KEY (player, day, why))");
    // Players who are older than the books.
    store_.run(
        "INSERT INTO books SELECT id, 0, 'before', 1, coins, 0, gems, 0 FROM players WHERE id NOT IN (SELECT player "
        "FROM books)");
    // Players begin at 1001.
    store_.run(
        "INSERT INTO sqlite_sequence (name, seq) SELECT 'players', 1000 "
        "WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'players')");
}

Account* Accounts::load(std::string_view condition, const std::string& value) {
    const std::string which =
        "SELECT id, name, male, level, experience, coins, gems, created, picture, pictureVersion, facts FROM players "
        "WHERE " +
        std::string(condition) + " = ?";
    const auto rows =
        store_.rows<int, std::string, bool, int, int, std::int64_t, int, std::int64_t, std::string, int, std::string>(
            which, {value});
    if (rows.empty()) return nullptr;
    auto& known = accounts_[std::get<0>(rows[0])];
    if (known) return known.get();
    known = std::make_unique<Account>();
    std::string facts;
    std::tie(known->id, known->name, known->fMale, known->level, known->experience, known->coins.amount_,
             known->gems.amount_, known->created, known->picture, known->pictureVersion, facts) = rows[0];
    known->facts = runtime::Json::parse(facts);
    return known.get();
}

Account* Accounts::find(int id) {
    if (auto known = accounts_.find(id); known != accounts_.end()) return known->second.get();
    return load("id", std::to_string(id));
}

Account* Accounts::findByName(const std::string& name) { return load("name", name); }

Account* Accounts::signedIn(const std::string& session) {
    if (session.empty()) return nullptr;
    const std::string digest = runtime::sha1(session);
    if (auto known = sessions_.find(digest); known != sessions_.end()) return find(known->second);
    Account* account = load("session", digest);
    if (account) sessions_[digest] = account->id;
    return account;
}

std::string Accounts::newSession(const Account& account) {
    endSession(account);
    std::string session = "s" + runtime::hex(runtime::randomBytes(16));
    const std::string digest = runtime::sha1(session);
    store_.run("UPDATE players SET session = ? WHERE id = ?", {digest, account.id});
    sessions_[digest] = account.id;
    return session;
}

void Accounts::endSession(const Account& account) {
    std::erase_if(sessions_, [&](const auto& entry) { return entry.second == account.id; });
    store_.run("UPDATE players SET session = NULL WHERE id = ?", {account.id});
}

Account* Accounts::guest(int id, const std::string& device) {
    if (device.empty() || store_.one("SELECT device FROM players WHERE id = ?", {id}).text() != runtime::sha1(device)) {
        return nullptr;
    }
    return find(id);
}

std::string Accounts::freeName() {
    if (fGuestsMustBeSaved) return "Guest" + std::to_string(Chance::below(9000000) + 1000000);
    for (int tries = 0;; ++tries) {
        std::string name = std::string(Chance::oneOf(kFirstNames)) + " " + Chance::oneOf(kLastNames);
        if (tries > 30) name += " " + std::to_string(Chance::below(900) + 100);
        if (int(name.size()) <= zantalia::kLongestPlayerName && !findByName(name)) return name;
        if (tries > 60) {
            name = "Guest " + runtime::hex(runtime::randomBytes(4));
            if (!findByName(name)) return name;
        }
    }
}

Account& Accounts::newcomer(bool fMale, const std::string& device, const std::string& wanted, bool fExpected) {
    const auto figures = catalogue_.newcomers(fMale);
    const auto chosen = std::ranges::find(figures, wanted, &Figure::id);
    const Figure& figure = chosen != figures.end() ? **chosen : *Chance::oneOf(figures);
    Account fresh;
    fExpected ? fresh.setExpected(true)
              : fresh.setProperty(zantalia::Tag::kDBUIVisible, int(zantalia::UIFlag::ZorIntro.mask()));
    for (const auto& [part, colour] : figure.colours) fresh.setColour(part, colour);
    int id = 0;
    store_.together([&] {
        store_.run(
            "INSERT INTO players (name, male, level, experience, coins, gems, created, picture, pictureVersion, "
            "facts, device) VALUES (?, ?, 1, 0, ?, ?, ?, ?, 1, ?, ?)",
            {freeName(), fMale, newcomersCoins, rates().newcomers.gems, runtime::Clock::date(), figure.id,
             fresh.facts.write(), runtime::sha1(device)});
        id = int(store_.lastId());
        store_.onUndo([this, id] { accounts_.erase(id); });
        write(id, "welcome", newcomersCoins, rates().newcomers.gems);
        for (const Item* item : figure.items) give(id, *item, 1, "w");
        for (const auto& [number, item] : catalogue_.items()) {
            const bool fWearable = item.fStarter && (item.wear & (fMale ? 2 : 1));
            if (fWearable && std::find(figure.items.begin(), figure.items.end(), &item) == figure.items.end()) {
                give(id, item);
            }
        }
    });
    return *find(id);
}

// --- sign-in by address ---

static constexpr const char *kNextSalt = "nextSalt", *kNextPassword = "nextPassword";

static void forgetNextPassword(Account& account) {
    for (const char* fact : {kNextSalt, kNextPassword}) account.facts.remove(fact);
}

Account* Accounts::login(const std::string& email, const std::string& password) {
    const auto found =
        store_.rows<int, std::string, std::string>("SELECT id, salt, password FROM players WHERE email = ?", {email});
    if (email.empty() || found.empty()) return nullptr;
    const auto& [id, presentSalt, present] = found[0];
    Account& account = *find(id);
    const auto fits = [&](const std::string& salt, const std::string& digest) {
        return !salt.empty() && secretDigest(password, salt) == digest;
    };
    const std::string salt = account.facts[kNextSalt].text(), next = account.facts[kNextPassword].text();
    if (!fits(salt, next)) return fits(presentSalt, present) ? &account : nullptr;
    store_.together([&] {
        store_.run("UPDATE players SET salt = ?, password = ? WHERE id = ?", {salt, next, account.id});
        change(account, &forgetNextPassword);
    });
    return &account;
}

std::string Accounts::address(const Account& account) {
    return store_.one("SELECT email FROM players WHERE id = ?", {account.id}).text();
}

bool Accounts::setAddress(const Account& account, const std::string& email) {
    if (!store_.one("SELECT id FROM players WHERE email = ? AND id <> ?", {email, account.id}).isNull()) return false;
    store_.run("UPDATE players SET email = ? WHERE id = ?", {email, account.id});
    return true;
}

bool Accounts::saveLogin(Account& account, const std::string& email, const std::string& password) {
    if (!setAddress(account, email)) return false;
    const std::string salt = runtime::hex(runtime::randomBytes(16));
    store_.run(
        "UPDATE players SET salt = ?, password = ? WHERE id = ?", {salt, secretDigest(password, salt), account.id});
    change(account, &forgetNextPassword);  // he has chosen this one since
    return true;
}

bool Accounts::hasPassword(const Account& account) {
    return !store_.one("SELECT password FROM players WHERE id = ? AND password <> ''", {account.id}).isNull();
}

bool Accounts::awaitsPassword(const Account& account) { return !account.facts[kNextPassword].text().empty(); }

void Accounts::setNextPassword(Account& account, const std::string& password) {
    const std::string salt = runtime::hex(runtime::randomBytes(16));
    change(account, [&](Account& changed) {
        changed.facts.set(kNextSalt, salt);
        changed.facts.set(kNextPassword, secretDigest(password, salt));
    });
}

void Accounts::save(const Account& account) {
    store_.run(
        "UPDATE players SET name = ?, male = ?, level = ?, experience = ?, coins = ?, gems = ?, picture = ?, "
        "pictureVersion = ?, facts = ? WHERE id = ?",
        {account.name, account.fMale, account.level, account.experience, account.coins.amount_, account.gems.amount_,
         account.picture, account.pictureVersion, account.facts.write(), account.id});
}

void Accounts::change(Account& account, const std::function<void(Account&)>& change) {
    Account changed = account;
    change(changed);
    save(changed);
    store_.putsBack(account);
    account = std::move(changed);
}

// One line for each day and reason.
void Accounts::write(int player, std::string_view why, std::int64_t coins, std::int64_t gems) {
    const std::int64_t coinsIn = std::max<std::int64_t>(coins, 0), gemsIn = std::max<std::int64_t>(gems, 0);
    store_.run(
        "INSERT INTO books VALUES (?, ?, ?, 1, ?, ?, ?, ?) ON CONFLICT (player, day, why) DO UPDATE SET times = times "
        "+ 1, coinsIn = coinsIn + excluded.coinsIn, coinsOut = coinsOut + excluded.coinsOut, gemsIn = gemsIn + "
        "excluded.gemsIn, gemsOut = gemsOut + excluded.gemsOut",
        {player, dayNow(), why, coinsIn, coinsIn - coins, gemsIn, gemsIn - gems});
}

bool Accounts::book(Account& account, std::string_view why, std::int64_t coins, std::int64_t gems) {
    if (account.coins + coins < 0 || account.gems + gems < 0) return false;
    if (coins == 0 && gems == 0) return true;
    store_.together([&] {
        write(account.id, why, coins, gems);
        change(account, [&](Account& changed) {
            changed.coins.amount_ += coins;
            changed.gems.amount_ += int(gems);
            if (why == kGivenBack) return;
            if (coins > 0) changed.facts.set(kCoinsEarned, changed.coinsEarned() + coins);
            if (gems <= 0) return;
            const runtime::Json known = account.facts[kGemsOfMonth];
            const std::int64_t ago = monthNow() - known["month"].integer();
            const std::int64_t sum = (ago ? 0 : known["sum"].integer()) + gems;
            runtime::Json now = runtime::Json::object({{"month", monthNow()}, {"sum", sum}});
            // Last month's count until everybody has had what they bring.
            const std::int64_t before = ago > 1 ? 0 : known[ago ? "sum" : "before"].integer();
            if (before) now.set("before", before);
            changed.facts.set(kGemsOfMonth, now);
        });
    });
    return true;
}

// Clothes last from the moment in which they are first put on. Eggs ripen and flowers bloom for so long; they don't
// vanish.
bool Owned::fExpired() const {
    const std::int64_t begins = item->fClothes() ? firstWorn : since;
    return item->seconds > 0 && begins && !item->fFurniture() &&
           begins + item->seconds * 1000LL <= runtime::Clock::date();
}

std::vector<Owned> Accounts::everything(int player) {
    std::vector<Owned> things;
    for (const auto& [rank, id, status, count, since, firstWorn] :
         store_.rows<int, int, std::string, int, std::int64_t, std::int64_t>(
             "SELECT rank, item, status, count, since, firstWorn FROM things WHERE player = ? ORDER BY rank",
             {player})) {
        const Item* item = catalogue_.item(id);
        if (item) things.push_back({rank, item, status, count, since, firstWorn});
    }
    return things;
}

std::vector<Owned> Accounts::owned(int player) {
    std::vector<Owned> things = everything(player);
    std::erase_if(things, [](const Owned& thing) { return thing.fExpired(); });
    return things;
}

void Accounts::forgetExpired(int player) {
    for (const Owned& thing : everything(player)) {
        if (!thing.fExpired()) continue;
        store_.run("INSERT OR IGNORE INTO had VALUES (?, ?)", {player, thing.item->id});
        take(player, thing.rank);
    }
}

std::set<int> Accounts::everHad(int player) {
    std::set<int> items;
    for (const auto& [item] : store_.rows<int>(
             "SELECT item FROM things WHERE player = ?1 UNION SELECT item FROM had WHERE "
             "player = ?1",
             {player})) {
        items.insert(item);
    }
    return items;
}

Owned Accounts::give(int player, const Item& item, int count, const char* status) {
    const std::int64_t now = runtime::Clock::date();
    if (item.fCounted()) {
        const Cell known = store_.one("SELECT rank FROM things WHERE player = ? AND item = ?", {player, item.id});
        if (!known.isNull()) {
            store_.run("UPDATE things SET count = count + ? WHERE rank = ?", {count, known});
            return {int(known.number()), &item, status, count, now};
        }
    }
    Owned thing{0, &item, status, count, now};
    if (thing.fWorn()) thing.firstWorn = now;
    store_.run("INSERT INTO things (player, item, status, count, since, firstWorn) VALUES (?, ?, ?, ?, ?, ?)",
               {player, item.id, status, count, now, thing.firstWorn});
    thing.rank = int(store_.lastId());
    return thing;
}

Purchase Accounts::buy(Account& account, const std::vector<Wish>& wishes, std::vector<Owned>* bought) {
    std::int64_t coins = 0, gems = 0;
    for (const auto& [item, count, discount] : wishes) {
        const auto price = [&](int full) { return std::int64_t(full - int(full * discount)); };
        if (!item || !item->fForSale() || count < 1 || count > 100) return Purchase::Unknown;
        const int times = item->fCounted() ? (count + zantalia::kSoldAtOnce - 1) / zantalia::kSoldAtOnce : count;
        coins += price(item->gems ? 0 : item->coins) * times;
        gems += price(item->gems) * times;
    }
    if (coins > account.coins || gems > account.gems) return Purchase::TooExpensive;
    std::vector<Owned> got;
    store_.together([&] {
        book(account, "shops", -coins, -gems);
        for (const auto& [item, count, discount] : wishes) {
            if (item->fCounted()) {
                got.push_back(give(account.id, *item, count));
            } else {
                for (int i = 0; i < count; ++i)
                    got.push_back(give(account.id, *item, 1, item->fFurniture() ? "a" : "c"));
            }
        }
    });
    if (bought) *bought = std::move(got);
    return Purchase::Done;
}

Purchase Accounts::pay(Account& account, const Item& fee) {
    if (!fee.fFee()) return Purchase::Unknown;
    return book(account, "fees", -fee.coins, -fee.gems) ? Purchase::Done : Purchase::TooExpensive;
}

void Accounts::take(int player, int rank) {
    store_.run("DELETE FROM things WHERE player = ? AND rank = ?", {player, rank});
    if (store_.changedRows() != 1) throw std::runtime_error("There is no such thing to take");
}

void Accounts::setStatus(int player, int rank, const std::string& status) {
    store_.run(
        "UPDATE things SET status = ?1, firstWorn = iif(?1 = 'w' AND firstWorn = 0, ?2, firstWorn) "
        "WHERE player = ?3 AND rank = ?4",
        {status, runtime::Clock::date(), player, rank});
}

void Accounts::setSince(int rank, std::int64_t since) {
    store_.run("UPDATE things SET since = ? WHERE rank = ?", {since, rank});
}

void Accounts::become(int rank, const Item& item) {
    store_.run("UPDATE things SET item = ? WHERE rank = ?", {item.id, rank});
}

bool Accounts::useOne(int player, const Item& item) {
    if (item.fFree()) return true;
    store_.run("UPDATE things SET count = count - 1 WHERE player = ? AND item = ? AND count > 0", {player, item.id});
    return store_.changedRows() == 1;
}

}  // namespace localworld
