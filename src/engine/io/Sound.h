// Short sounds, played one at a time for each player; silent without a device.
#pragma once

#include <memory>
#include <string>

namespace engine {

class Sound {
public:
    explicit Sound(std::string name);
    ~Sound();
    const std::string& Name() const { return _name; }
    float Seconds() const;

private:
    friend class SoundPlayer;
    std::string _name;
    std::shared_ptr<void> _chunk;
};

class SoundPlayer {
public:
    void SetSound(std::shared_ptr<Sound> sound) { _sound = std::move(sound); }
    const std::shared_ptr<Sound>& GetSound() const { return _sound; }
    void Play();
    void Stop();
    bool IsPlaying() const;

private:
    std::shared_ptr<Sound> _sound;
    int _channel = -1;
};

}  // namespace engine
