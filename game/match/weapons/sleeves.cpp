/*
 * Binds the sleeve models to the skeleton of this object, then gives each the mesh of the body
 * part with the same name.
 */
#include "game/match/weapons/sleeves.h"

#include "game/match/characters/equip_manager.h"

COMPONENT(Sleeves, Component, worn)

void Sleeves::Created() {
  for (const Ref<ModelRenderer>& part : worn) part->SetSkeleton(&object());
}
void Sleeves::Started() {
  const Ref<Weapon> held = object().GetInAncestors<Weapon>();
  // Arms that aren't below an owned weapon are dressed like the own player.
  const Ref<Character> whose = held && held->Owner ? held->Owner : Character::MyPlayer;
  const Ref<Equip3> body = whose ? whose->object().Get<Equip3>() : nullptr;
  if (!body) return;
  for (auto& [part, mesh] : body->SMRs)
    for (const Ref<ModelRenderer>& own : worn)
      if (mesh && own->object().name == NameOf(part)) own->SetModel(mesh);
}
