/*
 * Loads sound files through SDL_mixer and plays them, each SoundPlayer on one mixer channel at a
 * time. The device is opened by the first Sound made; without one a Sound has no chunk, and Play
 * does nothing.
 */
#include "engine/io/Sound.h"

#include <SDL_mixer.h>

#include "engine/base/Log.h"
#include "engine/io/Resources.h"

namespace engine {

namespace {

constexpr int Frequency = 44'100;
constexpr int Channels = 2;
constexpr int BytesPerSample = 2;

// Opened with the first sound. Without a device the program stays silent, and says so once.
bool HasDevice() {
    static const bool hasDevice = [] {
        Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3 | MIX_INIT_FLAC);
        const bool isOpen = Mix_OpenAudioDevice(Frequency, AUDIO_S16SYS, Channels, 1024, nullptr, 0) == 0;
        if (!isOpen) LogWarning(std::string("There is no sound: ") + Mix_GetError());
        return isOpen;
    }();
    return hasDevice;
}

const bool isKnown = Resources::AddKind<Sound>(
    {{".ogg", ".mp3", ".flac", ".wav"},
     [](const Path& file, std::string_view) -> std::shared_ptr<void> { return std::make_shared<Sound>(file); }});

}  // namespace

Sound::Sound(const Path& file) : _name(file.stem().string()) {
    if (!HasDevice()) return;
    // A shared_ptr calls its deleter for a null pointer too, hence the check.
    _chunk.reset(Mix_LoadWAV(file.c_str()), [](Mix_Chunk* chunk) {
        if (chunk) Mix_FreeChunk(chunk);
    });
    if (!_chunk) throw std::runtime_error(Mix_GetError());
}

float Sound::Seconds() const {
    // Chunks are held in the device's format, 176,400 bytes a second, so 88,200 bytes last 0.5
    // seconds.
    return _chunk ? static_cast<float>(_chunk->alen) / (Frequency * Channels * BytesPerSample) : 0;
}

void SoundPlayer::SetSound(std::shared_ptr<Sound> sound) {
    if (sound == _sound) return;
    // Must come before the exchange: IsPlaying knows its channel by the chunk of the old sound.
    Stop();
    _sound = std::move(sound);
}

void SoundPlayer::Play() {
    Stop();
    if (_sound && _sound->_chunk) _channel = Mix_PlayChannel(-1, _sound->_chunk.get(), 0);
}

void SoundPlayer::Stop() {
    if (IsPlaying()) Mix_HaltChannel(_channel);
    _channel = -1;
}

// A channel that has ended may have gone to another player.
bool SoundPlayer::IsPlaying() const {
    // _channel is 0 or more only while _sound is set, so _sound needs no check of its own.
    return _channel >= 0 && Mix_Playing(_channel) && Mix_GetChunk(_channel) == _sound->_chunk.get();
}

}  // namespace engine
