#pragma once
#include "sim/base/Strings.h"

// Whom the town hires for a day. Any of them may get any job.
namespace Dravo::Sim {

struct Worker {
  Id sprite, name;
  bool glides = false;  // her skirt hides her steps: she looks best at work that is done in one place
};
inline constexpr Worker HiredMen[] = {
    {"CH:TV09", "Wes Hadley"}, {"CH:TV10", "Harlan Whitlow"}, {"CH:TV11", "Gus Fenner"},  {"CH:TV03", "Zeke Larkin"},
    {"CH:TV17", "Olaf Lund"},  {"CH:TV18", "Pete Sawyer"},    {"CH:TV20", "Caleb Dewey"}, {"CH:TV24", "Mick Doolin"}};
inline constexpr Worker HiredWomen[] = {{"CH:TV25", "Martha Bell", true},
                                        {"CH:TV26", "Sarah Pruitt"},
                                        {"CH:TV27", "Ada Whitlow"},
                                        {"CH:TV28", "Rosa Delgado", true}};

}  // namespace Dravo::Sim
