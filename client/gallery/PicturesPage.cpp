#include "client/boot/Interface.h"
#include "client/gallery/WidgetPages.h"
#include "client/payment/SpriteBonusOffer.h"
#include "client/payment/SpriteUpsell.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/NpcDialogBig.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

using namespace runtime;

namespace {

// Pictures on their way, here and missing; a character who speaks; the offer of a membership.
class PicturesPage : public Sprite {
public:
    PicturesPage() {
        ShellSettings::initialize();  // knows where the offer is
        const std::string image = Interface::imagePathOffset();
        const char* people[] = {"marlo", "ebba", "pim", "odile", "tansy", "bo", "nella", "umber", "nobody"};
        for (int i = 0; i < 9; ++i) {
            auto head = make<SpriteHeadshot>(image + "personal/" + people[i] + "/head2.png", queue_);
            heads_.push_back(head);
            head->load({this, [at = Point{20.0 + 70 * i, 20}](SpriteHeadshot& shot, bool fLoaded) {
                            if (!fLoaded) return;
                            shot.setScale(64 / shot.height());
                            shot.setPosition(at.x, at.y);
                        }});
            addChild(head);
        }
        const SpriteLoader::Options outlined{.fOutline = true, .colorLoading = Colors::VioletDeep, .qloadmgr = queue_};
        put(make<SpriteLoader>(80, 46, image + "i/none.png", outlined), 20, 100);
        put(make<SpriteLoader>(80, 80, image + "i/throwables/cake/item.svg", outlined), 120, 100);
        SpriteLoader::Options second = outlined;
        second.urlAlternative = image + "i/quests/97003.svg";
        put(make<SpriteLoader>(80, 80, image + "i/none.png", second), 220, 100);
        button("Speak", 320, [this] { speak(NpcDialogBig::kFormatDefault); });
        button("Speak at length", 430, [this] { speak(NpcDialogBig::kFormatLargeChat); });
        button("Membership", 600, [this] {
            upsell_ = make<SpriteUpsell>();
            SpriteBonusOffer::setBonus(25, 12);
            upsell_->showModal(true);
        });
    }

private:
    template <class T>
    void put(const Ref<T>& widget, double x, double y) {
        widget->setPosition(x, y);
        addChild(widget);
    }
    template <class F>
    void button(const char* label, double x, F function) {
        put(make<SpriteButtonText>(Kbutton::Standard(), FS(label), Btncontrol::Function(this, function)), x, 110);
    }
    void speak(NpcDialogBig::Format format) {
        if (dialog_) dialog_->close();
        const bool fLong = format == NpcDialogBig::kFormatLargeChat;
        dialog_ = make<NpcDialogBig>(
            FS("A charm has hatched"), 97001,
            fLong
                ? FS("A hundred and two lamps, and one of them is hiding from me.\\n\\nIf you see it, walk slowly. It "
                     "likes people who hum, and it has never once come to anybody who ran.")
                : FS("Good evening! Have you seen my ladder?"),
            format);
        addChild(dialog_);
        dialog_->setPosition({900, 600});
    }

    Ref<Qloadmgr> queue_ = make<Qloadmgr>(4);
    std::vector<Ref<SpriteHeadshot>> heads_;
    Ref<NpcDialogBig> dialog_;
    Ref<SpriteUpsell> upsell_;
};

}  // namespace

Ref<DisplayObject> buildPicturesPage() { return make<PicturesPage>(); }

}  // namespace zantalia
