#include "engine/objects/Object.h"

#include "engine/objects/Life.h"

namespace engine {
namespace {

int64_t lastId = 0;
int hierarchyVersion = 1, numberedVersion = 0;

// Seen from the front a half turn about x or y turns what is below it the other way round.
float Handedness(Vector3 degrees) {
  Matrix turned = Matrix::Place({}, {degrees.X, degrees.Y, 0}, {1, 1});
  return turned.A * turned.D < 0 ? -1.0f : 1.0f;
}

float Divide(float value, float by) { return by == 0 ? value : value / by; }

}  // namespace

void Placer::Place(Object& object, Vector2 localPosition) {
  if (object._position.Flat() == localPosition) return;
  object._position = {localPosition.X, localPosition.Y, object._position.Z};
  object.WasMoved();
}

void Placer::Place(Object& object, Vector2 localPosition, Vector3 localScale) {
  Place(object, localPosition);
  if (object._scale == localScale) return;
  object._scale = localScale;
  object.WasMoved();
}

Object::Object(std::string name) : _name(std::move(name)), _id(++lastId) {}

Object::~Object() {
  std::for_each(_children.rbegin(), _children.rend(), [](Object* each) { delete each; });
  while (!_components.empty()) _components.pop_back();
}

Object* Object::Make(std::string name, Object* parent) {
  return Life::Join(Life::MakeLoose(std::move(name)), parent, parent ? nullptr : Scenes::Active());
}

std::string Object::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

bool Object::IsActive() const {
  const Object* top = this;
  for (; top->_isActive && top->_parent; top = top->_parent) {
  }
  return top->_isActive && top->_scene && top->_scene->_isUp;
}

void Object::SetActive(bool isActive) {
  if (_isActive == isActive) return;
  _isActive = isActive;
  TellParent();
  Life::Attend({this});
}

void Object::Destroy() { Life::End(*this); }

Component* Object::Attach(std::unique_ptr<Component> component) {
  Handle<Component> attached = component.get();
  component->_owner = this;
  if (auto* placer = dynamic_cast<Placer*>(component.get())) _placer = placer;
  _components.push_back(std::move(component));
  ++hierarchyVersion;
  Life::Attend(*attached);
  return attached.Get();
}

// --- Hierarchy

Scene* Object::OwnScene() const { return _parent ? _parent->OwnScene() : _scene; }

std::vector<Object*>& Object::Siblings() const { return _parent ? _parent->_children : _scene->_roots; }

void Object::TellParent() const {
  if (_parent && _parent->_placer) _parent->_placer->ChildrenChanged();
}

void Object::Leave() {
  std::erase(Siblings(), this);
  TellParent();
  _parent = nullptr;
  _scene = nullptr;
}

void Object::Enter(Object* parent, Scene* scene) {
  _parent = parent;
  _scene = scene;
  Siblings().push_back(this);
  _isDying = parent ? parent->_isDying : scene->_isDying;
  ++hierarchyVersion;
  TellParent();
  WasMoved();
}

void Object::SetParent(Object* parent, KeepPlace keep) {
  if (parent == _parent || _isDying || (parent && (parent->_isDying || parent->IsBelow(*this)))) return;
  bool wasActive = IsActive();
  Vector3 position, rotation, scale;
  if (keep == KeepPlace::World) position = Position(), rotation = Rotation(), scale = Scale();
  Scene* scene = parent ? nullptr : OwnScene();
  Leave();
  Enter(parent, scene);
  if (keep == KeepPlace::World) {
    SetScale(scale);
    SetRotation(rotation);
    SetPosition(position);
  }
  if (IsActive() != wasActive) Life::Attend({this});
}

void Object::SurviveSceneLoads() {
  if (_parent) {
    Console::Write(LogType::Warning, "Objects", "Only an object at the top can survive scene loads", Path());
  } else if (!_isDying && _scene != &Life::Lasting()) {
    bool wasActive = IsActive();  // not in a scene that is still on its way
    Leave();
    Enter(nullptr, &Life::Lasting());
    if (IsActive() != wasActive) Life::Attend({this});
  }
}

int Object::Place() const {
  if (!_parent && !_scene) return 0;  // still being built
  const std::vector<Object*>& siblings = Siblings();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetPlace(int place) {
  std::vector<Object*>& siblings = Siblings();
  auto from = siblings.begin() + Place();
  auto to = siblings.begin() + std::clamp(place, 0, static_cast<int>(siblings.size()) - 1);
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
  ++hierarchyVersion;
  TellParent();
}

void Object::SetLast() { SetPlace(static_cast<int>(Siblings().size())); }

bool Object::IsBelow(const Object& other) const {
  const Object* object = this;
  while (object && object != &other) object = object->_parent;
  return object != nullptr;
}

Object* Object::Find(std::string_view path) const {
  std::string_view name = path.substr(0, path.find('/'));
  for (Object* each : _children)
    if (each->_name == name && (!each->_isDying || _isDying)) {
      if (name.size() == path.size()) return each;
      if (Object* found = each->Find(path.substr(name.size() + 1))) return found;
    }
  return nullptr;
}

int Object::HierarchyVersion() { return hierarchyVersion; }

int Object::Order() const {
  if (std::exchange(numberedVersion, hierarchyVersion) != hierarchyVersion) {
    int next = 0;
    auto number = [&](auto& self, const std::vector<Object*>& siblings) -> void {
      for (Object* each : siblings) {
        each->_order = ++next;
        self(self, each->_children);
      }
    };
    number(number, Scenes::Roots());
  }
  return _order;
}

// --- Place

void Object::EnsurePlaced() const {
  if (_parent) _parent->EnsurePlaced();
  if (_placer) _placer->EnsurePlaced();
}

void Object::WasMoved() {
  if (std::exchange(_isPlaceStale, true)) return;
  for (Object* each : _children) each->WasMoved();
}

Vector3 Object::LocalPosition() const {
  if (_placer) _placer->EnsurePlaced();
  return _position;
}
Vector3 Object::LocalScale() const {
  if (_placer) _placer->EnsurePlaced();
  return _scale;
}

void Object::SetLocalPosition(Vector3 position) {
  _position = position;
  WasMoved();
  if (_placer) _placer->WasPlaced(position.Flat());
}
void Object::SetLocalRotation(Vector3 degrees) {
  _rotation = degrees;
  WasMoved();
}
void Object::SetLocalScale(Vector3 scale) {
  _scale = scale;
  WasMoved();
}

Matrix Object::ToParent() const {
  if (_placer) _placer->EnsurePlaced();
  return Matrix::Place(_position.Flat(), _rotation, _scale.Flat());
}

const Matrix& Object::ToWorld() const {
  EnsurePlaced();
  return CurrentToWorld();
}

const Matrix& Object::CurrentToWorld() const {
  if (std::exchange(_isPlaceStale, false)) {
    Matrix toParent = Matrix::Place(_position.Flat(), _rotation, _scale.Flat());
    _toWorld = _parent ? _parent->CurrentToWorld() * toParent : toParent;
  }
  return _toWorld;
}

Vector3 Object::Position() const {
  const Matrix& toWorld = ToWorld();
  Vector3 position(toWorld.X, toWorld.Y);
  for (const Object* each = this; each; each = each->_parent) position.Z += each->_position.Z;
  return position;
}

void Object::SetPosition(Vector3 position) {
  if (!_parent) return SetLocalPosition(position);
  Vector3 local = _parent->ToWorld().Inverse().Apply(position.Flat());
  local.Z = position.Z - _parent->Position().Z;
  SetLocalPosition(local);
}

Vector3 Object::Rotation() const {
  if (!_parent) return _rotation;
  Vector3 above = _parent->Rotation();
  return {above.X + _rotation.X, above.Y + _rotation.Y, above.Z + _rotation.Z * Handedness(above)};
}

void Object::SetRotation(Vector3 degrees) {
  Vector3 above = _parent ? _parent->Rotation() : Vector3();
  SetLocalRotation({degrees.X - above.X, degrees.Y - above.Y, (degrees.Z - above.Z) * Handedness(above)});
}

Vector3 Object::Scale() const {
  Vector3 scale = LocalScale();
  if (!_parent) return scale;
  Vector3 above = _parent->Scale();
  return {above.X * scale.X, above.Y * scale.Y, above.Z * scale.Z};
}

void Object::SetScale(Vector3 scale) {
  Vector3 above = _parent ? _parent->Scale() : Vector3(1, 1, 1);
  SetLocalScale({Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z)});
}

}  // namespace engine
