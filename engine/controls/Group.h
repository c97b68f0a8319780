#pragma once

#include "engine/drawing/Drawable.h"

namespace engine {

// Fades everything below its object and switches the controls there off; they still catch the pointer.
class Group : public Component, public FadeScope {
 public:
  float Alpha() const override { return _alpha; }
  void SetAlpha(float alpha) { _alpha = std::clamp(alpha, 0.0f, 1.0f); }
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }

  void Describe(Fields& f) override;

 private:
  float _alpha = 1;
  bool _isInteractable = true;
};

}  // namespace engine
