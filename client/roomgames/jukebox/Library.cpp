/*
 * Keeps the known songs and the waiting ones in two vectors, in the order in which they follow
 * each other. Adding and looking up in the library go by name, while removal, succession and the
 * queue compare the object itself, so another Song of the same name doesn't count there.
 */
#include "client/roomgames/jukebox/Library.h"

#include <algorithm>

#include "runtime/Chance.h"

namespace zantalia {

// A known name loses its old song, and the new one goes to the end.
void Library::addSong(const Ref<Song>& song) {
    std::erase_if(songs_, [&](const Ref<Song>& held) { return held->getName() == song->getName(); });
    songs_.push_back(song);
}

void Library::removeSong(const Song* song) {
    std::erase_if(songs_, [&](const Ref<Song>& held) { return held.get() == song; });
}

Ref<Song> Library::getSong(const std::string& name) const {
    const auto found = std::ranges::find(songs_, name, &Song::getName);
    return found == songs_.end() ? nullptr : *found;
}

Ref<Song> Library::getRandomSong() const { return songs_.empty() ? nullptr : runtime::Chance::oneOf(songs_); }

// A null or unknown song leads to the front, as the last one does.
Ref<Song> Library::getNextSong(const Song* last) const {
    if (songs_.empty()) return nullptr;
    const auto found = std::ranges::find_if(songs_, [&](const Ref<Song>& song) { return song.get() == last; });
    return found == songs_.end() || found + 1 == songs_.end() ? songs_.front() : *(found + 1);
}

bool PlayList::contains(const Song* song) const {
    return std::ranges::any_of(playlist_, [&](const Ref<Song>& held) { return held.get() == song; });
}

// Takes out the first match only: a,b,a without a becomes b,a.
void PlayList::remove(const Song* song) {
    const auto found = std::ranges::find_if(playlist_, [&](const Ref<Song>& held) { return held.get() == song; });
    if (found != playlist_.end()) playlist_.erase(found);
}

std::string PlayList::toString() const {
    std::string names;
    for (const Ref<Song>& song : playlist_) names += (names.empty() ? "" : ",") + song->getName();
    return names;
}

}  // namespace zantalia
