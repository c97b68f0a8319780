#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/frames/Tween.h"
#include "game/ui/GameComponent.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

// How far something has come, with "3/10" upon it. `Setup` may be called in every frame with the same values.
class BaseProgressBar : public GameComponent {
 public:
  engine::Handle<engine::Image> ProgressBarBackground;
  engine::Handle<engine::Image> CompleteForeground;  // in place of the bar once all is done
  engine::Handle<engine::Label> ProgressBarText;
  bool SmoothUpdate = false;

  // A total of nothing is complete. A smooth bar moves from where it is, or from its beginning; what it was still doing
  // is brought to its end first, or broken off.
  void Setup(float progress, float total, bool fromZero = false, bool forceKill = false);
  void Setup(const SoftCurrency& progress, const SoftCurrency& total);

  float Progress() const { return _progress; }
  void SetProgress(float progress);  // from 0 to 1, without a word
  bool IsComplete() const { return _progress == 1; }
  void SetText(std::string text);  // in place of the numbers
  void SpriteSetup(std::shared_ptr<engine::Sprite> sprite) { ProgressBarBackground->Sprite = std::move(sprite); }

  void Describe(engine::Fields& f) override;

 protected:
  virtual float Shown() const = 0;
  virtual void Show(float progress) = 0;
  virtual engine::Object& Bar() const = 0;

 private:
  void SetComplete(bool isComplete);

  float _progress = 0;
  bool _isSet = false, _fromZero = false, _forceKill = false;
  engine::Tween _move;
};

class ProgressBar final : public BaseProgressBar {
 public:
  engine::Handle<engine::Image> Foreground;  // of which a share is shown
  void Describe(engine::Fields& f) override;

 private:
  float Shown() const override { return Foreground->Fill; }
  void Show(float progress) override { Foreground->Fill = progress; }
  engine::Object& Bar() const override { return Foreground->Owner(); }
};

// Its bar grows, so that both of its ends stay round.
class SliderProgressBar final : public BaseProgressBar {
 public:
  engine::Handle<engine::Slider> Slider;
  void Describe(engine::Fields& f) override;

 private:
  float Shown() const override { return Slider->Value(); }
  void Show(float progress) override { Slider->SetValue(progress); }
  engine::Object& Bar() const override { return Slider->Owner(); }
};

}  // namespace Verdalis
