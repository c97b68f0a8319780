#pragma once

#include <string>
#include <string_view>

namespace Verdalis {

// Who works somewhere on the farm, as saves and events name him: a robot by its own name, "farmer", or empty when
// nobody does.
class WorkerName {
 public:
  WorkerName() = default;
  WorkerName(std::string name) : _name(std::move(name)) {}
  WorkerName(const char* name) : _name(name) {}
  static WorkerName Farmer() { return "farmer"; }

  bool IsNobody() const { return _name.empty(); }
  bool IsSomebody() const { return !IsNobody(); }
  bool IsFarmer() const { return _name == "farmer"; }
  bool IsRobot() const { return !IsNobody() && !IsFarmer(); }

  operator const std::string&() const { return _name; }
  friend bool operator==(const WorkerName&, const WorkerName&) = default;

 private:
  std::string _name;
};

inline bool Parse(std::string_view text, WorkerName& name) {
  name = std::string(text);
  return true;
}
inline std::string Print(const WorkerName& name) { return name; }

}  // namespace Verdalis
