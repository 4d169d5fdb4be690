#include "game/dev/proving_ground.h"

#include "game/dev/ground_fighter.h"

COMPONENT(ProvingGround, Component, effects, cases, fighters, spots)

static Ref<ProvingGround> shown;

ProvingGround& ProvingGround::It() { return *shown; }
void ProvingGround::Created() { shown = this; }
void ProvingGround::Destroyed() { shown = nullptr; }
