#include "runtime/Json.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "runtime/NumberText.h"

namespace runtime {

static constexpr std::size_t kDeepest = 200;

struct Json::Object {
    std::vector<Member> members;
    std::unordered_map<std::string, std::size_t> places;  // kept for big objects only

    std::size_t find(std::string_view key) const {
        if (!places.empty()) {
            auto found = places.find(std::string(key));
            return found == places.end() ? members.size() : found->second;
        }
        std::size_t i = 0;
        while (i < members.size() && members[i].name != key) ++i;
        return i;
    }
    void note() {
        if (members.size() <= 12) return places.clear();
        for (std::size_t i = places.size(); i < members.size(); ++i) places.emplace(members[i].name, i);
    }
    void set(std::string_view key, Json value) {
        std::size_t i = find(key);
        if (i < members.size()) {
            members[i].value = std::move(value);
        } else {
            members.push_back({std::string(key), std::move(value)});
            note();
        }
    }
};

static const Json nothing;

Json Json::list(std::vector<Json> items) {
    Json json;
    json.value_ = std::make_shared<std::vector<Json>>(std::move(items));
    return json;
}

Json Json::object(std::initializer_list<Member> members) {
    Json json;
    auto object = std::make_shared<Object>();
    for (const Member& m : members) object->set(m.name, m.value);
    json.value_ = std::move(object);
    return json;
}

Json::Kind Json::kind() const {
    static constexpr Kind kinds[] = {
        Kind::Null, Kind::Flag, Kind::Number, Kind::Number, Kind::Text, Kind::List, Kind::Object};
    return kinds[value_.index()];
}

bool Json::flag(bool fallback) const {
    if (auto flag = std::get_if<bool>(&value_)) return *flag;
    if (isNumber()) return number() != 0;
    if (auto text = std::get_if<std::string>(&value_)) {
        if (*text == "true" || *text == "1") return true;
        if (*text == "false" || *text == "0") return false;
    }
    return fallback;
}

double Json::number(double fallback) const {
    if (auto whole = std::get_if<std::int64_t>(&value_)) return double(*whole);
    if (auto real = std::get_if<double>(&value_)) return *real;
    if (auto flag = std::get_if<bool>(&value_)) return *flag;
    if (auto text = std::get_if<std::string>(&value_)) return toNumber(*text).value_or(fallback);
    return fallback;
}

std::int64_t Json::integer(std::int64_t fallback) const {
    if (auto whole = std::get_if<std::int64_t>(&value_)) return *whole;
    if (auto text = std::get_if<std::string>(&value_)) {
        std::int64_t whole = 0;
        auto read = std::from_chars(text->data(), text->data() + text->size(), whole);
        if (read.ec == std::errc() && read.ptr == text->data() + text->size()) return whole;
    }
    double real = number(NAN);
    return std::fabs(real) < 9.2e18 ? std::int64_t(real) : fallback;
}

std::string Json::text(std::string_view fallback) const {
    if (auto text = std::get_if<std::string>(&value_)) return *text;
    if (auto whole = std::get_if<std::int64_t>(&value_)) return std::to_string(*whole);
    if (auto real = std::get_if<double>(&value_)) return toText(*real);
    if (auto flag = std::get_if<bool>(&value_)) return *flag ? "true" : "false";
    return std::string(fallback);
}

const Json::Object* Json::asObject() const {
    auto object = std::get_if<std::shared_ptr<Object>>(&value_);
    return object ? object->get() : nullptr;
}

std::size_t Json::size() const {
    const Object* object = asObject();
    return object ? object->members.size() : std::size_t(end() - begin());
}

bool Json::has(std::string_view key) const {
    const Object* object = asObject();
    return object && object->find(key) < object->members.size();
}

const Json& Json::operator[](std::string_view key) const {
    const Object* object = asObject();
    std::size_t i = object ? object->find(key) : 0;
    return object && i < object->members.size() ? object->members[i].value : nothing;
}

const Json& Json::operator[](std::size_t index) const {
    return index < std::size_t(end() - begin()) ? begin()[index] : nothing;
}

const std::vector<Json::Member>& Json::members() const {
    static const std::vector<Member> none;
    const Object* object = asObject();
    return object ? object->members : none;
}

const Json* Json::begin() const {
    auto list = std::get_if<std::shared_ptr<std::vector<Json>>>(&value_);
    return list ? (*list)->data() : nullptr;
}

const Json* Json::end() const {
    auto list = std::get_if<std::shared_ptr<std::vector<Json>>>(&value_);
    return list ? (*list)->data() + (*list)->size() : nullptr;
}

void Json::set(std::string_view key, Json value) {
    if (isNull()) value_ = std::make_shared<Object>();
    auto object = std::get_if<std::shared_ptr<Object>>(&value_);
    if (!object) throw std::logic_error("Only an object has members");
    if (object->use_count() > 1) *object = std::make_shared<Object>(**object);
    (*object)->set(key, std::move(value));
}

void Json::remove(std::string_view key) {
    if (!has(key)) return;
    auto& object = std::get<std::shared_ptr<Object>>(value_);
    if (object.use_count() > 1) object = std::make_shared<Object>(*object);
    object->members.erase(object->members.begin() + std::ptrdiff_t(object->find(key)));
    object->places.clear();
    object->note();
}

void Json::append(Json value) {
    if (isNull()) value_ = std::make_shared<std::vector<Json>>();
    auto list = std::get_if<std::shared_ptr<std::vector<Json>>>(&value_);
    if (!list) throw std::logic_error("Only a list can be appended to");
    if (list->use_count() > 1) *list = std::make_shared<std::vector<Json>>(**list);
    (*list)->push_back(std::move(value));
}

bool Json::operator==(const Json& other) const {
    if (kind() != other.kind()) return false;
    switch (kind()) {
        case Kind::Number:
            return value_.index() == other.value_.index() ? value_ == other.value_ : number() == other.number();
        case Kind::List:
            return std::equal(begin(), end(), other.begin(), other.end());
        case Kind::Object:
            return size() == other.size() && std::all_of(members().begin(), members().end(), [&](const Member& m) {
                       return other.has(m.name) && other[m.name] == m.value;
                   });
        default:
            return value_ == other.value_;
    }
}

namespace {

// Takes what the library's parser finds and builds values of ours.
struct JsonBuilder : nlohmann::json_sax<nlohmann::json> {
    struct Open {
        Json value;
        std::string key;
    };
    std::vector<Open> open;
    Json result;
    std::string error;

    bool put(Json value) {
        if (open.empty()) {
            result = std::move(value);
        } else if (open.back().value.isList()) {
            open.back().value.append(std::move(value));
        } else {
            open.back().value.set(open.back().key, std::move(value));
        }
        return true;
    }
    bool begin(Json value) {
        open.push_back({std::move(value), {}});
        if (open.size() <= kDeepest) return true;
        error = "nested more than " + std::to_string(kDeepest) + " deep";
        return false;
    }
    bool finish() {
        Json value = std::move(open.back().value);
        open.pop_back();
        return put(std::move(value));
    }

    bool null() override { return put(nullptr); }
    bool boolean(bool value) override { return put(value); }
    bool number_integer(std::int64_t value) override { return put(value); }
    bool number_unsigned(std::uint64_t value) override {
        return value <= INT64_MAX ? put(std::int64_t(value)) : put(double(value));
    }
    bool number_float(double value, const std::string&) override { return put(value); }
    bool string(std::string& value) override { return put(std::move(value)); }
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool start_object(std::size_t) override { return begin(Json::object()); }
    bool key(std::string& value) override {
        open.back().key = std::move(value);
        return true;
    }
    bool end_object() override { return finish(); }
    bool start_array(std::size_t) override { return begin(Json::list()); }
    bool end_array() override { return finish(); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& problem) override {
        error = problem.what();
        return false;
    }
};

void writeJsonText(std::string& out, const std::string& text) {
    auto isPlain = [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; };
    if (std::all_of(text.begin(), text.end(), isPlain)) {
        out += '"' + text + '"';
    } else {
        out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
}

void writeJson(std::string& out, const Json& json, int indent, int level) {
    auto newLine = [&](int depth) {
        if (indent > 0) out += '\n' + std::string(std::size_t(indent * depth), ' ');
    };
    if (json.isText()) {
        writeJsonText(out, json.text());
    } else if (json.isNumber() && !std::isfinite(json.number())) {
        out += "null";
    } else if (!json.isList() && !json.isObject()) {
        out += json.text("null");
    } else if (json.size() == 0) {
        out += json.isList() ? "[]" : "{}";
    } else {
        out += json.isList() ? '[' : '{';
        for (std::size_t i = 0; i < json.size(); ++i) {
            if (i > 0) out += ',';
            newLine(level + 1);
            if (json.isObject()) {
                writeJsonText(out, json.members()[i].name);
                out += indent > 0 ? ": " : ":";
            }
            writeJson(out, json.isList() ? json[i] : json.members()[i].value, indent, level + 1);
        }
        newLine(level);
        out += json.isList() ? ']' : '}';
    }
}

}  // namespace

Json Json::parse(std::string_view text, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    JsonBuilder builder;
    if (nlohmann::json::sax_parse(text, &builder)) return std::move(builder.result);
    if (error) *error = builder.error;
    return {};
}

std::string Json::write(int indent) const {
    std::string out;
    writeJson(out, *this, indent, 0);
    return out;
}

}  // namespace runtime
