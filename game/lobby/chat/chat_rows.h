#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/chatting_manager.h"

// A chat line: the sender, coloured by the kind of chat, and the message below.
struct ChatRow : Component {
  Ref<Label> id, message;

  void Init(const ChatLine& line, ChatTab in);
  void OnClick_Writer();  // opens the sender's profile

 private:
  std::string nick;
};

// A conversation in the list of whispers, named after the other player.
struct WhisperObj : Component {
  Ref<Label> idText;
  Ref<Image> face;
  Ref<Object> selectImage, alamImage;

  void Init(const Whispers& with, bool selected);
  void OnClick_WhisperUserSelect();
  void OnClick_WhisperEnd();
};
