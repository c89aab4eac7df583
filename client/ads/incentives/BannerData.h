#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/Json.h"
#include "runtime/TextField.h"

namespace zantalia {

// Where something sits, beside where its drawing puts it.
struct NudgeData {
    double x = 0, y = 0, scale = 1, rotation = 0;

    NudgeData() = default;
    explicit NudgeData(const runtime::Json& json, const std::string& prefix = {});
    void applyNudge(runtime::DisplayObject& object) const;
};

struct TextData {
    std::string font;
    std::optional<double> size;
    std::optional<std::uint32_t> color;
    std::optional<runtime::TextAlign> align;
    bool fCaps = false;

    TextData() = default;
    explicit TextData(const runtime::Json& json);
    void applyFont(runtime::TextField& field) const;
};

// A text or a button of a banner: which child of the skin it fills, and with what.
struct ElementData {
    enum class Kind { Title, Message, Button, Invalid };

    ElementData(const runtime::Json& json, int iMessage, int iButton);

    Kind kind;
    std::string instance, key;  // the child's name, the text's key
    std::string buttonType;
    int actionId = 0;  // 0: the banner's own
    std::string sysLink;
    bool fShowComma = true;
    TextData text;
    NudgeData nudge, nudgeLabel;
};

// How one banner looks.
struct BannerData {
    std::string bannerId, moviePath;
    bool fAutoSelect = true;  // a tap anywhere accepts
    NudgeData nudge;
    std::vector<ElementData> elements;

    // Without what belongs to another world.
    BannerData(const runtime::Json& json, const std::string& world);
    std::string skin() const;  // its full address
    static std::vector<BannerData> readAll(const runtime::Json& file, const std::string& world);
};

}  // namespace zantalia
