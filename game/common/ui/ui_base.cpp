#include "game/common/ui/ui_base.h"

#include <fmt/format.h>

#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/widgets.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/text_language.h"
#include "game/common/ui/ui_manager.h"

struct TextUI;

COMPONENT(UIBase, Component, MainBG, staysOpen, OnClose, OpenScreen)

// Screens are designed for 1920 x 1080 and stretched to the device's aspect ratio.
void UIBase::SetSize() {
  const glm::vec2 pixels = Screen::Size();
  object().SetRect({.size = {1920, 1080}});
  object().SetLocalRotation({1, 0, 0, 0});
  object().SetLocalScale({glm::vec2(UIManager::Screen_rate) * pixels / glm::vec2(1920, 1080), 1});
}

void UIBase::ToFront() {
  object().SetActive(true);
  object().SetLast();
  const Ref<UIBase> message = UIManager::GetUI(ScreenOf<TextUI>(), false);
  if (message && message->object().IsActive()) message->object().SetLast();  // the player has to answer it first
}
void UIBase::OnClose() { object().SetActive(false); }
void UIBase::OpenScreen(ScreenName screen) { UIManager::OpenUI(screen); }
void UIBase::ResetTextLanguage(Object& in) {
  in.Each<TextLanguage>([](TextLanguage& text) { text.SetText(); });
}

void UIBase::FitToDevice(Object& in) {
  const bool hasKeys = Devices::Kind() == DeviceKind::Desktop;
  if (in.name == "touches") in.SetActive(!hasKeys);
  if (in.name == "keys") in.SetActive(hasKeys);
  for (Object* child : in.Children()) FitToDevice(*child);
}
void UIBase::FitHeight(Object& window, const Label& text) {
  constexpr float maxTextHeight = 480;
  const float padding = window.Size().y - text.object().Size().y;
  window.SetSize({window.Size().x, padding + std::min(text.PreferredSize().y, maxTextHeight)});
}

// ---- pictures

Asset<Picture> UIBase::GetImage(int number, const std::string& name, int size) {
  if ((name == "EmblemImage" || name == "TitleImage") && number > 10000) number = 0;
  std::string file = fmt::format("{}{}", name, number);
  if (name == "RankImage") file = fmt::format("{0}x{0}/{1}{2}", size, size == 66 ? "s_rank_" : "rank_", number);
  if (name == "EmblemImage") file = (size ? fmt::format("{0}x{0}_", size) : "") + fmt::format("emblem_{}", number);
  if (name == "TitleImage") file = (size ? "444x60_" : "") + fmt::format("title_{}", number);
  return GetImage(file, name);
}
Asset<Picture> UIBase::GetImage(const std::string& picture, const std::string& name) {
  return AssetCache::Load<Picture>("UI/Lobby/Image/" + name + "/" + picture);
}
Asset<Picture> UIBase::GetBadge(int number, const std::string& name) {
  if (!number) return nullptr;
  auto badge = GetImage(number, name, 0);
  return badge ? badge : GetImage(0, name, 0);
}
Asset<Picture> UIBase::GetImage_Event(const std::string& imageType, const std::string& itemType,
                                      const std::string& name) {
  return AssetCache::Load<Picture>("Images/Event_Item/" + imageType + "/" + itemType + "/" + name);
}
Asset<Picture> UIBase::GetShopImage(const std::string& type, const std::string& name, bool isShop) {
  return AssetCache::Load<Picture>((isShop ? "Images/Shop/" : "Images/") + type + "/" + name);
}
Asset<Picture> UIBase::GetGoodsImage(const std::string& name) {
  for (const char* kind : {"Item", "Weapon", "Equipment", "Character"})
    if (auto picture = GetShopImage(kind, name, true)) return picture;
  return nullptr;
}
Asset<Picture> UIBase::GetFlag(int index) {
  auto flag = AssetCache::Load<Picture>(fmt::format("Images/Flag/Flag_{}", index > 6 || index < 0 ? 0 : index));
  return flag ? flag : AssetCache::Load<Picture>("Images/Flag/Flag_0");
}
void UIBase::ShowPicture(Image& image, Asset<Picture> picture) {
  Show(&image, bool(picture));
  image.SetSprite(std::move(picture));
}

// ---- money and colours

std::string UIBase::GetMoneyToString(int money) {
  const std::string digits = std::to_string(money);
  return money < 1000 ? digits : GroupDigits(digits);
}
Colour UIBase::NicknameColour(const std::string& code) {
  return returnColor(TableText(CSVList::Colors, "Code", code, "ColorValue"));
}
Colour UIBase::returnColor(std::string_view code) {
  if (code.empty()) return {};
  float parts[3] = {};
  int count = 0;
  for (; !code.empty() && count < 3; ++count)
    if (!ReadNumbers(NextPart(code, "/"), &parts[count], 1))
      return {0, 0, 0};  // invalid codes from a server give black
  return count < 3 ? Colour(0, 0, 0) : Colour(parts[0] / 255, parts[1] / 255, parts[2] / 255);
}
