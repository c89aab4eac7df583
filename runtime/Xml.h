#pragma once
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace runtime {

// One element of a document, which it keeps alive; cheap to copy. An element that is not there reads as empty, so
// descriptions can be read straight through:
//     Xml room = Xml::parse(text);
//     for (Xml sound : room.child("sounds").children("sound")) play(sound["url"], sound.number("volume", 1));
class Xml {
public:
    Xml() = default;

    // The root element; none, and a text in `error`, when it is no XML, above 64 MiB or nested more than 200 deep.
    // Entities other than the five standard ones stay as they are: nothing is fetched or expanded.
    static Xml parse(std::string_view text, std::string* error = nullptr);
    // A text that may hold several elements beside each other.
    static std::vector<Xml> parseList(std::string_view text, std::string* error = nullptr);

    explicit operator bool() const { return node_ != nullptr; }
    bool operator==(const Xml& other) const { return node_ == other.node_; }

    std::string name() const;
    // All text inside, children's included.
    std::string text() const;
    // The text as a value. What is no number gives the fallback.
    double number(double fallback = 0) const;
    int integer(int fallback = 0) const;
    bool flag(bool fallback = false) const;  // "true" in any case, or "1"

    // Attributes.
    std::string operator[](std::string_view attribute) const;
    bool has(std::string_view attribute) const;
    double number(std::string_view attribute, double fallback) const;
    int integer(std::string_view attribute, int fallback = 0) const;
    bool flag(std::string_view attribute, bool fallback = false) const;
    bool flag(const char* attribute, bool fallback = false) const {
        return flag(std::string_view(attribute), fallback);
    }
    std::vector<std::pair<std::string, std::string>> attributes() const;

    Xml parent() const;
    // The first child element of that name; of any name without one.
    Xml child(std::string_view name = {}) const;
    Xml childWith(std::string_view name, std::string_view attribute, std::string_view value) const;
    std::vector<Xml> children(std::string_view name = {}) const;
    // At any depth below, in the order of the text.
    std::vector<Xml> descendants(std::string_view name = {}) const;
    // By path and filter: "layers/layer[@depth > 2]". Paths are the program's own texts; values from outside go
    // through childWith().
    std::vector<Xml> select(const char* path) const;
    Xml first(const char* path) const;

    // Writing: Xml picture = Xml::make("picture"); picture.add("ball").set("x", 12.5);
    static Xml make(std::string_view name);
    Xml add(std::string_view name);                         // gives the new child
    Xml add(std::string_view name, std::string_view text);  // the same
    Xml add(const Xml& copied);
    Xml& set(std::string_view attribute, std::string_view value);
    Xml& set(std::string_view attribute, const char* value) { return set(attribute, std::string_view(value)); }
    Xml& set(std::string_view attribute, double value);
    Xml& set(std::string_view attribute, std::same_as<bool> auto value) {
        return set(attribute, value ? "true" : "false");
    }
    Xml& setText(std::string_view text);
    void remove();  // from its parent

    enum class Layout { Indented, OneLine };
    // Two blanks a level, no line break at the end.
    std::string write(Layout layout = Layout::Indented) const;

private:
    struct Document;
    Xml(std::shared_ptr<Document> document, void* node) : document_(std::move(document)), node_(node) {}
    static std::shared_ptr<Document> load(std::string_view text, std::string* error);

    std::shared_ptr<Document> document_;
    void* node_ = nullptr;
};

}  // namespace runtime
