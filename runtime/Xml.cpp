#include "runtime/Xml.h"

#include <strings.h>

#include <pugixml.hpp>

#include "runtime/NumberText.h"

namespace runtime {

static constexpr std::size_t kLargest = 64u << 20;
static constexpr int kDeepest = 200;

struct Xml::Document {
    pugi::xml_document tree;
};

static pugi::xml_node nodeOf(void* node) { return pugi::xml_node(static_cast<pugi::xml_node_struct*>(node)); }

static bool isElement(const pugi::xml_node& node) { return node.type() == pugi::node_element; }

// Some names come as views into longer texts, and the library wants them ended.
static std::string ended(std::string_view text) { return std::string(text); }

static bool isTooDeep(pugi::xml_node node) {
    int depth = 0;
    while (node) {
        if (pugi::xml_node child = node.first_child()) {
            node = child;
            if (++depth > kDeepest + 1) return true;
            continue;
        }
        while (node && !node.next_sibling()) {
            node = node.parent();
            --depth;
        }
        node = node ? node.next_sibling() : node;
    }
    return false;
}

static std::string placeIn(std::string_view text, std::size_t byte) {
    const std::string_view before = text.substr(0, byte);
    const std::size_t line = std::size_t(std::ranges::count(before, '\n')) + 1;
    const std::size_t column = before.size() - (before.rfind('\n') + 1) + 1;  // no break: npos + 1 is 0
    return "line " + std::to_string(line) + ", column " + std::to_string(column);
}

// Which element isn't closed yet where a reader stopped: there may be a whole document between the two.
static std::string openAt(std::string_view text, std::size_t stopped) {
    const std::size_t end = stopped + 1 < text.size() ? text.rfind('<', stopped) : text.size();
    pugi::xml_document tree;
    tree.load_string((ended(text.substr(0, end)) + "<mark/>").c_str());
    pugi::xml_node last = tree;
    while (last.last_child()) last = last.last_child();
    const pugi::xml_node open = last.parent();
    if (!isElement(open)) return "";
    return std::string(", <") + open.name() + "> is open from " + placeIn(text, std::size_t(open.offset_debug() - 1));
}

std::shared_ptr<Xml::Document> Xml::load(std::string_view text, std::string* error) {
    std::string problem;
    auto document = std::make_shared<Document>();
    if (text.size() > kLargest) {
        problem = "more than 64 MiB";
    } else {
        pugi::xml_parse_result result = document->tree.load_buffer(text.data(), text.size());
        const std::size_t stopped = std::size_t(result.offset);
        if (!result) problem = placeIn(text, stopped) + ": " + result.description();
        if (error && result.status == pugi::status_end_element_mismatch) problem += openAt(text, stopped);
        if (result && isTooDeep(document->tree)) problem = "nested more than " + std::to_string(kDeepest) + " deep";
    }
    if (problem.empty()) return document;
    if (error) *error = problem;
    return nullptr;
}

Xml Xml::parse(std::string_view text, std::string* error) {
    auto document = load(text, error);
    return document ? Xml(document, document->tree.document_element().internal_object()) : Xml();
}

std::vector<Xml> Xml::parseList(std::string_view text, std::string* error) {
    auto document = load(text, error);
    return document ? Xml(document, document->tree.internal_object()).children() : std::vector<Xml>();
}

std::string Xml::name() const { return nodeOf(node_).name(); }

static void collectText(const pugi::xml_node& node, std::string& text) {
    for (const pugi::xml_node& child : node.children()) {
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) {
            text += child.value();
        } else if (isElement(child)) {
            collectText(child, text);
        }
    }
}

std::string Xml::text() const {
    std::string text;
    collectText(nodeOf(node_), text);
    return text;
}

// A value outside the range is cut to it.
static int wholeNumber(std::optional<double> number, int fallback) {
    return number ? int(std::clamp(*number, -2147483648.0, 2147483647.0)) : fallback;
}

static bool flagOf(const std::string& text, bool fallback) {
    if (text.empty()) return fallback;
    return text == "1" || (text.size() == 4 && strncasecmp(text.c_str(), "true", 4) == 0);
}

double Xml::number(double fallback) const { return toNumber(text()).value_or(fallback); }
int Xml::integer(int fallback) const { return wholeNumber(toNumber(text()), fallback); }
bool Xml::flag(bool fallback) const { return flagOf(text(), fallback); }

std::string Xml::operator[](std::string_view attribute) const {
    return nodeOf(node_).attribute(ended(attribute).c_str()).value();
}
bool Xml::has(std::string_view attribute) const { return !nodeOf(node_).attribute(ended(attribute).c_str()).empty(); }
double Xml::number(std::string_view attribute, double fallback) const {
    return toNumber((*this)[attribute]).value_or(fallback);
}
int Xml::integer(std::string_view attribute, int fallback) const {
    return wholeNumber(toNumber((*this)[attribute]), fallback);
}
bool Xml::flag(std::string_view attribute, bool fallback) const { return flagOf((*this)[attribute], fallback); }

std::vector<std::pair<std::string, std::string>> Xml::attributes() const {
    std::vector<std::pair<std::string, std::string>> all;
    for (const pugi::xml_attribute& a : nodeOf(node_).attributes()) all.emplace_back(a.name(), a.value());
    return all;
}

Xml Xml::parent() const {
    pugi::xml_node above = nodeOf(node_).parent();
    return isElement(above) ? Xml(document_, above.internal_object()) : Xml();
}

Xml Xml::child(std::string_view name) const {
    for (const pugi::xml_node& child : nodeOf(node_).children()) {
        if (isElement(child) && (name.empty() || name == child.name())) return {document_, child.internal_object()};
    }
    return {};
}

Xml Xml::childWith(std::string_view name, std::string_view attribute, std::string_view value) const {
    pugi::xml_node found =
        nodeOf(node_).find_child_by_attribute(ended(name).c_str(), ended(attribute).c_str(), ended(value).c_str());
    return found ? Xml(document_, found.internal_object()) : Xml();
}

std::vector<Xml> Xml::children(std::string_view name) const {
    std::vector<Xml> found;
    for (const pugi::xml_node& child : nodeOf(node_).children()) {
        if (isElement(child) && (name.empty() || name == child.name())) {
            found.push_back({document_, child.internal_object()});
        }
    }
    return found;
}

std::vector<Xml> Xml::descendants(std::string_view name) const {
    std::vector<Xml> found;
    auto search = [&](auto& self, const pugi::xml_node& node) -> void {
        for (const pugi::xml_node& child : node.children()) {
            if (!isElement(child)) continue;
            if (name.empty() || name == child.name()) found.push_back({document_, child.internal_object()});
            self(self, child);
        }
    };
    search(search, nodeOf(node_));
    return found;
}

std::vector<Xml> Xml::select(const char* path) const {
    std::vector<Xml> found;
    if (!node_) return found;
    pugi::xpath_node_set nodes = nodeOf(node_).select_nodes(path);
    nodes.sort();
    for (const pugi::xpath_node& n : nodes) {
        if (isElement(n.node())) found.push_back({document_, n.node().internal_object()});
    }
    return found;
}

Xml Xml::first(const char* path) const {
    std::vector<Xml> found = select(path);
    return found.empty() ? Xml() : found.front();
}

Xml Xml::make(std::string_view name) {
    auto document = std::make_shared<Document>();
    return {document, document->tree.append_child(ended(name).c_str()).internal_object()};
}

Xml Xml::add(std::string_view name) {
    return {document_, nodeOf(node_).append_child(ended(name).c_str()).internal_object()};
}

Xml Xml::add(std::string_view name, std::string_view text) {
    Xml child = add(name);
    child.setText(text);
    return child;
}

Xml Xml::add(const Xml& copied) {
    return {document_, nodeOf(node_).append_copy(nodeOf(copied.node_)).internal_object()};
}

Xml& Xml::set(std::string_view attribute, std::string_view value) {
    pugi::xml_node node = nodeOf(node_);
    std::string name = ended(attribute);
    pugi::xml_attribute found = node.attribute(name.c_str());
    (found ? found : node.append_attribute(name.c_str())).set_value(ended(value).c_str());
    return *this;
}

Xml& Xml::set(std::string_view attribute, double value) { return set(attribute, std::string_view(toText(value))); }

Xml& Xml::setText(std::string_view text) {
    nodeOf(node_).text().set(ended(text).c_str());
    return *this;
}

// Out of the tree, but not freed: others may still hold the element or one below it.
void Xml::remove() {
    pugi::xml_node removed = document_->tree.child("#removed");
    if (!removed) removed = document_->tree.append_child("#removed");
    removed.append_move(nodeOf(node_));
    node_ = nullptr;
}

static void writeEscaped(std::string& out, std::string_view text, bool fAttribute) {
    for (char c : text) {
        switch (c) {
            case '&':
                out += "&amp;";
                break;
            case '<':
                out += "&lt;";
                break;
            case '>':
                out += fAttribute ? ">" : "&gt;";
                break;
            case '"':
                out += fAttribute ? "&quot;" : "\"";
                break;
            case '\n':
                out += fAttribute ? "&#xA;" : "\n";
                break;
            case '\r':
                out += "&#xD;";
                break;
            case '\t':
                out += fAttribute ? "&#x9;" : "\t";
                break;
            default:
                // XML can't hold the other control characters in any form.
                if (std::uint8_t(c) >= ' ') out += c;
        }
    }
}

static void writeElement(std::string& out, const pugi::xml_node& node, int level) {
    out += '<';
    out += node.name();
    for (const pugi::xml_attribute& a : node.attributes()) {
        out += std::string(" ") + a.name() + "=\"";
        writeEscaped(out, a.value(), true);
        out += '"';
    }
    if (!node.first_child()) {
        out += "/>";
        return;
    }
    out += '>';
    // Blanks beside a text would become part of it.
    auto children = node.children();
    bool fText = std::any_of(children.begin(), children.end(), [](auto& child) { return !isElement(child); });
    int inner = fText || level < 0 ? -1 : level + 1;
    for (const pugi::xml_node& child : children) {
        if (inner > 0) out += '\n' + std::string(std::size_t(2 * inner), ' ');
        if (isElement(child)) {
            writeElement(out, child, inner);
        } else {
            writeEscaped(out, child.value(), false);
        }
    }
    if (inner > 0) out += '\n' + std::string(std::size_t(2 * level), ' ');
    out += std::string("</") + node.name() + ">";
}

std::string Xml::write(Layout layout) const {
    std::string out;
    if (node_) writeElement(out, nodeOf(node_), layout == Layout::Indented ? 0 : -1);
    return out;
}

}  // namespace runtime
