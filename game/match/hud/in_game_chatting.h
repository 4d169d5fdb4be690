#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The chat of a match: dead players write to the dead players of their team.
struct InGameChatting : Component {
  Ref<InputField> input;
  Ref<ScrollView> scrollView;
  Ref<Object> contentTr;
  Prototype<Label> itemGrid;                        // a chat line
  std::array<Ref<Object>, 3> inGameChattingBGType;  // free-for-all, red, blue
  bool keepsText = false;                           // on reopening, because the scores closed the chat

  void OnClick_ChattingWindow(bool open);
  void CreateText();  // sends what was typed
  void Typing(bool on);
  void IngameChattingWrite(int relation, const std::string& sender, const std::string& message);

  void Enabled() override;

 private:
  void Write(const std::string& colour, const std::string& name, const std::string& message);
  Routine ScrollUp();
  Rect normalRect;  // position while nobody types
};
