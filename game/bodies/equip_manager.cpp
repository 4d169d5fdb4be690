#include "game/bodies/equip_manager.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/text.h"
#include "game/data/csv_manager.h"
#include "game/data/user_info.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/ui/ui_manager.h"
#include "game/weapons/gun_dual.h"

COMPONENT(Equip3, Component, Looks, Bones)

namespace {
using Part = EquipManager::Part;
using Gender = Character::Gender;

constexpr const char* manOfMeshes = "deltaforce";  // items name their meshes as he wears them
constexpr const char* womanOfMeshes = "sdu";
constexpr const char* weaponHand = "Bip01 R Grip";
constexpr const char* leftHand = "Bip01 L Hand";

std::string Replaced(std::string text, std::string_view what, std::string_view with) {
  for (size_t i = text.find(what); i != text.npos; i = text.find(what, i + with.size()))
    text.replace(i, what.size(), with);
  return text;
}
bool Contains(std::string_view text, std::string_view what) { return text.find(what) != text.npos; }

// What a template lists to wear: a name, its model, and the models worn with it. They are read when somebody first
// wears them. Of one name the first counts.
struct Clothes {
  static constexpr Content::Endings endings = Template::endings;
  static std::shared_ptr<Clothes> Read(const File& file) {
    auto out = std::make_shared<Clothes>();
    out->Add(Markup::Read(file));
    return out;
  }
  std::map<std::string, std::vector<std::string>, std::less<>> all;

 private:
  void Add(const Element& e) {
    if (!e.Has("model")) {
      for (const Element& inside : e.children) Add(inside);
      return;
    }
    std::vector<std::string> models = {std::string(e.Text("model"))};
    for (const Element& with : e.children) models.emplace_back(with.Text("model"));
    all.emplace(e.Text("name"), std::move(models));
  }
};

// All that can be worn: what the templates Character/Man_... and Woman_... hold.
struct Library {
  decltype(Clothes::all) all;

  static std::vector<std::string> Files() {
    std::vector<std::string> files = Content::List("Character", Clothes::endings);
    std::erase_if(files, [](const std::string& path) { return !Contains(LowerCase(path), "man_"); });
    return files;
  }
  Library() {
    for (const std::string& path : Files())
      if (const auto clothes = AssetCache::Load<Clothes>(path)) all.insert(clothes->all.begin(), clothes->all.end());
  }
  static const Library& Get() {
    static const Library library;
    return library;
  }
  Asset<Model> Find(std::string_view name) const {
    const auto i = all.find(name);
    if (i == all.end()) return nullptr;
    std::vector<Asset<Model>> models;
    for (const std::string& path : i->second)
      if (auto model = AssetCache::Load<Model>(path)) models.push_back(std::move(model));
    return models.empty() ? nullptr : models.size() == 1 ? models[0] : Model::Joined(models);
  }
};

Gender GenderOf(const Equip3& body) {
  const Ref<Character> character = body.object().Get<Character>();
  return character ? character->_Gender : Gender::None;
}
const char* FigureOf(const Equip3& body) { return GenderOf(body) == Gender::Man ? manOfMeshes : womanOfMeshes; }

// The character's own version of a piece, if there is one, else that of all men or women.
Asset<Model> FindMesh(const Equip3& body, const std::string& name) {
  for (const std::string& who : {body._Name, std::string(FigureOf(body))})
    if (Asset<Model> mesh = Library::Get().Find(Replaced(name, manOfMeshes, who))) return mesh;
  return nullptr;
}
// SAS must not get the head of SASR: the whole word counts.
Asset<Model> FindOwn(const std::string& character, const char* what) {
  return Library::Get().Find("xq_c_" + character + "_" + what);
}

// What one part of the body shows. Without a mesh it stays bare, and his own clothes leave it so.
struct Info {
  Part part;
  Asset<Model> mesh;
};

// The meshes of one item.
class Pieces {
 public:
  Pieces(const Equip3& body, std::string object, int code) : body(body), name(std::move(object)) {
    using enum EquipManager::Part;
    name = Replaced(Replaced(name, ".FXA", ""), ".fxa", "");
    if (Contains(name, "gray_rabbit")) name = Replaced(name, "gray", "black");
    if (name.empty()) return;
    switch (code) {
      case 16:
        Add("hand", "lefthand", Hand);
        Add("hand", "righthand", HandRight);
        break;
      case 26:
        Add("foot", "leftfoot", Foot);
        Add("foot", "rightfoot", FootRight);
        break;
      case 27:
        Add("foot", "leftfoot", Foot_Add);
        Add("foot", "rightfoot", Foot_AddRight);
        break;
      case 121:
      case 122:
      case 124:
      case 210:
        AddJacket();
        break;
      case 254:
      case 255:
        Add("replace", "legs", Leg);
        Claim("replace", "leftfoot", Foot);
        Claim("replace", "rightfoot", FootRight);
        break;
      default:
        Add("", "", PartOf(code));
    }
  }
  std::vector<Info> all;

 private:
  static Part PartOf(int code) {
    using enum EquipManager::Part;
    const std::pair<int, Part> special[] = {{5, Head_Upper}, {123, Chest},       {212, Head_Set},
                                            {250, Leg},      {251, Leg_Holster}, {256, Leg}};
    for (auto [known, part] : special)
      if (code == known) return part;
    return Part(code);
  }
  void AddJacket() {
    using enum EquipManager::Part;
    if (GenderOf(body) == Gender::Man && (Contains(name, "viperset") || Contains(name, "platinum_counterterror")))
      name = Replaced(name, "_jacket", "");
    Add("replace", Contains(name, "pink_rabbitset") ? "jacket" : "upperbody", Chest);
    Claim("replace", "leftarm", Arm_Short);
    Claim("replace", "rightarm", Arm_ShortRight);
  }
  void Add(const char* what, const char* with, Part part) {
    if (Asset<Model> mesh = FindMesh(body, *what ? Replaced(name, what, with) : name))
      all.push_back({part, std::move(mesh)});
  }
  void Claim(const char* what, const char* with, Part part) {
    all.push_back({part, FindMesh(body, Replaced(name, what, with))});
  }

  const Equip3& body;
  std::string name;
};

void Show(const Equip3& body) {
  std::vector<Asset<Model>> all;
  for (auto& [part, mesh] : body.SMRs)
    if (mesh) all.push_back(mesh);
  if (body.Side) all.push_back(body.Side);
  body.Looks->SetSkeleton(body.Bones);
  body.Looks->SetModel(Model::Joined(all));
}

constexpr std::pair<const char*, Part> ownClothes[] = {
    {"upperbody", Part::Chest},         {"leftarm", Part::Arm_Short},   {"lefthand", Part::Hand},
    {"rightarm", Part::Arm_ShortRight}, {"righthand", Part::HandRight}, {"legs", Part::Leg},
    {"leftfoot", Part::Foot},           {"rightfoot", Part::FootRight}, {"back", Part::Chest_Back}};

void Dress(Equip3& body, const std::vector<Info>& infos) {
  using enum EquipManager::Part;
  body.SMRs.clear();
  for (const Info& info : infos)
    if (!NameOf(info.part).empty()) body.SMRs[info.part] = info.mesh;
  if (!body.Shows(Head_Set) && !body.Shows(Face)) {
    body.SMRs[Head] = body.Head;
    body.SMRs[Head2] = body.Hair;
  }
  if (body.Shows(Head_Set)) body.SMRs.erase(Face);
  if (body.Shows(Chest_Scabbard)) body.SMRs.try_emplace(Chest_Back);  // no room for what is his own there

  for (auto& [mesh, part] : ownClothes)
    if (!body.Shows(part)) body.SMRs[part] = FindMesh(body, std::string("xq_c_") + manOfMeshes + "_" + mesh);
  Show(body);
}

// Items that the table doesn't know are left out.
template <class T>
std::vector<Info> InfosOf(const Equip3& body, std::span<const T> items, const char* keyColumn) {
  std::vector<Info> out;
  for (const T& item : items) {
    std::string key;
    if constexpr (std::is_same_v<T, int32_t>) key = item ? std::to_string(item) : "";
    else key = item;
    if (key.empty()) continue;
    CSVManager& tables = CSVManager::Instance();
    const auto object = tables.GetStringItem(CSVList::Equipitems, keyColumn, key, "OBJECT");
    if (!object) continue;
    Pieces pieces(body, *object, tables.GetIntItem(CSVList::Equipitems, keyColumn, key, "CHR_ITEM"));
    std::move(pieces.all.begin(), pieces.all.end(), std::back_inserter(out));
  }
  return out;
}

Ref<GunDual> PairOf(const Equip3& body) { return body._Weapon ? body._Weapon->object().Get<GunDual>() : nullptr; }

void TakeWeapon(Equip3& body) {
  if (!body._Weapon) return;
  if (const Ref<GunDual> pair = PairOf(body)) pair->SetEnable(&pair->object());  // both end together
  body._Weapon->object().SetActive(false);
  World::Destroy(&body._Weapon->object());
  body._Weapon = nullptr;
}

Ref<Equip3> LobbyBody() {
  const Ref<Object> body = UIManager::GetUI<Lobby_MainUI>(true)->characterObj;
  return body ? body->Get<Equip3>() : nullptr;
}
}  // namespace

Gender EquipManager::GetGender(std::string_view character) {
  constexpr std::string_view men[] = {"SAS", "DELTA", "SSD", "ROKMC",      "SPETSNAZ", "GIGN",
                                      "PSU", "SWAT",  "KSF", "FORCERECON", "GSG9",     "SASR"};
  constexpr std::string_view women[] = {"SDU", "SRG", "SIAM", "EID"};
  if (std::find(std::begin(men), std::end(men), character) != std::end(men)) return Gender::Man;
  return std::find(std::begin(women), std::end(women), character) != std::end(women) ? Gender::Woman : Gender::None;
}

Ref<Object> EquipManager::Create(const std::string& character) {
  const Gender gender = GetGender(character);
  const auto source = gender == Gender::None ? nullptr : Template::Load("Character/" + NameOf(gender));
  if (!source) {
    Log::Once("There is no character called \"" + character + "\".");
    return nullptr;
  }
  Object* body = source->Make();
  body->GetBelow<Animator>()->machine = AssetCache::Load<Machine>("animations/Lobby");
  SetHead(*body->Get<Equip3>(), character);
  return body;
}

Asset<Picture> EquipManager::FaceOf(uint16_t character, std::span<const int32_t> cids) {
  const auto name =
      CSVManager::Instance().GetStringItem(CSVList::Force, "DEFINEID", std::to_string(character), "FORCENAME");
  if (!name) return nullptr;
  Asset<Picture> plain = UIBase::GetShopImage("Character", *name, false);
  std::string who = *name;
  for (int32_t cid : cids)
    if (cid) who += fmt::format(" {}", cid);
  if (!plain || who == *name) return plain;

  static std::map<std::string, std::weak_ptr<Picture>> taken;  // of those that are shown somewhere
  Asset<Picture> face = taken[who].lock();
  if (face) return face;
  const Ref<Object> body = Create(*name);
  if (!body) return plain;
  Equip3& clothes = *body->Get<Equip3>();
  SetCloth(clothes, cids);
  std::vector<Asset<Model>> head, shoulders;
  for (auto& [part, mesh] : clothes.SMRs)
    if (mesh) (part == Part::Head || part == Part::Head_Set || part == Part::Face ? head : shoulders).push_back(mesh);
  World::Destroy(body.get());
  taken[who] = face = plain->Of(std::move(head), std::move(shoulders));
  return face;
}
std::vector<int32_t> EquipManager::OwnCids() {
  std::vector<int32_t> cids;
  for (const std::string& item : GetLobbyCloth())
    cids.push_back(CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", item, "CID"));
  return cids;
}
void EquipManager::SetHead(Equip3& body, const std::string& character) {
  body._Name = LowerCase(character);
  body.Head = FindOwn(body._Name, "head");
  body.Hair = FindOwn(body._Name, "hair");
  Dress(body, {});
}
void EquipManager::SetCloth(Equip3& body, const std::vector<std::string>& itemcodes) {
  Dress(body, InfosOf(body, std::span(itemcodes), "ITEMCODE"));
}
void EquipManager::SetCloth(Equip3& body, std::span<const int32_t> cids) { Dress(body, InfosOf(body, cids, "CID")); }

void EquipManager::SetTeam(Equip3& body, Colour colour) {
  body.Looks->team = colour;
  body.Side = AssetCache::Load<Model>("models/man/side");
  Show(body);
}

void EquipManager::SetWeapon(Equip3& body, const std::string& itemcode) {
  TakeWeapon(body);
  const auto name = CSVManager::Instance().GetStringItem(CSVList::Weapon, "ITEMCODE", itemcode, "NAME");
  const auto source = name && !itemcode.empty() ? Template::Load("Weapon/" + *name) : nullptr;
  if (source) body._Weapon = source->Make<Weapon>(body.object().Find(weaponHand).get());
  if (body._Weapon) body._Weapon->object().SetLayer(body.object().Layer(), true);
  if (const Ref<GunDual> pair = PairOf(body)) pair->SetEnable(body.object().Find(leftHand));
  body.object().GetBelow<Animator>()->Set("WeaponType", body._Weapon ? float(body._Weapon->WeaponType) : 0);
}

void EquipManager::SetLobbyCloth(const std::vector<std::string>& itemcodes) {
  if (const Ref<Equip3> body = LobbyBody()) SetCloth(*body, itemcodes);
}
void EquipManager::SetLobbyWeapon(const std::string& itemcode) {
  if (const Ref<Equip3> body = LobbyBody()) SetWeapon(*body, itemcode);
}
void EquipManager::SetLobbyOrigin(bool isShopOff) {
  const XQ_CHARACTER* own = UserInfo::User().MainCharacter();
  if (!own) return;
  const auto name =
      CSVManager::Instance().GetStringItem(CSVList::CharacterShopList, "CID", std::to_string(own->army), "NAME");
  UIManager::GetUI<Lobby_MainUI>(true)->SpawnCharacter(name.value_or(""), isShopOff);
}

Steps EquipManager::MakeLobbyBody(const std::string& character) {
  Steps steps;
  for (const std::string& clothes : Library::Files())
    steps.push_back([clothes] { AssetCache::Load<Clothes>(clothes); });
  for (const char* motions : {"animations/Body", "animations/Lobby"})
    steps.push_back([motions] { AssetCache::Load<Machine>(motions); });
  for (const char* part : {"head", "hair"})
    steps.push_back([part, name = LowerCase(character)] { FindOwn(name, part); });
  for (auto& [mesh, part] : ownClothes)
    steps.push_back([mesh = mesh, name = LowerCase(character)] { FindOwn(name, mesh); });
  steps.push_back([character] { UIManager::GetUI<Lobby_MainUI>(true)->CreateCharacter(character); });
  for (const std::string& item : GetLobbyCloth())
    steps.push_back([item] {
      if (const Ref<Equip3> body = LobbyBody()) InfosOf(*body, std::span(&item, 1), "ITEMCODE");
    });
  steps.push_back([] { SetLobbyWeapon(); });
  return steps;
}
std::vector<std::string> EquipManager::GetLobbyCloth() {
  std::vector<std::string> out;
  if (const XQ_CHARACTER* own = UserInfo::User().MainCharacter())
    for (const XQ_ITEM& item : own->character_equip_item) out.push_back(item.itemcode);
  return out;
}
std::string EquipManager::GetLobbyWeapon() {
  const LobbyUserData& user = UserInfo::User();
  const auto set = size_t(user.weaponType <= 3 ? std::max(0, user.nowViewWeaponType) : 0);
  if (set >= user.xq_ware.size()) return "";
  const XQ_ITEM* item = user.xq_item.Find(user.xq_ware[set].iware[XQ_WARE::Main]);
  return item && item->duration ? item->itemcode : "";
}
