#pragma once
// Inside the engine only: haze, worked out in small pictures of what the camera sees and laid over the world like land.
#include "engine/Gpu.h"
#include "engine/Scene.h"

namespace Engine {

class HazePicture {
 public:
  ~HazePicture();

  // Four vertices for each rectangle that wants haze. Only paints what is not there yet, and tells whether it did.
  bool Paint(const Haze& haze, const Rect& seen, const std::vector<Vertex>& quads);

  unsigned Array() const { return picture.texture; }
  const Rect& Area() const { return area; }  // of the world that the picture covers

 private:
  void PaintClouds(float size);
  Buffer clouds, picture;
  Batch batch;
  Rect area;
  Haze painted;  // what the picture shows, and where
  std::vector<Vertex> paintedOn;
  double cloudsUntil = 0;
};

}  // namespace Engine
