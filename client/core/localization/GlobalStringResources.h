#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

class ResourceBundle;

// The program's texts. It carries the English ones with it, so there are words before any server answers.
class GlobalStringResources {
public:
    // Made at first use, which must not come before the environment is set.
    static const runtime::Ref<ResourceBundle>& bundleGlobal();
    // Fetches the texts of a language, then, once a run, the languages list. The bundle raises "complete", then
    // "languages".
    static runtime::Ref<ResourceBundle> init(std::optional<std::string> url = std::nullopt,
                                             std::optional<std::string> locale = std::nullopt);
    static bool isInitialized();
    // Calls when texts and fonts are there, at once when they are; also when no file can be had.
    static void ensureStringsAndFontsLoaded(const runtime::Callback<void()>& callback);

    static std::string getString(std::string_view key, const std::vector<std::string>& values = {});
    // How many texts there are with a number behind that key; those of a server may tell it by a text of their own.
    static int countStrings(const std::string& key, std::string_view told = {}, int first = 1);
    static std::string getLocale();
    static std::vector<std::string> availableLocales();  // for the interface
    static std::vector<std::string> translateLocales();  // for the translation tool
    // Before the first use of the bundle: takes the place of the program's version in its addresses.
    static void setStVersionOverride(std::string version);
    static void reset();

private:
    friend class GlobalBundle;
    static void onTexts();
    static void onFailure();
    static void loadLanguages();
};

}  // namespace zantalia
