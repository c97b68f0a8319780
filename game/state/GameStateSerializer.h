// The files of the player's game, in the data folder.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "framework/xml/XmlUtils.h"

namespace Verdalis {

class GameStateLoadException : public VQ::WrapperExceptionOf<GameStateLoadException> {
 public:
  explicit GameStateLoadException(std::string message, engine::ExceptionPtr inner = nullptr)
      : ExceptionOf(std::move(message), std::move(inner)) {}
};
class GameStateSaveException : public VQ::WrapperExceptionOf<GameStateSaveException> {
 public:
  GameStateSaveException(std::string_view fileName, engine::ExceptionPtr inner)
      : ExceptionOf(engine::Format("Failed to save state: '{0}'.", fileName), std::move(inner)) {}
};

namespace GameStateSerializer {

constexpr bool EnableEncryptState = true;                   // saves are Base64; plain ones are read too
constexpr std::string_view LatestSuffix = ".latest";        // the save that was loaded last
constexpr std::string_view CorruptedSuffix = ".corrupted";  // one that could not be loaded

// The global file holds the game, the local one has the same parts without content.
std::string GetStateName(bool localSave, std::string_view suffix = {});
bool HaveSave(std::string_view saveName);

// The document, or null, and why in the log. A file that is missing at the very first start is nothing to report.
std::shared_ptr<VQ::XmlDocument> Load(bool localSave, std::string_view suffix);
// The document is made now and written behind the game's back; everything here that touches the files waits for that.
// False when it could not be made: the file stays as it was, and the log says why.
bool Save(const std::function<VQ::XmlDocument()>& generate, bool localSave);
bool Finish();  // returns when all has been written; false when something could not be
void Copy(bool localSave, std::string_view suffix);
void Delete(bool localSave);  // with its copies
void RemoveSave(std::string_view saveName);
std::string ReadSave();  // the text of the global file; empty, and a word in the log, when it can't be read
bool Replace(const std::string& text);

void StashSave(std::string_view stashName);
void UnstashSave(std::string_view stashName);
void RemoveAllSaves(const std::string& pattern, const std::vector<std::string>& kept = {});  // "level*"

}  // namespace GameStateSerializer
}  // namespace Verdalis
