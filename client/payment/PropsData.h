#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// What the device's stores sell and know of the program: by world, edition and store. A value may be an alias,
// "@Dazmora.home.mobile.gemProducts".
class PropsData {
public:
    // What is sold for money, there or anywhere else: data/products.json.
    static const runtime::Json& products();
    static const runtime::Json& product(int id);
    // For the running world, edition and store. Throws when there is no such value.
    static runtime::Json lookup(const std::string& name);
    static runtime::Json lookupAt(const std::string& world, const std::string& env, const std::string& store,
                                  const std::string& name);
};

}  // namespace zantalia
