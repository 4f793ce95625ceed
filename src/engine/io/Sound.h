// Short sounds, played one at a time for each player; silent without a device.
#pragma once

#include <memory>
#include <string>

#include "engine/io/Files.h"

struct Mix_Chunk;

namespace engine {

// A resource, from a .ogg, .mp3, .flac or .wav file.
class Sound {
public:
    // Throws std::runtime_error when a device is there and the file is no sound.
    explicit Sound(const Path& file);
    const std::string& Name() const { return _name; }
    float Seconds() const;

private:
    friend class SoundPlayer;
    std::string _name;
    std::shared_ptr<Mix_Chunk> _chunk;  // none without a device
};

class SoundPlayer {
public:
    SoundPlayer() = default;
    SoundPlayer(const SoundPlayer&) = delete;
    SoundPlayer& operator=(const SoundPlayer&) = delete;
    ~SoundPlayer() { Stop(); }

    void SetSound(std::shared_ptr<Sound> sound);  // ends the old one; none releases it
    const std::shared_ptr<Sound>& GetSound() const { return _sound; }
    void Play();  // from the beginning
    void Stop();
    bool IsPlaying() const;

private:
    std::shared_ptr<Sound> _sound;
    int _channel = -1;
};

}  // namespace engine
