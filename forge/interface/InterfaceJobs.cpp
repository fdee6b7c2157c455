#include "forge/Jobs.h"
#include "forge/interface/Interface.h"
#include "forge/items/PixelArt.h"

namespace Forge {

void InterfaceJobs(Jobs& jobs, const std::string& resources) {
  jobs.push_back({"interface/frames", PaintFrames});
  jobs.push_back({"interface/signs",
                  [art = ArtFile(resources, "signs")](Engine::PackWriter& writer) { PaintSigns(writer, art); }});
  jobs.push_back({"interface/trail", PaintTrailMap});
}

}  // namespace Forge
