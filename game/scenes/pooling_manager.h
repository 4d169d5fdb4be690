#pragma once
#include "game/data/singleton.h"
#include "game/scenes/pooling.h"

struct Effect;
struct Character;
struct Weapon;
struct InGameObject;

// The pools of a match. Two lists of the lobby take their rows from `Pooling`.
struct PoolingManager : MonoSingleTon<PoolingManager> {
  static inline PoolingList<::Character> Character{"Character"};
  static inline PoolingList<::Effect> Effect{"Effect"};
  static inline PoolingList<::Pooling> Pooling{"Pooling"};
  static inline PoolingList<::Weapon> Weapon{"Weapon"};
  static inline PoolingList<::InGameObject> InGameObject{"InGameObject"};
  static inline bool IsLoad = false;  // they are being filled

  static void PreLoad();  // the effects, so that a match makes none while it is played
  static void ClearAll();
};
