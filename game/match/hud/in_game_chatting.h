#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The chat of a match: the dead write to those of their own side who are dead, too.
struct InGameChatting : Component {
  Ref<InputField> input;
  Ref<ScrollView> scrollView;
  Ref<Object> contentTr;
  Prototype<Label> itemGrid;                        // a line
  std::array<Ref<Object>, 3> inGameChattingBGType;  // alone, red, blue

  void OnClick_ChattingWindow(bool open);
  void CreateText();  // sends what was typed
  void Typing(bool on);
  void IngameChattingWrite(int relation, const std::string& sender, const std::string& message);

  void Enabled() override;

 private:
  void Write(const std::string& colour, const std::string& name, const std::string& message);
  Routine ScrollUp();
  Rect resting;  // while nobody types
};
