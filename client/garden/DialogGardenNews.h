#pragma once
#include <deque>

#include "client/ui/DialogBase2.h"

namespace zantalia {

// Something new in the garden: an egg, a nest, more room. Several come one after the other.
class DialogGardenNews : public DialogMessageBox {
public:
    struct News {
        std::string picture;  // below the image path
        FString title, text;
    };
    static void add(News news);
    static void reset();

    explicit DialogGardenNews(const News& news);

private:
    static void showNext();

    static inline std::deque<News> waiting_;
    static inline bool fShown_ = false;
};

}  // namespace zantalia
