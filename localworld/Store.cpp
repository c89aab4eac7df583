#include "localworld/Store.h"

#include <sqlite3.h>
#include <sys/stat.h>

#include <cerrno>
#include <cstdlib>
#include <optional>
#include <utility>

namespace localworld {
namespace {

void bindCell(sqlite3_stmt* statement, int index, const auto& value) {
    using T = std::decay_t<decltype(value)>;
    if constexpr (std::same_as<T, std::int64_t>) {
        sqlite3_bind_int64(statement, index, value);
    } else if constexpr (std::same_as<T, double>) {
        sqlite3_bind_double(statement, index, value);
    } else if constexpr (std::same_as<T, std::string>) {
        sqlite3_bind_text64(statement, index, value.data(), value.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    } else {
        sqlite3_bind_null(statement, index);
    }
}

Cell readCell(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_INTEGER:
            return sqlite3_column_int64(statement, column);
        case SQLITE_FLOAT:
            return sqlite3_column_double(statement, column);
        case SQLITE_NULL:
            return {};
        default: {
            const auto* text = static_cast<const char*>(sqlite3_column_blob(statement, column));
            return std::string(text ? text : "", std::size_t(sqlite3_column_bytes(statement, column)));
        }
    }
}

}  // namespace

std::int64_t Cell::number() const {
    if (const auto* number = std::get_if<std::int64_t>(&value_)) return *number;
    if (const auto* number = std::get_if<double>(&value_)) return std::int64_t(*number);
    const auto* text = std::get_if<std::string>(&value_);
    return text ? std::strtoll(text->c_str(), nullptr, 10) : 0;
}

std::string Cell::text() const {
    if (const auto* text = std::get_if<std::string>(&value_)) return *text;
    return isNull() ? "" : std::to_string(number());
}

Store::Store(const std::string& file) {
    try {
        open(file);
    } catch (const Error&) {
        close();
        throw;
    }
}

void Store::open(const std::string& file) {
    if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &file_) != SQLITE_OK) throw error(file);
    if (!file.empty()) chmod(file.c_str(), 0600);  // the files beside it take the same rights
    sqlite3_busy_timeout(file_, 2000);
    // With the log, a crash never loses what was committed; a power cut may lose the last moments, but only whole
    // changes.
    run("PRAGMA journal_mode = WAL");
    run("PRAGMA synchronous = NORMAL");
    run("PRAGMA foreign_keys = ON");
    const std::string found = one("PRAGMA quick_check(1)").text();
    if (found != "ok") throw Error(Error::Cause::Damaged, found);
    together([this] {
        run("CREATE TABLE IF NOT EXISTS trial (bytes BLOB)");
        run("INSERT INTO trial VALUES (zeroblob(65536))");
    });
    run("DROP TABLE trial");
}

Store::Error Store::error(std::string_view during) const {
    using enum Error::Cause;
    const auto cause = [&] {
        const int system = sqlite3_system_errno(file_);
        switch (sqlite3_errcode(file_)) {
            case SQLITE_FULL:
                return Full;
            case SQLITE_NOTADB:
            case SQLITE_CORRUPT:
                return Damaged;
            case SQLITE_BUSY:
                return InUse;
            case SQLITE_READONLY:
            case SQLITE_PERM:
                return Barred;
            case SQLITE_CANTOPEN:
            case SQLITE_IOERR:
                return system == ENOSPC || system == EDQUOT ? Full : system == EACCES ? Barred : Other;
            default:
                return Other;
        }
    };
    return {cause(), std::string(sqlite3_errmsg(file_)) + " in: " + std::string(during)};
}

void Store::close() {
    for (const auto& [text, statement] : statements_) sqlite3_finalize(statement);
    statements_.clear();
    sqlite3_close(std::exchange(file_, nullptr));
}

Store::~Store() { close(); }

void Store::goOnWith(const std::string& copy) {
    statements_.clear();
    file_ = nullptr;  // closing it here would end the other process's log
    open(copy);
}

sqlite3_stmt* Store::prepared(std::string_view text) {
    if (auto known = statements_.find(text); known != statements_.end()) return known->second;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(file_, text.data(), int(text.size()), &statement, nullptr) != SQLITE_OK) {
        throw error(text);
    }
    return statements_.emplace(text, statement).first->second;
}

std::vector<Row> Store::rows(std::string_view text, const std::vector<Cell>& values) {
    sqlite3_stmt* statement = prepared(text);
    for (std::size_t i = 0; i < values.size(); ++i) {
        std::visit([&](const auto& value) { bindCell(statement, int(i) + 1, value); }, values[i].value_);
    }
    std::vector<Row> rows;
    int status;
    while ((status = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); ++i) row.push_back(readCell(statement, i));
    }
    std::optional<Error> refused;
    if (status != SQLITE_DONE) refused = error(text);
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
    if (refused) throw *refused;
    return rows;
}

Cell Store::one(std::string_view statement, const std::vector<Cell>& values) {
    const std::vector<Row> found = rows(statement, values);
    return found.empty() || found[0].empty() ? Cell() : found[0][0];
}

bool Store::addColumn(const std::string& table, const std::string& name) {
    if (!one("SELECT 1 FROM pragma_table_info(?) WHERE name = ?", {table, name}).isNull()) return false;
    run("ALTER TABLE " + table + " ADD " + name + " INTEGER DEFAULT 0");
    return true;
}

std::int64_t Store::lastId() const { return sqlite3_last_insert_rowid(file_); }

int Store::changedRows() const { return sqlite3_changes(file_); }

void Store::onUndo(std::function<void()> undo) {
    if (depth_ > 0) undos_.push_back(std::move(undo));
}

void Store::whenKept(std::function<void()> tell) {
    if (depth_ == 0) return tell();
    news_.push_back(std::move(tell));
}

void Store::together(const std::function<void()>& changes) {
    const bool fInner = depth_ > 0;
    const std::size_t undos = undos_.size(), news = news_.size();
    run(fInner ? "SAVEPOINT inner" : "BEGIN");
    ++depth_;
    try {
        changes();
        run(fInner ? "RELEASE inner" : "COMMIT");
        --depth_;
    } catch (...) {
        --depth_;
        news_.resize(news);
        while (undos_.size() > undos) {
            undos_.back()();
            undos_.pop_back();
        }
        try {
            run(fInner ? "ROLLBACK TO inner" : "ROLLBACK");
            if (fInner) run("RELEASE inner");
        } catch (const std::runtime_error&) {
            // SQLite has gone back by itself.
        }
        throw;
    }
    if (fInner) return;
    undos_.clear();
    for (const auto& tell : std::exchange(news_, {})) tell();
}

}  // namespace localworld
