/*
 * Turns item codes and character names into models for the parts of a body. PiecesOf looks up each
 * item's object name and code in the item table, and Pieces derives one or more mesh names from
 * them. FindMesh tries such a name for the character and then for the gender, using the Library,
 * which merges all clothes templates on first use. Read prepares the same data in small steps, so
 * that dressing finds it loaded.
 */
#include "game/match/characters/wardrobe.h"

#include "engine/core/text.h"
#include "game/common/data/csv_manager.h"

namespace {
using Wardrobe::Piece;
using Part = EquipManager::Part;
using Gender = Character::Gender;

constexpr const char* defaultMan = "deltaforce";  // items name their meshes after this character
constexpr const char* defaultWoman = "sdu";

// The search goes on behind the inserted text, so replacing "hand" with "lefthand" ends after one
// pass although the new text contains "hand" again. The searched text must not be empty, or the
// loop would never end.
std::string Replaced(std::string text, std::string_view what, std::string_view with) {
  for (size_t i = text.find(what); i != text.npos; i = text.find(what, i + with.size()))
    text.replace(i, what.size(), with);
  return text;
}
bool Contains(std::string_view text, std::string_view what) { return text.find(what) != text.npos; }

// The clothes listed in a template: a name, its model, and other models worn with it. Models are loaded when first
// worn. The first entry of a name counts.
struct Clothes {
  static constexpr Content::Endings endings = Template::endings;
  static std::shared_ptr<Clothes> Read(const File& file) {
    auto out = std::make_shared<Clothes>();
    out->Add(Markup::Read(file));
    return out;
  }
  std::map<std::string, std::vector<std::string>, std::less<>> all;

 private:
  // Elements without a model are only groups, so the search descends into them. In an element with
  // a model, the children are the models worn with it.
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

struct Library {
  decltype(Clothes::all) all;

  static std::vector<std::string> Files() {
    std::vector<std::string> files = Content::List("Character", Clothes::endings);
    // The test in lower case also keeps the women's templates, since "woman_" contains "man_".
    std::erase_if(files, [](const std::string& path) { return !Contains(LowerCase(path), "man_"); });
    return files;
  }
  Library() {
    // Inserting keeps names that are already there, so the first template also wins between files.
    for (const std::string& path : Files())
      if (const auto clothes = AssetCache::Load<Clothes>(path)) all.insert(clothes->all.begin(), clothes->all.end());
  }
  static const Library& Get() {
    static const Library library;
    return library;
  }
  // Gives null for an unknown name or when none of its models load. If only some load, the result
  // consists of those.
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
// A body without a character, or with no gender set, gets the woman's default.
const char* DefaultCharacterOf(const Equip3& body) { return GenderOf(body) == Gender::Man ? defaultMan : defaultWoman; }

// The character's own version of a mesh if there is one, otherwise that of the gender.
Asset<Model> FindMesh(const Equip3& body, const std::string& name) {
  // For a body named "sas", "xq_c_deltaforce_legs" is tried as "xq_c_sas_legs" first, then under
  // the default name of the gender. Names without "deltaforce" stay the same in both tries.
  for (const std::string& who : {body._Name, std::string(DefaultCharacterOf(body))})
    if (Asset<Model> mesh = Library::Get().Find(Replaced(name, defaultMan, who))) return mesh;
  return nullptr;
}

// Collects the meshes of one item.
class Pieces {
 public:
  // The item's code decides which parts it covers and how the mesh names are formed. With code 16,
  // "x_hand.FXA" loses its ending and becomes "x_lefthand" and "x_righthand".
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
        // Missing feet still produce a piece without a mesh, which keeps the default feet from
        // showing. Missing legs produce no piece at all.
        AddOrBare("replace", "leftfoot", Foot);
        AddOrBare("replace", "rightfoot", FootRight);
        break;
      default:
        Add("", "", PartOf(code));
    }
  }
  std::vector<Piece> all;

 private:
  // Codes outside this table are the numeric value of the part itself.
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
    // This must come before the calls below, because all three derive their mesh names from the
    // changed name.
    if (GenderOf(body) == Gender::Man && (Contains(name, "viperset") || Contains(name, "platinum_counterterror")))
      name = Replaced(name, "_jacket", "");
    Add("replace", Contains(name, "pink_rabbitset") ? "jacket" : "upperbody", Chest);
    AddOrBare("replace", "leftarm", Arm_Short);
    AddOrBare("replace", "rightarm", Arm_ShortRight);
  }
  void Add(const char* what, const char* with, Part part) {
    // An empty search text means that the name is used as it stands; Replaced can't handle one.
    if (Asset<Model> mesh = FindMesh(body, *what ? Replaced(name, what, with) : name))
      all.push_back({part, std::move(mesh)});
  }
  void AddOrBare(const char* what, const char* with, Part part) {
    all.push_back({part, FindMesh(body, Replaced(name, what, with))});
  }

  // Only a reference, so the body must outlive this object.
  const Equip3& body;
  std::string name;
};

}  // namespace

// Matches the whole name, so that SAS doesn't get the head of SASR.
Asset<Model> Wardrobe::FindOwn(const std::string& character, const char* what) {
  return Library::Get().Find("xq_c_" + character + "_" + what);
}
Asset<Model> Wardrobe::FindOwnClothes(const Equip3& body, const char* mesh) {
  // The name is built with the man's default because that is the part FindMesh replaces.
  return FindMesh(body, std::string("xq_c_") + defaultMan + "_" + mesh);
}

std::vector<Piece> Wardrobe::PiecesOf(const Equip3& body, std::span<const std::string> items, const char* keyColumn) {
  std::vector<Piece> out;
  CSVManager& tables = CSVManager::Instance();
  for (const std::string& key : items) {
    const auto object =
        key.empty() ? std::nullopt : tables.GetStringItem(CSVList::Equipitems, keyColumn, key, "OBJECT");
    // An empty key, or one without an object in the table, adds nothing, and the remaining items
    // are still handled.
    if (!object) continue;
    Pieces pieces(body, *object, tables.GetIntItem(CSVList::Equipitems, keyColumn, key, "CHR_ITEM"));
    std::move(pieces.all.begin(), pieces.all.end(), std::back_inserter(out));
  }
  return out;
}

// The templates come first, because the first FindOwn builds the Library, which needs them all.
// Steps run after this function has returned, so they hold copies of the names. Their results are
// dropped; only the loading matters.
Steps Wardrobe::Read(const std::string& character) {
  Steps steps;
  for (const std::string& clothes : Library::Files())
    steps.push_back([clothes] { AssetCache::Load<Clothes>(clothes); });
  for (const char* part : {"head", "hair"})
    steps.push_back([part, name = LowerCase(character)] { FindOwn(name, part); });
  for (auto& [mesh, part] : ownClothes)
    steps.push_back([mesh = mesh, name = LowerCase(character)] { FindOwn(name, mesh); });
  return steps;
}
