#pragma once
#include "client/condo/IFurnitureObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class JukeboxInterface;

// A record: nobody sees it, and every jukebox in the room plays its songs.
class StereoPlaylist : public runtime::Shared, public IFurnitureObject {
public:
    StereoPlaylist(std::string url, runtime::Xml description) : m_url(std::move(url)), m_xml(std::move(description)) {}
    void apply(JukeboxInterface& jukebox) const;
    void remove(JukeboxInterface& jukebox) const;

    void destroy() override {}
    const std::string& getURL() const override { return m_url; }

private:
    std::string m_url;
    runtime::Xml m_xml;
};

}  // namespace zantalia
