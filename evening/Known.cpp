#include "evening/Known.h"

#include "localworld/World.h"

using runtime::Json;

Known::Known(localworld::World& world, std::set<std::string> players) : players_(std::move(players)) {
    localworld::Store& store = world.store();
    if (players_.empty()) {
        for (const auto& row : store.rows("SELECT id FROM players")) players_.insert(row[0].text());
    }
    for (const auto& named :
         store.rows("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'")) {
        const std::string table = named[0].text();
        const auto columns = store.rows("SELECT name FROM pragma_table_info(?)", {table});
        for (const auto& row : store.rows("SELECT rowid, * FROM " + table)) {
            Fields fields;
            bool fPlayers = false;
            for (std::size_t i = 0; i < columns.size(); ++i) {
                const std::string name = columns[i][0].text(), value = row[i + 1].text();
                fPlayers = fPlayers || players_.contains(value);
                if (name != "facts") {
                    fields.emplace_back(name, value);
                    continue;
                }
                const Json facts = Json::parse(value);
                for (const auto& [fact, what] : facts.members()) fields.emplace_back(fact, what.write());
            }
            if (fPlayers) tables_[table][row[0].number()] = std::move(fields);
        }
    }
}

// What a row has become. Of the long ones only that.
static Known::Fields changed(const Known::Fields& before, const Known::Fields& now) {
    constexpr std::size_t kLong = 15;
    Known::Fields fields;
    const std::map<std::string, std::string> old(before.begin(), before.end());
    for (const auto& [name, value] : now) {
        const auto was = old.find(name);
        if (was == old.end() || (was->second == value && now.size() < kLong)) {
            fields.emplace_back(name, value);
        } else if (was->second != value) {
            fields.emplace_back(name, value + (was->second.empty() ? "" : " was " + was->second));
        }
    }
    return fields;
}

std::vector<std::pair<std::string, Known::Fields>> Known::since(const Known& before) const {
    std::vector<std::pair<std::string, Fields>> all;
    static const std::map<std::int64_t, Fields> none;
    const auto rowsOf = [](const Known& known, const std::string& table) -> const auto& {
        const auto found = known.tables_.find(table);
        return found == known.tables_.end() ? none : found->second;
    };
    std::set<std::string> tables;
    for (const Known* known : {&before, this}) {
        for (const auto& [table, rows] : known->tables_) tables.insert(table);
    }
    for (const std::string& table : tables) {
        const auto &old = rowsOf(before, table), &now = rowsOf(*this, table);
        for (const auto& [id, row] : old) {
            if (!now.contains(id)) all.emplace_back("- " + table, row);
        }
        for (const auto& [id, row] : now) {
            const auto was = old.find(id);
            if (was == old.end()) {
                all.emplace_back("+ " + table, row);
            } else if (was->second != row) {
                all.emplace_back("~ " + table, changed(was->second, row));
            }
        }
    }
    return all;
}
