#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/texts.h"
#include "game/common/ui/ui_manager.h"

ENUM(TextUIType, int, Netwrok = 10, None)
ENUM(LoadingType, int, Network, Loading, Login)

using ButtonCallback = std::function<void(bool isOK)>;

// A title, a text and one or two buttons. There is only one message box. A new message replaces the current one, except
// for a lost connection, which stays until it is answered. The box closes before it calls back, so that the callback
// can open the next one.
struct TextUI : UIBase {
  Ref<Label> title, text;
  Ref<Object> window;
  Ref<Object> ButtonType[2];  // one button, two buttons
  Ref<Label> buttonsTwo[2];

  void OnOpen(Text newTitle, Text newText);
  void OnOpen(Text newTitle, Text newText, ButtonCallback answer);
  void OnOpen(Text newTitle, Text newText, TextUIType type, ButtonCallback answer);
  void OnOpen(Text newTitle, Text newText, Text yes, Text no, ButtonCallback answer);
  void OnClose() override;
  void Onclick_OK() { Answer(true); }
  void Onclick_Cancel() { Answer(false); }
  static bool AnswerBackKey();  // presses Cancel, or OK if that is the only button; false if no message is open

 private:
  bool Fill(const Text& newTitle, const Text& newText, bool hasTwoButtons, ButtonCallback answer);
  void Answer(bool ok);
  ButtonCallback callback;
  bool connectionLost = false;
  Ref<InputField> interrupted;  // gets the keyboard back when the box closes
};
template <class... A>
void OpenTextUI(A&&... args) {
  UIManager::ShowUI<TextUI>(std::forward<A>(args)...);
}

// Shows the message for a request's result; does nothing if the result isn't in the table.
//
//   ShowResultText(Texts::channel, reply.result, {{OnlyBeginners, Texts::onlyBeginners}, {Full, Texts::noFreeSlot}});
template <class Result>
void ShowResultText(int title, Result result,
                    std::initializer_list<std::pair<std::type_identity_t<Result>, int>> texts) {
  for (auto& [meant, text] : texts)
    if (meant == result) return OpenTextUI(title, text);
}

// Shows a message until the player closes it. The result is false if something else closes or replaces it.
RoutineOf<bool> ShowUntilRead(Text title, Text text);

// Asks the player a question. The result is also false if another message replaces the question.
//
//   if (co_await Confirm(Texts::quitGame, Texts::wantToQuit, Texts::yes, Texts::no)) Quit();
RoutineOf<bool> Confirm(Text title, Text text, Text yes, Text no);

// The spinner that covers the screen while the game waits. With `Loading` it ends after a timeout, with a message;
// otherwise it stays until it is closed.
struct Popup_LoadingUI : UIBase {
  Ref<Object> LoadingImage, textBG;
  Ref<Label> info;

  void OnOpen() override { OnOpen(type); }
  void OnOpen(LoadingType newType);
  void OnClose() override;  // the spinner stays visible as long as a Spinner exists
  void SetText(int id);
  static bool IsOnTop();  // open, and not covered by a message

 private:
  friend class Spinner;
  void Appear();
  void Disappear();
  Routine TimeOut();
  Routine Rotate();
  RoutineHandle timeOut, rotation;
  LoadingType type = LoadingType::Loading;
  float delaytime = 10;
  int spinnerCount = 0;  // number of Spinners
  bool opened = false;   // OnOpen was called, and OnClose hasn't been yet
};

// Shows the spinner for its own lifetime. Routines hold one while they wait.
class Spinner {
 public:
  Spinner();
  ~Spinner();
  Spinner(const Spinner&) = delete;
  double Timeout() const;  // seconds

 private:
  Ref<Popup_LoadingUI> popup;
};

// For the sign-in, where different code opens and closes the spinner.
void OpenLoadingUI(LoadingType type);
void CloseLoading();

// Puts the spinner back in front of a popup that the player hasn't asked for, so that it can't be answered yet.
void RaiseSpinner();

// Asks for confirmation before a download.
struct Popup_ReadyTextUI : UIBase {
  Ref<Label> Title, text;
  Ref<Object> ButtonType[2];
  ButtonCallback callback;

  void OnOpen(std::string newTitle, std::string newText, bool oneButton);
  static RoutineOf<bool> Confirm(std::string title, std::string text);
  void OnClose() override;
  void Onclick_OK();
  void Onclick_Cancel();

 private:
  void Answer(bool ok);
};

struct NoticeUI : UIBase {
  Ref<Object> window;
  Ref<Label> title, text;
  void OnOpen(Text newTitle, Text newText);

 private:
  Routine Appear();
};
void OpenNoticeUI(Text title, Text text);

// A line of text that disappears after a while.
struct Popup_NoticeText : UIBase {
  static constexpr glm::vec2 box{848, 80}, line{1160, 48};  // sizes; a line fits between other elements
  Ref<Object> background;
  Ref<Label> noticeText;
  void OnOpen(const std::string& text, Object& in, float above, float seconds, glm::vec2 size = box);
  void Frame() override;

 private:
  float remaining = 0;  // seconds; doesn't pass while the screen that contains the text is hidden
};
