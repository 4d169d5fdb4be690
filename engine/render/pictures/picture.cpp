/*
 * Reads pictures and makes their pixels when they are drawn, with one region for each size that is
 * needed. Read finds out the size and keeps the bytes; RegionFor looks for a region that was
 * already made, and otherwise renders a portrait or decodes the bytes. Large pictures may be
 * decoded on another thread, and a later RegionFor collects the result. Keep hands finished pixels
 * to the atlas and enters the picture in `drawn`, through which DropUnused finds what can be
 * freed. A region without a texture tells the caller to ask again in a later frame.
 */
#include "picture.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <chrono>
#include <pugixml.hpp>

#include "atlas.h"
#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "portrait.h"

namespace engine {
namespace {
constexpr float maxSize = 4096;

glm::vec2 SizeOfShapes(const std::string& bytes) {
  pugi::xml_document doc;
  // The line of the error is one more than the number of line breaks before its offset.
  if (auto read = doc.load_buffer(bytes.data(), bytes.size()); !read)
    throw BadContent(1 + int(std::count(bytes.begin(), bytes.begin() + read.offset, '\n')), read.description());
  const pugi::xml_node svg = doc.child("svg");
  glm::vec2 size(svg.attribute("width").as_float(), svg.attribute("height").as_float());
  if (size.x > 0 && size.y > 0) return size;
  float left, top;
  // Used if width or height is missing: "0 0 64 32" gives 64 by 32. Without four numbers the size
  // is 0, which Read rejects.
  if (std::sscanf(svg.attribute("viewBox").value(), "%f %f %f %f", &left, &top, &size.x, &size.y) != 4) size = {};
  return size;
}
glm::vec2 SizeOfPixels(const std::string& bytes) {
  auto number = [&](size_t at, size_t length) {  // high byte first
    uint32_t n = 0;
    // The bytes 0x01 0x40 give 320. The cast keeps bytes above 127 from becoming negative numbers.
    for (size_t i = 0; i < length; ++i) n = n << 8 | uint8_t(bytes[at + i]);
    return n;
  };
  if (bytes.size() >= 24 && !bytes.compare(1, 3, "PNG")) return {number(16, 4), number(20, 4)};
  // A JPEG consists of segments: 0xff, type, length. One of the types 0xc0 to 0xc3 contains the height and the width.
  if (bytes.starts_with("\xff\xd8"))
    for (size_t at = 2; at + 9 <= bytes.size(); at += 2 + number(at + 2, 2))
      if (number(at, 2) >= 0xffc0 && number(at, 2) <= 0xffc3) return {number(at + 7, 2), number(at + 5, 2)};
  throw BadContent(0, "neither a PNG nor a JPEG file");
}
bool IsShapes(const std::string& name) { return name.ends_with(".svg"); }

// The pixels that shapes of this size fully cover when scaled to fit. A last row or column that they cover only partly
// is left out, or something would shine through the edge of a picture that fills the screen.
glm::ivec2 CoveredPixels(glm::vec2 size, glm::ivec2 wanted) {
  const float scale = std::min(float(wanted.x) / size.x, float(wanted.y) / size.y);
  // Shapes of 100 by 33 in 64 by 64 pixels are scaled by .64 to 64 by 21.12, which leaves 21 full
  // rows. The .01 makes up for rounding errors, which could turn 64 into 63.
  return glm::max(glm::ivec2(size * scale + .01f), 1);
}
Pixels Decode(const std::string& name, const std::string& bytes, glm::vec2 size, glm::ivec2 wanted) {
  SDL_RWops* in = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  SDL_Surface* raw = IsShapes(name) ? IMG_LoadSizedSVG_RW(in, wanted.x, wanted.y) : IMG_Load_RW(in, 0);
  SDL_RWclose(in);
  if (!raw) throw BadContent(0, SDL_GetError());
  Pixels out{{raw->w, raw->h}, {}};
  if (IsShapes(name)) out.size = glm::min(out.size, CoveredPixels(size, wanted));
  out.all.resize(size_t(out.size.x) * size_t(out.size.y));
  // This surface borrows the memory of `out.all`, so the blit converts straight into the result.
  // The vector must have its final size before this.
  SDL_Surface* to = SDL_CreateRGBSurfaceWithFormatFrom(out.all.data(), out.size.x, out.size.y, 32, out.size.x * 4,
                                                       SDL_PIXELFORMAT_RGBA32);
  // Copies the alpha as it is, instead of blending the picture with the empty target.
  SDL_SetSurfaceBlendMode(raw, SDL_BLENDMODE_NONE);
  SDL_BlitSurface(raw, nullptr, to, nullptr);
  SDL_FreeSurface(to);
  SDL_FreeSurface(raw);
  // Premultiplies: a red of 200 with an alpha of 128 becomes 100. This has to precede the
  // downscaling, or the colours of transparent pixels would bleed into their neighbours.
  for (auto& p : out.all)
    if (p.a < 255) p = glm::u8vec4(glm::uvec3(p) * uint32_t(p.a) / 255u, p.a);
  return IsShapes(name) || out.size == wanted ? out : out.Downscaled(wanted);
}
// Takes the result of Decode, which may have run on another thread, and reports errors on this one.
template <class F>
Pixels TakeDecoded(const std::string& name, F take) {
  try {
    return take();
  } catch (const BadContent& e) {
    ContentErrors::Add(name, 0, e.what());
    // A transparent pixel stands in for the picture. It is kept like a decoded one, so the same
    // error isn't reported again in each frame.
    return {{1, 1}, {glm::u8vec4(0)}};
  }
}
}  // namespace

std::shared_ptr<Picture> Picture::Read(const File& file) {
  auto picture = std::make_shared<Picture>();
  picture->name = file.name;
  if (file.name.ends_with(".xml")) {
    const Element e = Markup::Read(file);
    picture->isView = e.name == "View";
    picture->size = e.Pair("size", picture->isView ? glm::vec2(0) : glm::vec2(320, 180));
    if (e.name == "Portrait") picture->portrait = std::make_shared<Portrait>(e);
    else if (!picture->isView) e.Fail("the root must be a Portrait or a View");
    // A view without a size keeps 0, which Size() replaces with that of the screen, so it has to
    // skip the checks below.
    if (picture->isView && !e.Has("size")) return picture;
  } else {
    picture->size = IsShapes(file.name) ? SizeOfShapes(file.bytes) : SizeOfPixels(file.bytes);
    picture->bytes = file.bytes;
  }
  // Written as a negation, so that a size that is not a number fails too.
  if (!(picture->size.x >= 1 && picture->size.y >= 1)) throw BadContent(0, "the picture has no size");
  if (picture->size.x > maxSize || picture->size.y > maxSize)
    throw BadContent(0, "the picture is larger than 4096 pixels");
  return picture;
}

// Works for portraits only, as it copies `portrait`. The copy keeps the turn, zoom and fading, and
// the original keeps its models.
std::shared_ptr<Picture> Picture::WithModels(std::vector<Asset<Model>> fills, std::vector<Asset<Model>> around) const {
  auto other = std::make_shared<Picture>();
  auto taken = std::make_shared<Portrait>(*portrait);
  taken->fills = std::move(fills);
  taken->around = std::move(around);
  other->name = name;
  other->size = size;
  other->portrait = std::move(taken);
  return other;
}

glm::vec2 Picture::Size() const { return size.x > 0 ? size : glm::vec2(Screen::Size()); }

void Picture::FollowGraphics() {
  if (!edition.Renew()) return;
  regions.clear();
  view = nullptr;
}
const std::shared_ptr<Texture>& Picture::View() {
  FollowGraphics();
  return view;
}

void Picture::DropUnused() {
  for (Picture* p : drawn) {
    // A count of 1 means that nobody but this list holds the texture. Letting go of it also frees
    // its place in the atlas.
    std::erase_if(p->regions, [](auto& r) { return r.second.texture.use_count() == 1; });
    if (p->view.use_count() == 1) p->view = nullptr;
  }
  std::erase_if(drawn, [](Picture* p) { return p->regions.empty() && !p->view; });
}

AtlasRegion Picture::RegionFor(glm::vec2 pixels) {
  FollowGraphics();
  if (isView) return RegionOfView();
  glm::ivec2 wanted(glm::clamp(glm::ceil(pixels), glm::vec2(1), glm::vec2(2048)));
  // Pixels gain nothing from being enlarged beforehand, whereas shapes and portraits get sharper.
  if (!portrait && !IsShapes(name)) wanted = glm::min(wanted, glm::ivec2(size));
  // Waiting for 0 seconds just asks whether the thread is done. The result is filed under the size
  // that was wanted at the start, and the loop below decides whether it suits the present one.
  // get() also empties `decoding`, so that another size can start.
  if (decoding.valid() && decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
    Keep(decodingSize, TakeDecoded(name, [&] { return decoding.get(); }));
  // Up to a sixth of difference is accepted: a region made 120 wide serves widths from 100 to 140.
  for (auto& [made, region] : regions)  // a button that shrinks a little when pressed needs no new size
    if (std::abs(made.x - wanted.x) * 6 <= made.x && std::abs(made.y - wanted.y) * 6 <= made.y) return region;
  return portrait ? RenderPortrait(wanted) : DecodeTo(wanted);
}

AtlasRegion Picture::RegionOfView() {
  // A view that fills the screen has the full resolution of the device instead of half of it.
  const glm::ivec2 now(size.x > 0 ? Size() : Size() * 2.f);
  if (!view || viewSize != now) view = Texture::Make(viewSize = now, Texture::Format::Colour);
  drawn.insert(this);
  return {view, {0, 1, 1, 0}};  // the first row of a camera's picture is at the bottom
}

AtlasRegion Picture::RenderPortrait(glm::ivec2 wanted) {
  if (onlyStartsDecoding) return {};
  static uint64_t lastFrame = 0;
  // `lastFrame` is shared by all portraits. The first one in a frame stores the frame's number and
  // is rendered; the next one finds the same number and has to wait.
  const bool mustWait = !isSynchronous && std::exchange(lastFrame, Time::frameNumber) == Time::frameNumber;
  return mustWait ? AtlasRegion{} : Keep(wanted, portrait->Take(wanted));
}

AtlasRegion Picture::DecodeTo(glm::ivec2 wanted) {
  constexpr int large = 1 << 18;  // pixels
  // Pixels are decoded in full before they are scaled down, so a picture of 1000 by 600 counts as
  // large even if it is drawn as a small icon.
  const glm::ivec2 decodedSize = IsShapes(name) ? wanted : glm::ivec2(size);
  const bool isLarge = decodedSize.x * decodedSize.y >= large;
  if (isLarge && (onlyStartsDecoding || !isSynchronous)) {
    // One size is decoded at a time; another one has to wait until RegionFor has collected the
    // first.
    if (!decoding.valid()) StartDecoding(wanted);
    return {};
  }
  if (onlyStartsDecoding) return {};
  // Decoding may have started while a game was loaded. If it is for this size, get() waits for its
  // result instead of doing the work twice.
  const bool isDecoding = decoding.valid() && decodingSize == wanted;
  return Keep(wanted,
              TakeDecoded(name, [&] { return isDecoding ? decoding.get() : Decode(name, bytes, size, wanted); }));
}
void Picture::StartDecoding(glm::ivec2 wanted) {
  decodingSize = wanted;
  // The thread reads members of this picture. That works because the future of std::async waits
  // for its thread when destroyed, and `decoding`, as the last member, is destroyed first.
  // Exceptions travel through the future to TakeDecoded.
  decoding = std::async(std::launch::async, [this, wanted] {
    const struct Cleanup {
      ~Cleanup() { SDL_TLSCleanup(); }  // frees this thread's error text
    } cleanup;
    return Decode(name, bytes, size, wanted);
  });
}

AtlasRegion Picture::Keep(glm::ivec2 wanted, const Pixels& pixels) {
  drawn.insert(this);
  // Filed under the wanted size, not that of the pixels, which can be smaller for shapes;
  // RegionFor would otherwise miss it and decode again.
  AtlasRegion& region = regions.emplace_back(wanted, AddToAtlas(pixels.size, pixels.all.data())).second;
  region.isOpaque = std::all_of(pixels.all.begin(), pixels.all.end(), [](glm::u8vec4 p) { return p.a == 255; });
  return region;
}
}  // namespace engine
