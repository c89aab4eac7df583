#pragma once
#include "client/condo/IFurnitureObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class JukeboxInterface;

// A record: nobody sees it, and every jukebox in the room plays its songs.
class StereoPlaylist : public runtime::Shared, public IFurnitureObject {
public:
    StereoPlaylist(std::string url, runtime::Xml description) : url_(std::move(url)), xml_(std::move(description)) {}
    void apply(JukeboxInterface& jukebox) const;
    void remove(JukeboxInterface& jukebox) const;

    void destroy() override {}
    const std::string& getURL() const override { return url_; }

private:
    std::string url_;
    runtime::Xml xml_;
};

}  // namespace zantalia
