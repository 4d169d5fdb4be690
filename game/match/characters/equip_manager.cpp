#include "game/match/characters/equip_manager.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/text.h"
#include "game/common/data/csv_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_base.h"
#include "game/match/characters/wardrobe.h"
#include "game/match/weapons/gun_dual.h"

COMPONENT(Equip3, Component, Looks, Bones)

namespace {
using Part = EquipManager::Part;
using Gender = Character::Gender;

constexpr const char* weaponHand = "Bip01 R Grip";
constexpr const char* leftHand = "Bip01 L Hand";

void Show(const Equip3& body) {
  std::vector<Asset<Model>> all;
  for (auto& [part, mesh] : body.SMRs)
    if (mesh) all.push_back(mesh);
  if (body.Side) all.push_back(body.Side);
  body.Looks->SetSkeleton(body.Bones);
  body.Looks->SetModel(Model::Joined(all));
}

void Dress(Equip3& body, const std::vector<Wardrobe::Piece>& pieces) {
  using enum EquipManager::Part;
  body.SMRs.clear();
  for (const Wardrobe::Piece& piece : pieces)
    if (!NameOf(piece.part).empty()) body.SMRs[piece.part] = piece.mesh;
  if (!body.Shows(Head_Set) && !body.Shows(Face)) {
    body.SMRs[Head] = body.Head;
    body.SMRs[Head2] = body.Hair;
  }
  if (body.Shows(Head_Set)) body.SMRs.erase(Face);
  if (body.Shows(Chest_Scabbard)) body.SMRs.try_emplace(Chest_Back);  // leaves no room for the default back item

  for (auto& [mesh, part] : Wardrobe::ownClothes)
    if (!body.Shows(part)) body.SMRs[part] = Wardrobe::FindOwnClothes(body, mesh);
  Show(body);
}

Ref<GunDual> PairOf(const Equip3& body) { return body._Weapon ? body._Weapon->object().Get<GunDual>() : nullptr; }

void RemoveWeapon(Equip3& body) {
  if (!body._Weapon) return;
  if (const Ref<GunDual> pair = PairOf(body)) pair->SetEnable(&pair->object());  // so that both are destroyed together
  body._Weapon->object().SetActive(false);
  World::Destroy(&body._Weapon->object());
  body._Weapon = nullptr;
}

}  // namespace

Gender EquipManager::GetGender(std::string_view character) {
  const std::string isGirl = TableText(CSVList::Force, "FORCENAME", character, "GIRL");
  return isGirl == "1" ? Gender::Woman : isGirl == "0" ? Gender::Man : Gender::None;
}

static std::shared_ptr<Template> BodyOf(const std::string& character) {
  const Gender gender = EquipManager::GetGender(character);
  auto source = gender == Gender::None ? nullptr : Template::Load("Character/" + NameOf(gender));
  if (!source) Log::Once("There is no character called \"" + character + "\".");
  return source;
}
Ref<Object> EquipManager::Create(const std::string& character) {
  if (Util::IsIngame()) return nullptr;  // a match has just begun to load, and would use the body as a player's
  const auto source = BodyOf(character);
  if (!source) return nullptr;
  Object* body = source->Make();
  body->GetInDescendants<Animator>()->machine = AssetCache::Load<StateMachine>("animations/Lobby");
  SetHead(*body->Get<Equip3>(), character);
  return body;
}

Asset<Picture> EquipManager::FaceOf(uint16_t character, std::span<const int32_t> cids) {
  const auto name =
      CSVManager::Instance().GetStringItem(CSVList::Force, "DEFINEID", std::to_string(character), "FORCENAME");
  if (!name) return nullptr;
  Asset<Picture> defaultFace = UIBase::GetShopImage("Character", *name, true);
  std::string key = *name;
  for (int32_t cid : cids)
    if (cid) key += fmt::format(" {}", cid);
  if (!defaultFace || key == *name) return defaultFace;

  static std::map<std::string, std::weak_ptr<Picture>> portraits;  // only those in use
  Asset<Picture> face = portraits[key].lock();
  if (face) return face;
  const auto source = BodyOf(*name);
  if (!source) return defaultFace;
  Object* body = source->MakeDetached();  // attached to the scene, it would count as a player of the match
  Equip3& clothes = *body->Get<Equip3>();
  SetHead(clothes, *name);
  SetCloth(clothes, cids);
  std::vector<Asset<Model>> head, shoulders;
  for (auto& [part, mesh] : clothes.SMRs)
    if (mesh) (part == Part::Head || part == Part::Head_Set || part == Part::Face ? head : shoulders).push_back(mesh);
  World::Destroy(body);
  portraits[key] = face = defaultFace->WithModels(std::move(head), std::move(shoulders));
  return face;
}
void EquipManager::SetHead(Equip3& body, const std::string& character) {
  body._Name = LowerCase(character);
  body.Head = Wardrobe::FindOwn(body._Name, "head");
  body.Hair = Wardrobe::FindOwn(body._Name, "hair");
  Dress(body, {});
}
void EquipManager::SetCloth(Equip3& body, const std::vector<std::string>& itemcodes) {
  Dress(body, Wardrobe::PiecesOf(body, itemcodes, "ITEMCODE"));
}
void EquipManager::SetCloth(Equip3& body, std::span<const int32_t> cids) {
  std::vector<std::string> worn;
  for (int32_t cid : cids)
    if (cid) worn.push_back(std::to_string(cid));
  Dress(body, Wardrobe::PiecesOf(body, worn, "CID"));
}

void EquipManager::SetTeam(Equip3& body, Colour colour) {
  body.Looks->team = colour;
  body.Side = AssetCache::Load<Model>("models/man/side");
  Show(body);
}
void EquipManager::SetEdge(Equip3& body, Colour colour) { body.Looks->edge = colour; }

void EquipManager::SetWeapon(Equip3& body, const std::string& itemcode) {
  RemoveWeapon(body);
  const auto name = CSVManager::Instance().GetStringItem(CSVList::Weapon, "ITEMCODE", itemcode, "NAME");
  const auto source = name && !itemcode.empty() ? Template::Load("Weapon/" + *name) : nullptr;
  if (source) body._Weapon = source->Make<Weapon>(body.object().Find(weaponHand).get());
  if (body._Weapon) body._Weapon->object().SetLayer(body.object().Layer(), true);
  if (const Ref<GunDual> pair = PairOf(body)) pair->SetEnable(body.object().Find(leftHand));
  body.object().GetInDescendants<Animator>()->Set("WeaponType", body._Weapon ? float(body._Weapon->WeaponType) : 0);
}
