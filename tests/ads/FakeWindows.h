#pragma once

#include "ads/common/IAdWindow.h"

namespace Tovarel::AdCommon {

// An ad that a test ends as it likes.
struct FakeWindow final : IAdWindow {
  AdUnit Unit;
  std::shared_ptr<IAdUnitHandler> Handler;
  std::vector<FakeWindow*>& Open;

  explicit FakeWindow(std::vector<FakeWindow*>& open) : Open(open) { Open.push_back(this); }
  ~FakeWindow() override { std::erase(Open, this); }
  void InitLoader() override {}
  void Init(AdUnit unit, std::shared_ptr<IAdUnitHandler> handler, std::function<void(float)>) override {
    Unit = std::move(unit);
    Handler = std::move(handler);
  }
};

struct FakeWindows final : IAdWindowManager {
  std::vector<FakeWindow*> Open;
  bool HasTemplate = true;
  std::unique_ptr<IAdWindow> LoadAdWindow() override {
    return HasTemplate ? std::make_unique<FakeWindow>(Open) : nullptr;
  }
  void Close(CloseReason reason) {
    const auto handler = Open.at(0)->Handler;  // as the real one holds it
    handler->OnClose(Open.at(0)->Unit, reason);
  }
};

}  // namespace Tovarel::AdCommon
