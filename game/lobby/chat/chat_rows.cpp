#include "game/lobby/chat/chat_rows.h"

#include "game/common/data/language.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/chat/texts.h"
#include "game/lobby/people/profile.h"
#include "game/match/characters/faces.h"

COMPONENT(ChatRow, Component, id, message, OnClick_Writer)
COMPONENT(WhisperObj, Component, idText, face, selectImage, alamImage, OnClick_WhisperUserSelect, OnClick_WhisperEnd)

void ChatRow::Init(const ChatLine& line, ChatTab in) {
  static constexpr struct {
    int tag;
    const char *colour, *inAllTab;
  } looks[] = {{Texts::fromChannel, "#9dc3e6", "#9dc3e6"},
               {Texts::fromClan, "#f4b183", "#f1ac51"},
               {Texts::fromRoom, "#f1ac51", "#f1ac51"},
               {Texts::whispered, "#fb7dda", "#fb7dda"}};
  const auto& look = looks[size_t(line.from)];
  Colour colour;
  Colour::Read(line.own ? "#a9cd8e" : in == ChatTab::All ? look.inAllTab : look.colour, colour);
  id->SetColour(colour);
  id->SetText(GetText(look.tag) + "\t" + line.nick);
  message->SetText(line.message);
  nick = line.nick;
}
void ChatRow::OnClick_Writer() { ShowProfile(nick); }

void WhisperObj::Init(const Whispers& with, bool selected) {
  idText->SetText(with.nick);
  face->SetSprite(FaceOf(with.nick));
  Show(selectImage, selected);
  Show(alamImage, with.unread);
}
void WhisperObj::OnClick_WhisperUserSelect() {
  object().GetInAncestors<ChattingSystem>()->SelectWhisperUser(idText->text);
}
void WhisperObj::OnClick_WhisperEnd() {
  const auto window = object().GetInAncestors<ChattingSystem>();
  if (ChattingManager::Instance().whisperName == idText->text)
    window->input->SetText("");  // it isn't meant for the next player in the list
  ChattingManager::Instance().End(idText->text);
  window->OnClick_ChangeTab(int(ChatTab::Whisper), true);
}
