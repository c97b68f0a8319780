#pragma once

#include "engine/sound/Sound.h"
#include "framework/content/IBundlesLoader.h"
#include "framework/core/Singleton.h"
#include "game/configs/BundleConfig.h"
#include "game/shell/sound/SoundId.h"

namespace Verdalis {

struct SoundInfo;

// Plays the sounds that the configuration names. A name can stand for several clips, one of which is drawn each time.
// Clips come out of packages; common ones are loaded in advance. Survives scene loads, and so does the music.
class SoundManager final : public VQ::SingleBehaviour<SoundManager> {
 public:
  static constexpr float WaitTimeout = 10;  // seconds until a package is given up; a later request tries again

  // Loads the common sounds from there, and all others when they are first asked for.
  void Begin(VQ::IBundlesLoader<BundleTag>& bundlesLoader);

  void Play(const SoundId& id);       // once; silent as long as the clip isn't there
  void PlayAll(const SoundId& id);    // every clip of it at once
  void PlayMusic(const SoundId& id);  // on and on; what plays already isn't begun again
  // On a source that nobody else uses until it is stopped.
  void PlayInPool(const SoundId& id, const std::string& key, bool loops);
  void StopInPool(const std::string& key);

 private:
  using ClipPromise = engine::Promise<std::shared_ptr<engine::SoundClip>>;
  using WhenLoaded = std::function<void(const std::shared_ptr<engine::SoundClip>&)>;

  void Init() override;
  engine::SoundSource& MakeSource(const char* group);
  std::vector<SoundInfo> Variants(const SoundId& id) const;
  SoundInfo Choose(const SoundId& id) const;  // an empty one when there is none
  ClipPromise Load(const SoundInfo& sound);
  void WithClip(const SoundInfo& sound, WhenLoaded act);

  VQ::IBundlesLoader<BundleTag>* _bundlesLoader = nullptr;
  engine::Handle<engine::SoundSource> _effects, _music;
  std::unordered_map<std::string, engine::Handle<engine::SoundSource>> _pool;
  std::string _wantedMusic;
  std::unordered_map<std::string, double> _silentUntil;  // by the id of an effect
  std::unordered_map<std::string, ClipPromise> _clips;  // by package and name, also those on their way
};

}  // namespace Verdalis
