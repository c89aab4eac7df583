#include "client/garden/DialogGardenNews.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/garden/CritterPicture.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kNewsWidth = 320, kNewsPicture = 120;

static DialogRows newsRows(const DialogGardenNews::News& news) {
    const int inner = kNewsWidth - 32;
    auto shown = make<Sprite>();
    DrawUtils::fillRoundRect(shown->graphics(), 0, 0, inner, kNewsPicture + 20, Colors::LilacLight, 10, 0.6);
    auto picture = shown->addChild(make<GardenPicture>(Interface::imagePathOffset() + news.picture, kNewsPicture));
    picture->setPosition(inner / 2.0, kNewsPicture / 2.0 + 10);
    auto text = make<LocaleTextField>(double(inner));
    text->setDefaultTextFormat(TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink));
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setText(news.text);
    text->setSize(inner, text->textHeight() + 5);
    return {Ref<DisplayObject>(shown), 10, Ref<DisplayObject>(text)};
}

DialogGardenNews::DialogGardenNews(const News& news)
    : DialogMessageBox(news.title, newsRows(news), Dlbs{make<Dlb>(LS("condo.ok"))}, kNewsWidth) {}

static const PlayerReset::Entry kForgetNews(&DialogGardenNews::reset);

void DialogGardenNews::reset() {
    waiting_.clear();
    fShown_ = false;
}

void DialogGardenNews::add(News news) {
    waiting_.push_back(std::move(news));
    if (!fShown_) showNext();
}

void DialogGardenNews::showNext() {
    fShown_ = !waiting_.empty();
    if (!fShown_) return;
    const auto dialog = make<DialogGardenNews>(waiting_.front());
    waiting_.pop_front();
    dialog->addEventListener("close", Listener([](Event&) { showNext(); }));
    dialog->showModal();
}

}  // namespace zantalia
