#pragma once
#include "client/avatar/Person.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteGridSelect.h"
#include "client/ui/SpriteSlider.h"

namespace zantalia {

// Shows what is chosen in a panel of choices, and opens it.
class SpriteButtonSwatch : public SpriteButton {
public:
    SpriteButtonSwatch(const Ref<SpriteGridSelect>& selector, Btncontrol::Function onClick);
    void update();
    const Ref<SpriteGridSelect>& getSelector() const { return selector_; }

private:
    Ref<SpriteGridSelect> selector_;
    Ref<runtime::Sprite> image_;
};

// A row of the page of looks: an icon, a word, and swatches at the right.
class FeaturePane : public runtime::Sprite {
public:
    static constexpr int kHeight = 65;
    FeaturePane(const char* icon, const FString& title, int width, const std::vector<Ref<SpriteButtonSwatch>>& buttons);
};

// Sliders that change the figure at once. Raises "change" after each.
class SliderPane : public runtime::Sprite {
public:
    struct Scale {
        const char* icon;
        double low, high, normal;
        std::function<double(const Person&)> get;
        std::function<void(Person&, double)> set;
    };
    SliderPane(const char* icon, const FString& title, int width, int columns, Person& person,
               std::vector<Scale> scales);
    void update();  // from the figure
    void reset();

private:
    Ref<Person> person_;
    std::vector<Scale> scales_;
    std::vector<Ref<SpriteSlider>> sliders_;
};

}  // namespace zantalia
