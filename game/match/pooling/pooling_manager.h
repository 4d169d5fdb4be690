#pragma once
#include "game/ground/data/singleton.h"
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
  static inline bool IsLoad = false;  // they are being filled

  static void SetShader(Object& of);  // plain in the optimised mode, for all that is in it
  void Created() override;

 private:
  static void ClearAll();  // when the scene changes
};
