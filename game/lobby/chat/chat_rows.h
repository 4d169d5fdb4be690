#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/data/chatting_manager.h"

// A line: who, in the colour of where it was written, and below it what.
struct ChatRow : Component {
  Ref<Label> id, message;

  void Init(const ChatLine& line, ChatTab in);
  void OnClick_Writer();  // opens the writer's card

 private:
  std::string nick;
};

// Somebody with whom one whispers.
struct WhisperObj : Component {
  Ref<Label> idText;
  Ref<Image> face;
  Ref<Object> selectImage, alamImage;

  void Init(const Whispers& with, bool selected);
  void OnClick_WhisperUserSelect();
  void OnClick_WhisperEnd();
};
