#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

void AnswerRequest(const std::string& nickname, bool accept);  // replies to a friend request

// Asks for confirmation before a friend is removed.
struct Popup_Friend_Delete : UIBase {
  Ref<Label> deleteText;

  void OnOpen(const std::string& nickname);
  void OnClick_Delete();

 private:
  std::string parent;
};

// An incoming friend request.
struct Popup_Friend_Invite : UIBase {
  Ref<Label> invite_text;
  Ref<Image> face;

  void OnOpen(const std::string& nickname);
  void OnClick_Accept() { Answer(true); }
  void OnClick_Reject() { Answer(false); }

 private:
  void Answer(bool accept);
  std::string invite_nickname;
};
