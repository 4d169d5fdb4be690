#pragma once
#include "engine/core/steps.h"
#include "game/ground/data/singleton.h"

// The player's character in the lobby: it stands in the yard, follows to other screens and turns under the finger.
struct LobbyCharacter : MonoSingleTon<LobbyCharacter> {
  enum class Page { None, MainLobby, Shop, Inventory, Profile, Weapons, Settings, Described };
  Ref<Object> characterObj, characterObjBottom;  // and what marks its place on the ground
  Ref<Object> profileCharObj;                    // somebody else's, for the profile card
  std::string name;                              // what the player's own is called

  static Steps MakeCharacter();  // before the home opens
  void ViewCharacter(bool destroyCheck);
  void CreateCharacter(const std::string& name);  // unless it is there
  void SpawnCharacter(const std::string& name, bool destroyCheck);
  void SpawnProfile(const std::string& name, const std::string& weaponCode, const std::vector<std::string>& itemcodes);
  void DestroyProfileObj();
  void CharacterObjSetting(Page page, bool isMyProfile);
  Page CharacterPage() const { return page; }
  void CharacterObjOnOff(bool on);
  void Frame() override;  // turns it under the finger

 private:
  Page page = Page::MainLobby;
  Ref<Object> turned;
  float dragFrom = 0;
  bool dragged = false;
};
