#pragma once
#include "engine/audio/audio.h"
#include "engine/ui/widgets.h"
#include "game/ground/ui/option_widgets.h"
#include "game/ground/ui/ui_base.h"

class Option;

// The settings. Each is seen or heard at once and kept at once: by its name, which its buttons or slider have in the
// template.
struct Lobby_OptionUI : UIBase {
  enum Tab { Graphics, Sound, Controls, Account };
  std::vector<Ref<Object>> MainTapMenu, MainTap;
  Ref<OptionDropDown> Language;
  Ref<Object> ReButton, ground, kill;  // what a kill looks and sounds like
  Ref<Button> Bfacebook;               // while the social account is linked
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
  void Feel(const Option& kept, bool isNew);  // else it is only shown
  void DoLanguage(int index);
  void HearRadio();
  Routine SeeKill();
  Routine AskToLogOut();
  int ChooseTab = Account;
  Running killed;
};

void LogOut();  // back to the title, where the player may sign in as somebody else

struct Popup_Account_withdrawal : UIBase {
  void Tuch_withdrawal();

 private:
  Routine Delete();
};
