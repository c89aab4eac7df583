#pragma once
#include "client/catalog/Totem.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/RecordList.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

// The charms that the player wears, at the edge of the sister world's screen, with what is left of each. It is there as
// soon as he has any. A tap shows all that he owns.
class SpriteTotemSidebar : public runtime::Sprite {
public:
    SpriteTotemSidebar();
    ~SpriteTotemSidebar() override;

    // Puts it on the screen, or takes it away.
    static void update();
    // What charms are for, told once. Calls back when the player has read it.
    static void showTutorial(const runtime::Callback<void()>& onComplete);

private:
    void build();

    Ref<runtime::Sprite> places_;
    Ref<Cancellable> next_;
};

// All charms of the player by kind: to wear one more, or one less.
class DialogCharms : public DialogBase2 {
public:
    DialogCharms();

private:
    // The same charms are one row, which comes anew when it shows something else.
    struct Kind {
        Totems charms;
        int worn = 0, left = 0;  // how many, and how long the line below their name is
        bool operator==(const Kind&) const = default;
    };
    using Kinds = RecordList<Kind>;
    static Ref<runtime::DisplayObject> makeKind(const Kind& kind, const LazyimgDob& cell);
    void show();

    Ref<Kinds> list_;
    StaysTrue true_{*this, {this, &DialogCharms::show}};  // they last for a time only
};

}  // namespace zantalia
