#pragma once
#include "client/ui/RecordList.h"

namespace zantalia {

// A list of people, each with a check mark; a tap sets and takes it. Raises "change".
class PeopleChoice : public runtime::Sprite {
public:
    struct Person {
        std::string id, name, note = {}, url = {};  // of his head
        bool fChosen = true;
    };
    PeopleChoice(int width, int height, const FString& none = LS("people.none"));

    void show(std::vector<Person> people);
    void chooseAll(bool fChosen);
    std::vector<std::string> chosen() const;  // their ids
    const std::vector<Person>& people() const { return people_; }

private:
    Ref<runtime::DisplayObject> makeRow(const Person& person, const LazyimgDob& cell) const;
    void toggle(const Person& person);

    std::vector<Person> people_;
    Ref<RecordList<Person>> list_;
};

}  // namespace zantalia
