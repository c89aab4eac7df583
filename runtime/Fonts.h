#pragma once
#include <string>
#include <string_view>

#include "runtime/Drawing.h"
#include "runtime/TextFormat.h"

namespace runtime {

class FontFace;

// The program's own faces, whatever the machine has. Scripts that a face lacks come from Noto.
class Fonts {
public:
    // Whether texts can name it: "FFF_LT55", "Lato", "_sans" ... An unknown name shows as "FFF_LT55".
    static bool exists(std::string_view name);
    // Gives a font file a name. False: the file can't be read.
    static bool add(const std::string& name, const std::string& file);
    // Chooses the forms of characters that Chinese, Japanese and Korean share ("ja", "zh-TW" ...).
    static void setLanguage(std::string_view locale);

    // The outline of one line of text, its baseline beginning at (0, 0), and how far it goes.
    struct Outline {
        Path path;
        double width = 0;
    };
    static Outline outline(std::string_view text, const TextFormat& format);

    // The face that a format names.
    static const FontFace& face(std::string_view name, bool fBold, bool fItalic);
    // A face that has the character, or none. `language`: the paragraph's, where it shows one ("ja").
    static const FontFace* faceWith(char32_t c, bool fBold, std::string_view language = {});
    // Whether the character is a coloured picture by itself.
    static bool isEmoji(char32_t c);
};

}  // namespace runtime
