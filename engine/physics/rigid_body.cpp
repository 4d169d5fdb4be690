#include "rigid_body.h"

#include "space.h"

namespace engine {

void RigidBody::Enabled() { Space::It().Add(*this); }
void RigidBody::Disabled() { Space::It().Remove(*this); }
void Joint::Enabled() { Space::It().Add(*this); }
void Joint::Disabled() { Space::It().Remove(*this); }

COMPONENT(RigidBody, Component, kinematic, continuous, interpolated, mass, drag, angularDrag, bounce, friction)
COMPONENT(Joint, Component, bend, swing, aside, twist)
}  // namespace engine
