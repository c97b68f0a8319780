#pragma once

#include <mutex>
#include <set>
#include <unordered_map>

#include "framework/content/ConfigsPackProcessTask.h"

namespace VQ {

// A document that is saved on the device, as the index file lists it.
struct SavedEntry {
  uint32_t Crc32 = 0;  // of its text; 0 is not compared
  void Describe(engine::Fields& f);
};

using ConfigsByFile = std::unordered_map<std::string, std::shared_ptr<const IConfig>>;

// What the loader has, shared with the worker of a refresh.
template <class TPack>
struct ConfigsLoaderState {
  // Held by whoever reads or writes saved documents, from the first of them until the index agrees with all: a reader
  // in between would take new documents for damaged ones and put the old ones back. Taken before the other one.
  std::mutex FilesLock;

  std::mutex Lock;  // of everything below, for a moment only
  ConfigsByFile EmbeddedConfigs, ConfigsFromSave;
  engine::OrderedMap<std::string, SavedEntry> SavedEntries;     // by file name
  std::set<TPack> DownloadedConfigsPacks;                       // whose newest version was asked for
  std::unordered_map<TPack, int> DownloadedConfigPackVersions;  // kept by sources that number their packs
  bool LatestSuccess = false;
};

// Where a refresh gets its packs from.
template <class TPack>
class IConfigPackLoader {
 public:
  virtual ~IConfigPackLoader() = default;
  // Brings the task out of `Downloading`, then resolves. The task lives until then, the state as long as this.
  virtual engine::Promise<> DownloadConfigPacks(ConfigsLoaderState<TPack>& state, ConfigsPackProcessTask<TPack>& task,
                                                TPack pack) = 0;
};

}  // namespace VQ
