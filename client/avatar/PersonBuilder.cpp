#include "client/avatar/PersonBuilder.h"

#include "client/assets/LoadHelper.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/boot/Interface.h"

namespace zantalia {

using namespace runtime;

PersonBuilder::PersonBuilder(const Player& player)
    : person_(make<Person>(player.isMale() ? Person::kMale : Person::kFemale, player.getUserID())),
      clothing_(make<ClothingManager>(*person_)) {}

PersonBuilder::~PersonBuilder() = default;

void PersonBuilder::load(const MessageBody& clothes, bool, const std::string& contentPath) {
    stop();
    fLoading_ = true;
    person_->listen(PersonEvent::ITEM_LOADED, this, &PersonBuilder::onItemLoaded);
    clothing_->listen(ClothingManager::CLOTHING_CHANGE_COMPLETE, this, &PersonBuilder::onChangeComplete);
    clothing_->readFromClothesMessage(
        clothes, contentPath.empty() ? Interface::imagePathOffset() : contentPath, person_->isMale());
}

unsigned PersonBuilder::getProgress() const { return person_ ? person_->getPercentLoaded() : 0; }

void PersonBuilder::onItemLoaded() { dispatchEvent(Event("progress")); }

void PersonBuilder::onChangeComplete() {
    stop();
    dispatchEvent(Event("complete"));
}

void PersonBuilder::stop() {
    if (!std::exchange(fLoading_, false)) return;
    person_->removeEventListener(PersonEvent::ITEM_LOADED, {this, &PersonBuilder::onItemLoaded});
    clothing_->removeEventListener(ClothingManager::CLOTHING_CHANGE_COMPLETE, {this, &PersonBuilder::onChangeComplete});
}

void PersonBuilder::unload() {
    stop();
    if (clothing_) clothing_->destroy();
    if (person_) person_->destroy();
}

void PersonBuilder::loadClothesModule(const std::string& url, const Callback<void(const ClothesModule&)>& done) {
    static auto& loading = *new std::vector<Ref<LoadHelper>>;  // until they are there
    static auto& keeper = *new Ref<EventDispatcher>(make<EventDispatcher>());
    auto file = make<LoadHelper>(std::vector{url + ".xml"}, LoadHelper::Complete(keeper, [done](LoadHelper& helper) {
                                     const Xml list = helper.getXML(0);
                                     if (list) done({list.children("item"), nullptr});
                                     std::erase(loading, &helper);
                                 }));
    loading.push_back(file);
}

}  // namespace zantalia
