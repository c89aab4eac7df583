#pragma once
#include "client/party/Kparty.h"
#include "client/party/wizard/SpritePanelBase.h"

namespace zantalia {

// A kind of party to choose.
class SpritePartyType : public runtime::Sprite {
public:
    static constexpr int kWidth = 150, kHeight = 280;

    SpritePartyType(const Kparty& kparty, const FString& text, const char* logo);
    const Kparty& kparty() const { return kparty_; }
    bool fSelected() const { return fSelected_; }
    void setFSelected(bool fSelected);

private:
    double addBonus();

    const Kparty& kparty_;
    bool fSelected_ = false;
    Ref<runtime::DisplayObject> plain_, selected_, check_;
};

// First: what sort of party?
class SpritePanelPartyType : public SpritePanelBase {
public:
    SpritePanelPartyType(int width, int height);
    const Kparty& kpartySelected() const;
    // Only who is married may give a wedding.
    void validate(Validated function) override;

private:
    void select(const SpritePartyType& chosen);

    std::vector<Ref<SpritePartyType>> rgsprite_;
};

}  // namespace zantalia
