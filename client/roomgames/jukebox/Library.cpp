#include "client/roomgames/jukebox/Library.h"

#include <algorithm>

#include "runtime/Chance.h"

namespace zantalia {

void Library::addSong(const Ref<Song>& song) {
    std::erase_if(m_songs, [&](const Ref<Song>& held) { return held->getName() == song->getName(); });
    m_songs.push_back(song);
}

void Library::removeSong(const Song* song) {
    std::erase_if(m_songs, [&](const Ref<Song>& held) { return held.get() == song; });
}

Ref<Song> Library::getSong(const std::string& name) const {
    const auto found = std::ranges::find(m_songs, name, &Song::getName);
    return found == m_songs.end() ? nullptr : *found;
}

Ref<Song> Library::getRandomSong() const { return m_songs.empty() ? nullptr : runtime::Chance::oneOf(m_songs); }

Ref<Song> Library::getNextSong(const Song* last) const {
    if (m_songs.empty()) return nullptr;
    const auto found = std::ranges::find_if(m_songs, [&](const Ref<Song>& song) { return song.get() == last; });
    return found == m_songs.end() || found + 1 == m_songs.end() ? m_songs.front() : *(found + 1);
}

bool PlayList::contains(const Song* song) const {
    return std::ranges::any_of(m_playlist, [&](const Ref<Song>& held) { return held.get() == song; });
}

void PlayList::remove(const Song* song) {
    const auto found = std::ranges::find_if(m_playlist, [&](const Ref<Song>& held) { return held.get() == song; });
    if (found != m_playlist.end()) m_playlist.erase(found);
}

std::string PlayList::toString() const {
    std::string names;
    for (const Ref<Song>& song : m_playlist) names += (names.empty() ? "" : ",") + song->getName();
    return names;
}

}  // namespace zantalia
