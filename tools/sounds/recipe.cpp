#include "recipe.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float rate = float(Recipe::rate);
constexpr float twoPi = 6.2831853f;
constexpr float tail = 2;  // seconds for echo and reverb after the end

size_t Samples(float seconds) { return size_t(std::max(0.f, seconds) * rate); }

using Channel = std::vector<float>;
struct Signal {
  std::vector<Channel> channels;
  Signal(size_t count, size_t length) : channels(count, Channel(length)) {}
  size_t Length() const { return channels[0].size(); }
};

// Two-pole low-pass or high-pass filter with a changing cut-off frequency.
struct Filter {
  float a = 0, b = 0;
  void Run(Channel& c, Glide edge, float peak, bool above) {
    const float damping = 1 / peak;
    float g = 0, k = 0;
    for (size_t i = 0; i < c.size(); ++i) {
      if (i % 32 == 0) {
        g = std::tan(twoPi / 2 * std::min(edge.At(float(i) / float(c.size())), rate * .45f) / rate);
        k = 1 / (1 + g * (g + damping));
      }
      const float high = (c[i] - (damping + g) * a - b) * k, middle = g * high + a, low = g * middle + b;
      a = g * high + middle;
      b = g * middle + low;
      c[i] = above ? high : low;
    }
  }
};

void AddEcho(Channel& c, glm::vec2 echo) {
  const size_t delay = std::max<size_t>(1, Samples(echo.x));
  const float part = std::clamp(echo.y, 0.f, .9f);
  for (size_t i = delay; i < c.size(); ++i) c[i] += c[i - delay] * part;
}
// Reverb: four comb filters and two all-pass filters, slightly different for left and right.
void AddSpace(Channel& c, glm::vec2 space, size_t side) {
  static constexpr float combs[] = {.0297f, .0371f, .0411f, .0437f}, allPasses[] = {.005f, .0017f};
  const float size = std::clamp(space.x, .1f, 4.f);
  Channel wet(c.size());
  for (float comb : combs) {
    const size_t delay = Samples(comb * std::min(size, 1.5f)) + side * 23;
    const float back = std::pow(.001f, comb / (size * .8f));
    Channel line(delay);
    float damped = 0;
    for (size_t i = 0; i < c.size(); ++i) {
      float& old = line[i % delay];
      wet[i] += old * .25f;
      damped += (old - damped) * .6f;  // walls absorb high frequencies first
      old = c[i] + damped * back;
    }
  }
  for (float allPass : allPasses) {
    const size_t delay = Samples(allPass) + side * 7;
    Channel line(delay);
    for (size_t i = 0; i < c.size(); ++i) {
      float& old = line[i % delay];
      const float out = old - wet[i] * .6f;
      old = wet[i] + out * .6f;
      wet[i] = out;
    }
  }
  for (size_t i = 0; i < c.size(); ++i) c[i] = c[i] * (1 - space.y) + wet[i] * space.y * 2;
}

struct Player {
  // Adds a layer to `out`. `pitch` is that of the current note, `left` the remaining time in seconds.
  void Add(const Layer& l, float pitch, size_t start, float left, Signal& out) const {
    start += Samples(l.at);
    if (start >= out.Length()) return;
    const float length = std::min(l.length > 0 ? l.length : left - l.at, float(out.Length() - start) / rate);
    if (length <= 0) return;
    const bool hasTail = l.echo.y > 0 || l.space.y > 0;
    const bool isContainer = l.kind <= Layer::Kind::Beat;
    Signal own(isContainer ? out.channels.size() : 1,
               std::min(out.Length() - start, Samples(length + (hasTail ? tail : 0)) + 1));
    if (!isContainer) Tone(l, pitch, own.channels[0], length);
    else if (l.kind == Layer::Kind::Group) AddInside(l, pitch, 0, length, own);
    else
      for (const Layer::Note& n : l.notes) AddNote(l, n, pitch, own);

    for (size_t side = 0; side < own.channels.size(); ++side) {
      Channel& c = own.channels[side];
      if (l.low) Filter().Run(c, l.low, l.peak, false);
      if (l.high) Filter().Run(c, l.high, l.peak, true);
      if (l.drive > 0)
        for (float& s : c) s = std::tanh(s * (1 + l.drive)) / std::tanh(1 + l.drive);
      if (!isContainer || l.decay > 0) Shape(l, c, Samples(length));
      if (l.echo.y > 0) AddEcho(c, l.echo);
      if (l.space.y > 0) AddSpace(c, l.space, side);
    }
    for (size_t side = 0; side < out.channels.size(); ++side) {
      const Channel& c = own.channels[std::min(side, own.channels.size() - 1)];
      const float gain = l.gain * (out.channels.size() < 2 ? 1 : std::min(1.f, side ? 1 + l.pan : 1 - l.pan));
      for (size_t i = 0; i < c.size(); ++i) out.channels[side][start + i] += c[i] * gain;
    }
  }

 private:
  void AddInside(const Layer& l, float pitch, size_t start, float length, Signal& out) const {
    for (const Layer& c : l.inside) Add(c, pitch, start, length, out);
  }
  void AddNote(const Layer& l, const Layer::Note& n, float pitch, Signal& out) const {
    const float length = n.length > 0 ? n.length : tail;
    if (n.gain == 1) return AddInside(l, n.pitch * pitch, Samples(n.at), length, out);
    Layer soft;
    soft.gain = n.gain;
    soft.inside = l.inside;
    Add(soft, n.pitch * pitch, Samples(n.at), length, out);
  }

  static void Shape(const Layer& l, Channel& c, size_t length) {
    const float attack = l.attack * rate, release = l.release * rate,
                fall = l.decay > 0 ? std::pow(.001f, 1 / (l.decay * rate)) : 1;
    float level = 1;
    for (size_t i = 0; i < c.size(); ++i) {
      const float in = std::min(1.f, float(i) / attack),
                  out = i < length ? std::min(1.f, float(length - i) / release) : 0;
      c[i] *= in * out * level;
      if (float(i) > attack) level *= fall;
    }
  }

  static void Tone(const Layer& l, float note, Channel& c, float length) {
    if (l.kind == Layer::Kind::Noise) return Noise(l.seed, c);
    if (l.kind == Layer::Kind::Voice) {
      const Channel speech = Platform::Speak(l.text, l.voice, l.speed);
      std::copy_n(speech.begin(), std::min(speech.size(), c.size()), c.begin());
      return;
    }
    const size_t count = std::min(c.size(), Samples(length) + 1);
    float phase = 0, second = 0, step = 0;
    for (size_t i = 0; i < count; ++i) {
      if (i % 16 == 0) {  // changes are inaudible at this rate
        const float shake = 1 + l.shake.y * std::sin(twoPi * l.shake.x * float(i) / rate);
        step = std::min(l.pitch.At(float(i) / float(count)) * note * shake / rate, .45f);
      }
      float at = phase;
      if (l.metal.y > 0) {
        const float fading = l.decay > 0 ? std::exp(-4 * float(i) / (l.decay * rate)) : 1;
        at += l.metal.y * fading * std::sin(twoPi * second) / twoPi;
        second += step * l.metal.x;
        second -= std::floor(second);
      }
      c[i] = Wave(l.kind, at - std::floor(at), step);
      phase += step;
      phase -= std::floor(phase);
    }
  }
  static float Wave(Layer::Kind kind, float at, float step) {
    switch (kind) {
      case Layer::Kind::Saw:
        return 2 * at - 1 - PolyBlep(at, step);
      case Layer::Kind::Square:
        return (at < .5f ? 1.f : -1.f) + PolyBlep(at, step) - PolyBlep(at < .5f ? at + .5f : at - .5f, step);
      case Layer::Kind::Triangle:
        return 1 - 4 * std::abs(at - .5f);
      default:
        return std::sin(twoPi * at);
    }
  }
  // Smooths the jumps of saw and square waves (PolyBLEP) to avoid aliasing.
  static float PolyBlep(float at, float step) {
    if (at < step) {
      at /= step;
      return at + at - at * at - 1;
    }
    if (at > 1 - step) {
      at = (at - 1) / step;
      return at * at + at + at + 1;
    }
    return 0;
  }
  static void Noise(uint32_t seed, Channel& c) {
    uint32_t x = seed | 1;
    for (float& s : c) {
      x ^= x << 13;
      x ^= x >> 17;
      x ^= x << 5;
      s = float(int32_t(x)) / 2147483648.f;
    }
  }
};

// Level of the loudest 50 ms. Low frequencies count less, as for the ear.
float PeakLevel(const Signal& s) {
  double most = 1e-9;
  const size_t moment = Samples(.05f);
  std::vector<double> sums(s.Length() / moment + 1);
  for (Channel c : s.channels) {
    Filter().Run(c, {150, 150}, .7f, true);
    for (size_t i = 0; i < c.size(); ++i) sums[i / moment] += double(c[i]) * c[i] / double(s.channels.size());
  }
  for (double sum : sums) most = std::max(most, sum / double(moment));
  return float(std::sqrt(most));
}
}  // namespace

float Glide::At(float part) const {
  return from == to || from <= 0 || to <= 0 ? from : from * std::pow(to / from, part);
}

std::vector<float> Recipe::Render() const {
  const size_t length = Samples(all.length);
  Signal s(stereo ? 2 : 1, length + (loops ? Samples(tail) : 0));
  Player().Add(all, 1, 0, all.length, s);
  for (Channel& c : s.channels) {
    for (size_t i = length; i < c.size(); ++i) c[i % length] += c[i];
    c.resize(length);
    if (!loops)
      for (size_t i = 0, n = std::min(length, Samples(.01f)); i < n; ++i) c[length - 1 - i] *= float(i) / float(n);
  }
  const float gain = std::pow(10.f, loudness / 20) / PeakLevel(s);
  std::vector<float> out(length * s.channels.size());
  for (size_t side = 0; side < s.channels.size(); ++side)
    for (size_t i = 0; i < length; ++i) {
      const float x = s.channels[side][i] * gain, size = std::abs(x);  // soft limiter
      out[i * s.channels.size() + side] = size < .7f ? x : std::copysign(.7f + .3f * std::tanh((size - .7f) / .3f), x);
    }
  return out;
}
}  // namespace engine
