#pragma once
#include "client/core/data_structures/Value.h"

namespace zantalia {

// What parts of the world keep beyond a change of room. Keys are texts, numbers or objects.
class WorldDataStore {
public:
    static void addItem(const Value& key, Value item);
    static void removeItem(const Value& key);
    static Value getItem(const Value& key);  // none when there is none
    // What has a number and is counted, such as roses that are paid, goes with the program. But a phone may end that
    // while its player looks at another one: the device keeps them meanwhile.
    static void putAside();
    static void takeBack();
};

}  // namespace zantalia
