#include "client/ui/PeopleChoice.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/PersonRow.h"

namespace zantalia {

using runtime::make;

PeopleChoice::PeopleChoice(int width, int height, const FString& none) {
    list_ = addChild(make<RecordList<Person>>(
        width, height,
        RecordList<Person>::Rows{
            .none = none,
            .make = [this](const Person& person, const LazyimgDob& cell) { return makeRow(person, cell); },
            .chosen = {this, &PeopleChoice::toggle}}));
}

Ref<runtime::DisplayObject> PeopleChoice::makeRow(const Person& person, const LazyimgDob& cell) const {
    return make<PersonRow>(
        cell,
        PersonRow::Options{
            .url = person.url,
            .name = FS(person.name),
            .note = FS(person.note),
            .right = ArtLibrary::create(person.fChosen ? "CheckBoxChecked_default" : "CheckBoxUnchecked_default")});
}

void PeopleChoice::show(std::vector<Person> people) {
    people_ = std::move(people);
    list_->show(people_);
    dispatchEvent(runtime::Event("change"));
}

void PeopleChoice::toggle(const Person& person) {
    std::vector<Person> people = people_;
    for (Person& one : people) {
        if (one.id == person.id) one.fChosen = !one.fChosen;
    }
    show(std::move(people));
}

void PeopleChoice::chooseAll(bool fChosen) {
    std::vector<Person> people = people_;
    for (Person& one : people) one.fChosen = fChosen;
    show(std::move(people));
}

std::vector<std::string> PeopleChoice::chosen() const {
    std::vector<std::string> ids;
    for (const Person& one : people_) {
        if (one.fChosen) ids.push_back(one.id);
    }
    return ids;
}

}  // namespace zantalia
