/*
 * A small browser made of the game's own widgets. Navigate decides where an address leads: to the
 * game as a message, to the system's browser, or to Fetch, which loads the page and passes it to
 * Show. Show creates a row for each visible part, and a click on a row returns through Follow to
 * Navigate, with the form's contents if there is one. The current page, its rows and the history
 * belong together and are changed only along this path.
 */
#include "game/common/platform/simulated_web_view.h"

#include "engine/app/browser.h"
#include "engine/core/screen.h"
#include "engine/core/text.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/platform/texts.h"

COMPONENT(WebPart, Component, text, field, picture, OnClick_Follow)
COMPONENT(SimulatedWebView, Component, lines, scroll, state, heading, text, link, field, secret, submit, picture)

static constexpr std::string_view toGame = "saltyard://";

void WebPart::OnClick_Follow() { object().GetInAncestors<SimulatedWebView>()->Follow(number); }
Routine WebPart::Fetch(std::string from) {
  const WebRequest request = Web::Get(from);
  co_await Until([&] { return request.IsDone(); });
  try {
    // Only a picture that could be read returns here. A failed request, another file type or
    // invalid content ends at the bottom, where the element is hidden.
    if (!request.Failed() && from.ends_with(".png"))
      co_return picture->SetSprite(Picture::Read({.name = from, .bytes = request.Text()}));
  } catch (const BadContent&) {  // the page's picture is invalid
  }
  Hide(this);
}

void SimulatedWebView::SetMargins(int left, int top, int right, int bottom) {
  const glm::vec2 size = Screen::Size();
  // Anchors are fractions of the screen counted from the bottom left. On a screen 2000 high, a top
  // margin of 200 puts the upper edge at 0.9.
  object().SetRect(
      {.anchorMin = glm::vec2(left, bottom) / size, .anchorMax = 1.f - glm::vec2(right, top) / size, .size = {0, 0}});
}

// ---- navigation

void SimulatedWebView::Navigate(const std::string& to, const std::string& form) {
  if (to.starts_with(toGame)) return SendToGame(to.substr(toGame.size()));
  if (!to.starts_with("https://")) return Browser::Open(to);  // as phones do with other schemes
  // Only one page loads at a time, so a slow earlier one can't replace a later one.
  fetching.Stop();
  fetching = Run(Fetch(to, form));
}
Routine SimulatedWebView::Fetch(std::string to, std::string form) {
  // Clears the old page first, so that nothing on it can be clicked while the next one loads.
  Show({});
  state->SetText(GetText(Texts::loading));
  const auto language = TLanguageManager::Chosen();
  Web::SetLanguage(language == TLanguageManager::Language::Thai       ? "th"
                   : language == TLanguageManager::Language::Filipino ? "fil"
                                                                      : "en");
  const WebRequest request = form.empty() ? Web::Get(to) : Web::Post(to, form);
  co_await Until([&] { return request.IsDone(); });
  address = form.empty() ? to : "";  // going back doesn't send a form again
  const std::string html = request.Text();
  state->SetText(html.empty() ? GetText(Texts::noPage) : "");
  WebPage read = WebPage::Read(html, request.Address());
  constexpr int maxRedirects = 10;
  // Nine redirects in a row are followed; the tenth page is shown even if it asks for another,
  // which ends endless loops. Redirects leave the history alone, as only Follow adds to it.
  if (!read.next.empty() && ++redirects < maxRedirects) co_return Navigate(read.next, "");
  Show(std::move(read));
}
void SimulatedWebView::GoBack() {
  if (history.empty()) return;
  redirects = 0;
  // Taken off the history before loading, and the page being left isn't added, so going back
  // repeatedly reaches ever older pages.
  const std::string to = std::move(history.back());
  history.pop_back();
  Navigate(to, "");
}
void SimulatedWebView::SendToGame(const std::string& message) {
  std::string_view rest = message;
  // "login?token=a%26b&new=1" becomes the message "login" with token "a&b" and new "1". Values are
  // unescaped only after splitting, or the escaped "&" would cut the token in two.
  Message parsed{std::string(NextPart(rest, "?"))};
  while (!rest.empty()) {
    std::string_view pair = NextPart(rest, "&");
    const std::string key(NextPart(pair, "="));
    parsed.arguments[key] = Web::Unescape(pair);
  }
  if (onMessage) onMessage(parsed);
}

// ---- the current page

void SimulatedWebView::Show(WebPage shown) {
  for (const auto& part : parts) {
    Hide(part);
    World::Destroy(&part->object());
  }
  parts.clear();
  page = std::move(shown);
  for (size_t i = 0; i < page.parts.size(); ++i) {
    using Kind = WebPage::Kind;
    const WebPage::Part& one = page.parts[i];
    // Hidden parts get no row but are still sent with their form. Rows and page parts therefore
    // count differently, and each row keeps the index of its part in number.
    if (one.kind == Kind::Hidden) continue;
    const Prototype<WebPart>& row = one.kind == Kind::Heading   ? heading
                                    : one.kind == Kind::Link    ? link
                                    : one.kind == Kind::Field   ? field
                                    : one.kind == Kind::Secret  ? secret
                                    : one.kind == Kind::Submit  ? submit
                                    : one.kind == Kind::Picture ? picture
                                                                : text;
    const Ref<WebPart> part = row.Make(lines);
    part->number = i;
    // An input field shows its hint as the label, and its preset text goes into the field itself.
    part->text->SetText(part->field ? one.hint : one.text);
    if (part->field) part->field->SetText(one.text);
    if (part->picture) part->Run(part->Fetch(one.address));
    parts.push_back(part);
  }
  // 1 is the top, where a new page starts.
  scroll->SetNormalizedPosition({0, 1});
}
void SimulatedWebView::Follow(size_t number) {
  const WebPage::Part& pressed = page.parts.at(number);
  std::string form;
  if (pressed.kind != WebPage::Kind::Link) {
    // What the player typed exists only in the widgets, so it is copied into the page before the
    // form is put together.
    for (const auto& part : parts)
      if (part->field) page.parts[part->number].text = part->field->text;
    // Goes through the page rather than the rows to include hidden parts. Only named parts of the
    // pressed button's form count, giving text such as "user=kim&lang=th".
    for (const WebPage::Part& one : page.parts)
      if (one.form == pressed.form && !one.name.empty())
        form += (form.empty() ? "" : "&") + Web::Escape(one.name) + "=" + Web::Escape(one.text);
  }
  redirects = 0;
  // A copy, because loading replaces the page that pressed refers to.
  const std::string to = pressed.address;
  // Links to the game or to other programs leave this page open, so they add nothing to go back
  // to.
  if (!address.empty() && to.starts_with("https://")) history.push_back(address);
  Navigate(to, form);
}
