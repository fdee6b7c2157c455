#include "sim/state/Events.h"

namespace Dravo::Sim {

SimEvent::SimEvent(const SimEvent& other) = default;
SimEvent::SimEvent(SimEvent&& other) noexcept = default;
SimEvent& SimEvent::operator=(const SimEvent& other) = default;
SimEvent& SimEvent::operator=(SimEvent&& other) noexcept = default;
SimEvent::~SimEvent() = default;

}  // namespace Dravo::Sim
