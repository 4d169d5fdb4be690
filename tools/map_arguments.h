// The command line of the map tools: [--check] [MAP...]
#pragma once
#include <algorithm>
#include <iostream>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/content.h"
#include "engine/assets/markup.h"
#include "engine/assets/template.h"

struct MapArguments {
  bool checks = false;
  std::vector<std::string> maps;  // default: all

  // Opens the content. Returns nothing if a map doesn't exist.
  static std::optional<MapArguments> Read(int argc, char** argv) {
    using namespace engine;
    MapArguments out{.maps = {argv + 1, argv + argc}};
    out.checks = !out.maps.empty() && out.maps[0] == "--check";
    if (out.checks) out.maps.erase(out.maps.begin());
    Content::Open("content");
    Markup::LoadTheme("theme");
    for (const std::string& map : out.maps) {
      if (Content::Has("maps/" + map, Template::endings)) continue;
      const std::string tool = argv[0];
      std::cerr << "There is no map \"" << map << "\".\n"
                << tool.substr(tool.rfind('/') + 1) << " [--check] [MAP...]\n";
      return {};
    }
    if (out.maps.empty())
      for (const std::string& path : Content::List("maps", Template::endings))
        out.maps.push_back(path.substr(path.rfind('/') + 1));
    return out;
  }
};
