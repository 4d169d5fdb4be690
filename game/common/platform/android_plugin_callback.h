/*
 * Answers at once if permission was granted before, otherwise keeps one callback until the game
 * regains the focus.
 */
#pragma once
#include <functional>

#include "game/common/data/singleton.h"

// Asks for the device's permissions.
struct AndroidPluginCallback : MonoSingleTon<AndroidPluginCallback> {
  void U2P_RequestPermission(std::function<void(bool granted)> callback);
  void Created() override;

 private:
  std::function<void(bool)> callback_permission;
};
