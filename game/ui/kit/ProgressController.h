#pragma once

#include <functional>

namespace Verdalis {

// How far a run has come, from 0 to 1.
class IProgressController {
 public:
  virtual ~IProgressController() = default;
  virtual void SetProgress(float progress) = 0;
  virtual float UpdateProgress() = 0;  // a frame later
  virtual float GetProgress() const = 0;
};

// Takes the same time for every run.
class ConstantProgressController final : public IProgressController {
 public:
  explicit ConstantProgressController(float seconds) : _seconds(seconds) {}
  void SetProgress(float progress) override;
  float UpdateProgress() override;
  float GetProgress() const override { return _progress; }

 private:
  float _seconds, _progress = 0;
};

// Follows something that runs by itself, as the truck's way.
class ExternalControlledProgress final : public IProgressController {
 public:
  explicit ExternalControlledProgress(std::function<float()> progress) : _progress(std::move(progress)) {}
  void SetProgress(float) override {}
  float UpdateProgress() override { return _progress(); }
  float GetProgress() const override { return _progress(); }

 private:
  std::function<float()> _progress;
};

}  // namespace Verdalis
