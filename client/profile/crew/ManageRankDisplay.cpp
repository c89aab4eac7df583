#include "client/profile/crew/ManageRankDisplay.h"

#include <set>

#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kEditorWidth = 495, kEditorHeight = 400, kHeadingHeight = 34, kRightHeight = 26, kInRankColumn = 4;
static constexpr std::pair<const char*, const char*> kEditedRights[] = {
    {CrewRanks::INVITE, "profile.crewrank.invite"},        {CrewRanks::CHANGE_IMAGE, "profile.crewrank.change"},
    {CrewRanks::DELETE_PHOTOS, "profile.crewrank.delete"}, {CrewRanks::PROMOTE, "profile.crewrank.promote"},
    {CrewRanks::EDIT_ABOUT, "profile.crewrank.edit"},      {CrewRanks::MOVE_FURNITURE, "profile.crewrank.move"},
    {CrewRanks::BOOT_MEMBERS, "profile.crewrank.remove"},  {CrewRanks::DEMOTE, "profile.crewrank.demote"},
};

void ManageRankDisplay::open(const Ref<CrewRanks>& table, bool fEdit, Callback<void()> saved) {
    auto editor = make<ManageRankDisplay>(table, fEdit, std::move(saved));
    DialogBase2::Dlbs buttons = {DialogBase2::createDlbClose()};
    if (fEdit) {
        auto save = make<Dlb>(LS("profile.crewrank.save"), Dlb::Function(editor.get(), &ManageRankDisplay::save));
        buttons = {save, DialogBase2::createDlbNegative(LS("profile.crewrank.cancel"))};
    }
    auto box = make<DialogMessageBox>(LS(fEdit ? "profile.crewrank.managememberranks" : "profile.crew_settings"),
                                      DialogRows{Ref<DisplayObject>(editor), 10}, buttons, kEditorWidth + 40);
    if (fEdit) {
        for (const Ref<LocaleTextField>& name : editor->names_) box->goOnIn(*name, editor->unfinished(*name));
    }
    box->showModal();
}

ManageRankDisplay::ManageRankDisplay(const Ref<CrewRanks>& table, bool fEdit, Callback<void()> saved)
    : ScrollableTabPane(kEditorWidth, kEditorHeight, Options{.fScroll = true, .alpha = 0}),
      table_(make<CrewRanks>(*table)),
      fEdit_(fEdit),
      saved_(std::move(saved)) {
    setAutoHideScrollBar(false);  // the rows end beside it
    int y = 0;
    for (int rank = 1; rank <= table_->getNumRanks(); ++rank) y = addRank(rank, y);
    updateScrollBar(y);
}

// The first rank has all rights: only its name is there to choose.
int ManageRankDisplay::addRank(int rank, int y) {
    constexpr int nameWidth = 160, column = 232;
    const TextFormat plain = TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink);
    auto row = make<Sprite>();
    row->setPosition(0, y);
    insert(row);
    DrawUtils::fillRoundRect(
        row->graphics(), 0, 0, getWidth() - 8, kHeadingHeight, Colors::Lilac, 9, rank == 1 ? 0.5 : 0.2);
    auto number = row->addChild(TextHelper::buildDialogText(
        LS("profile.crewrank.rank", rank), TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Ink)));
    number->setPosition(10, 7);
    auto name =
        fEdit_ ? DialogBase2::buildTextEntry(nameWidth, 24)
               : TextHelper::buildDialogText(FString(), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Ink));
    name->setName("rankName" + std::to_string(rank));
    name->setText(table_->getName(rank));
    name->setMaxChars(kLongestRank);
    name->setRestrict("a-zA-Z0-9 ");
    row->addChild(name)->setPosition(getWidth() - 18 - nameWidth, 6);
    auto label = row->addChild(
        TextHelper::buildDialogText(LS(rank == 1 ? "profile.crewrank.admin" : "profile.crewrank.title"), plain));
    label->setPosition(name->x() - label->width() - 8, 8);
    names_.push_back(name);
    y += kHeadingHeight + 4;
    if (rank == 1) return y + 4;
    for (int i = 0; i < int(std::size(kEditedRights)); ++i) {
        const auto& [right, words] = kEditedRights[i];
        auto box = make<SpriteCheckbox>(LS(words), table_->getBooleanProperty(rank, right), plain);
        box->setName(std::string(right) + std::to_string(rank));
        box->setPosition(10 + i / kInRankColumn * column, y + i % kInRankColumn * kRightHeight);
        if (!fEdit_) box->setTouchable(false);
        insert(box);
        boxes_[{rank, i}] = box;
    }
    return y + kInRankColumn * kRightHeight + 8;
}

void ManageRankDisplay::save() {
    std::set<std::string> names;
    for (int rank = 1; rank <= table_->getNumRanks(); ++rank) {
        const std::string name = names_[std::size_t(rank) - 1]->text();
        table_->setName(rank, name);
        names.insert(name);
    }
    for (const auto& [place, box] : boxes_) {
        table_->setBooleanProperty(place.first, kEditedRights[place.second].first, box->fChecked());
    }
    if (int(names.size()) < table_->getNumRanks()) {
        return goOnWriting("profile.album.upload.dialog.error.title", "profile.crewrank.multiple");
    }
    // The box is gone before the answer comes.
    CacheCrewRanks::setRank(
        table_, {this, [self = Ref<ManageRankDisplay>(this)](bool fSaved) { self->onSaved(fSaved); }});
}

std::string ManageRankDisplay::unfinished(const LocaleTextField& name) const {
    return name.name() + " " + std::to_string(table_->crewID);
}

void ManageRankDisplay::onSaved(bool fSaved) {
    if (!fSaved) return goOnWriting("profile.crewrank.errormanage", "profile.crewrank.ranknamesmust");
    for (const Ref<LocaleTextField>& name : names_) Unfinished::take(unfinished(*name));
    saved_();
}

// Behind the words, the box opens again with all that was typed.
void ManageRankDisplay::goOnWriting(const char* title, const char* why) {
    open(table_, fEdit_, saved_);
    inform(LS(title), LS(why));
}

}  // namespace zantalia
