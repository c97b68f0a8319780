#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/frames/Frames.h"
#include "engine/objects/Object.h"
#include "engine/objects/Packages.h"
#include "engine/sound/Sound.h"
#include "tests/support/StepUntil.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;

namespace {

// So many seconds of a tone, as a WAV file.
std::string ToneFile(double seconds) {
  uint32_t size = static_cast<uint32_t>(seconds * 8000);
  auto number = [](uint32_t value) { return std::string(reinterpret_cast<char*>(&value), 4); };
  std::string file = "RIFF" + number(36 + size) + "WAVEfmt " + number(16) + std::string("\1\0\1\0", 4) + number(8000) +
                     number(8000) + std::string("\1\0\x08\0", 4) + "data" + number(size);
  for (uint32_t i = 0; i < size; ++i) file += i / 10 % 2 ? '\x40' : '\xC0';
  return file;
}

std::shared_ptr<SoundClip> Tone(std::string name, double seconds) {
  auto clip = std::make_shared<SoundClip>(ToneFile(seconds));
  clip->SetName(std::move(name));
  return clip;
}

// Both the silent form and the mixer's own, with a device that nobody hears.
class SoundTest : public testing::TestWithParam<bool> {
 protected:
  SoundTest() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Clock::Stop(DateTime::Of(2024, 1, 1));
    StartSound(GetParam());
    _source = Object::Make("Sounds")->Add<SoundSource>();
  }
  ~SoundTest() override {
    if (_source) _source->Owner().Destroy();
    StopSound();
    Clock::Run();
  }

  Handle<SoundSource> _source;
};

INSTANTIATE_TEST_SUITE_P(Headless, SoundTest, testing::Bool());

}  // namespace

TEST_P(SoundTest, ASourcePlaysItsClipToTheEndOrForever) {
  for (bool isMusic : {false, true}) {
    _source->IsMusic = isMusic;
    _source->Clip = Tone("short", 0.3);
    _source->Loops = false;
    _source->Play();
    EXPECT_TRUE(_source->IsPlaying());
    EXPECT_TRUE(StepUntil([&] { return !_source->IsPlaying(); }));
    _source->Loops = true;
    _source->Play();
    if (!GetParam()) std::this_thread::sleep_for(std::chrono::milliseconds(500));
    Frames::Step(0.5F);
    EXPECT_TRUE(_source->IsPlaying());
    _source->Stop();
    EXPECT_FALSE(_source->IsPlaying());
  }
}

TEST_P(SoundTest, OneMusicTakesTheOthersPlace) {
  auto* second = _source->Owner().Add<SoundSource>();
  for (SoundSource* source : {_source.Get(), second}) {
    source->IsMusic = source->Loops = true;
    source->Clip = Tone("theme", 1);
    source->Play();
  }
  EXPECT_FALSE(_source->IsPlaying());
  EXPECT_TRUE(second->IsPlaying());
}

TEST_P(SoundTest, AClipLivesWhileItIsHeard) {
  std::weak_ptr<SoundClip> clip = [this] {
    auto once = Tone("once", 0.3);
    _source->PlayOnce(once);
    _source->PlayOnce(once);
    return once;
  }();
  EXPECT_FALSE(clip.expired());
  EXPECT_FALSE(_source->IsPlaying());
  EXPECT_TRUE(StepUntil([&] { return clip.expired(); }));
}

TEST_P(SoundTest, AnInactiveSourceIsSilent) {
  auto clip = Tone("long", 5);
  _source->Clip = clip;
  _source->Play();
  _source->PlayOnce(clip);
  EXPECT_EQ(clip.use_count(), 4);
  _source->Owner().SetActive(false);
  EXPECT_EQ(clip.use_count(), 2);
  _source->Play();
  EXPECT_FALSE(_source->IsPlaying());
}

TEST_P(SoundTest, WhatIsNoSoundIsReported) {
  _source->Clip = std::make_shared<SoundClip>("no sound");
  _source->PlayOnce(_source->Clip);
  _source->IsMusic = true;
  _source->Play();
  EXPECT_FALSE(_source->IsPlaying());
  _source->PlayOnce(nullptr);
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_P(SoundTest, WithoutAWindowTheClipsAreRemembered) {
  _source->PlayOnce(Tone("click", 0.1));
  _source->Clip = Tone("theme", 0.1);
  _source->Play();
  std::vector<std::string> expected;
  if (GetParam()) expected = {"click", "theme"};
  EXPECT_EQ(Sound::TakePlayed(), expected);
  EXPECT_TRUE(Sound::TakePlayed().empty());
}

TEST_P(SoundTest, AGroupSilencesWhatItsSourcesPlay) {
  if (GetParam()) return;
  _source->Group = std::make_shared<SoundGroup>();
  _source->Clip = Tone("theme", 5);
  for (bool isMusic : {false, true}) {
    auto volume = [&] { return isMusic ? Mix_VolumeMusic(-1) : Mix_Volume(0, -1); };
    _source->Stop();
    _source->IsMusic = isMusic;
    _source->Group->SetMuted(true);
    _source->Play();
    EXPECT_EQ(volume(), 0);
    _source->Group->SetMuted(false);
    EXPECT_EQ(volume(), MIX_MAX_VOLUME);
  }
}

TEST(Sound, AMachineWithoutADeviceStillKnowsWhatPlays) {
  setenv("SDL_DISKAUDIOFILE", "/no/such/folder/sound", 1);
  SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "disk", SDL_HINT_OVERRIDE);
  StartSound(false);
  auto* source = Object::Make("Sounds")->Add<SoundSource>();
  source->Clip = Tone("long", 5);
  source->Play();
  EXPECT_TRUE(source->IsPlaying());
  source->Owner().Destroy();
  StopSound();
  EXPECT_THAT(TakeLines(), testing::ElementsAre(testing::Field(&ConsoleLine::Type, LogType::Warning)));
}

TEST(SoundClip, IsAnAssetOfAPackage) {
  TemporaryFolder folder;
  Files::Write(folder / "click.wav", ToneFile(0.1));
  RegisterSound();
  auto clip = Package(folder.Path()).Load<SoundClip>("click");
  ASSERT_TRUE(clip);
  EXPECT_EQ(clip->Name(), "click");
  StartSound(true);
  EXPECT_TRUE(clip->Decoded());
  StopSound();
}
