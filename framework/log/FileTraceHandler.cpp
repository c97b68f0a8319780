/*
 * Collects log lines in a queue and appends them to a text file in the order they came. A line of
 * another type than Log empties the queue at once; otherwise a keeper object does it by timer and
 * at its destruction. Queue and file share one lock, which is not recursive: Trace, TryToWriteAll
 * and DeInit take it, and the private helpers rely on it being held.
 */
#include "framework/log/FileTraceHandler.h"

#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/objects/Object.h"
#include "framework/log/LogUtility.h"

namespace VQ::Utils::Logger::Handlers {

FileTraceHandler::FileTraceHandler(std::string version) : _version(std::move(version)) {
  engine::DateTime now = engine::Clock::LocalNow();
  _path = engine::Files::DataFolder() /
          engine::Format("QZ_Log_{0}_{1}_{2}_{3}.log", _version, now.Hour(), now.Minute(), now.Second());
}

void FileTraceHandler::Init() {
  {
    // The block frees the lock before the keeper is made: a line logged meanwhile on this thread
    // would lock it a second time in Trace.
    std::lock_guard guard(_lock);
    Append("");
    WriteMessageToFile("START SESSION. v" + _version);
  }
  engine::Object* object = engine::Object::Make("[FileLogger]");
  object->SurviveSceneLoads();
  // The callbacks own the handler, so it outlives its replacement in the logger until the keeper
  // is gone. shared_from_this needs a shared_ptr owner, so this can't move to the constructor.
  object->Add<FileTraceKeeper>()->Init([self = shared_from_this()] { self->TryToWriteAll(); },
                                       [self = shared_from_this()] { self->DeInit(); });
}

void FileTraceHandler::Trace(int tag, engine::LogType type, const engine::Living*, std::string_view message) {
  std::lock_guard guard(_lock);
  _items.push_back({tag, type, std::string(message)});
  if (type != engine::LogType::Log) Flush();
}

void FileTraceHandler::TraceException(const engine::ExceptionPtr& exception, bool important) {
  Trace(LogTag::Utils, engine::LogType::Exception, nullptr,
        engine::Format("Exception (important: {0}): '{1}'", important, exception->Describe()));
}

void FileTraceHandler::TryToWriteAll() {
  std::lock_guard guard(_lock);
  Flush();
}

void FileTraceHandler::DeInit() {
  std::lock_guard guard(_lock);
  Flush();
  WriteMessageToFile("END SESSION");
}

void FileTraceHandler::Flush() {
  for (; !_items.empty(); _items.pop_front()) WriteToFile(_items.front());
}

void FileTraceHandler::WriteToFile(const LogItem& item) {
  std::string time = engine::Print(engine::Clock::LocalNow()).substr(11);
  Append(engine::Format("[D:] {0}; [Tg:] {1}; [Tp:] {2}; [M:] {3}", time, LogUtility::TagUtility().GetName(item.Tag),
                        item.Type, item.Message));
}

void FileTraceHandler::WriteMessageToFile(std::string_view message) {
  std::string time = engine::Print(engine::Clock::LocalNow());  // yyyy-MM-dd HH:mm:ss
  // Turns "2024-03-09 14:05:06" into "03/09/2024 14:05:06"; the last piece brings its own space.
  Append(engine::Format("[D:] {0}/{1}/{2}{3}; [M:] {4}", time.substr(5, 2), time.substr(8, 2), time.substr(0, 4),
                        time.substr(10), message));
}

void FileTraceHandler::Append(std::string_view line) {
  // Opened and closed for each line, so nothing stays in the stream's buffer. A stream that fails
  // to open throws nothing by default.
  std::ofstream(_path, std::ios::app | std::ios::binary) << line << '\n';
}

}  // namespace VQ::Utils::Logger::Handlers
