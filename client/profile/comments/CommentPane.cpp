#include "client/boot/Interface.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Time.h"
#include "client/model/CacheSystemInfo.h"
#include "client/profile/comments/CommentsTab.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLeastHeight = 65, kHeadRadius = 24, kTextLeft = 68, kTop = 6;

static FString whenWritten(const Comment& comment) {
    if (!comment.isTimestampValid()) return FString();
    const Date date = Date(comment.timestamp);
    const std::string time = Time::formatTime(date);
    const bool fToday = Time::formatDate(date) == Time::formatDate(CacheSystemInfo::now());
    return FS((fToday ? LS("profile.today").toString() : Time::formatDate(date)) + " " + time);
}

CommentPane::CommentPane(int width, const Comment& comment, bool canDelete, std::uint32_t color) : comment_(comment) {
    const auto format = [](double size, const char* font, std::uint32_t ink) {
        return TextHelper::setFormat(size, font, ink);
    };
    auto name = addChild(ButtonUtils::buildHyperlink(
        FS(comment.from), {this, [this] { dispatchEvent(Event(CLICK_FROM_NAME)); }},
        format(14, Klocalefont::BOLD, Colors::Violet)));
    name->setPosition(kTextLeft, kTop);
    auto time = TextHelper::buildDialogText(whenWritten(comment), format(12, Klocalefont::NORMAL, Colors::VioletLight));
    addChild(time)->setPosition(width - 10 - time->width(), kTop);

    auto text = make<LocaleTextField>();
    text->setDefaultTextFormat(format(14, Klocalefont::NORMAL, Colors::Ink));
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(width - kTextLeft - 10);
    if (comment.fHtml) {
        text->setHtmlText(StringUtils::makeURLLink(comment.message));
    } else {
        text->setText(FS(comment.message));
    }
    text->setHeight(text->textHeight() + 6);
    addChild(text)->setPosition(kTextLeft, kTop + name->height() - 1);

    auto head = addChild(make<RoundHead>(kHeadRadius));
    head->setPosition(10 + kHeadRadius, kTop + kHeadRadius);
    head->show(Interface::cdnDynamicPersonal() + comment.thumbnailUrl + "/head.png");
    head->setButtonMode(true);
    head->listen("click", this, [this] { dispatchEvent(Event(CLICK_FROM_IMAGE)); });

    double below = 10;
    Ref<DisplayObject> remove;
    if (canDelete) {
        remove = addChild(ButtonUtils::buildHyperlink(
            LS("profile.delete"), {this, [this] { dispatchEvent(Event(DELETE)); }},
            format(12, Klocalefont::BOLD, Colors::Rose)));
        remove->setName("deleteComment");
        below = remove->height();
    }
    const double height = std::max<double>(kLeastHeight, text->y() + text->height() + below);
    DrawUtils::fillRect(graphics(), 0, 0, width, height, color);
    if (remove) remove->setPosition(width - 10 - remove->width(), height - remove->height() - 4);
}

}  // namespace zantalia
