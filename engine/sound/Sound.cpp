/*
 * Plays clips through SDL_mixer and keeps a list of the voices that are heard. Sources hand a
 * voice to Begin, and it leaves the list when it is over, when its source stops or is disabled, or
 * when other music takes its place. Without a window the mixer only decodes, and the clock decides
 * when a voice ends. StartSound has to come first; the mixer itself opens with the first clip that
 * is decoded.
 */
#include "engine/sound/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Types.h"

namespace engine {
namespace {

constexpr int Frequency = 44100, OutputChannels = 2, MostVoices = 64;

// A clip that is heard now. Without a window the mixer knows nothing of it, and to tell it anything has no effect.
struct Voice {
  Handle<SoundSource> Source;
  bool IsLasting = false;  // the source's own clip
  bool Streams = false;
  std::shared_ptr<SoundClip> Clip;
  std::shared_ptr<SoundGroup> Group;
  int Channel = -1;                // of the mixer, unless it streams
  std::optional<double> End = {};  // on the clock, without a window

  bool IsOver() const {
    if (End) return Clock::SinceStart() >= *End;
    return Streams ? !Mix_PlayingMusic() : !Mix_Playing(Channel);
  }
  void Halt() const { Streams ? Mix_HaltMusic() : Mix_HaltChannel(Channel); }
  void ApplyVolume() const {
    int volume = Group && Group->IsMuted() ? 0 : MIX_MAX_VOLUME;
    Streams ? Mix_VolumeMusic(volume) : Mix_Volume(Channel, volume);
  }
};

struct State {
  bool IsHeadless = true, IsOpen = false;
  std::vector<Voice> Voices = {};
  std::vector<std::string> Played = {};
};

State& Now() {
  static State state;
  return state;
}

void ForgetEnded() {
  std::erase_if(Now().Voices, [](const Voice& voice) { return voice.IsOver(); });
}

template <class F>
void HaltWhere(F&& fits) {
  // Halted before it leaves the list, because the voice holds the only record of its channel.
  std::erase_if(Now().Voices, [&](const Voice& voice) {
    if (fits(voice)) voice.Halt();
    return fits(voice);
  });
}

double Seconds(const Voice& voice) {
  // 44100 * 2 * 2 makes 176400 bytes a second, so a decoded clip of 352800 bytes lasts 2 seconds.
  // This holds because decoding converts a clip to the mixer's own format.
  constexpr double bytesPerSecond = Frequency * OutputChannels * sizeof(int16_t);
  return voice.Streams ? Mix_MusicDuration(voice.Clip->Stream().get()) : voice.Clip->Decoded()->alen / bytesPerSecond;
}

void Begin(Voice voice, bool loops) {
  SoundClip& clip = *voice.Clip;
  // Decodes on first use, which also opens the mixer that the lines below need. A clip that can't
  // be decoded gets no voice.
  if (voice.Streams ? !clip.Stream() : !clip.Decoded()) return;
  ForgetEnded();  // their channels are free to be given again
  // The mixer plays one piece of music at a time. If the old voice stayed, its IsOver would ask
  // about the new music.
  if (voice.Streams) HaltWhere([](const Voice& each) { return each.Streams; });
  // The mixer counts repeats after the first run: 0 plays once, -1 goes on without end.
  int repeats = loops ? -1 : 0;
  if (Now().IsHeadless) {
    voice.End = loops ? std::numeric_limits<double>::infinity() : Clock::SinceStart() + Seconds(voice);
    Now().Played.push_back(clip.Name());
  } else if (voice.Streams) {
    if (Mix_PlayMusic(clip.Stream().get(), repeats) != 0) return;
  } else {
    voice.Channel = Mix_PlayChannel(-1, clip.Decoded().get(), repeats);
    if (voice.Channel < 0) return;  // all taken: nobody can tell one more from the others
  }
  // A channel keeps the volume of the voice before, so each new voice sets its own.
  voice.ApplyVolume();
  Now().Voices.push_back(std::move(voice));
}

void Pause(bool isPaused) {
  if (!Now().IsOpen) return;  // the mixer would look at the channels of an earlier start
  if (isPaused) {
    Mix_Pause(-1);
    Mix_PauseMusic();
  } else {
    Mix_Resume(-1);
    Mix_ResumeMusic();
  }
}

bool Open(const char* driver) {
  // The override priority makes this driver win over one that the environment names.
  if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  // The last 0 allows no other format than the one asked for, on which the sum in Seconds rests.
  if (Mix_OpenAudioDevice(Frequency, AUDIO_S16SYS, OutputChannels, 1024, nullptr, 0) == 0) return true;
  SDL_QuitSubSystem(SDL_INIT_AUDIO);  // another driver is taken only by a new start
  return false;
}

// Decoding needs the mixer too. Opened late, since most runs without a window never play a sound.
void EnsureMixer() {
  // The flag goes up before the attempt, so a machine without sound is reported once and not for
  // every clip.
  if (std::exchange(Now().IsOpen, true)) return;
  if (!Open(Now().IsHeadless ? "dummy" : nullptr)) {
    Console::Write(LogType::Warning, {}, Format("No sound on this machine: {0}", Mix_GetError()));
    Open("dummy");
  }
  Mix_AllocateChannels(MostVoices);
}

template <class T>
const std::shared_ptr<T>& Keep(std::shared_ptr<T>& place, T* made, void (*free)(T*), const SoundClip& clip) {
  // After a failure the place stays empty, and the next request tries and reports again.
  if (made)
    place.reset(made, free);
  else
    Console::Write(LogType::Error, {}, Format("The sound '{0}' can't be decoded: {1}", clip.Name(), Mix_GetError()));
  return place;
}

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Load(const std::string& path) {
  return std::make_shared<SoundClip>(Files::Read(path));
}

const std::shared_ptr<Mix_Chunk>& SoundClip::Decoded() {
  if (_decoded) return _decoded;
  EnsureMixer();
  // The chunk gets samples of its own, so this reader can be closed right after decoding; the 0
  // below leaves that to the pointer here.
  std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> file(
      SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size())), &SDL_RWclose);
  return Keep(_decoded, Mix_LoadWAV_RW(file.get(), 0), &Mix_FreeChunk, *this);
}

const std::shared_ptr<_Mix_Music>& SoundClip::Stream() {
  if (_stream) return _stream;
  EnsureMixer();
  // The 1 below hands the reader to the mixer, which closes it with the music. The bytes stay in
  // the clip, so a voice has to hold the clip as well.
  SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));  // read while it plays
  return Keep(_stream, Mix_LoadMUS_RW(file, 1), &Mix_FreeMusic, *this);
}

void SoundGroup::SetMuted(bool isMuted) {
  _isMuted = isMuted;
  for (const Voice& voice : Now().Voices)
    if (voice.Group.get() == this) voice.ApplyVolume();
}

void SoundSource::Describe(Fields& f) {
  f("Group", Group, {.Optional = true});
  f("Clip", Clip, {.Optional = true});
  FIELDS(f, Loops, IsMusic)
}

// Decoded whole even for a music source. Stop leaves such a voice alone, while WhenDisabled ends
// it.
void SoundSource::PlayOnce(const std::shared_ptr<SoundClip>& clip) {
  if (clip && IsActiveAndEnabled()) Begin({.Source = this, .Clip = clip, .Group = Group}, false);
}

void SoundSource::Play() {
  // Keeps a source to one lasting voice. It also silences the old one when there is nothing new to
  // play.
  Stop();
  if (Clip && IsActiveAndEnabled())
    Begin({.Source = this, .IsLasting = true, .Streams = IsMusic, .Clip = Clip, .Group = Group}, Loops);
}

void SoundSource::Stop() {
  HaltWhere([this](const Voice& voice) { return voice.IsLasting && voice.Source == this; });
}

bool SoundSource::IsPlaying() const {
  // A voice that has ended stays in the list until the next ForgetEnded, so being listed is not
  // enough.
  return std::ranges::any_of(
      Now().Voices, [this](const Voice& voice) { return voice.IsLasting && voice.Source == this && !voice.IsOver(); });
}

void SoundSource::WhenDisabled() {
  HaltWhere([this](const Voice& voice) { return voice.Source == this; });
}

std::vector<std::string> Sound::TakePlayed() { return std::exchange(Now().Played, {}); }

void StartSound(bool isHeadless) {
  Now() = {.IsHeadless = isHeadless};
  Frames::PauseChanged().Add(&Pause);
  Frames::Each().End.Add(&ForgetEnded);
}

void StopSound() {
  Frames::Each().End.Remove(&ForgetEnded);
  Frames::PauseChanged().Remove(&Pause);
  // The voices go while the mixer is still open, since halting them calls into it.
  HaltWhere([](const Voice&) { return true; });
  // Nothing was opened when no clip was ever decoded.
  if (!std::exchange(Now().IsOpen, false)) return;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void RegisterSound() {
  Types::Add<SoundSource, SoundGroup>();
  for (const char* ending : {".ogg", ".wav"}) Packages::AddLoader<&SoundClip::Load>(ending);
}

}  // namespace engine
