/*
 * Rigid bodies and joints only register with the space while enabled; it reads their fields,
 * simulates them and moves their objects.
 */
#include "rigid_body.h"

#include "space.h"

namespace engine {

void RigidBody::Enabled() { Space::Instance().Add(*this); }
void RigidBody::Disabled() { Space::Instance().Remove(*this); }
void Joint::Enabled() { Space::Instance().Add(*this); }
void Joint::Disabled() { Space::Instance().Remove(*this); }

COMPONENT(RigidBody, Component, kinematic, continuous, interpolated, mass, drag, angularDrag, bounce, friction)
COMPONENT(Joint, Component, bend, swing, aside, twist)
}  // namespace engine
