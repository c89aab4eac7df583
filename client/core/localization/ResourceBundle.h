#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/EventDispatcher.h"

namespace runtime {
class HttpRequest;
}

namespace zantalia {

using runtime::Event;
using runtime::Ref;

// The display texts of one locale. A search tries the files of the locale, of its language and of English, until one
// has texts; then it raises "complete", else "error" (a TextEvent).
class ResourceBundle : public runtime::EventDispatcher {
public:
    // A version override takes the place of the program's version in the addresses.
    explicit ResourceBundle(std::optional<std::string> versionOverride = std::nullopt);
    ~ResourceBundle() override;

    void getBundle(std::string_view baseName, std::optional<std::string> locale = std::nullopt);
    bool isStringsLoaded() const { return isStringsLoaded_; }
    // What is searched for; then what was found: "de" on a device that speaks "de-DE".
    const std::string& locale() const { return locale_; }
    // For later searches of all bundles; an empty text takes it away.
    static void setLocale(std::string_view locale);
    // The code as it is used in addresses, or none for a text that is no such code.
    static std::optional<std::string> validLocale(std::string_view locale);

    // The key itself when there is no such text.
    std::string getString(std::string_view key, const std::vector<std::string>& vals = {}) const;
    bool hasKey(std::string_view key) const { return find(key); }
    // How many there are: "key1", "key2" and so on. The sister world counts its own, if it has any.
    int countStrings(const std::string& key, int first = 1) const;
    const std::vector<std::string>& getKeys() const { return keys_; }  // in the order they were first read
    // The first key with that text that the test accepts.
    std::optional<std::string> lookupKey(std::string_view text, bool (*accepts)(std::string_view key) = nullptr) const;
    void update(const std::string& key, std::string text);

    // Reads a properties text, the edition's replacements applied.
    virtual void parseStrings(std::string_view content);
    // The edition's replacements in one text.
    static std::string replaceWords(std::string text);

    // While one of these lives, texts come and go without the edition's replacements.
    struct PreserveRuntimeVariables {
        PreserveRuntimeVariables() { ++preserved_; }
        ~PreserveRuntimeVariables() { --preserved_; }
        PreserveRuntimeVariables(const PreserveRuntimeVariables&) = delete;
    };
    static bool fPreserveRuntimeVariables() { return preserved_ > 0; }
    static void reset();

protected:
    bool loadNext();
    // Fetches the address at urlIndex_.
    virtual void createLoader();
    // Gives the fetched file's texts to parseStrings.
    virtual void readFile(const std::string& bytes);
    void onLoadError();
    std::string stFileVersion() const;
    void fetch(const std::string& address);

    std::vector<std::string> urls_;
    std::size_t urlIndex_ = 0;
    bool isStringsLoaded_ = false;
    Ref<runtime::HttpRequest> loader_;

private:
    void onLoaded();
    void raise(bool fComplete);
    const std::string* find(std::string_view key) const;
    void put(const std::string& key, std::string text);

    static inline int preserved_ = 0;
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> texts_;
    std::vector<std::string> keys_;
    mutable std::unordered_multimap<std::string_view, std::size_t> keysByText_;  // made when first asked for
    std::optional<std::string> versionOverride_;
    std::string locale_;
    std::vector<std::string> codes_;  // of urls_
    std::string kept_;                // of the file that is fetched: its tag, a line break and its bytes
    int search_ = 0;
};

// The packed form in which bundles travel: every text of the archive counts.
class ResourceBundleZip : public ResourceBundle {
public:
    using ResourceBundle::ResourceBundle;

protected:
    void createLoader() override;
    void readFile(const std::string& bytes) override;
};

// Base of bundles that see every text parsed.
class ResourceBundleMovie : public ResourceBundleZip {
public:
    using ResourceBundleZip::ResourceBundleZip;
};

}  // namespace zantalia
