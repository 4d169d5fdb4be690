/*
 * Sends made-up sensor events through the engine's event handling and checks that the reported
 * turn rate follows the axes of the picture, whichever way the device is held.
 */
#include "engine/input/gyroscope.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/app/system_events.h"
#include "engine/input/devices.h"

using namespace engine;

static SDL_DisplayOrientation orientation = SDL_ORIENTATION_UNKNOWN;
// C linkage gives this function the name that callers of SDL link to, so a test case chooses the
// orientation by setting the variable above.
extern "C" SDL_DisplayOrientation SDL_GetDisplayOrientation(int) { return orientation; }  // replaces SDL's

// The sensor reports the axes of the device, so the same turn of the picture arrives in different ways.
TEST(Gyroscope, FollowsThePictureHoweverTheDeviceIsHeld) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
  Gyroscope::Enable(true);
  const glm::vec3 turn(1, 2, 3);  // of the picture
  // In landscape the picture's x is the negated y of the device, and its y is the device's x: (2,
  // -1, 3) must become (1, 2, 3). The turn about z is the same in all four cases.
  const std::pair<SDL_DisplayOrientation, glm::vec3> cases[] = {{SDL_ORIENTATION_PORTRAIT, {1, 2, 3}},
                                                                {SDL_ORIENTATION_PORTRAIT_FLIPPED, {-1, -2, 3}},
                                                                {SDL_ORIENTATION_LANDSCAPE, {2, -1, 3}},
                                                                {SDL_ORIENTATION_LANDSCAPE_FLIPPED, {-2, 1, 3}}};
  for (const auto& [held, measured] : cases) {
    orientation = held;
    SDL_Event event{.type = SDL_SENSORUPDATE};
    for (int axis = 0; axis < 3; ++axis) event.sensor.data[axis] = measured[axis];
    SDL_PushEvent(&event);
    SystemEvents::Process();
    Devices::Frame();
    EXPECT_EQ(Gyroscope::Rate(), turn) << held;
  }
  Devices::ReleaseAll();
  Devices::Frame();
  EXPECT_EQ(Gyroscope::Rate(), glm::vec3(0)) << "the game was left";
  Gyroscope::Enable(false);
  SDL_Quit();
}
