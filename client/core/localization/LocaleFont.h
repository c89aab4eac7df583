#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "client/core/localization/Klocalefont.h"
#include "runtime/Callback.h"

namespace runtime {
struct TextFormat;
}

namespace zantalia {

// Which face each logical font name has in the locale. A locale may bring a font file; most need none.
class LocaleFont {
public:
    // Calls when the locale's font file is there or has failed; at once when it is known.
    static void ensureFontsLoaded(std::string_view locale, const runtime::Callback<void()>& callback = nullptr);
    // A face that a module brings. Outside of its locales the alternative shows.
    static void registerFont(const std::string& fontFile, const std::string& fontName,
                             const std::string& alternateFontName = Klocalefont::NORMAL,
                             const std::vector<std::string>& validLocales = {"en"});
    static std::string BlackOblique();
    // The font to use for the name; without embedded fonts that is the name itself.
    static std::string getFont(const std::string& fontName, bool embedFonts = true);
    static runtime::TextFormat ensureValidFont(runtime::TextFormat format, bool embedFonts = true);
    static std::string mapHtmlFonts(std::string_view html);
    static bool doesFontExist(std::string_view fontName, bool isEmbedded = true);
    static void reset();
};

}  // namespace zantalia
