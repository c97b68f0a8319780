#include "game/shell/sound/SoundManager.h"

#include "engine/frames/Routines.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sound/AudioSettings.h"
#include "game/state/GameState.h"
#include "game/state/SoundController.h"
#include "game/values/LogTags.h"
#include "game/values/RandUtils.h"

namespace Verdalis {

std::string SoundId::ToString() const {
  if (!IsValid()) return "none";
  return engine::Format("({0}, {1})", IsCommon ? "Common" : engine::Print(RegionIndex), Value);
}

void SoundManager::Init() { Begin(*VerdalisContext::Instance().Content.BundlesLoader); }

void SoundManager::Begin(VQ::IBundlesLoader<BundleTag>& bundlesLoader) {
  _bundlesLoader = &bundlesLoader;
  _effects = &MakeSource("Effects");
  _music = &MakeSource("Music");
  _music->IsMusic = _music->Loops = true;
  Owner().Add<AudioSettings>();
  if (const auto common = Player<SoundController>().CommonSoundConfig())
    for (const SoundInfo& each : common->Sounds) Load(each);
}

engine::SoundSource& SoundManager::MakeSource(const char* group) {
  engine::SoundSource& source = *Owner().Add<engine::SoundSource>();
  source.Group = engine::Packages::Find<engine::SoundGroup>(group);
  return source;
}

std::vector<SoundInfo> SoundManager::Variants(const SoundId& id) const {
  if (!id.IsValid()) {
    VQ::Log::TraceError(VerdalisLogTag::Audio, "Sound id is invalid");
    return {};
  }
  const auto& sounds = Player<SoundController>();
  const auto config = id.IsCommon ? sounds.CommonSoundConfig() : sounds.GetSoundConfigForRegion(id.RegionIndex);
  if (!config) return {};
  std::vector<SoundInfo> variants = config->Sounds;
  std::erase_if(variants, [&](const SoundInfo& each) { return each.Id != id.Value; });
  if (variants.empty())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Audio, "No sound infos found for id {0}", id.ToString());
  return variants;
}

SoundInfo SoundManager::Choose(const SoundId& id) const { return RandUtils::GetRandomItem(Variants(id)); }

SoundManager::ClipPromise SoundManager::Load(const SoundInfo& sound) {
  const std::string key = sound.BundleName + "/" + sound.AssetName;
  if (auto found = _clips.find(key); found != _clips.end()) return found->second;
  const ClipPromise clip;
  _clips.emplace(key, clip);
  clip.WhenSettled(engine::WhileLives(*this, [=, this](const ClipPromise& settled) {
    if (settled.State() == engine::PromiseState::Resolved) return;
    _clips.erase(key);
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Audio, this, "SoundManager: Not found {0} ({1}) id {2}", sound.AssetName,
                              sound.BundleName, sound.Id);
  }));
  clip.Follow(_bundlesLoader->DownloadBundle(sound.BundleName)
                  .Then([name = sound.AssetName](const std::shared_ptr<VQ::IBundleWrapper>& bundle) {
                    return bundle->LoadAssetAsync<engine::SoundClip>(name);
                  }));
  if (clip.IsPending())
    After(*this, WaitTimeout, [clip] { clip.Reject(std::make_shared<engine::Exception>("The package did not come")); });
  return clip;
}

void SoundManager::WithClip(const SoundInfo& sound, WhenLoaded act) {
  Load(sound).WhenSettled(engine::WhileLives(*this, [act = std::move(act)](const ClipPromise& settled) {
    if (settled.State() == engine::PromiseState::Resolved) act(settled.Result());
  }));
}

// A sound that comes late would belong to nothing on the screen.
void SoundManager::Play(const SoundId& id) {
  constexpr double Pause = 0.05;  // what happens several times at once would only be louder
  const SoundInfo sound = Choose(id);
  double& silentUntil = _silentUntil[sound.Id];
  if (sound.Id.empty() || engine::Clock::SinceStart() < silentUntil) return;
  silentUntil = engine::Clock::SinceStart() + Pause;
  const ClipPromise clip = Load(sound);
  if (clip.State() == engine::PromiseState::Resolved) _effects->PlayOnce(clip.Result());
}

void SoundManager::PlayAll(const SoundId& id) {
  for (const SoundInfo& each : Variants(id))
    if (const ClipPromise clip = Load(each); clip.State() == engine::PromiseState::Resolved)
      _effects->PlayOnce(clip.Result());
}

// Of several requests the last one counts, however long each takes to load.
void SoundManager::PlayMusic(const SoundId& id) {
  const SoundInfo sound = Choose(id);
  if (sound.Id.empty()) return;
  _wantedMusic = sound.AssetName;
  WithClip(sound, [this, name = sound.AssetName](const std::shared_ptr<engine::SoundClip>& clip) {
    if (name != _wantedMusic || (_music->Clip == clip && _music->IsPlaying())) return;
    _music->Clip = clip;
    _music->Play();
  });
}

void SoundManager::PlayInPool(const SoundId& id, const std::string& key, bool loops) {
  const SoundInfo sound = Choose(id);
  if (sound.Id.empty()) return;
  engine::Handle<engine::SoundSource>& source = _pool[key];
  if (!source) source = &MakeSource("Effects");
  source->Loops = loops;
  WithClip(sound, [source](const std::shared_ptr<engine::SoundClip>& clip) {
    if (!source) return;
    source->Clip = clip;
    source->Play();
  });
}

void SoundManager::StopInPool(const std::string& key) {
  if (auto found = _pool.find(key); found != _pool.end()) found->second->Stop();
}

}  // namespace Verdalis
