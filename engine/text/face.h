#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// One font file, opened when it is first needed.
class Face {
 public:
  Face(std::string file, std::string package, float line)
      : line(line), file(std::move(file)), package(std::move(package)) {}
  ~Face();
  Face(const Face&) = delete;

  bool Has(char32_t character) const;
  hb_font_t* Shaper() const;  // null if the file is missing

  struct Picture {
    glm::ivec2 size{0}, at{0};  // at: top left corner relative to the pen, y up
    std::vector<uint8_t> coverage;
  };
  Picture Draw(uint32_t glyph, float pixels, float shift) const;  // shift: of the pen to the right, less than a pixel

  const float line;  // line spacing, in font sizes

 private:
  bool Open() const;
  std::string file, package;
  mutable bool tried = false;
  mutable FT_FaceRec_* face = nullptr;
  mutable hb_font_t* shaper = nullptr;
};

}  // namespace engine
