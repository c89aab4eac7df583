#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Chooses the colour of a profile. Some are for residents.
class DialogEditBackground : public DialogBase2 {
public:
    DialogEditBackground(bool fResident, int color, runtime::Callback<void(int color)> save);

private:
    void choose(int color, const runtime::Sprite& swatch);
    void addSwatches(const std::vector<int>& colors, int& index, double below);
    bool fOffered(int index) const;
    void showOffered();

    bool fResident_;
    int colorSelected_;
    Ref<runtime::Sprite> swatches_, ring_;
};

}  // namespace zantalia
