#include "client/assets/Emoticons.h"

#include <array>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "runtime/Sprite.h"

namespace zantalia {

namespace {

struct Code {
    std::string_view text, picture;
};

// As they stand in markup; longer codes before those they begin with.
constexpr std::array kCodes{
    Code{"&gt;:(", "Emoticon_Angry"}, Code{":'(", "Emoticon_Cry"},      Code{":-)", "Emoticon_Smile"},
    Code{":-(", "Emoticon_Frown"},    Code{":-D", "Emoticon_Laugh"},    Code{":-P", "Emoticon_Tongue"},
    Code{";-)", "Emoticon_Wink"},     Code{":)", "Emoticon_Smile"},     Code{":(", "Emoticon_Frown"},
    Code{":D", "Emoticon_Laugh"},     Code{":P", "Emoticon_Tongue"},    Code{":p", "Emoticon_Tongue"},
    Code{";)", "Emoticon_Wink"},      Code{":O", "Emoticon_Surprise"},  Code{":o", "Emoticon_Surprise"},
    Code{":|", "Emoticon_Deadpan"},   Code{":S", "Emoticon_Confusion"}, Code{":s", "Emoticon_Confusion"},
    Code{":*", "Emoticon_Kiss"},      Code{":/", "Emoticon_Skeptical"}, Code{":@", "Emoticon_Yell"},
    Code{":X", "Emoticon_Disgust"},   Code{"8)", "Emoticon_BigEyes"},   Code{"-_-", "Emoticon_Sleepy"},
};

bool isWordCharacter(char c) { return std::isalnum((unsigned char)c) || (unsigned char)c >= 0x80; }

// A code stands alone: "http://" has no face, and neither has "(sum 8)".
const Code* codeAt(std::string_view text, std::size_t i) {
    if (i > 0 && (isWordCharacter(text[i - 1]) || text[i - 1] == '/')) return nullptr;
    for (const Code& code : kCodes) {
        if (!text.substr(i).starts_with(code.text)) continue;
        std::size_t end = i + code.text.size();
        if (end >= text.size() || (!isWordCharacter(text[end]) && text[end] != '/')) return &code;
    }
    return nullptr;
}

}  // namespace

constexpr std::string_view kScheme = "emoticon:";
constexpr int kLargest = 16;

static double pictureWidth(std::string_view picture, double height) {
    runtime::Point size = ArtLibrary::size(picture);
    return std::ceil(height * size.x / size.y);
}

std::string Emoticons::insertEmoticons(std::string_view markup, int dxBeside, int dyLower) {
    const int height = kLargest - dyLower;
    std::string result;
    for (std::size_t i = 0; i < markup.size();) {
        const Code* code = codeAt(markup, i);
        if (!code) {
            result += markup[i++];
            continue;
        }
        result +=
            "<img align=\"middle\" width=\"" + std::to_string(int(pictureWidth(code->picture, height)) + dxBeside) +
            "\" height=\"" + std::to_string(height) + "\" src=\"" + std::string(kScheme) + std::string(code->picture) +
            "," + std::to_string(dxBeside) + "," + std::to_string(dyLower) + "\">";
        i += code->text.size();
    }
    return result;
}

runtime::Ref<runtime::DisplayObject> Emoticons::create(std::string_view address) {
    if (!address.starts_with(kScheme)) return nullptr;
    std::vector<std::string> parts = HelperString::split(address.substr(kScheme.size()), ',');
    if (parts.size() != 3 || !ArtLibrary::has(parts[0])) return nullptr;
    double dxBeside = HelperString::toNumber(parts[1]).value_or(0);
    const double height = kLargest - HelperString::toNumber(parts[2]).value_or(0);
    const double width = pictureWidth(parts[0], height);
    auto face = ArtLibrary::create(parts[0]);
    face->setScale(height / ArtLibrary::size(parts[0]).y);
    face->setPosition(width / 2, height / 2);  // drawn around its middle
    auto place = runtime::make<runtime::Sprite>();
    place->graphics().beginFill(0, 0);
    place->graphics().drawRect(0, 0, width + dxBeside, height);
    place->graphics().endFill();
    place->addChild(face);
    return place;
}

}  // namespace zantalia
