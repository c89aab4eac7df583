#include "runtime/DeviceServices.h"

#include <emscripten.h>
#include <emscripten/heap.h>

#include "runtime/System.h"
#include "runtime/web/Taken.h"

EM_JS(char*, web_system, (), { return stringToNewUTF8(Device.system()); });
EM_JS(char*, web_language, (), { return stringToNewUTF8(Device.language()); });
EM_JS(double, web_sharpness, (), { return Device.sharpness(); });
EM_JS(int, web_screen_width, (), { return Device.width(); });
EM_JS(int, web_screen_height, (), { return Device.height(); });

namespace runtime {

DeviceFacts DeviceServices::facts() {
    const double sharpness = web_sharpness();
    DeviceFacts facts;
    facts.os = taken(web_system());
    facts.model = "browser";
    facts.language = taken(web_language());
    facts.screenWidth = int(web_screen_width() * sharpness);
    facts.screenHeight = int(web_screen_height() * sharpness);
    facts.dpi = int((System::hasTouchScreen() ? 160 : 96) * sharpness);  // what browsers take a pixel for on each
    return facts;
}

double DeviceServices::memoryInUse() { return double(emscripten_get_heap_size()) / (1 << 20); }

}  // namespace runtime
