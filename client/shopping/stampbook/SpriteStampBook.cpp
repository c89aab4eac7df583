// The album of what was sold in one month only, or of the sister world's charms: bright is what the player has.
#include <set>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheInventory.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellDialogs.h"
#include "client/shopping/stampbook/CacheStampitem.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/ui/ask.h"
#include "runtime/Clip.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kBookWidth = 760, kSideWidth = 380, kPagesTop = 26, kBookFoot = 556;

class SpriteStampBook : public SpriteModal {
public:
    SpriteStampBook() : book_(as<Clip>(addChild(ArtLibrary::create("StampBook")))), inventory_(make<CacheInventory>()) {
        book_->gotoAndStop(1);
        const auto arrow = [this](const char* name, double x, double scale, int step) {
            auto made = addChild(make<Sprite>());
            made->setName(name);
            made->addChild(ArtLibrary::create("StampBook_Arrow"))->setScaleX(scale);
            made->setPosition(x, 270);
            made->setButtonMode(true);
            countEachTap(*made);
            made->setVisible(false);
            made->listen("click", this, [this, step] { turn(at_ + std::size_t(step)); });
            return made;
        };
        left_ = arrow("stampsBack", -20, 1, -1);
        right_ = arrow("stampsOn", kBookWidth + 20, -1, 1);
        auto close = make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, [this] { this->close(); }));
        close->setName("closeStampBook");
        close->setPosition(kBookWidth - 40, -6);
        addChild(close);
        CacheStampitem::getStampItems({this, &SpriteStampBook::onStamps});
    }

private:
    void onStamps(const std::vector<Stampitem>& stamps) {
        if (fCharms_) {
            const auto show = [this, stamps](SretvalGetTotemHistory* reply) {
                for (const ItemRecord& had : reply ? reply->items : std::vector<ItemRecord>())
                    owned_.insert(Interface::imagePathOffset() + had.url_);
                showGroups(StampLayout::byKind(stamps));
                if (!pages_.empty()) turn(0);
            };
            make<SreqGetTotemHistory>()->send({this, show});
            return;
        }
        inventory_->requestInventory(
            Kinventory::Personal, false, Pcache::playerMe()->getUserID(),
            {this, [this, stamps](ParamsInventory* params) {
                 for (const Ref<Item>& item : params ? params->rgitem->items() : Item::List())
                     owned_.insert(item->getBaseURL());
                 showGroups(StampLayout::byMonth(stamps));
                 if (!pages_.empty()) turn(0);
             }});
    }

    static std::string addressOf(const Stampitem& stamp) { return Interface::imagePathOffset() + stamp.url; }

    bool fOwned(const Stampitem& stamp) const { return owned_.contains(addressOf(stamp)); }

    void showGroups(const std::vector<StampGroup>& groups) {
        pages_ = StampLayout::pages(groups, [this](const Stampitem& stamp) { return fOwned(stamp); });
        buildFoot();
    }

    void buildFoot() {
        jump_ = make<SpriteCombobox>(190, SpriteCombobox::Options{.fListAbove = true, .heightMax = 390});
        for (std::size_t page = 0; page < pages_.size(); ++page) {
            for (const auto* side : {&pages_[page].left, &pages_[page].right}) {
                for (const StampBlock& block : *side) {
                    if (block.fFirst) jump_->addTextItem(block.title, int(page));
                }
            }
        }
        jump_->setPosition(54, kBookFoot);
        jump_->setVisible(!fCharms_);
        jump_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] {
            if (!fTurning_) turn(chosenPage());
        });
        addChild(jump_);
        auto help = make<SpriteButton>(
            Kbutton::Question(),
            Btncontrol::Function(this, [] { inform(LS("shell.acc.help"), LS("shell.stamp.help")); }));
        help->setPosition(254, kBookFoot - 2);
        addChild(help);
        if (!fCharms_) addMarket();
    }

    void addMarket() {
        auto look = make<SpriteButtonText>(Kbutton::Small(), LS("shell.stamp.look"), Btncontrol::Function(this, [this] {
                                               close();
                                               SystemLink::navigateTo("shop/marketplace_stampbook");
                                           }));
        look->setPosition(kBookWidth - look->width() - 50, kBookFoot);
        addChild(look);
        const double room = look->x() - 10 - kSideWidth - 14;  // up to the fold
        auto words = TextHelper::buildDialogText(LS("shell.stamp.market"), Styles::textformatDialogText);
        const bool fLong = words->width() > room;
        if (fLong) words = TextHelper::buildWrappedText(Styles::textformatDialogText, LS("shell.stamp.market"), room);
        words->setPosition(look->x() - words->width() - 10, fLong ? kBookFoot - 20 : kBookFoot + 3);
        words->setBackground(true);  // the frame of the page ends beside them
        words->setBackgroundColor(Colors::Paper);
        addChild(words);
    }

    // The frames of all labels follow each other.
    void play(const char* label, int frames) {
        constexpr int kRate = 46;
        const int first = ClipHelper::getLabelFrame(book_.get(), label);
        ClipHelper::playRealtime(book_.get(), first, first + frames, kRate);
    }

    std::size_t chosenPage() const {
        return std::size_t(std::max(0, int(jump_->getSelectedValue().number().value_or(0))));
    }

    void turn(std::size_t page) {
        constexpr double kFade = 400;
        if (page >= pages_.size()) return;
        if (page_) {
            make<TweenHelper>(page_.get(), "alpha", 1, 0, kFade)->start(0, true);
            play(page > at_ ? "flip" : "flipLeft", page > at_ ? 14 : 19);
        } else {
            play("open", 19);
        }
        at_ = page;
        left_->setVisible(page > 0);
        right_->setVisible(page + 1 < pages_.size());
        fTurning_ = true;
        if (chosenPage() != page) jump_->selectItemByValue(int(page));
        fTurning_ = false;
        page_ = addChild(make<Sprite>());
        addSide(pages_[page].left, 0);
        addSide(pages_[page].right, kSideWidth);
        page_->setAlpha(0);
        make<TweenHelper>(page_.get(), "alpha", 0, 1, kFade)->start(kFade);
    }

    void addSide(const std::vector<StampBlock>& blocks, double x) {
        double y = kPagesTop;
        for (const StampBlock& block : blocks) {
            addBlock(block, x, y);
            y += block.height();
        }
    }

    void addBlock(const StampBlock& block, double x, double y) {
        constexpr double kFirstColumn = 60, kCellStep = 52, kHeading = 50, kNoHeading = 24;
        if (block.fFirst) {
            const std::string count =
                block.title.toString() + " (" + std::to_string(block.owned) + "/" + std::to_string(block.total) + ")";
            page_
                ->addChild(
                    TextHelper::buildDialogText(FS(count), TextHelper::setFormat(17, Klocalefont::BOLD, Colors::Ink)))
                ->setPosition(x + kFirstColumn, y + 18);
        }
        for (std::size_t i = 0; i < block.stamps.size(); ++i) {
            addStamp(block.stamps[i], x + kFirstColumn + double(i % StampLayout::kColumns) * kCellStep,
                     y + (block.fFirst ? kHeading : kNoHeading) + double(i / StampLayout::kColumns) * kCellStep);
        }
    }

    static std::string pictureOf(const Stampitem& stamp) { return addressOf(stamp) + "/item.svg"; }

    void addStamp(const Stampitem& stamp, double x, double y) {
        constexpr double kCell = 48, kMissing = 0.3;
        const bool fOwned = this->fOwned(stamp);
        auto cell = page_->addChild(make<Sprite>());
        cell->setPosition(x, y);
        DrawUtils::fillRoundRect(
            cell->graphics(), 0, 0, kCell, kCell, fOwned ? Colors::Gold : Colors::White, 8, fOwned ? 1 : 0.5);
        // Some stamps are as light as gold.
        if (fOwned) DrawUtils::fillRoundRect(cell->graphics(), 3, 3, kCell - 6, kCell - 6, Colors::White, 6);
        auto picture = cell->addChild(make<SpriteLoader>(42, 42, pictureOf(stamp)));
        picture->setPosition(3, 3);
        if (!fOwned) picture->setAlpha(kMissing);
        ToolTip::addTooltipToObject(cell.get(), LS(stamp.name));
        if (!fOwned) return;
        cell->setButtonMode(true);
        cell->listen("click", this, [stamp] { showStamp(stamp); });
    }

    static void showStamp(const Stampitem& stamp) {
        auto shown = make<Sprite>();
        auto picture = shown->addChild(make<SpriteLoader>(200, 200, pictureOf(stamp)));
        if (stamp.description.empty()) {
            constexpr int kAlone = 300;
            picture->setX(30);
            make<DialogMessageBox>(LS(stamp.name), DialogRows{shown}, std::nullopt, kAlone)->showModal();
            return;
        }
        auto words = make<LocaleTextField>();
        words->setDefaultTextFormat(Styles::textformatDialogText);
        words->setMultiline(true);
        words->setWordWrap(true);
        words->setWidth(250);
        words->setText(LS(stamp.description));
        words->setHeight(words->textHeight() + 4);
        words->setPosition(216, 40);
        shown->addChild(words);
        make<DialogMessageBox>(LS(stamp.name), DialogRows{shown}, std::nullopt, 520)->showModal();
    }

    const bool fCharms_ = Kworld::current().fDazmora();
    Ref<Clip> book_;
    Ref<CacheInventory> inventory_;
    std::set<std::string> owned_;  // by address: presents, and what was bought for gems, have numbers of their own
    std::vector<StampPage> pages_;
    std::size_t at_ = 0;
    bool fTurning_ = false;
    Ref<Sprite> page_, left_, right_;
    Ref<SpriteCombobox> jump_;
};

const ShellDialogs::Entry kStampBook("stampbook", [](Shell&, int) -> Ref<DisplayObject> {
    make<SpriteStampBook>()->showModal();
    return nullptr;
});

}  // namespace

}  // namespace zantalia
