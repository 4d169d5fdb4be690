#pragma once
#include "game/common/data/singleton.h"
#include "game/match/pooling/pooling.h"

struct Effect;
struct Character;
struct Weapon;
struct InGameObject;

// The pools of a match.
struct PoolingManager : MonoSingleTon<PoolingManager> {
  static inline PoolingList<::Character> Character{"Character"};
  static inline PoolingList<::Effect> Effect{"Effect"};
  static inline PoolingList<::Pooling> Pooling{"Pooling"};
  static inline PoolingList<::Weapon> Weapon{"Weapon"};
  static inline PoolingList<::InGameObject> InGameObject{"InGameObject"};
  static inline bool IsLoad = false;  // while the pools are being filled

  static void SetShader(Object& of);  // simple shading in optimised mode, for the whole object
  void Created() override;

 private:
  static void ClearAll();  // at each change of scene
};
