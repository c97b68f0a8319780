#include "framework/core/ProjectContext.h"

#include <mutex>

namespace VQ {
namespace {

struct State {
  std::recursive_mutex Lock;
  std::function<ProjectContext()> Make;
  std::shared_ptr<const ProjectContext> Context;
  bool IsBeingMade = false;
};

State& Shared() {
  static auto* state = new State;  // the logger reads it until the very end
  return *state;
}

}  // namespace

void ProjectContextResolver::Register(std::function<ProjectContext()> make) {
  std::lock_guard guard(Shared().Lock);
  Shared().Make = std::move(make);
  Shared().Context = nullptr;
}

std::shared_ptr<const ProjectContext> ProjectContextResolver::Resolved() {
  State& state = Shared();
  std::lock_guard guard(state.Lock);
  if (state.Context) return state.Context;
  // Whoever reports something while the context is being made goes on without one.
  if (state.IsBeingMade) return std::make_shared<ProjectContext>();
  state.IsBeingMade = true;
  ProjectContext context;
  if (state.Make) engine::Guarded([&] { context = state.Make(); });
  state.Context = std::make_shared<ProjectContext>(std::move(context));
  state.IsBeingMade = false;
  return state.Context;
}

}  // namespace VQ
