#pragma once
#include <vector>

#include "client/assets/SADLoader.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class NpcChatBubble;

// One picture of the help, and what is said about it.
struct SpriteHelpSlide : runtime::Shared {
    SpriteHelpSlide(FString title, const std::string& picture);
    const FString& getTitle() const { return title; }
    const Ref<SADLoader>& getImage() const { return image; }

    FString title;
    Ref<SADLoader> image;
};

// How one lives in a home, told in six pictures. The link "condo-qix-help" opens it.
class DialogQixHelp : public DialogBase2 {
public:
    DialogQixHelp();

private:
    void placeGuide();
    void showSlide(int index);

    std::vector<Ref<SpriteHelpSlide>> slides_;
    Ref<NpcChatBubble> bubble_;
    Ref<SADLoader> guide_ = runtime::make<SADLoader>();
    int index_ = 0;
};

}  // namespace zantalia
