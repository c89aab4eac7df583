#pragma once
#include "client/core/data_structures/Value.h"

namespace zantalia {

// What parts of the world keep beyond a change of room. Keys are texts, numbers or objects. What has a number and is
// counted, such as roses that are paid, the device keeps at once and for good; the rest goes with the program.
class WorldDataStore {
public:
    static void addItem(const Value& key, Value item);
    static void removeItem(const Value& key);
    static Value getItem(const Value& key);  // none when there is none
};

}  // namespace zantalia
