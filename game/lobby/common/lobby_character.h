#pragma once
#include "engine/core/steps.h"
#include "game/common/data/singleton.h"

// The player's character in the lobby. It stands in the yard, is also shown on other screens, and can be turned by
// dragging.
struct LobbyCharacter : MonoSingleTon<LobbyCharacter> {
  enum class Page { None, MainLobby, Shop, Inventory, Profile, Weapons, Settings, Details };
  Ref<Object> characterObj, characterObjBottom;  // and the marker on the ground below it
  Ref<Object> profileCharObj;                    // another player's, for the profile screen
  std::string name;                              // of the player's own character

  static Steps MakeCharacter();  // call it before the home screen opens
  void ViewCharacter(bool destroyCheck);
  void UpdateName();
  void CreateCharacter(const std::string& name);  // no-op if it exists
  void SpawnCharacter(const std::string& name, bool destroyCheck);
  void SpawnProfile(const std::string& name, const std::string& weaponCode, const std::vector<std::string>& itemcodes);
  void DestroyProfileObj();
  void CharacterObjSetting(Page page, bool isMyProfile);
  Page CharacterPage() const { return page; }
  void CharacterObjOnOff(bool on);
  void Frame() override;  // turns the character

 private:
  Page page = Page::MainLobby;
  Ref<Object> turnable;
  float grip = 0;  // yaw that the character has when the finger is at the left edge
  bool isDragging = false;
};
