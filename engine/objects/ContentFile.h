#pragma once

#include <memory>
#include <string>

#include "engine/objects/Template.h"

namespace engine {

// An XML file that authors wrote: a scene, a template or a data asset. docs/content.md tells its form. What is wrong in
// it is reported when it is loaded, in one line each with file, object, component and field; the rest is still built.
class ContentFile {
 public:
  // Gives the template or the data asset; null when there is none in the file.
  static std::shared_ptr<Asset> Load(const std::string& path);

  explicit ContentFile(std::string path);
  ~ContentFile();

  const std::string& Path() const { return _path; }

  // No moment runs before the objects are put somewhere, or their scene is brought up.
  void Build(Scene& scene) const;
  std::unique_ptr<Object> Build(bool reports) const;
  void Read(DataAsset& asset) const;

 private:
  friend class ContentBuilder;
  struct Document;
  std::string _path;
  std::unique_ptr<Document> _document;
};

// A scene's file as an asset.
class SceneFile : public Asset {
 public:
  static std::shared_ptr<SceneFile> Load(const std::string& path) { return std::make_shared<SceneFile>(path); }

  explicit SceneFile(const std::string& path) : File(path) {}
  const ContentFile File;
};

}  // namespace engine
