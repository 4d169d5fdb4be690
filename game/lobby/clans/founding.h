/*
 * Declares a form with a live preview of the name, where the chosen index in each toggle array
 * becomes a setting of the new clan.
 */
#pragma once
#include "engine/ui/toggle.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/clans.h"

// The page for founding a clan.
struct ClanFounding : Component {
  Ref<InputField> createClanName;
  Ref<Label> newInitial, newName;  // preview
  std::array<Ref<Toggle>, 2> joinKindTaps;
  std::array<Ref<Toggle>, 5> limitGradeTaps;

  void Enabled() override;
  void NewName(std::string name);
  void OnClick_CreateClan();

 private:
  Routine Found(std::string name, uint16_t limitGrade, ClanJoinKind joinKind);
};
