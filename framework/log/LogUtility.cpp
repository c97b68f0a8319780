/*
 * Keeps the logger's one shared state: the active tags and types, the tag names and the handler
 * that lines go to. A log call asks for the handler through Ready, which takes the lock and, on
 * the main thread, does the setup if there is no handler yet. Setup takes the settings, lays the
 * device's stored tags and types over them and then installs the handler. Writing itself happens
 * after the lock is released.
 */
#include "framework/log/LogUtility.h"

#include <mutex>

#include "engine/base/Platform.h"
#include "engine/base/Text.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Types.h"
#include "framework/core/ProjectContext.h"
#include "framework/log/FileTraceHandler.h"

namespace VQ::Utils::Logger {
namespace {

constexpr std::string_view enableFileLoggingKey = "EnableFileLogging";
constexpr std::string_view logTagsKey = "LogTags";    // 1|4|100
constexpr std::string_view logTypesKey = "LogTypes";  // Error|Exception

// Its fields are read and changed with Lock held. The lock is recursive because setup asks for tag
// names, may log, and setters call one another, all on the thread that already holds it.
struct State {
  std::recursive_mutex Lock;
  bool IsStarting = false;
  LogSettings Settings;
  std::set<int> Tags;
  std::set<LogType> Types;
  std::unique_ptr<const LogTagUtility> TagNames;
  std::shared_ptr<ITraceHandler> Handler;
};

State& Shared() {
  static auto* state = new State;  // others log until the very end
  return *state;
}

// A stored text replaces the set as a whole. What is no tag is left out, what is no type counts as Error.
template <class T>
std::set<T> Load(std::string_view key, std::set<T> old) {
  std::string text = ProjectContextResolver::DeviceStorage()->GetString(key);
  if (text.empty()) return old;
  std::set<T> stored;
  // For tags, "1|x|4" gives {1, 4}. A text without a single valid tag still replaces the set, with
  // an empty one.
  for (std::string_view part : engine::Split(text, '|')) {
    T value{};
    if constexpr (std::is_enum_v<T>)
      value = LogTypeFactory::Parse(part);
    else if (!engine::Parse(part, value))
      continue;
    stored.insert(value);
  }
  return stored;
}

template <class T>
void Save(std::string_view key, const std::set<T>& values) {
  std::vector<std::string> parts;
  for (const T& value : values) parts.push_back(engine::Print(value));
  ProjectContextResolver::DeviceStorage()->SetString(key, engine::Join(parts, "|"));
}

std::shared_ptr<ITraceHandler> MakeHandler(HandlerType type) {
  switch (type) {
    case HandlerType::EngineHandler:
      return std::make_shared<Handlers::EngineTraceHandler>(ProjectContextResolver::Logger());
    case HandlerType::FileHandler:
      return std::make_shared<Handlers::FileTraceHandler>(ProjectContextResolver::Version().ClientVerString());
    // None ends here too and gets a handler that drops everything.
    default: return std::make_shared<Handlers::EmptyTraceHandler>();
  }
}

// An empty list still gives a real handler, because a null one in State means that setup has yet
// to happen. A single handler is used directly, without a composite around it.
std::shared_ptr<ITraceHandler> MakeHandler(const std::vector<HandlerType>& types) {
  if (types.empty()) return MakeHandler(HandlerType::None);
  if (types.size() == 1) return MakeHandler(types[0]);
  std::vector<std::shared_ptr<ITraceHandler>> handlers;
  for (HandlerType type : types) handlers.push_back(MakeHandler(type));
  return std::make_shared<Handlers::CompositeTraceHandler>(std::move(handlers));
}

template <class T>
std::set<T> SetOf(const std::vector<T>& values) {
  return {values.begin(), values.end()};
}

LogSettings LoadSettings() {
  std::shared_ptr<LogSettings> packaged;
  engine::Guarded([&] {
    engine::Types::Add<LogSettings>();  // whoever reports first comes before everybody's registrations
    packaged = engine::Packages::BuiltIn().Load<LogSettings>("LogSettings");
  });
  // Null when loading failed or found nothing.
  return packaged ? *packaged : LogSettings::CreateDefaultSettings();
}

void Use(State& state, std::shared_ptr<ITraceHandler> handler) {
  // Set before Init runs, so that lines logged by Init already find it.
  state.Handler = std::move(handler);
  state.Handler->Init();
}

// The order matters: the stored texts replace what the settings chose. With AnyTag set and "1|4"
// stored, Tags ends as {1, 4}.
void ApplySettings(State& state, LogSettings settings) {
  state.Settings = std::move(settings);
  state.Types = SetOf(state.Settings.AnyType ? LogUtility::GetAllTypes() : state.Settings.Types);
  state.Tags = SetOf(state.Settings.AnyTag ? LogUtility::GetAllTags() : state.Settings.Tags);
  state.Tags = Load(logTagsKey, state.Tags);
  state.Types = Load(logTypesKey, state.Types);
  // The device's switch replaces the whole list of handlers; the file is not added to them.
  Use(state, ProjectContextResolver::DeviceStorage()->GetBool(enableFileLoggingKey)
                 ? MakeHandler(HandlerType::FileHandler)
                 : MakeHandler(state.Settings.BuildHandlers));
}

// The state with the logger set up, locked. What is reported while that happens finds no handler.
struct Ready {
  // Taken before the constructor's body, so setup runs under it, and held as long as the Ready
  // lives. In `Ready()->Tags` that is until the end of the full expression, so the copy is made
  // under the lock.
  std::unique_lock<std::recursive_mutex> Guard{Shared().Lock};
  State* operator->() const { return &Shared(); }

  Ready() {
    State& state = Shared();
    // IsStarting stops setup from starting again when something logs during it. Other threads
    // never start it: before the first setup they find no handler and empty sets, so only errors
    // and exceptions get through.
    if (state.Handler || state.IsStarting || !engine::IsMainThread()) return;
    state.IsStarting = true;
    engine::Guarded([&] { ApplySettings(state, LoadSettings()); });
    // Setup failed before it had a handler. This one writes to the console alone, and being
    // non-null it keeps each later call from trying the setup again.
    if (!state.Handler) state.Handler = std::make_shared<Handlers::EngineTraceHandler>(nullptr);
    state.IsStarting = false;
  }
};

}  // namespace

LogSettings LogSettings::CreateDefaultSettings() {
  LogSettings settings;
  // The list may stay empty: with AnyTag set, ApplySettings takes every known tag.
  settings.SetTags(true, {});
  settings.SetTypes(false, {LogType::Error, LogType::Exception});
  settings.EditorHandlers = settings.BuildHandlers = {HandlerType::EngineHandler};
  return settings;
}

void LogSettings::Describe(engine::Fields& f){FIELDS(f, Tags, Types, AnyTag, AnyType, EditorHandlers, BuildHandlers)}

LogTagUtility::LogTagUtility() {
  for (const engine::EnumInfo* table : {&LogTag::Table(), ProjectContextResolver::LogTags()}) {
    if (!table) continue;
    for (const auto& [name, value] : table->Members) {
      // Goes straight to the console, since Log would ask for the tag names, which are still being
      // built, and so start building them again without end. It must also come before Set, while
      // the earlier name is still there.
      if (const std::string* known = _names.Find(value))
        engine::Console::Write(LogType::Error, {},
                               engine::Format("Duplicated log tags for {0}: '{1}' and '{2}'", value, name, *known));
      _names.Set(value, std::string(name));
    }
  }
}

// Walks the same map as Names, so equal positions in both lists belong to one tag.
std::vector<int> LogTagUtility::Values() const {
  std::vector<int> values;
  for (const auto& entry : _names) values.push_back(entry.first);
  return values;
}

std::vector<std::string> LogTagUtility::Names() const {
  std::vector<std::string> names;
  for (const auto& entry : _names) names.push_back(entry.second);
  return names;
}

std::string LogTagUtility::GetName(int tag) const {
  const std::string* name = _names.Find(tag);
  return name ? *name : "";
}

std::set<int> LogUtility::ActiveTags() { return Ready()->Tags; }

void LogUtility::SetActiveTags(std::set<int> tags) {
  Ready state;
  state->Tags = std::move(tags);
  Save(logTagsKey, state->Tags);
}

std::set<LogType> LogUtility::ActiveTypes() { return Ready()->Types; }

void LogUtility::SetActiveTypes(std::set<LogType> types) {
  Ready state;
  state->Types = std::move(types);
  Save(logTypesKey, state->Types);
}

// Tells what is stored and not which handler is in use: SetFileHandler leaves this value alone.
bool LogUtility::OverrideFileLoggingEnabled() {
  return ProjectContextResolver::DeviceStorage()->GetBool(enableFileLoggingKey);
}

// Switching on reads the stored tags and types again; switching off changes only the handler and
// keeps the sets as they are.
void LogUtility::SetOverrideFileLoggingEnabled(bool isEnabled) {
  Ready state;
  ProjectContextResolver::DeviceStorage()->SetBool(enableFileLoggingKey, isEnabled);
  if (isEnabled) {
    state->Tags = Load(logTagsKey, state->Tags);
    state->Types = Load(logTypesKey, state->Types);
    SetFileHandler();
  } else {
    Use(Shared(), MakeHandler(state->Settings.BuildHandlers));
  }
}

// Does without Ready, as setup itself needs the names, and so works on any thread. The reference
// is good until Reset drops the table.
const LogTagUtility& LogUtility::TagUtility() {
  std::lock_guard guard(Shared().Lock);
  auto& names = Shared().TagNames;
  if (!names) names = std::make_unique<LogTagUtility>();
  return *names;
}

// The caller gets a share of its own, so the handler survives being replaced during a call. As the
// lock is free by then, handlers must guard their own data.
std::shared_ptr<ITraceHandler> LogUtility::Handler() { return Ready()->Handler; }

void LogUtility::SetFileHandler() {
  Ready state;
  Use(Shared(), MakeHandler(HandlerType::FileHandler));
}

bool LogUtility::IsTagRequired(int tag) { return Ready()->Tags.contains(tag); }
bool LogUtility::IsTypeRequired(LogType type) { return Ready()->Types.contains(type); }

// Leaves the device's storage alone, so stored tags, types and the file switch apply again at the
// next setup.
void LogUtility::Reset() {
  std::lock_guard guard(Shared().Lock);
  Shared().Handler = nullptr;
  Shared().TagNames = nullptr;
}

// Errors pass before any lock is taken. Others need both switches: with the default types a
// Warning is refused whatever its tag.
bool Log::IsTraceRequired(LogType type, int tag) {
  return type == LogType::Error || (LogUtility::IsTypeRequired(type) && LogUtility::IsTagRequired(tag));
}

void Log::Write(int tag, LogType type, const engine::Living* context, std::string_view message) {
  engine::Guarded([&] {
    if (auto handler = LogUtility::Handler())
      handler->Trace(tag, type, context, message);
    else
      engine::Console::Write(type, LogUtility::TagUtility().GetName(tag), message);
  });
}

engine::ExceptionPtr Log::TraceException(engine::ExceptionPtr exception, bool important) {
  // Handlers use the exception without checking it, so null must stop here.
  if (!exception) return exception;
  engine::Guarded([&] {
    if (auto handler = LogUtility::Handler())
      handler->TraceException(exception, important);
    else
      engine::Console::Report(exception);
  });
  return exception;
}

}  // namespace VQ::Utils::Logger
