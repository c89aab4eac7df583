#include "client/condo/DoorUI.h"

#include "client/boot/Kworld.h"
#include "client/condo/CondoInfo.h"
#include "client/core/text/HelperString.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/Places.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr int kListWidth = 250, kDoorWidth = 300, kBodyHeight = 112;
static constexpr int kEntryX = 100, kEntryY = 34, kErrorY = 62, kNoteY = 80;

static Ref<LocaleTextField> textAt(runtime::Container& parent, const FString& text, double x, double y, double width) {
    auto field = TextHelper::buildDialogText(text, Styles::textformatDialogText);
    field->setWordWrap(true);
    field->setMultiline(true);
    field->setAutoSize(runtime::TextField::AutoSize::Left);
    field->setPosition(x, y);
    field->setWidth(width);
    parent.addChild(field);
    return field;
}

DoorUI::Form::Form()
    : body(SpriteHelper::createSprite("body", 0, 0, kListWidth, kBodyHeight)),
      list(make<SpriteCombobox>(kListWidth)),
      name(buildTextEntry(kListWidth - kEntryX, 20)) {
    const char* whose = CondoInfo::isClubhouse() ? "condo.door.entermembername" : "condo.door.enterfriendname";
    label = textAt(*body, LS(whose), 0, kEntryY + 4, kEntryX);
    name->setPosition(kEntryX, kEntryY);
    name->setMaxChars(kLongestPlayerName);
    body->addChild(name);
    // Phones have larger letters.
    const double errorY = std::max<double>(kErrorY, label->y() + label->height());
    error = textAt(*body, "", 0, errorY, kListWidth);
    error->setTextColor(Styles::colorAccountCenterRedText);
    textAt(*body, LS("condo.door.set"), 0, std::max<double>(kNoteY, errorY + error->height()), kListWidth);
    body->addChild(list);  // its entries open over the rest
}

DoorUI::DoorUI() : DoorUI(Form()) {}

DoorUI::DoorUI(Form form)
    : DialogMessageBox(LS("condo.door.title"), {Ref<runtime::DisplayObject>(form.body)},
                       Dlbs{make<Dlb>(LS("dialog.button_ok"), nullptr, false), createDlbCancel()}, kDoorWidth),
      form_(std::move(form)) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DoorUI::save);
    form_.list->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, &DoorUI::onChoice);
    fill();
    onChoice();
}

void DoorUI::add(const FString& text, const DoorDestination& destination) {
    destinations_.push_back(destination);
    form_.list->addTextItem(text, int(destinations_.size()) - 1);
}

void DoorUI::fill() {
    const Player* me = Pcache::playerMe();
    const int crew = me ? me->crewID : 0;
    if (CondoInfo::isClubhouse()) {
        add(LS("condo.door.membercondo"), DoorDestination(DoorDestination::kCondo));
        if (CondoInfo::isMyClubhouse()) {
            add(LS("condo.door.mycondo"), DoorDestination(DoorDestination::kCondo, me->getUserID()));
        }
    } else {
        add(LS("condo.door.friendcondo"), DoorDestination(DoorDestination::kCondo));
        if (crew > 0) add(LS("condo.door.clubhouse"), DoorDestination(DoorDestination::kCondo, crew));
    }
    for (int room : CondoInfo::getRooms()) {
        if (room == CondoInfo::getCurrentRoom()) continue;
        add(*CondoInfo::getRoomName(room), DoorDestination(CondoInfo::getRoomPlaceID(room), CondoInfo::ownerID()));
    }
    if (!Kworld::current().fZantalia()) return;
    for (int id : DoorDestination::kDoorIslands) {
        const Place* place = Places::getPlaceByID(id);
        if (place && !place->isFuture()) add(LS("shell.place.name" + std::to_string(id)), DoorDestination(id));
    }
}

void DoorUI::onChoice() {
    const auto index = std::size_t(std::max(0, form_.list->getSelectedIndex()));
    if (index >= destinations_.size()) return;
    const DoorDestination& choice = destinations_[index];
    form_.label->setVisible(choice.isOwnerNeeded());
    form_.name->setVisible(choice.isOwnerNeeded());
    form_.error->setText(FString());
}

void DoorUI::save() {
    const auto index = std::size_t(std::max(0, form_.list->getSelectedIndex()));
    if (!destinations_[index].isOwnerNeeded()) return choose(destinations_[index].toState());
    const std::string name = HelperString::trim(form_.name->text());
    if (name.size() < kShortestPlayerName) return showError(LS("condo.door.error3", kShortestPlayerName));
    form_.body->setMouseChildren(false);  // he may go on without the answer
    resolve(name);
}

void DoorUI::resolve(const std::string& name) {
    if (const Player* known = Pcache::getPlayerByName(name)) {
        return known->getUserID() == CondoInfo::ownerID()
                   ? showError(LS("condo.door.error1"))
                   : choose(known->getUserID());
    }
    name_ = name;
    make<FriendFinder>(name)->send({this, &DoorUI::onFindFriend});
}

void DoorUI::onFindFriend(SretvalFindFriend* reply) {
    if (!reply || reply->userid <= 0) return showError(LS("condo.door.error2", name_));
    Pcache::ensurePlayer({reply->userid});
    choose(reply->userid);
}

void DoorUI::choose(int state) {
    state_ = state;
    close();
}

void DoorUI::showError(const FString& text) {
    form_.body->setMouseChildren(true);
    form_.error->setText(text);
}

}  // namespace zantalia
