#pragma once

namespace zantalia {

// Lets texts show pictures: <img src="..."> with a name of the art library, an emoticon, or an address.
class TextPictures {
public:
    static void install();  // again costs nothing
};

}  // namespace zantalia
