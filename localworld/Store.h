#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace localworld {

class Cell {
public:
    Cell() = default;
    template <std::integral N>
    Cell(N number) : value_(std::int64_t(number)) {}
    Cell(double number) : value_(number) {}
    Cell(std::string text) : value_(std::move(text)) {}
    Cell(std::string_view text) : value_(std::string(text)) {}
    Cell(const char* text) : value_(std::string(text)) {}

    bool isNull() const { return value_.index() == 0; }
    std::int64_t number() const;
    std::string text() const;
    template <class Value>
    Value as() const {
        if constexpr (std::integral<Value>) {
            return Value(number());
        } else {
            return text();
        }
    }

private:
    friend class Store;
    std::variant<std::monostate, std::int64_t, double, std::string> value_;
};

using Row = std::vector<Cell>;

// The world's memory: one SQLite file. Every feature makes its own tables. Values travel as parameters, never in the
// text of a statement.
class Store {
public:
    // What SQLite refuses, and why, as far as its owner can do something about it.
    struct Error : std::runtime_error {
        enum class Cause { Full, Damaged, InUse, Barred, Other };
        Error(Cause why, const std::string& text) : std::runtime_error(text), cause(why) {}
        Cause cause;
    };

    // An empty name keeps everything in memory. A file that can't be used stays as it is: throws Error.
    explicit Store(const std::string& file);
    ~Store();
    Store(const Store&) = delete;

    // Throws Error.
    std::vector<Row> rows(std::string_view statement, const std::vector<Cell>& values = {});
    // The same by the columns' types, so that each gets a name: const auto& [rank, name] : rows<int, std::string>(...).
    // Also throws when there are more columns, or fewer.
    template <class... Columns>
        requires(sizeof...(Columns) > 0)
    std::vector<std::tuple<Columns...>> rows(std::string_view statement, const std::vector<Cell>& values = {}) {
        std::vector<std::tuple<Columns...>> typed;
        for (const Row& row : rows(statement, values)) {
            if (row.size() != sizeof...(Columns)) throw std::logic_error("Other columns in: " + std::string(statement));
            std::size_t next = 0;
            typed.push_back(std::tuple<Columns...>{row[next++].as<Columns>()...});
        }
        return typed;
    }
    void run(std::string_view statement, const std::vector<Cell>& values = {}) { rows(statement, values); }
    // The first cell of the first row.
    Cell one(std::string_view statement, const std::vector<Cell>& values = {});
    // A column of numbers, 0 at first, for files that are older than it. False: it is there.
    bool addColumn(const std::string& table, const std::string& name);
    std::int64_t lastId() const;
    int changedRows() const;

    // All of it happens or nothing, whatever fails. May be nested.
    void together(const std::function<void()>& changes);
    // Called when the changes of the present together() fail, for what is kept in memory as well. Never without one.
    void onUndo(std::function<void()> undo);
    // The same for a value that changes with them.
    template <class Value>
    void putsBack(Value& value) {
        onUndo([&value, before = value] { value = before; });
    }
    // What others are told waits for the end of together(): it is called once all is kept, and never when it fails.
    void whenKept(std::function<void()> tell);
    // After a fork: goes on with this copy of the file, since the file itself belongs to the other process.
    void goOnWith(const std::string& copy);

private:
    void open(const std::string& file);
    void close();
    sqlite3_stmt* prepared(std::string_view statement);
    Error error(std::string_view during) const;

    sqlite3* file_ = nullptr;
    std::map<std::string, sqlite3_stmt*, std::less<>> statements_;
    int depth_ = 0;
    std::vector<std::function<void()>> undos_, news_;
};

}  // namespace localworld
