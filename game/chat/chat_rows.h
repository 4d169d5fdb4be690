#pragma once
#include "engine/ui/widgets.h"
#include "game/chat/chatting_manager.h"

// The next line at the end of a chat: one that is free, else the oldest once there are enough.
template <class Row>
Ref<Row> NextChatRow(Object& list, const Prototype<Row>& row) {
  constexpr size_t most = 200;
  const Ref<Object> oldest = list.Child(0);
  if (!oldest || (oldest->IsActive() && list.Children().size() < most)) return row.Make(&list);
  oldest->SetLast();
  oldest->SetActive(true);
  return oldest->Get<Row>();
}

// A line: who, in the colour of where it was written, and below it what.
struct ChatRow : Component {
  Ref<Label> id, message;

  void Init(const ChatLine& line, ChatTab in);
  void OnClick_Writer();  // his card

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
