#include "client/profile/appearance/AppearanceColors.h"

#include <limits>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"

namespace zantalia {

AppearanceColors::AppearanceColors(runtime::Callback<void()> onLoaded)
    : onLoaded_(std::move(onLoaded)),
      loader_(runtime::make<LoadHelper>(std::vector{Interface::cdnPathOffset() + "config/colors.xml"},
                                        LoadHelper::Complete(this, &AppearanceColors::onFile))) {}

static AppearanceColors::Colors readColors(const runtime::Xml& list, const char* entry) {
    AppearanceColors::Colors colors;
    for (const runtime::Xml& color : list.children(entry)) {
        colors.push_back(int(std::strtol(color.text().c_str(), nullptr, 16)));
    }
    return colors;
}

void AppearanceColors::onFile(LoadHelper& loader) {
    const runtime::Xml file = loader.getXML(0);
    skin_ = readColors(file.child("skincolors"), "skin");
    hair_ = readColors(file.child("haircolors"), "hair");
    if (Kworld::current().hasResidency()) premium_ = readColors(file.child("haircolors_premium"), "hair");
    onLoaded_();
}

int AppearanceColors::findClosestColor(int color, const Colors& colors) {
    int closest = 0, best = std::numeric_limits<int>::max();
    for (int one : colors) {
        int distance = 0;
        for (int shift : {0, 8, 16}) distance += std::abs((one >> shift & 255) - (color >> shift & 255));
        if (distance >= best) continue;
        best = distance;
        closest = one;
    }
    return closest;
}

}  // namespace zantalia
