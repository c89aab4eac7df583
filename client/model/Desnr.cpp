#include "client/model/Desnr.h"

namespace zantalia {

const std::vector<Desnr>& Desnr::rgdesnrAllDefinitions() {
    static const std::vector<Desnr> designers = {
        {"Marigold Lane", 2000},   {"Harbour & Pine", 3000},
        {"Velvet Fox", 4000},      {"Sunday Parade", 5000},
        {"Copper Kite", 6000},     {"Moth & Moon", 7000},
        {"Tin Umbrella", 8000},    {"Zantalia Originals", 7777},
        {"Crew Collection", 9000}, {LS("store.select_designer.all_designers"), 1000},
    };
    return designers;
}

const Desnr* Desnr::desnrFromId(const std::vector<Desnr>& list, int id) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const Desnr& one) { return one.iddesigner == id; });
    return found == list.end() ? nullptr : &*found;
}

}  // namespace zantalia
