#include "game/weapons/sleeves.h"

#include "game/bodies/equip_manager.h"

COMPONENT(Sleeves, Component, worn)

void Sleeves::Created() {
  for (const Ref<ModelRenderer>& part : worn) part->SetSkeleton(&object());
}
// Bare hands have finer fingers here than on the body.
void Sleeves::Started() {
  static const Asset<Model> bare[] = {AssetCache::Load<Model>("models/man/righthand"),
                                      AssetCache::Load<Model>("models/man/lefthand")};
  const Ref<Weapon> held = object().GetAbove<Weapon>();
  const Ref<Character> whose = held && held->Owner ? held->Owner : Character::MyPlayer;
  const Ref<Equip3> body = whose ? whose->object().Get<Equip3>() : nullptr;
  if (!body) return;
  for (const Ref<ModelRenderer>& part : worn)
    for (const Ref<ModelRenderer>& its : body->SMRs)
      if (its->object().name == part->object().name && its->model && its->model != bare[0] && its->model != bare[1])
        part->SetModel(its->model);
}
