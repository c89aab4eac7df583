#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

class Song : public runtime::Shared {
public:
    Song(std::string name, std::string displayName, std::string url, std::uint32_t duration = 0)
        : m_displayName(std::move(displayName)),
          m_name(std::move(name)),
          m_url(std::move(url)),
          m_duration(duration ? duration : kUsualDuration) {}

    const std::string& getName() const { return m_name; }
    const std::string& getDisplayName() const { return m_displayName; }
    std::uint32_t getDuration() const { return m_duration; }  // milliseconds
    bool isPlaying() const { return m_isPlaying; }
    void setPlaying(bool fPlaying) { m_isPlaying = fPlaying; }
    std::string toString() const { return "Song: " + m_name + " " + m_url + " " + std::to_string(m_duration); }

private:
    static constexpr std::uint32_t kUsualDuration = 180000;

    std::string m_displayName, m_name, m_url;
    std::uint32_t m_duration;
    bool m_isPlaying = false;
};

// All songs that a jukebox knows, one of each name.
class Library {
public:
    void addSong(const Ref<Song>& song);
    void removeSong(const Song* song);
    void clear() { m_songs.clear(); }
    Ref<Song> getSong(const std::string& name) const;  // none
    Ref<Song> getRandomSong() const;                   // none when empty
    Ref<Song> getNextSong(const Song* last) const;     // after the last one comes the first
    const std::vector<Ref<Song>>& songs() const { return m_songs; }
    void forEachSong(const auto& callback) const {
        for (const Ref<Song>& song : std::vector(m_songs)) callback(*song);
    }

private:
    std::vector<Ref<Song>> m_songs;
};

// What plays next, chosen by the people in the room.
class PlayList {
public:
    void clear() { m_playlist.clear(); }
    bool contains(const Song* song) const;
    void add(const Ref<Song>& song) { m_playlist.push_back(song); }
    void remove(const Song* song);
    Ref<Song> getNextSong() const { return m_playlist.empty() ? nullptr : m_playlist.front(); }  // stays in
    std::string toString() const;                                                                // "name,name"

private:
    std::vector<Ref<Song>> m_playlist;
};

}  // namespace zantalia
