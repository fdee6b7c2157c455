#include "forge/Jobs.h"

#include <stdexcept>

#include "engine/Files.h"
#include "forge/interface/Interface.h"

namespace Forge {

void InterfaceJobs(Jobs& jobs, const std::string& resources) {
  const std::optional<std::string> signs = Engine::ReadFile(resources + "/art/signs.art");
  if (!signs) throw std::runtime_error("no art of signs");
  jobs.push_back({"interface/frames", PaintFrames});
  jobs.push_back({"interface/signs", [art = *signs](Engine::PackWriter& writer) { PaintSigns(writer, art); }});
  jobs.push_back({"interface/trail", PaintTrailMap});
}

}  // namespace Forge
