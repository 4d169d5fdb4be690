#include "localserver/web_pages.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "game/messages/md5.h"
#include "game/messages/sign_in_token.h"
#include "localserver/secrets.h"

namespace localserver {

namespace {

constexpr int tokenSeconds = 300;
const std::string landingPath = "/authenticate_v3/VarnIDbyNative.aspx";

WebAnswer Page(const std::string& title, const std::string& body, const std::string& head = "") {
  return {"<!doctype html><html><head><meta charset=\"utf-8\"><title>" + title + "</title>" + head +
              "</head><body><h1>" + title + "</h1>" + body + "</body></html>",
          "text/html; charset=utf-8"};
}
std::string Harmless(const std::string& text) {
  std::string harmless;
  for (const char c : text) {
    const bool isMark = std::string_view("<>&\"'").find(c) != std::string_view::npos;
    harmless += isMark ? "&#" + std::to_string(int(c)) + ";" : std::string(1, c);
  }
  return harmless;
}
WebAnswer LeadOn(const std::string& address) {
  return Page("One moment", "", "<meta http-equiv=\"refresh\" content=\"0; url=" + Harmless(address) + "\">");
}
std::string Field(const char* type, const char* name, const std::string& value, const std::string& hint = "") {
  return std::string("<input type=\"") + type + "\" name=\"" + name + "\" value=\"" + Harmless(value) +
         "\" placeholder=\"" + hint + "\">";
}
WebAnswer Form(const WebRequest& request, const std::string& wrong) {
  const std::string form = "<p>" + (wrong.empty() ? "ID and password of your game account" : wrong) + "</p>" +
                           "<form method=\"post\" action=\"/signin\">";
  return Page("Sign in", form + Field("hidden", "redirect_uri", request["redirect_uri"]) +
                             Field("text", "id", request["id"], "ID") + Field("password", "password", "", "Password") +
                             "<button>Sign in</button></form><a href=\"/pages/account.html\">I have no account</a>");
}
std::string PathOf(const std::string& address) {
  const size_t host = address.find("//"), path = host == address.npos ? 0 : address.find('/', host + 2);
  return path == address.npos ? "" : address.substr(path);
}

}  // namespace

void WebPages::Open(WebServer& web) {
  const std::filesystem::path folder = std::filesystem::path(world.options.content) / "pages";
  std::error_code none;
  for (auto& file : std::filesystem::directory_iterator(folder, none))
    web.On("/pages/" + file.path().filename().string(), "pages", file.path().stem(), [path = file.path()](auto&) {
      std::stringstream text;
      text << std::ifstream(path).rdbuf();
      return WebAnswer{text.str(), "text/html; charset=utf-8"};
    });
  web.On("/signout", "pages", "signout", [](const WebRequest& request) {
    const std::string next = PathOf(request["return_to"]);  // only to a page of ours
    return next.starts_with("/signin?") ? LeadOn(next) : WebAnswer{"not found\n", "text/plain", 404};
  });
  web.OnSlow("/signin", "pages", "signin",
             [this](const WebRequest& request, const auto& reply) { SignIn(request, reply); });
  web.On(landingPath, "pages", "landing", [this](const WebRequest& request) { return Land(request); });
}

void WebPages::SignIn(const WebRequest& request, const WebServer::Reply& reply) {
  const std::string landing = PathOf(request["redirect_uri"]);
  if (landing != landingPath) return reply({"not found\n", "text/plain", 404});
  if (request["id"].empty()) return reply(Form(request, ""));
  identity.CheckPassword(request["id"], Md5Text(request["password"]),
                         [this, request, reply, landing](const Account* account) {
                           if (!account) return reply(Form(request, "The password is wrong."));
                           const std::string ticket = RandomText(16);
                           tickets[ticket] = account->name;
                           reply(LeadOn(landing + "?ticket=" + ticket));
                         });
}
WebAnswer WebPages::Land(const WebRequest& request) {
  const auto ticket = tickets.extract(request["ticket"]);  // good for one token
  if (!ticket) return Page("Sign in", "<p>This page is no longer valid.</p>");
  const VarnIDLoginInfo info{ticket.mapped(), int32_t(world.clock.Now() + tokenSeconds)};
  identity.Expect(info);
  return LeadOn("saltyard://signed-in?result=true&access_token=" + info.Sign(world.options.identitySecret));
}

}  // namespace localserver
