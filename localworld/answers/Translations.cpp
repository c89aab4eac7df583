// Players translate the program: what they propose, who judges it, and the texts that are in use because of them.
#include <algorithm>
#include <set>

#include "client/model/Player.h"
#include "client/translation/TranslationMessages.h"
#include "localworld/Details.h"
#include "localworld/Inhabitants.h"
#include "localworld/Plan.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Start.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Utf.h"

namespace localworld {

using zantalia::Player;

namespace {

using runtime::HttpReply;
using runtime::Json;

constexpr int kCollects = Player::kModeratorVolunteer, kJudges = Player::kModeratorTranslator;  // rights
constexpr int kRejected = -1, kUndecided = 0, kAccepted = 100;
constexpr int kAcceptedToJudge = 20;
constexpr int kLongerThanEnglish = 3, kShort = 20;  // times; what has so few letters is never too long
constexpr std::int64_t kReading = kMinutes;         // until a proposal is looked at

// Long texts come in parts: "key(part_2)".
std::string wholeKey(const std::string& key) { return key.substr(0, key.find("(part_")); }

// As it stands in a file of texts. Characters above 255 come escaped already.
std::string propertyOf(const std::string& text) {
    std::string line;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\n' || c == '\r') {
            line += c == '\n' ? "\\n" : "\\r";
        } else if (c == '\\' && text.substr(i, 2) != "\\u") {
            line += "\\\\";
        } else if (c == ' ' && line.empty()) {
            line += "\\u0020";
        } else {
            line += c;
        }
    }
    return line;
}

// "{0}" and "<b>": what every language needs.
std::multiset<std::string> marksIn(const std::string& text) {
    std::multiset<std::string> marks;
    for (std::size_t at = 0; (at = text.find_first_of("{<", at)) != text.npos; ++at) {
        const std::size_t end = text.find(text[at] == '{' ? '}' : '>', at);
        if (end != text.npos) marks.insert(runtime::lowerCase(text.substr(at, end + 1 - at)));
    }
    return marks;
}

// Programs escape what is above 255. Anything else would be read as something that nobody has looked at.
bool isWellEscaped(const std::string& text) {
    for (std::size_t at = 0; (at = text.find("\\u", at)) != text.npos; at += 2) {
        const std::string code = text.substr(at + 2, 4);
        const bool fWhole = code.size() == 4 && code.find_first_not_of("0123456789abcdefABCDEF") == code.npos;
        if (!fWhole || code.starts_with("00")) return false;
    }
    return true;
}

// As it is read: an escape is one character.
int lengthOf(const std::string& text) {
    int length = int(runtime::utf16Length(text));
    for (std::size_t at = 0; (at = text.find("\\u", at)) != text.npos; at += 2) length -= 5;
    return length;
}

class WordCollection : public runtime::Shared {
public:
    explicit WordCollection(World& world);

    std::string talk(const Person& speaker, const std::string& text);
    void tellStates(Connection& by, const Question<TranslationStatesWish>& asked);
    void tellProposals(Connection& by, const Question<ProposalsWish>& asked);
    void submit(Connection& by, const Question<NewProposal>& proposal);
    void review(Connection& by, const Question<Review>& review);
    void readProposals();

    std::string properties(const std::string& language) const;
    HttpReply texts(const std::string& language) const;
    HttpReply languageList() const;
    const std::set<std::string>& languages() const { return languages_; }
    int collector() const { return int(plan_["collector"].integer()); }

private:
    void addFirstProposals();
    std::string line(const char* occasion) const;
    std::string keptAs(const std::string& key) const;
    bool isHarmless(const std::string& key, const std::string& text) const;
    bool isGood(const std::string& key, const std::string& text) const;
    void accept(std::int64_t id, int reviewer);
    void honour(int author);
    bool hasOthersWords(const std::string& language, const std::string& key, int author) const;

    World& world_;
    const Json plan_;
    std::string languageFile_;
    std::set<std::string> languages_;
    std::set<int> asked_;            // for their language
    std::set<std::string> renewed_;  // languages with new words, until these are kept
};

WordCollection::WordCollection(World& world)
    : world_(world),
      plan_(world.plan("translations")),
      languageFile_(runtime::Files::readAnywhere(world.content() + "/config/languages.xml").value_or("")) {
    for (const runtime::Xml& language : readXmlPlan(world.content() + "/config/languages.xml").children()) {
        if (language.flag("translate")) languages_.insert(language["locale"]);
    }
    world.store().run(
        "CREATE TABLE IF NOT EXISTS translations (id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT, language TEXT, "
        "text TEXT, rating INTEGER, votes INTEGER, author INTEGER, reviewer INTEGER, since INTEGER, "
        "maxLength INTEGER, actualLength INTEGER)");
    world.store().run("CREATE INDEX IF NOT EXISTS translationsByKey ON translations (language, key)");
    addFirstProposals();
    for (const std::string& language : languages_) world.translate(language, properties(language));
}

// Two by inhabitants for each of some texts. Nobody has judged them.
void WordCollection::addFirstProposals() {
    world_.store().together([&] {
        for (const Json::Member& entry : plan_["proposals"].members()) {
            for (const Json::Member& language : entry.value.members()) {
                for (std::size_t i = 0; i < language.value.size(); ++i) {
                    world_.store().run(
                        "INSERT INTO translations (key, language, text, rating, votes, author, reviewer, since) "
                        "SELECT ?1, ?2, ?3, 0, ?4, ?5, 0, 0 WHERE NOT EXISTS (SELECT 1 FROM translations WHERE "
                        "language = ?2 AND key = ?1 AND author = ?5)",
                        {entry.name, language.name, language.value[i].text(), plan_["votes"][i].integer(),
                         plan_["authors"][i].integer()});
                }
            }
        }
    });
}

std::string WordCollection::line(const char* occasion) const { return plan_["lines"][occasion][0].text(); }

// Programs point at a text by its plain key, also where this world has words of its own for it.
std::string WordCollection::keptAs(const std::string& key) const {
    const std::string whole = wholeKey(key);
    return world_.texts().ownKey(whole) + key.substr(whole.size());
}

// "Translate", and a language: at once, or when he asks for it.
std::string WordCollection::talk(const Person& speaker, const std::string& text) {
    const std::string said = runtime::lowerCase(text);
    const bool fAsks = said.find("translat") != said.npos;
    if (!fAsks && !asked_.contains(speaker.id())) return "";
    for (const Json::Member& language : plan_["languages"].members()) {
        const auto isNamed = [&](const Json& name) { return said.find(name.text()) != said.npos; };
        if (std::none_of(language.value.begin(), language.value.end(), isNamed)) continue;
        if (!languages_.contains(language.name)) return line("english");
        asked_.erase(speaker.id());
        world_.accounts().change(speaker.account, [&](Account& account) {
            account.setModerator(std::max(account.moderator(), kCollects));
            account.setProperty(Tag::kDBTranslationLocale, language.name);
        });
        tellOwnDetails(world_, speaker);
        return line("begin");
    }
    if (!fAsks) return "";
    asked_.insert(speaker.id());
    return line("which");
}

// --- questions ---

void WordCollection::tellStates(Connection& by, const Question<TranslationStatesWish>& asked) {
    TranslationStates states;
    for (const auto& [key] : asked.texts) {
        const auto [proposals, rating] = world_.store().rows<std::int64_t, int>(
            "SELECT count(*), max(rating) FROM translations WHERE language = ? AND key = ?", {asked.locale, key})[0];
        if (proposals) states.texts.push_back({key, rating, Long::from64(proposals)});
    }
    by.answer(asked, states);
}

void WordCollection::tellProposals(Connection& by, const Question<ProposalsWish>& asked) {
    ProposalList proposals{asked.key, asked.locale};
    for (const auto& [id, text, rating, votes, reviewer, most, length] :
         world_.store().rows<std::int64_t, std::string, int, int, int, int, int>(
             "SELECT id, text, rating, votes, reviewer, maxLength, actualLength FROM translations WHERE language = ? "
             "AND key = ? ORDER BY rating = 100 DESC, votes DESC, id",
             {asked.locale, keptAs(asked.key)})) {
        proposals.all.push_back({Long::from64(id), text, rating, votes, reviewer, most, length});
    }
    by.answer(asked, proposals);
}

// --- proposals ---

void WordCollection::submit(Connection& connection, const Question<NewProposal>& proposal) {
    const Person& by = *connection.person();
    const std::string &language = proposal.locale, &text = proposal.text, key = keptAs(proposal.key),
                      whole = wholeKey(key);
    const bool fKnown = languages_.contains(language) && world_.texts().text(whole) != whole;
    if (by.account.moderator() < kCollects || !fKnown || text.empty() ||
        runtime::utf16Length(text) > kLongestTranslation)
        return;
    const int rating = by.account.moderator() >= kJudges ? proposal.rating.value_or(kUndecided) : kUndecided;
    // The translator's last words go when the next ones come: a judge may just be reading them, and accept them.
    const std::string hisOthers = " WHERE language = ?1 AND key = ?2 AND author = ?3 AND rating <> 100";
    world_.store().run(
        "DELETE FROM translations" + hisOthers + " AND id < (SELECT max(id) FROM translations" + hisOthers + ")",
        {language, key, by.id()});
    world_.store().run("UPDATE translations SET rating = -1" + hisOthers, {language, key, by.id()});
    world_.store().run(
        "INSERT INTO translations (key, language, text, rating, votes, author, reviewer, since, maxLength, "
        "actualLength) VALUES (?, ?, ?, ?, 0, ?, 0, ?, ?, ?)",
        {key, language, text, rating < 0 ? kRejected : kUndecided, by.id(), runtime::Clock::date(), proposal.maxLength,
         proposal.actualLength});
    if (rating == kAccepted) accept(world_.store().lastId(), by.id());
}

void WordCollection::review(Connection& connection, const Question<Review>& review) {
    const Person& by = *connection.person();
    if (by.account.moderator() < kJudges) return;
    for (const auto& [proposal, rating] : review.ratings) {
        const std::int64_t id = proposal.to64();
        const bool fTheirs =
            world_.store()
                .one("SELECT count(*) FROM translations WHERE id = ? AND language = ? AND key = ?",
                     {id, review.locale, keptAs(review.key)})
                .number();
        if (!fTheirs) continue;
        if (rating == kAccepted) {
            accept(id, by.id());
        } else {
            world_.store().run("UPDATE translations SET rating = ?, reviewer = ? WHERE id = ?",
                               {rating < 0 ? kRejected : kUndecided, by.id(), id});
        }
    }
}

// The accepted text takes the place of the one before.
void WordCollection::accept(std::int64_t id, int reviewer) {
    const auto [language, key, author, text] = world_.store().rows<std::string, std::string, int, std::string>(
        "SELECT language, key, author, text FROM translations WHERE id = ?", {id})[0];
    if (!isHarmless(key, text)) return;  // whoever judges it
    world_.store().run("DELETE FROM translations WHERE language = ? AND key = ? AND author = ? AND id < ?",
                       {language, key, author, id});
    world_.store().run(
        "UPDATE translations SET rating = 0 WHERE language = ? AND key = ? AND rating = 100", {language, key});
    world_.store().run("UPDATE translations SET rating = 100, reviewer = ? WHERE id = ?", {reviewer, id});
    renewed_.insert(language);
    world_.store().whenKept([this] {
        for (const std::string& one : std::exchange(renewed_, {})) world_.translate(one, properties(one));
    });
}

// Everybody reads it as the town's own word. The refused words are English, and may be good words elsewhere.
bool WordCollection::isHarmless(const std::string& key, const std::string& text) const {
    return isWellEscaped(text) && (!Words::leadOutside(text) || Words::leadOutside(world_.texts().text(wholeKey(key))));
}

bool WordCollection::isGood(const std::string& key, const std::string& text) const {
    const std::string english = world_.texts().text(wholeKey(key)), written = propertyOf(text);
    return isHarmless(key, text) && written != english && marksIn(written) == marksIn(english) &&
           lengthOf(text) <= std::max(kShort, kLongerThanEnglish * lengthOf(english));
}

// Whoever was first keeps his place in the book until somebody judges.
bool WordCollection::hasOthersWords(const std::string& language, const std::string& key, int author) const {
    return !world_.store()
                .one("SELECT 1 FROM translations WHERE language = ? AND key = ? AND rating = 100 AND author <> ?",
                     {language, key, author})
                .isNull();
}

// Nobody waits for a judge for ever, unless he has come second.
void WordCollection::readProposals() {
    enum Verdict { kNotGood, kWaits, kGood };
    constexpr const char* kSaid[] = {"rejected", "second", "accepted"};
    std::map<int, Verdict> authors;  // the best of what is theirs
    for (const auto& [id, key, text, author, language] :
         world_.store().rows<std::int64_t, std::string, std::string, int, std::string>(
             "SELECT id, key, text, author, language FROM translations WHERE rating = 0 AND "
             "reviewer = 0 AND since BETWEEN 1 AND ?",
             {runtime::Clock::date() - kReading})) {
        const Verdict verdict = !isGood(key, text) ? kNotGood : hasOthersWords(language, key, author) ? kWaits : kGood;
        if (verdict == kGood) {
            accept(id, collector());
        } else {
            world_.store().run("UPDATE translations SET rating = ?, reviewer = ? WHERE id = ?",
                               {verdict == kWaits ? kUndecided : kRejected, collector(), id});
        }
        Verdict& best = authors[author];
        best = std::max(best, verdict);
    }
    for (const auto& [author, verdict] : authors) {
        const Person* person = world_.person(author);
        if (person) world_.inhabitants().whisper(collector(), *person, line(kSaid[verdict]));
        if (verdict == kGood) honour(author);
    }
}

// Whoever has found many good words judges those of others.
void WordCollection::honour(int author) {
    Account* account = world_.accounts().find(author);
    if (!account || account->moderator() >= kJudges) return;
    const auto accepted =
        world_.store().one("SELECT count(*) FROM translations WHERE author = ? AND rating = 100", {author}).number();
    if (accepted < kAcceptedToJudge) return;
    world_.accounts().change(*account, [](Account& changed) { changed.setModerator(kJudges); });
    const Person* person = world_.person(author);
    if (!person) return;
    tellOwnDetails(world_, *person);
    world_.inhabitants().whisper(collector(), *person, line("reviewer"));
}

// --- the words come true ---

// Theatres are known by English names, which others have translated before nobody could any more.
std::string WordCollection::properties(const std::string& language) const {
    std::string lines;
    for (const auto& [key, text] : world_.store().rows<std::string, std::string>(
             "SELECT key, text FROM translations WHERE language = ? AND rating = 100 "
             "AND key NOT LIKE '%(part%' AND key NOT LIKE 'sideshow.select%' ORDER BY key",
             {language})) {
        lines += key + " = " + propertyOf(text) + "\n";
    }
    return lines;
}

HttpReply WordCollection::texts(const std::string& language) const {
    const std::string lines = properties(language);
    if (lines.empty()) return {200, ""};
    return {200, runtime::writeZip({{"strings_" + language + ".properties", world_.texts().alone() + lines}}),
            "application/zip"};
}

// A language that has words can be played in.
HttpReply WordCollection::languageList() const {
    std::string list = languageFile_;
    for (const auto& [language] :
         world_.store().rows<std::string>("SELECT DISTINCT language FROM translations WHERE rating = 100")) {
        const std::string entry = "locale=\"" + language + "\"";
        const std::size_t at = list.find(entry);
        if (at != list.npos) list.insert(at + entry.size(), " ui=\"true\"");
    }
    return {200, list, "text/xml"};
}

}  // namespace

static const World::Entry kTranslationsAnswers([](World& world) {
    const auto words = runtime::make<WordCollection>(world);
    world.onTalk(
        words->collector(), [words](const Person& by, const std::string& text) { return words->talk(by, text); });
    world.onHeartbeat([words] { words->readProposals(); });
    world.onCommand("judge", [&world](Person& person, const std::string& language) {
        world.accounts().change(person.account, [&](Account& account) {
            account.setModerator(kJudges);
            account.setProperty(Tag::kDBTranslationLocale, language);
        });
        tellOwnDetails(world, person);
    });
    world.on(MsgTag::kTagMessageGetTranslationStatus, words, &WordCollection::tellStates);
    world.on(MsgTag::kTagMessageGetTranslations, words, &WordCollection::tellProposals);
    world.on(MsgTag::kTagMessageSubmitTranslation, words, &WordCollection::submit);
    world.on(MsgTag::kTagMessageReviewTranslations, words, &WordCollection::review);
    for (const std::string folder : {"/config/", "/cdn/config/"}) {
        world.on(folder + "languages.xml", [words](const runtime::HttpQuery&) { return words->languageList(); });
        for (const std::string& language : words->languages()) {
            world.on(folder + "strings_" + language + ".properties.zip",
                     [words, language](const auto& query) { return unlessKept(query, words->texts(language)); });
        }
    }
});

}  // namespace localworld
