#include "runtime/Fonts.h"

#include <hb.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <vector>

#include "runtime/Files.h"
#include "runtime/FontFace.h"
#include "runtime/TextLayout.h"

namespace runtime {

namespace {

namespace fs = std::filesystem;

// Files for regular, bold, italic and bold italic text. What leans in no file of its own is slanted.
struct Family {
    std::array<std::string, 4> files;
    std::array<bool, 4> fSlanted = {};
    std::array<const FontFace*, 4> opened = {};
};

const Family kLato{{"Lato-Regular.ttf", "Lato-Bold.ttf", "Lato-Italic.ttf", "Lato-BoldItalic.ttf"}};
const Family kLatoBold{{"Lato-Bold.ttf", "Lato-Bold.ttf", "Lato-BoldItalic.ttf", "Lato-BoldItalic.ttf"}};
const Family kLatoBlack{{"Lato-Black.ttf", "Lato-Black.ttf", "Lato-BlackItalic.ttf", "Lato-BlackItalic.ttf"}};
const Family kLatoItalic{{"Lato-Italic.ttf", "Lato-BoldItalic.ttf", "Lato-Italic.ttf", "Lato-BoldItalic.ttf"}};
const Family kLatoBlackItalic{
    {"Lato-BlackItalic.ttf", "Lato-BlackItalic.ttf", "Lato-BlackItalic.ttf", "Lato-BlackItalic.ttf"}};
const Family kFixed{
    {"NotoSansMono-Regular.ttf", "NotoSansMono-Bold.ttf", "NotoSansMono-Regular.ttf", "NotoSansMono-Bold.ttf"},
    {false, false, true, true}};

std::map<std::string, Family, std::less<>>& families() {
    static std::map<std::string, Family, std::less<>> all = {
        {"FFF_LT55", kLato},
        {"FFF_LT65Bold", kLatoBold},
        {"FFF_LT75Black", kLatoBlack},
        {"FFF_LT75BlackOblique", kLatoBlackItalic},
        {"Lato", kLato},
        {"_sans", kLato},
        {"Arial", kLato},
        {"Univers LT Pro 45 Light", kLato},
        {"Aller Regular", kLato},
        {"Aller Bold", kLatoBold},
        {"CurseCasual", kLatoBlack},
        {"Verveine", kLatoItalic},
        {"AHDN", kLato},
        {"Vinque", kLatoItalic},
        {"courier", kFixed},
        {"Courier New", kFixed},
        {"_typewriter", kFixed},
        {"Digital-7", kFixed},
        {"Digital-7Italic", {{kFixed.files[0], kFixed.files[1], kFixed.files[0], kFixed.files[1]}, {1, 1, 1, 1}}},
    };
    return all;
}

// The program's own, then those of the machine.
const std::vector<std::string>& fontFolders() {
    static const std::vector<std::string> folders = [] {
        std::vector<std::string> found;
        std::error_code error;
        for (const std::string& folder :
             {Files::shippedFolder() + "/fonts", std::string("/usr/share/fonts/truetype/noto"),
              std::string("/usr/share/fonts/opentype/noto"), std::string("/usr/share/fonts/truetype/lato")}) {
            if (fs::is_directory(folder, error)) found.push_back(folder);
        }
        return found;
    }();
    return folders;
}

const FontFace* openByName(const std::string& file, int number = 0, bool fSlant = false) {
    if (file.find('/') != std::string::npos) return FontFace::open(file, number, fSlant);
    std::error_code error;
    for (const fs::path folder : fontFolders()) {
        if (fs::exists(folder / file, error)) return FontFace::open(folder / file, number, fSlant);
    }
    return nullptr;
}

// Where to look first. For any other script all files are searched.
const std::pair<hb_script_t, const char*> kScriptFiles[] = {
    {HB_SCRIPT_LATIN, "NotoSans"},
    {HB_SCRIPT_GREEK, "NotoSans"},
    {HB_SCRIPT_CYRILLIC, "NotoSans"},
    {HB_SCRIPT_COMMON, "NotoSans"},
    {HB_SCRIPT_COMMON, "NotoSansSymbols2"},
    {HB_SCRIPT_COMMON, "NotoSansSymbols"},
    {HB_SCRIPT_COMMON, "NotoSansMath"},
    {HB_SCRIPT_INHERITED, "NotoSans"},
    {HB_SCRIPT_ARABIC, "NotoSansArabic"},
    {HB_SCRIPT_HEBREW, "NotoSansHebrew"},
    {HB_SCRIPT_DEVANAGARI, "NotoSansDevanagari"},
    {HB_SCRIPT_BENGALI, "NotoSansBengali"},
    {HB_SCRIPT_GUJARATI, "NotoSansGujarati"},
    {HB_SCRIPT_GURMUKHI, "NotoSansGurmukhi"},
    {HB_SCRIPT_TAMIL, "NotoSansTamil"},
    {HB_SCRIPT_TELUGU, "NotoSansTelugu"},
    {HB_SCRIPT_KANNADA, "NotoSansKannada"},
    {HB_SCRIPT_MALAYALAM, "NotoSansMalayalam"},
    {HB_SCRIPT_THAI, "NotoSansThai"},
    {HB_SCRIPT_ARMENIAN, "NotoSansArmenian"},
    {HB_SCRIPT_GEORGIAN, "NotoSansGeorgian"},
    {HB_SCRIPT_ETHIOPIC, "NotoSansEthiopic"},
    {HB_SCRIPT_KHMER, "NotoSansKhmer"},
    {HB_SCRIPT_LAO, "NotoSansLao"},
    {HB_SCRIPT_MYANMAR, "NotoSansMyanmar"},
    {HB_SCRIPT_SINHALA, "NotoSansSinhala"},
    {HB_SCRIPT_TIBETAN, "NotoSerifTibetan"},
    {HB_SCRIPT_ORIYA, "NotoSansOriya"},
    {HB_SCRIPT_THAANA, "NotoSansThaana"},
    {HB_SCRIPT_SYRIAC, "NotoSansSyriac"},
    {HB_SCRIPT_MONGOLIAN, "NotoSansMongolian"},
    {HB_SCRIPT_NKO, "NotoSansNKo"},
    {HB_SCRIPT_ADLAM, "NotoSansAdlam"},
    {HB_SCRIPT_TIFINAGH, "NotoSansTifinagh"},
    {HB_SCRIPT_CHEROKEE, "NotoSansCherokee"},
    {HB_SCRIPT_CANADIAN_SYLLABICS, "NotoSansCanadianAboriginal"},
    {HB_SCRIPT_JAVANESE, "NotoSansJavanese"},
    {HB_SCRIPT_OL_CHIKI, "NotoSansOlChiki"},
    {HB_SCRIPT_MEETEI_MAYEK, "NotoSansMeeteiMayek"},
    {HB_SCRIPT_YI, "NotoSansYi"},
};

std::string& sharedForms() {
    static std::string language = "zh";
    return language;
}

struct FaceFile {
    std::string file;
    int number = 0;
};

FaceFile cjkFile(bool fBold, std::string_view language) {
    if (language.empty()) language = sharedForms();
    int number = 2;  // simplified Chinese
    if (language.starts_with("ja")) number = 0;
    if (language.starts_with("ko")) number = 1;
    for (std::string_view traditional : {"zh-TW", "zh_TW", "zh-Hant", "zh_Hant"}) {
        if (language.starts_with(traditional)) number = 3;
    }
    if (language == "zh-HK" || language == "zh_HK") number = 4;
    return {fBold ? "NotoSansCJK-Bold.ttc" : "NotoSansCJK-Regular.ttc", number};
}

bool isCjk(char32_t c, hb_script_t script) {
    return script == HB_SCRIPT_HAN || script == HB_SCRIPT_HIRAGANA || script == HB_SCRIPT_KATAKANA ||
           script == HB_SCRIPT_HANGUL || script == HB_SCRIPT_BOPOMOFO || (c >= 0x3000 && c <= 0x33FF) ||
           (c >= 0xFE30 && c <= 0xFE4F) || (c >= 0xFF00 && c <= 0xFFEF);
}

// Looks into every file there is, sans before serif. Once for each character that nothing else has.
const FontFace* searchFiles(char32_t c, bool fBold) {
    static const std::vector<std::string> files = [] {
        std::vector<std::string> found;
        std::error_code error;
        for (const std::string& folder : fontFolders()) {
            for (const auto& entry : fs::directory_iterator(folder, error)) {
                std::string name = entry.path().filename();
                if (name.ends_with("-Regular.ttf") && !name.starts_with("Lato")) found.push_back(name);
            }
        }
        std::sort(found.begin(), found.end());
        return found;
    }();
    for (const std::string& file : files) {
        const FontFace* face = openByName(file);
        if (!face || !face->has(c)) continue;
        const FontFace* bold = fBold ? openByName(file.substr(0, file.size() - 11) + "Bold.ttf") : nullptr;
        return bold && bold->has(c) ? bold : face;
    }
    return nullptr;
}

// The first that has the character.
const FontFace* firstWith(char32_t c, const std::vector<FaceFile>& files) {
    for (const auto& [file, number] : files) {
        const FontFace* face = openByName(file, number);
        if (face && face->has(c)) return face;
    }
    return nullptr;
}

const FontFace* findFaceWith(char32_t c, bool fBold, std::string_view language) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), c);
    std::vector<FaceFile> files;
    if (isCjk(c, script)) files.push_back(cjkFile(fBold, language));
    for (auto [known, file] : kScriptFiles) {
        if (known != script) continue;
        files.push_back({std::string(file) + (fBold ? "-Bold.ttf" : "-Regular.ttf")});
        files.push_back({std::string(file) + "-Regular.ttf"});
    }
    if (const FontFace* face = firstWith(c, files)) return face;
    if (const FontFace* found = searchFiles(c, fBold)) return found;
    return firstWith(c, {{"NotoColorEmoji.ttf"}, cjkFile(fBold, language)});
}

struct EmojiRange {
    char32_t first, last;
};
const EmojiRange kEmoji[] = {
    {0x231A, 0x231B},   {0x23E9, 0x23EC},   {0x23F0, 0x23F0},   {0x23F3, 0x23F3},   {0x25FD, 0x25FE},
    {0x2614, 0x2615},   {0x2648, 0x2653},   {0x267F, 0x267F},   {0x2693, 0x2693},   {0x26A1, 0x26A1},
    {0x26AA, 0x26AB},   {0x26BD, 0x26BE},   {0x26C4, 0x26C5},   {0x26CE, 0x26CE},   {0x26D4, 0x26D4},
    {0x26EA, 0x26EA},   {0x26F2, 0x26F3},   {0x26F5, 0x26F5},   {0x26FA, 0x26FA},   {0x26FD, 0x26FD},
    {0x2705, 0x2705},   {0x270A, 0x270B},   {0x2728, 0x2728},   {0x274C, 0x274C},   {0x274E, 0x274E},
    {0x2753, 0x2755},   {0x2757, 0x2757},   {0x2795, 0x2797},   {0x27B0, 0x27B0},   {0x27BF, 0x27BF},
    {0x2B1B, 0x2B1C},   {0x2B50, 0x2B50},   {0x2B55, 0x2B55},   {0x1F004, 0x1F004}, {0x1F0CF, 0x1F0CF},
    {0x1F18E, 0x1F18E}, {0x1F191, 0x1F19A}, {0x1F1E6, 0x1F1FF}, {0x1F201, 0x1F251}, {0x1F300, 0x1F64F},
    {0x1F680, 0x1F6FF}, {0x1F7E0, 0x1F7F0}, {0x1F900, 0x1FAFF},
};

Family& familyOf(std::string_view name) {
    auto found = families().find(name);
    if (found != families().end()) return found->second;
    std::string lower(name);
    std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
    bool fBold = lower.find("bold") != std::string::npos || lower.find("black") != std::string::npos;
    return families().find(fBold ? "FFF_LT65Bold" : "FFF_LT55")->second;
}

}  // namespace

bool Fonts::exists(std::string_view name) { return families().contains(name); }

bool Fonts::add(const std::string& name, const std::string& file) {
    if (!openByName(file)) return false;
    families().insert_or_assign(name, Family{{file, file, file, file}, {false, false, true, true}});
    return true;
}

void Fonts::setLanguage(std::string_view locale) { sharedForms() = locale; }

const FontFace& Fonts::face(std::string_view name, bool fBold, bool fItalic) {
    Family& family = familyOf(name);
    const int style = fBold + 2 * fItalic;
    const FontFace*& face = family.opened[style];
    if (!face) face = openByName(family.files[style], 0, family.fSlanted[style]);
    if (!face) face = openByName("Lato-Regular.ttf");
    if (!face) throw std::runtime_error("No font: " + family.files[style] + " is in no folder of fonts");
    return *face;
}

const FontFace* Fonts::faceWith(char32_t c, bool fBold, std::string_view language) {
    static std::map<std::tuple<char32_t, bool, std::string>, const FontFace*> found;
    auto [entry, fNew] = found.try_emplace({c, fBold, std::string(language.empty() ? sharedForms() : language)});
    if (!fNew) return entry->second;
    const int missed = FontFace::numMissed();
    const FontFace* face = isEmoji(c) ? firstWith(c, {{"NotoColorEmoji.ttf"}}) : nullptr;
    if (!face) face = findFaceWith(c, fBold, language);
    entry->second = face;
    if (FontFace::numMissed() != missed) found.erase(entry);  // a better one may come
    return face;
}

Fonts::Outline Fonts::outline(std::string_view text, const TextFormat& format) {
    TextContent content;
    content.append(TextContent::cleaned(text), format.complete());
    const TextLayout layout(content, format, {});
    const TextLayout::Line line = layout.line(0);
    Outline result{.path = {}, .width = layout.width()};
    for (const Figure& figure : line.part->paragraph->drawing(*line.line)->figures()) result.path.add(figure.path);
    return result;
}

bool Fonts::isEmoji(char32_t c) {
    if (c < kEmoji[0].first) return false;
    auto after = std::upper_bound(std::begin(kEmoji), std::end(kEmoji), c, [](char32_t value, const EmojiRange& range) {
        return value < range.first;
    });
    return after != std::begin(kEmoji) && c <= std::prev(after)->last;
}

}  // namespace runtime
