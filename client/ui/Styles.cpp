#include "client/ui/Styles.h"

#include "client/boot/Kworld.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

namespace {

using runtime::TextAlign;
using runtime::TextFormat;

enum StyleFlag { Bold = 1, BoldOff = 2, Italic = 4, Underline = 8, Plain = 16, Centred = 32, Right = 64 };

TextFormat styleOf(const char* face, double size, std::uint32_t color, int flags) {
    TextFormat format;
    format.font = face;
    format.size = size;
    format.color = color;
    if (flags & Bold) format.bold = true;
    if (flags & (BoldOff | Plain)) format.bold = false;
    if (flags & Italic) format.italic = true;
    if (flags & Underline) format.underline = true;
    if (flags & Plain) format.italic = format.underline = false;
    if (flags & Centred) format.align = TextAlign::Center;
    if (flags & Right) format.align = TextAlign::Right;
    return format;
}

struct StyleRows : Colors {
    const char *NORMAL = Klocalefont::NORMAL, *BOLD = Klocalefont::BOLD;
#define FORMAT(name, face, size, color, flags) TextFormat name = styleOf(face, size, color, flags);
#include "client/ui/StylesTable.def"
#undef FORMAT
};

StyleRows& styleRows() {
    static StyleRows rows;
    return rows;
}

}  // namespace

#define FORMAT(name, face, size, color, flags) const TextFormat& Styles::name = styleRows().name;
#include "client/ui/StylesTable.def"
#undef FORMAT

void Styles::customizeForWorld(const Kworld& world) {
#define FORMAT(name, face, units, color, flags) styleRows().name.size = TextHelper::legible(units);
#include "client/ui/StylesTable.def"
#undef FORMAT
    if (!world.fDazmora()) return;
    styleRows().textformatDialogText.color = Colors::Cream;
    styleRows().textformatDialogHyperlink.color = Colors::Lilac;
    styleRows().textformatEmailBadWord.color = Colors::Gold;
}

}  // namespace zantalia
