#include <charconv>
#include <cmath>
#include <set>

#include "engine/assets/markup.h"
#include "recipe.h"

namespace engine {
namespace {
constexpr float maxLength = 300;  // seconds
constexpr size_t maxNotes = 4000;

const std::pair<std::string_view, Layer::Kind> kinds[] = {
    {"Sound", Layer::Kind::Group},       {"Group", Layer::Kind::Group},   {"Notes", Layer::Kind::Notes},
    {"Beat", Layer::Kind::Beat},         {"Sine", Layer::Kind::Sine},     {"Saw", Layer::Kind::Saw},
    {"Triangle", Layer::Kind::Triangle}, {"Square", Layer::Kind::Square}, {"Noise", Layer::Kind::Noise},
    {"Voice", Layer::Kind::Voice}};

Glide ReadGlide(const Element& e, std::string_view attribute, Glide otherwise = {}) {
  const auto n = e.Numbers(attribute);
  if (n.empty()) return otherwise;
  return {n[0], n.back()};
}

// Frequency of a note such as "A3", "C#4" or "Bb2", with A4 = 440 Hz. Returns 0 if it isn't one.
float PitchOf(std::string_view note) {
  static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // semitones above C, from A to G
  if (note.size() < 2 || note[0] < 'A' || note[0] > 'G') return 0;
  int step = steps[note[0] - 'A'];
  note.remove_prefix(1);
  if (note[0] == '#') {
    ++step;
    note.remove_prefix(1);
  } else if (note[0] == 'b') {
    --step;
    note.remove_prefix(1);
  }
  int octave = 0;
  if (std::from_chars(note.data(), note.data() + note.size(), octave).ptr != note.data() + note.size()) return 0;
  return 440 * std::exp2(float(step - 9) / 12 + float(octave - 4));
}

// "A3 C4+E4*2 - B3": a sequence of notes; + plays notes together, * makes them longer, - is a rest.
void ReadNotes(const Element& e, Layer& l, float beat) {
  std::string_view play = e.Text("play");
  for (float at = 0; !play.empty();) {
    std::string_view chord = NextPart(play, " \n");
    if (chord.empty()) continue;
    float length = beat;
    if (const size_t star = chord.find('*'); star != chord.npos) {
      length *= std::strtof(std::string(chord.substr(star + 1)).c_str(), nullptr);
      chord = chord.substr(0, star);
    }
    while (!chord.empty() && chord != "-") {
      const std::string_view note = NextPart(chord, "+");
      const float pitch = PitchOf(note);
      if (pitch <= 0 || !(length > 0) || l.notes.size() >= maxNotes)
        e.Fail("play contains something that is not a note: " + std::string(note));
      l.notes.push_back({at, length, pitch});
    }
    at += length;
  }
}
// "x--x x--o": x is a stroke, o a soft one, anything else a rest. Spaces are ignored.
void ReadBeat(const Element& e, Layer& l, float beat) {
  float at = 0;
  for (char c : e.Text("play")) {
    if (c == ' ' || c == '\n') continue;
    if (c == 'x' || c == 'o') l.notes.push_back({at, 0, 1, c == 'x' ? 1.f : .5f});
    at += beat;
  }
}

// The seed depends only on the order of the layers, so that a comment in the recipe doesn't change the sound.
Layer ReadLayer(const Element& e, uint32_t seed) {
  static const std::set<std::string_view> known = {
      "at",   "length", "gain", "pan",   "attack", "decay", "release", "pitch", "shake", "metal",    "low",   "high",
      "peak", "drive",  "echo", "space", "play",   "beat",  "text",    "voice", "speed", "loudness", "loops", "stereo"};
  Layer l;
  bool found = false;
  for (auto& [name, kind] : kinds)
    if (name == e.name) {
      l.kind = kind;
      found = true;
    }
  if (!found) e.Fail("there is no layer \"" + e.name + "\"");
  for (auto& a : e.attributes)
    if (!known.contains(a.name)) e.Complain("a sound has no \"" + a.name + "\"");
  l.seed = seed;
  l.at = std::max(0.f, e.Pair("at").x);
  l.length = e.Number("length");
  l.gain = e.Number("gain", 1);
  l.pan = glm::clamp(e.Number("pan"), -1.f, 1.f);
  l.attack = std::max(.0005f, e.Number("attack", l.attack));
  l.decay = e.Number("decay");
  l.release = std::max(.0005f, e.Number("release", l.release));
  l.pitch = ReadGlide(e, "pitch", l.pitch);
  l.shake = e.Pair("shake");
  l.metal = e.Pair("metal");
  l.low = ReadGlide(e, "low");
  l.high = ReadGlide(e, "high");
  l.peak = std::max(.1f, e.Number("peak", l.peak));
  l.drive = e.Number("drive");
  l.echo = e.Pair("echo");
  l.space = e.Pair("space");
  l.text = e.Text("text");
  l.voice = e.Text("voice", "en-us");
  if (l.voice.find('/') != l.voice.npos) e.Fail("a voice has a name, not a path");
  l.speed = e.Number("speed", l.speed);
  if (!(l.at <= maxLength) || !(l.length <= maxLength)) e.Fail("too long");
  if (l.kind == Layer::Kind::Notes) ReadNotes(e, l, e.Number("beat", .5f));
  if (l.kind == Layer::Kind::Beat) ReadBeat(e, l, e.Number("beat", .5f));
  for (const Element& c : e.children)
    l.inside.push_back(ReadLayer(c, (seed + uint32_t(l.inside.size())) * 2654435761u));
  return l;
}
}  // namespace

std::shared_ptr<Recipe> Recipe::Read(const File& file) {
  const Element root = Markup::Read(file);
  if (root.name != "Sound") root.Fail("a sound's root is Sound");
  auto recipe = std::make_shared<Recipe>();
  recipe->all = ReadLayer(root, 1);
  if (!(recipe->all.length > 0)) root.Fail("a sound needs a length");
  recipe->loudness = glm::clamp(root.Number("loudness", recipe->loudness), -60.f, 0.f);
  recipe->loops = root.Flag("loops");
  recipe->stereo = root.Flag("stereo");
  return recipe;
}
}  // namespace engine
