#pragma once
// Inside the engine only: haze, worked out in small pictures of what the camera sees and laid over the world like land.
#include "engine/Gpu.h"
#include "engine/Scene.h"

namespace Engine {

class HazePicture {
 public:
  ~HazePicture();

  // `quads` has four vertices for each rectangle with haze, `seen` is what the camera sees of the world. Paints only
  // when something has changed since the last time, and returns whether it did.
  bool Paint(const Haze& haze, const Rect& seen, const std::vector<Vertex>& quads);

  unsigned Array() const { return picture.texture; }
  const Rect& Area() const { return area; }  // of the world that the picture covers

 private:
  void PaintClouds(float size);
  Buffer clouds, picture;
  Batch batch;
  Rect area;
  Haze painted;                   // what the picture shows
  std::vector<Vertex> paintedOn;  // the quads that it was painted for
  double cloudsUntil = 0;         // when the clouds are painted anew, in seconds of Now()
};

}  // namespace Engine
