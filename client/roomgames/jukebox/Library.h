/*
 * Holds what a jukebox can play: songs as shared objects, a library with one song per name, and a
 * queue in which a song may stand more than once. Both containers keep references, so when they
 * hold the same object, a playing flag set through one is seen through the other.
 */
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/core/time/Time.h"
#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

class Song : public runtime::Shared {
public:
    // A duration of 0, which is also the default, becomes the usual three minutes, 180000 ms, so
    // getDuration() doesn't return 0.
    Song(std::string name, std::string displayName, std::string url, std::uint32_t duration = 0)
        : displayName_(std::move(displayName)),
          name_(std::move(name)),
          url_(std::move(url)),
          duration_(duration ? duration : kUsualDuration) {}

    const std::string& getName() const { return name_; }
    const std::string& getDisplayName() const { return displayName_; }
    std::uint32_t getDuration() const { return duration_; }  // milliseconds
    bool isPlaying() const { return isPlaying_; }
    void setPlaying(bool fPlaying) { isPlaying_ = fPlaying; }
    std::string toString() const { return "Song: " + name_ + " " + url_ + " " + std::to_string(duration_); }

private:
    static constexpr std::uint32_t kUsualDuration = 3 * kMinutes;

    std::string displayName_, name_, url_;
    std::uint32_t duration_;
    bool isPlaying_ = false;
};

// All songs that a jukebox knows, one of each name.
class Library {
public:
    void addSong(const Ref<Song>& song);
    void removeSong(const Song* song);
    void clear() { songs_.clear(); }
    Ref<Song> getSong(const std::string& name) const;  // none
    Ref<Song> getRandomSong() const;                   // none when empty
    Ref<Song> getNextSong(const Song* last) const;     // after the last one comes the first
    const std::vector<Ref<Song>>& songs() const { return songs_; }
    // Walks over a copy, so that the callback may add or remove songs without invalidating the
    // loop.
    void forEachSong(const auto& callback) const {
        for (const Ref<Song>& song : std::vector(songs_)) callback(*song);
    }

private:
    std::vector<Ref<Song>> songs_;
};

// What plays next, chosen by the people in the room.
class PlayList {
public:
    void clear() { playlist_.clear(); }
    bool contains(const Song* song) const;
    // Doesn't look for duplicates; whoever wants a song to wait only once must ask contains()
    // first.
    void add(const Ref<Song>& song) { playlist_.push_back(song); }
    void remove(const Song* song);
    Ref<Song> getNextSong() const { return playlist_.empty() ? nullptr : playlist_.front(); }  // stays in
    std::string toString() const;                                                              // "name,name"

private:
    std::vector<Ref<Song>> playlist_;
};

}  // namespace zantalia
