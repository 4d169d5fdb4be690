/*
 * Serves the publisher's pages and signs players in on the web. SignIn shows the form until the
 * IdentityService accepts the name and password, then files a ticket in ownersOfTickets and
 * redirects to the landing page. HandleLanding trades the ticket for a signed token, announces it
 * with Expect and passes it to the game through the game's own link scheme. The ticket map is what
 * the two steps share, and a ticket leaves it on first use or when its time is up. Texts are
 * looked up by number in a table that the constructor loads.
 */
#include "servers/sign_in/web_pages.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "messages/md5.h"
#include "messages/sign_in_token.h"
#include "servers/base/secrets.h"

namespace servers {

namespace {

constexpr int tokenSeconds = 300, ticketSeconds = 60;
const std::string landingPath = "/authenticate_v3/VarnIDbyNative.aspx";

// Inserts its three texts as they are, so a value from a request has to go through EscapeHtml
// first, as in Field.
WebAnswer Page(const std::string& title, const std::string& body, const std::string& head = "") {
  return {"<!doctype html><html><head><meta charset=\"utf-8\"><title>" + title + "</title>" + head +
              "</head><body><h1>" + title + "</h1>" + body + "</body></html>",
          "text/html; charset=utf-8"};
}
std::string EscapeHtml(const std::string& text) {
  std::string harmless;
  for (const char c : text) {
    // A double quote, character 34, turns into a numeric reference, so a value can't end the
    // attribute that it stands in.
    const bool isMark = std::string_view("<>&\"'").find(c) != std::string_view::npos;
    harmless += isMark ? "&#" + std::to_string(int(c)) + ";" : std::string(1, c);
  }
  return harmless;
}
WebAnswer Redirect(const std::string& address) {
  return Page("One moment", "", "<meta http-equiv=\"refresh\" content=\"0; url=" + EscapeHtml(address) + "\">");
}
std::string Field(const char* type, const char* name, const std::string& value, const std::string& hint = "") {
  return std::string("<input type=\"") + type + "\" name=\"" + name + "\" value=\"" + EscapeHtml(value) +
         "\" placeholder=\"" + hint + "\">";
}
std::string PathOf(const std::string& address) {
  // Without a double slash the whole text counts as the path; with one, the path starts at the
  // next slash after the host, and is empty if there is none.
  const size_t host = address.find("//"), path = host == address.npos ? 0 : address.find('/', host + 2);
  return path == address.npos ? "" : address.substr(path);
}

}  // namespace

WebPages::WebPages(Shared& shared, IdentityService& identity)
    : shared(shared), identity(identity), texts([&] {
        std::stringstream text;
        text << std::ifstream(shared.options.content + "/CSV/Language.csv").rdbuf();
        return text.str();
      }()) {}

// Serves the file, or its translation into the visitor's language if there is one.
static void Serve(WebServer& web, const std::string& address, const std::filesystem::path& file) {
  // Captures the path by value because the handler outlives this call, and reads the file anew on
  // each request. For terms.html and the language th it prefers terms_th.html.
  web.On(address, "pages", file.stem(), [file](const WebRequest& request) {
    const auto translated = file.parent_path() / (file.stem().string() + "_" + request.language + ".html");
    std::stringstream text;
    text << std::ifstream(std::filesystem::exists(translated) ? translated : file).rdbuf();
    return WebAnswer{text.str(), "text/html; charset=utf-8"};
  });
}
void WebPages::OpenDocuments(WebServer& web) {
  const std::filesystem::path folder = std::filesystem::path(shared.options.content) / "pages";
  Serve(web, "/TermsAndService/Terms of service.html", folder / "terms.html");
  Serve(web, "/TermsAndService/Privacy policy.html", folder / "privacy.html");
  Serve(web, "/events.html", folder / "events.html");
}
void WebPages::Open(WebServer& web) {
  const std::filesystem::path folder = std::filesystem::path(shared.options.content) / "pages";
  std::error_code ignored;
  // With the error code, a missing folder gives an empty loop instead of an exception.
  for (auto& file : std::filesystem::directory_iterator(folder, ignored))
    Serve(web, "/pages/" + file.path().filename().string(), file.path());
  web.On("/signout", "pages", "signout", [](const WebRequest& request) {
    const std::string next = PathOf(request["return_to"]);  // only to our own pages
    return next.starts_with("/signin?") ? Redirect(next) : WebAnswer{"not found\n", "text/plain", 404};
  });
  web.OnDeferred("/signin", "pages", "signin",
                 [this](const WebRequest& request, const auto& reply) { SignIn(request, reply); });
  web.On(landingPath, "pages", "landing", [this](const WebRequest& request) { return HandleLanding(request); });
}

std::string WebPages::Localised(const WebRequest& to, int text) const {
  const auto row = texts.Find("Id", std::to_string(text));
  if (!row) return "";
  std::string own = row->Text(to.language == "th" ? "Thai" : to.language == "fi" ? "Filipino" : "English");
  if (own.empty()) own = row->Text("English");
  // The table writes a line break as a backslash and an n, two characters, which become one break
  // tag.
  for (size_t at = 0; (at = own.find("\\n", at)) != own.npos;) own.replace(at, 2, "<br>");
  return own;
}
WebAnswer WebPages::Form(const WebRequest& request, int note) const {
  constexpr int signIn = 5008, id = 5006, password = 5007, noAccount = 5048;
  // The hidden field carries redirect_uri into the next request, which SignIn would otherwise turn
  // away; the name is filled in again, the password never.
  return Page(Localised(request, signIn),
              "<p>" + Localised(request, note) + "</p><form method=\"post\" action=\"/signin\">" +
                  Field("hidden", "redirect_uri", request["redirect_uri"]) +
                  Field("text", "id", request["id"], Localised(request, id)) +
                  Field("password", "password", "", Localised(request, password)) + "<button>" +
                  Localised(request, signIn) + "</button></form><a href=\"/pages/account.html\">" +
                  Localised(request, noAccount) + "</a>");
}

void WebPages::SignIn(const WebRequest& request, const WebServer::Reply& reply) {
  constexpr int idAndPassword = 5005, wrongPassword = 3438, unknownAccount = 3437, tryAgain = 2047;
  const std::string landing = PathOf(request["redirect_uri"]);
  if (landing != landingPath) return reply({"not found\n", "text/plain", 404});
  if (request["id"].empty()) return reply(Form(request, idAndPassword));
  // The wording decides the note: a reason that starts with Username shows unknownAccount, others
  // tryAgain. Keep it in step with IdentityService::WhyRefused.
  if (const std::string why = identity.WhyRefused(request, request["id"]); !why.empty())
    return reply(Form(request, why.starts_with("Username") ? unknownAccount : tryAgain));
  // The callback may run after SignIn has returned, so it holds copies of the request, the reply
  // and the path.
  identity.CheckPassword(request.address, request["id"], Md5Text(request["password"]),
                         [this, request, reply, landing](const Account* account) {
                           if (!account) return reply(Form(request, wrongPassword));
                           const std::string ticket = RandomText(16);
                           ownersOfTickets[ticket] = account->name;
                           shared.network.After(ticketSeconds, [this, ticket] { ownersOfTickets.erase(ticket); });
                           reply(Redirect(landing + "?ticket=" + ticket));
                         });
}
WebAnswer WebPages::HandleLanding(const WebRequest& request) {
  constexpr int failed = 5029;
  const auto ticket = ownersOfTickets.extract(request["ticket"]);  // valid once
  if (!ticket) return Page(Localised(request, failed), "");
  const VarnIDLoginInfo info{ticket.mapped(), shared.clock.Now() + tokenSeconds};
  // Announced before the redirect, so the service knows of the sign-in by the time the game shows
  // its token.
  identity.Expect(info);
  return Redirect("saltyard://signed-in?result=true&access_token=" + info.Sign(shared.options.identitySecret));
}

}  // namespace servers
