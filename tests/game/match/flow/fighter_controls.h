// How a random player carries out their intentions: with keyboard and mouse, or with fingers on a phone.
#pragma once
#include <deque>
#include <memory>
#include <random>
#include <string>

#include "engine/input/keys.h"
#include "game/match/characters/character.h"

class FighterControls {
 public:
  struct Intent {
    glm::vec3 look{0};  // direction; zero = as before
    bool walks = false, jumps = false, fires = false, uses = false;
  };
  // What the game is told at the moment, and has to follow.
  struct Signals {
    bool moves = false;  // by key or joystick
    float dragged = 0;   // pixels to the left or right since the last frame, by a finger that turns the view
  };

  static std::unique_ptr<FighterControls> ForThisDevice();
  virtual ~FighterControls() = default;

  virtual void Begin(unsigned seed) { random.seed(seed); }
  // One of these is called before each frame.
  virtual void Act(const Character& me, const Intent& intent) = 0;
  virtual void Wait() = 0;     // while the player is dead, or a panel covers the match
  virtual void Release() = 0;  // everything

  virtual void Forget() = 0;  // the player has left the game, which has released everything
  virtual Signals Now() const = 0;
  std::string LastActions() const;

 protected:
  static glm::vec2 AnglesOf(glm::vec3 way);  // pitch and yaw in degrees
  void Note(std::string action);
  void Tap(engine::Key key);
  Ref<Object> AnyControl();  // except the way out of the match; often null

  std::minstd_rand random;

 private:
  std::deque<std::string> actions;
};
