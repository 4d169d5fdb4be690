#pragma once
#include "engine/audio/audio.h"
#include "engine/ui/widgets.h"
#include "game/common/ui/option_widgets.h"
#include "game/common/ui/ui_base.h"

class Option;

// The settings. Each change takes effect and is stored at once. Buttons and sliders are connected to an option by its
// name, which the template sets.
struct Lobby_OptionUI : UIBase {
  enum Tab { Graphics, Sound, Controls, Account };
  std::vector<Ref<Object>> MainTapMenu, MainTap;
  Ref<OptionDropDown> Language;
  Ref<Object> ReButton, ground, kill;  // background, preview of the kill effect
  Ref<Button> Bfacebook;               // shown while the social account is linked
  Ref<Label> accountText;
  Ref<AudioSource> radio;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  void Click_Tab(int tab);
  void ResetButton();
  void logOut();
  void FacebookState(bool state);
  void FacebookButtonCheck();

 private:
  void ApplyOption(const Option& option, bool isNew);  // isNew = the player has changed it and gets a preview
  void DoLanguage(int index);
  void PreviewRadio();
  Routine PreviewKill();
  Routine AskToLogOut();
  int ChooseTab = Account;
  RoutineHandle killPreview;
};

void LogOut();  // back to the title, where the player can sign in with another account

struct Popup_Account_withdrawal : UIBase {
  void Tuch_withdrawal();
};
