#pragma once
#include <string>
#include <vector>

#include "client/model/Player.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class ClothingManager;
class MessageBody;
class Person;
class WorldPerson;

// Makes the figure of a player and dresses it as the server says. Raises "progress" (0 to 100) and "complete".
class PersonBuilder : public runtime::EventDispatcher {
public:
    // Descriptions of several items, and the art that came with them, if any.
    struct ClothesModule {
        std::vector<runtime::Xml> items;
        Ref<runtime::Container> clip;
    };

    explicit PersonBuilder(const Player& player);
    ~PersonBuilder() override;

    Person* getPerson() const { return person_.get(); }
    ClothingManager* getClothingManager() const { return clothing_.get(); }
    void load(const MessageBody& clothes, bool fNPC = false, const std::string& contentPath = {});
    unsigned getProgress() const;
    void stop();    // nothing more is raised
    void unload();  // the figure is gone

    // By its address without extension. Calls back only when it is there.
    static void loadClothesModule(const std::string& url, const Callback<void(const ClothesModule&)>& done);

private:
    void onItemLoaded();
    void onChangeComplete();

    Ref<Person> person_;
    Ref<ClothingManager> clothing_;
    bool fLoading_ = false;
};

}  // namespace zantalia
