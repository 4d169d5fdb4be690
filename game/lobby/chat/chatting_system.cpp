#include "game/lobby/chat/chatting_system.h"

#include "engine/input/keys.h"
#include "engine/ui/find.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/data/word_filter.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/next_chat_row.h"
#include "game/lobby/chat/texts.h"
#include "game/lobby/people/profile.h"
#include "messages/chat.h"

COMPONENT(ChattingSystem, Component, input, chattingWindow, activeChattingBox, whisperdisabledChatAlarm, silence,
          disabledChatIDText, disabledChatText, toWhom, tabs, clanActiveObj, whisperTabAlarm, header, scrollView,
          contentTr, whisperBox, whisperContent, nobody, noLines, itemGrid, whisperObj, OnClick_ChattingWindow,
          OnClick_ChangeTab, CreateText, Typing)

static ChattingManager& Chat() { return ChattingManager::Instance(); }

// ---- updates

void ChattingSystem::Enabled() { CopyBannedWords(); }
void ChattingSystem::Frame() {
  FollowPlayer();
  HandleKeys();
  if (changes != Chat().changes) Refresh();
}
void ChattingSystem::FollowPlayer() {
  Chat().FollowPlayer();
  const bool inRoom = UserInfo::Room().room_id, inClan = UserInfo::User().HasClan();
  const auto all = size_t(ChatTab::All), clan = size_t(ChatTab::Clan), room = size_t(ChatTab::Room);
  if (tabs[clan]->interactable != inClan) {
    tabs[clan]->SetInteractable(inClan);
    Show(clanActiveObj, inClan);
    if (tab == ChatTab::Clan && !inClan) SwitchAudience();
  }
  if (tabs[room]->object().IsActive() == inRoom) return;
  Show(tabs[all], !inRoom);
  Show(tabs[room], inRoom);
  if (tab != ChatTab::Whisper || !chattingWindow->IsActive()) SwitchAudience();
}
// Drops what the player was writing to the room or clan, and stops the typing, so that it doesn't reach anybody else.
void ChattingSystem::SwitchAudience() {
  input->SetText("");
  Select(UserInfo::Room().room_id ? ChatTab::Room : ChatTab::All);
  input->Focus(false);
}

// On a PC, Enter opens the window and focuses the input field.
void ChattingSystem::HandleKeys() {
  const bool typing = std::exchange(wasTyping, bool(InputField::Focused())) || wasTyping;
  if (!Util::IsPC() || typing || !Keys::Pressed(Key::Enter)) return;
  const bool isOpen = chattingWindow->IsActive();
  if (!WhyNotPressed(isOpen ? input->object() : *activeChattingBox).empty()) return;  // something covers it
  if (isOpen) input->Focus(true);
  else OnClick_ChattingWindow(true);
}

// ---- content

void ChattingSystem::Refresh() {
  changes = Chat().changes;
  const ChatLine& newest = Chat().newest;
  disabledChatIDText->SetText(newest.nick);
  disabledChatText->SetText(newest.message);
  Show(silence, newest.message.empty());
  if (chattingWindow->IsActive()) {
    if (tab == ChatTab::Whisper) ShowPartners();
    ShowLines();
  }
  Show(whisperdisabledChatAlarm, Chat().IsUnread());
  Show(whisperTabAlarm, Chat().IsUnread());
}
const ChatLines& ChattingSystem::Lines() const {
  static const ChatLines none;
  if (tab == ChatTab::All) return Chat().all;
  if (tab == ChatTab::Clan) return Chat().clan;
  if (tab == ChatTab::Room) return Chat().room;
  const Whispers* with = FindBy(Chat().whispers, &Whispers::nick, Chat().whisperName);
  return with ? with->said : none;
}
void ChattingSystem::ShowLines() {
  const ChatLines& said = Lines();
  Show(noLines, said.lines.empty() && (tab != ChatTab::Whisper || !Chat().whisperName.empty()));
  const size_t first = said.counter - said.lines.size();
  if (shown < first || shown > said.counter) {
    for (Object* row : contentTr->Children()) row->SetActive(false);
    shown = first;
  }
  if (shown == said.counter) return;
  for (; shown < said.counter; ++shown) NextChatRow(*contentTr, itemGrid)->Init(said.lines[shown - first], tab);
  Run(ScrollToNewest());
}
Routine ChattingSystem::ScrollToNewest() {
  co_await Seconds(.1);  // until the lines are laid out
  scrollView->SetNormalizedPosition({0, 0});
}

// ---- the window

void ChattingSystem::OnClick_ChattingWindow(bool open) {
  if (open == chattingWindow->IsActive()) return;
  Show(chattingWindow, open);
  Show(activeChattingBox, !open);
  input->SetText("");
  const bool inRoom = UserInfo::Room().room_id;
  // In a room, the preview leaves out messages of the channel, so it may be outdated.
  if (!open && !inRoom && !Chat().all.lines.empty()) Chat().newest = Chat().all.lines.back();
  Select(open ? tab : inRoom ? ChatTab::Room : ChatTab::All);
}
void ChattingSystem::OnClick_ChangeTab(int to, bool on) {
  if (on) Select(ChatTab(to));
}
void ChattingSystem::Select(ChatTab to) {
  constexpr int names[] = {Texts::toChannel, Texts::clan, Texts::toRoom, Texts::toOne};
  tab = to;
  tabs[size_t(to)]->SetQuietly(true);
  if (to == ChatTab::Whisper && !FindBy(Chat().whispers, &Whispers::nick, Chat().whisperName))
    Chat().whisperName = Chat().whispers.empty() ? "" : Chat().whispers.front().nick;
  toWhom->SetText(GetText(names[size_t(to)]));
  shown = ~size_t(0);
  UpdateLayout();
  Refresh();
  if (Util::IsPC()) input->Focus(true);  // saves a click; on a phone it would open the keyboard
}

// On a phone the keyboard covers the lower half, so the text and the input field move above it.
void ChattingSystem::Typing(bool on) {
  if (Util::IsPC()) return;
  typing = on;
  UpdateLayout();
  Run(ScrollToNewest());
}
void ChattingSystem::UpdateLayout() {
  constexpr float covered = .56f, edge = 24, tabsHeight = 136, writingHeight = 136, partnersHeight = 120;
  const bool partners = tab == ChatTab::Whisper && !typing;
  Rect window = *chattingWindow->GetRect();
  window.anchorMin.y = typing ? covered : 0;
  chattingWindow->SetRect(window);
  Show(header, !typing);
  Show(whisperBox, partners);
  Rect lines = *scrollView->object().GetRect();
  const float above = (typing ? edge : tabsHeight) + (partners ? partnersHeight : 0);
  lines.size.y = -above - writingHeight;
  lines.at.y = (writingHeight - above) / 2;
  scrollView->object().SetRect(lines);
}

void ChattingSystem::CreateText() {
  const std::string& to = Chat().whisperName;
  if (tab == ChatTab::Whisper && to.empty()) return;  // no player selected
  const std::string text = MaskWords(std::string(Trim(input->text)));
  input->SetText("");
  input->Focus(!text.empty());  // players often write several lines
  if (text.empty()) return;
  Chat().AddSent(tab, to, text);
  if (tab == ChatTab::All) Send(ChatInChannelAllReq{text});
  if (tab == ChatTab::Clan) Send(MessengerExAllChatReq{.text = text});
  if (tab == ChatTab::Room) Send(ChatInRoomAllReq{.text = text});
  if (tab != ChatTab::Whisper) return;
  Send(MessengerExWhisperReq{to, text});
  WarnIfPlayerIsGone(to);  // whispers have no reply
}

// ---- whispers

void ChattingSystem::WhisperSlotOn(const std::string& nick) {
  SelectWhisperUser(nick);
  OnClick_ChattingWindow(true);
}
void ChattingSystem::SelectWhisperUser(const std::string& nick) {
  Chat().ToFront(nick);
  Chat().whisperName = nick;
  Select(ChatTab::Whisper);
}
void ChattingSystem::ShowPartners() {
  const std::string& chosen = Chat().whisperName;
  Chat().MarkRead(chosen);
  if (!chosen.empty()) toWhom->SetText(chosen);
  partners.Fill(whisperContent, whisperObj, Chat().whispers,
                [&](WhisperObj& row, const Whispers& with) { row.Init(with, with.nick == chosen); });
  Show(nobody, Chat().whispers.empty());
}
