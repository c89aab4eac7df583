#include "client/roomgames/jobs/bakery/CakeShape.h"

namespace zantalia {

CakeShape::CakeShape(const runtime::Xml& shape)
    : name(shape["name"]),
      icon("/" + shape["url"]),
      baking("/" + shape["bakingAnimationURL"]),
      femaleURL(shape["femaleURL"]),
      maleURL(shape["maleURL"]),
      menuColor(shape["fcolor"]) {
    for (const runtime::Xml& color : shape.children("FrostingColor")) {
        colors[color["name"]] = {
            "/" + color["url"], "/" + color["leftBubbleItemURL"], "/" + color["rightBubbleItemURL"]};
    }
}

const CakeShape::Frosted* CakeShape::inColor(const std::string& color) const {
    const auto found = colors.find(color);
    return found == colors.end() ? nullptr : &found->second;
}

}  // namespace zantalia
