#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/lobby/chat/chat_rows.h"

// The lobby's chat: the newest line beside the other buttons, and the window that it opens. It checks the
// ChattingManager and the player's location in every frame, so it needs no notifications.
struct ChattingSystem : Component {
  Ref<InputField> input;
  Ref<Object> chattingWindow, activeChattingBox, whisperdisabledChatAlarm, silence;
  Ref<Label> disabledChatIDText, disabledChatText, toWhom;
  std::array<Ref<Toggle>, 4> tabs;
  Ref<Object> clanActiveObj, whisperTabAlarm, header;
  Ref<ScrollView> scrollView;
  Ref<Object> contentTr, whisperBox, whisperContent, nobody, noLines;
  Prototype<ChatRow> itemGrid;
  Prototype<WhisperObj> whisperObj;

  void Enabled() override;
  void Frame() override;
  void OnClick_ChattingWindow(bool open);
  void OnClick_ChangeTab(int tab, bool on);
  void CreateText();                            // sends the typed text
  void WhisperSlotOn(const std::string& nick);  // opens the window to whisper to this player
  void SelectWhisperUser(const std::string& nick);
  void Typing(bool on);

 private:
  void FollowPlayer();
  void SwitchAudience();
  void HandleKeys();
  void Refresh();
  void ShowLines();
  void ShowPartners();
  void Select(ChatTab to);
  void UpdateLayout();
  const ChatLines& Lines() const;  // of the selected tab
  Routine ScrollToNewest();

  ChatTab tab = ChatTab::All;
  Rows<WhisperObj> partners;
  size_t shown = 0, changes = 0;  // at the last refresh: number of lines shown, and ChattingManager::changes
  bool typing = false, wasTyping = false;
};
