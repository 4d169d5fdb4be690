#include <algorithm>
#include <cmath>

#include "clip.h"
#include "engine/assets/markup.h"
#include "engine/core/object.h"

namespace engine {
namespace {
constexpr float framesPerSecond = 60;

// Keyframes with smooth interpolation that never overshoots: a monotone cubic Hermite spline. Its slope is 0 at turning
// points.
struct Curve {
  struct Key {
    float time;
    glm::vec3 value;
    bool isLinear;  // linear up to the next key
  };
  std::vector<Key> keys;

  // "0: 10 0 0; .5= 0 0 0": times are fractions of the length; = means linear up to the next key.
  static Curve Read(const Element& e, std::string_view attribute, bool loops) {
    Curve curve;
    std::string_view text = e.Text(attribute);
    while (!text.empty()) {
      std::string key(NextPart(text, ";"));
      const size_t mark = key.find_first_of(":=");
      const bool isLinear = mark != key.npos && key[mark] == '=';
      if (mark != key.npos) key[mark] = ' ';
      std::vector<float> n = ReadNumbers(key).value_or(std::vector<float>());
      if (mark == key.npos) n.insert(n.begin(), 0);
      if (n.size() == 2) n.resize(4, n[1]);
      if (n.size() != 4) e.Fail("a key needs a time and one or three numbers: " + key);
      if (!curve.keys.empty() && n[0] <= curve.keys.back().time) e.Fail("the keys must be in order of time: " + key);
      curve.keys.push_back({n[0], {n[1], n[2], n[3]}, isLinear});
    }
    if (loops && curve.keys.size() > 1) curve.Close();
    return curve;
  }
  // Repeats the keys of a loop before its start and after its end.
  void Close() {
    std::vector<Key> all;
    for (float cycle : {-1.f, 0.f, 1.f})
      for (const Key& k : keys)
        if (all.empty() || k.time + cycle > all.back().time + 1e-4f)
          all.push_back({k.time + cycle, k.value, k.isLinear});
    keys = std::move(all);
  }
  glm::vec3 Slope(size_t i) const { return (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time); }
  glm::vec3 Tangent(size_t i) const {
    if (i == 0 || i + 1 == keys.size()) return glm::vec3(0);
    const glm::vec3 slopeBefore = Slope(i - 1), slopeAfter = Slope(i);
    if (keys[i].isLinear) return slopeAfter;
    if (keys[i - 1].isLinear) return slopeBefore;
    glm::vec3 tangent(0);
    for (int axis = 0; axis < 3; ++axis) {
      const float before = slopeBefore[axis], after = slopeAfter[axis];
      const bool isTurningPoint = before * after <= 0;
      if (!isTurningPoint) tangent[axis] = 2 * before * after / (before + after);  // harmonic mean
    }
    return tangent;
  }
  glm::vec3 At(float time, glm::vec3 otherwise) const {
    if (keys.empty()) return otherwise;
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    size_t i = 0;
    while (keys[i + 1].time < time) ++i;
    const Key &a = keys[i], &b = keys[i + 1];
    if (a.value == b.value) return a.value;
    const float span = b.time - a.time, t = (time - a.time) / span, s = 1 - t;
    if (a.isLinear) return glm::mix(a.value, b.value, t);
    const float valueWeightA = s * s * (1 + 2 * t), valueWeightB = t * t * (3 - 2 * t);
    const float tangentWeightA = s * s * t, tangentWeightB = t * t * s;
    return a.value * valueWeightA + b.value * valueWeightB +
           (Tangent(i) * tangentWeightA - Tangent(i + 1) * tangentWeightB) * span;
  }
};
}  // namespace

struct ClipReader {
  Clip& clip;
  struct Track {
    Curve at, turn, size;
    bool mirrored = false;
    float delay = 0;

    bool Moves() const { return std::max({at.keys.size(), turn.keys.size(), size.keys.size()}) > 1; }
    BonePose At(float time, bool loops) const {
      time += delay;
      if (loops && time > 1) time -= 1;
      glm::vec3 offset = at.At(time, glm::vec3(0)), angles = turn.At(time, glm::vec3(0));
      if (mirrored) {
        offset.x = -offset.x;
        angles.y = -angles.y;
        angles.z = -angles.z;
      }
      return {RotationFromAngles(angles), offset, size.At(time, glm::vec3(1)).x, 1};
    }
  };
  std::vector<Track> tracks;

  void Read(const Element& root) {
    if (root.name != "Clip") root.Fail("the root element of a clip must be Clip");
    clip.length = root.Number("length", 1);
    clip.loops = root.Flag("loops");
    if (!(clip.length > .01f && clip.length < 600))
      root.Fail("the length of a clip must be between 0.01 and 600 seconds");
    const std::string prefix(root.Text("of"));
    const float leftDelay = root.Flag("steps") ? .5f : 0;  // the left side does the same half a length later
    for (const Element& e : root.children) {
      if (e.name != "Bone") e.Fail("a clip may only contain Bone");
      Track t{Curve::Read(e, "at", clip.loops), Curve::Read(e, "turn", clip.loops), Curve::Read(e, "size", clip.loops)};
      std::string name = prefix + std::string(e.Text("name"));
      const size_t star = name.find('*');
      if (star == name.npos) {
        Add(name, t);
        continue;
      }
      name[star] = 'R';
      Add(name, t);
      name[star] = 'L';
      t.mirrored = true;
      t.delay = leftDelay;
      Add(name, t);
    }
    Bake();
  }
  void Add(const std::string& name, const Track& t) {
    clip.bones.push_back(name);
    tracks.push_back(t);
  }
  void Bake() {
    clip.frameCount = size_t(std::max(2.f, std::round(clip.length * framesPerSecond) + 1));
    for (const Track& t : tracks) {
      const size_t count = t.Moves() ? clip.frameCount : 1;
      std::vector<BonePose>& frames = clip.frames.emplace_back();
      frames.reserve(count);
      for (size_t f = 0; f < count; ++f) frames.push_back(t.At(float(f) / float(clip.frameCount - 1), clip.loops));
    }
  }
};

std::shared_ptr<Clip> Clip::Read(const File& file) {
  auto clip = std::make_shared<Clip>();
  clip->name = file.Stem();
  ClipReader{*clip, {}}.Read(Markup::Read(file));
  return clip;
}
}  // namespace engine
