// Widgets with long texts, and with texts that run from right to left.
#include "client/boot/Kworld.h"
#include "client/gallery/WidgetPages.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/FixedWidthTextField.h"
#include "client/ui/PopUpMessage.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

namespace {

struct LanguageWords {
    const char *button, *choice, *line, *name, *places[4];
};

constexpr LanguageWords kLanguages[] = {
    {"Noch einen Augenblick warten",
     "Einladungen nur von Nachbarn annehmen",
     "Auf der Uferpromenade werden heute Abend einhundertzwei Laternen angezündet. Wer mag, bringt einen Stuhl mit.",
     "Donaudampfschifffahrtskapitänin",
     {"Uferpromenade der hundert Laternen", "Das gemächliche Riesenrad", "Spielhalle", "Café Zum letzten Licht"}},
    {"انتظر لحظة أخرى",
     "اقبل طلبات الصداقة من الجيران فقط",
     "ستضاء الليلة مئة ومصباحان (102) على الممشى. من يرغب فليحضر كرسيه معه!",
     "نور_42",
     {"ممشى الفوانيس", "العجلة البطيئة", "صالة الألعاب", "مقهى الضوء الأخير"}},
    {"לחכות עוד רגע",
     "לקבל בקשות חברות רק משכנים",
     "הערב יידלקו 102 פנסים על הטיילת. מי שרוצה מביא כיסא!",
     "ליאור (Lior)",
     {"טיילת הפנסים", "הגלגל האיטי", "אולם המשחקים", "קפה אור אחרון"}},
};

class LanguagesPage : public Sprite {
public:
    LanguagesPage() {
        double x = 10;
        for (const LanguageWords& words : kLanguages) {
            addColumn(words, x);
            x += 328;
        }
    }

private:
    template <class T>
    Ref<T> put(const Ref<T>& widget, double x, double y) {
        widget->setPosition(x, y);
        return addChild(widget);
    }

    void addColumn(const LanguageWords& words, double x) {
        const std::uint32_t ink = Kworld::current().fDazmora() ? 0xFFF7E6 : Colors::Ink;
        const TextFormat bold = TextHelper::setFormat(14, Klocalefont::BOLD, ink);
        const TextFormat plain = TextHelper::setFormat(12, Klocalefont::NORMAL, ink);
        put(make<SpriteButtonText>(Kbutton::Standard(), words.button), x, 8);
        put(make<SpriteButtonText>(Kbutton::Small(), words.places[3]), x + 196, 10);
        put(make<SpriteCheckbox>(words.choice, true), x, 44);
        put(make<SpriteRadio>(Kradio::Standard(), words.choice, ink, true), x, 72);
        put(make<FixedWidthTextField>(bold, plain, 150), x, 104)->setText(words.name);
        put(make<FixedWidthTextField>(bold, plain, 150), x + 160, 104)->setText(words.line);

        auto combo = put(make<SpriteCombobox>(150), x, 130);
        for (const char* place : words.places) combo->addTextItem(place, place);
        put(DialogBase2::buildTextEntry(150, 24, false, false, FS(words.name)), x + 160, 130);

        put(make<DialogMessageBox>(
                words.button, words.line, DialogBase2::Dlbs{make<Dlb>(words.places[2]), DialogBase2::createDlbCancel()},
                300, true),
            x + 4, 170);
        put(make<PopUpMessage>(200), x, 350)->show(FS(words.name), FS(words.line));
        put(SpriteHelpText::spriteLabelWithHelp(words.places[1], words.line, plain, 100, 20, false, false, 6, 2),
            x + 210, 352);
        auto toolTip = make<ToolTip>(this, 100, 0, true);
        addChild(toolTip);
        toolTip->show(nullptr, x + 250, 390, FS(words.places[3]), ToolTip::kAlignTopLeft, false, ToolTip::kStyleBubble);

        auto root = make<Npe>("UC_Album", nullptr, std::nullopt, FS(words.places[2]));
        root->addChild(make<Npe>("Icon_Heart", nullptr, std::nullopt, FS(words.places[0])));
        root->addChild(make<Npe>("Icon_Heart", nullptr, std::nullopt, FS(words.places[1])));
        put(make<SpriteNav>(false, 110), x + 205, 436)
            ->navigate(make<Npath>(Npath::Nodes{root, root->rgnpeChildren[0]}));

        auto list = put(make<SpriteListbox>(200, 100), x, 510);
        for (const char* place : words.places) {
            auto row = make<Sprite>();
            auto label = TextHelper::addDialogText(*row, place, 6, 2, Styles::textformatDialogText, Colors::Ink);
            label->setWidth(170);
            list->addItem(row);
        }
    }
};

}  // namespace

Ref<DisplayObject> buildLanguagesPage() { return make<LanguagesPage>(); }

Ref<DisplayObject> buildLettersPage() {
    constexpr const char* kGreetings[] = {
        "晚上好！灯笼都亮了，我们在喷泉旁边等你。今天想吃什么？",
        "こんばんは！噴水のそばで待っています。お茶でもいかがですか。",
        "안녕하세요! 분수 옆에서 기다리고 있어요. 저녁에 뭐 먹을까요?",
        "สวัสดีตอนเย็นโคมไฟสว่างแล้วเรารออยู่ข้างน้ำพุนะครับไปเดินเล่นกันไหม",
        "Xin chào buổi tối! Đèn lồng đã sáng rồi. Καλησπέρα! Добрый вечер, приходите!",
        "शुभ संध्या! हम फव्वारे के पास इंतज़ार कर रहे हैं।",
        "শুভ সন্ধ্যা! আমরা ফোয়ারার পাশে অপেক্ষা করছি।",
        "ਸ਼ੁਭ ਸ਼ਾਮ! ਅਸੀਂ ਉਡੀਕ ਕਰ ਰਹੇ ਹਾਂ। શુભ સાંજ! ଶୁଭ ସନ୍ଧ୍ୟା!",
        "மாலை வணக்கம்! నమస్కారం! ಶುಭ ಸಂಜೆ! ശുഭ സന്ധ്യ!",
        ("සුභ සන්ධ්‍යාවක්! မင်္ဂလာညနေခင်းပါ။ "
         "សាយ័ណ្ហសួស្តី! ສະບາຍດີຕອນແລງ!"),
        "საღამო მშვიდობისა! Բարի երեկո։ መልካም ምሽት! དགོང་དྲོ་བདེ་ལེགས།",
        "شام بخیر! ما کنار فواره منتظر شما هستیم. ערב טוב!",
        "😀 👍🏽 👩‍👩‍👧‍👦 🇯🇵 ❤️ 1️⃣ 🎉 ☕ ✓ ★ ♫ → ½ €",
    };
    auto page = make<Sprite>();
    double y = 8;
    for (const char* greeting : kGreetings) {
        double x = 10, bottom = 0;
        for (const char* font : {Klocalefont::NORMAL, Klocalefont::BOLD}) {
            auto text = page->addChild(make<TextField>());
            text->setDefaultTextFormat(TextHelper::setFormat(15, font, Colors::Ink));
            text->setAutoSize(TextField::AutoSize::Left);
            text->setWordWrap(true);
            text->setWidth(300);
            text->setText(greeting);
            text->setPosition(x, y);
            bottom = std::max(bottom, y + text->height());
            x += 330;
        }
        y = bottom + 4;
    }
    return page;
}

}  // namespace zantalia
