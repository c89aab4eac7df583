#pragma once
#include <string>
#include <vector>

#include "runtime/Xml.h"

namespace zantalia {

// An instrument of the garage: how one plays it, and its tunes. Each is a sound's name and the key of its words.
struct MusicInstrument {
    explicit MusicInstrument(const runtime::Xml& instrument)
        : name(instrument["name"]),
          header("garage." + instrument["header"]),
          animation(instrument["AnimationURL"]),
          icon(instrument["icon"]) {
        for (const runtime::Xml& tune : instrument.child("MusicURL").children("URL")) tunes.push_back(tune["name"]);
        const auto held = instrument.child("InstrumentGloves").children("Gloves");
        if (held.size() > 0) heldByWomen = held[0]["value"];
        if (held.size() > 1) heldByMen = held[1]["value"];
    }
    bool isGuitar() const { return name.ends_with("guitar"); }

    std::string name, header, animation, icon;
    std::string heldByWomen, heldByMen;  // empty: one plays it with bare hands
    std::vector<std::string> tunes;
};

}  // namespace zantalia
