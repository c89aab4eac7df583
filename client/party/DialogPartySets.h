#pragma once
#include "client/party/PartyThemeRequests.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// One theme: its picture, its name, and whether it can be used.
class SpritePartyTheme : public runtime::Sprite {
public:
    SpritePartyTheme(const Kpartyset& kpartyset, bool fLocked, std::uint32_t color);

private:
    void addUse();
    void onUse();
    void onSwitched(SretvalChangePartyTheme* reply);

    const Kpartyset& kpartyset_;
};

// In the casino world a home can be dressed for a party: in which of seven themes, or none.
class DialogPartySets : public DialogMessageBox {
public:
    static void show();
    static void clear();  // the next one asks the server again
    static void reset();

    explicit DialogPartySets(Ref<runtime::Sprite> inside);

private:
    void build(SretvalChangePartyTheme* reply);
    void addMascot();
    void addSets(const SretvalChangePartyTheme& reply);
    void addFoot();
    void onReset();

    Ref<runtime::Sprite> inside_;
};

}  // namespace zantalia
