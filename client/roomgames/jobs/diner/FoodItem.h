#pragma once
#include <string>

#include "runtime/Xml.h"

namespace zantalia {

// Something to eat as the room's description has it, with its pictures: on a plate, in a guest's thoughts, and at work.
struct FoodItem {
    explicit FoodItem(const runtime::Xml& item)
        : name(item["name"]),
          dish("/" + item["url"]),
          leftBubble("/" + item["leftBubbleItemURL"]),
          rightBubble("/" + item["rightBubbleItemURL"]),
          machine("/" + item["machineAnimationURL"]),
          blinking("/" + item["blinkingItemURL"]) {}

    std::string name, dish, leftBubble, rightBubble, machine, blinking;
};

}  // namespace zantalia
