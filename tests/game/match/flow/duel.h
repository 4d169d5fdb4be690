#pragma once
#include <gtest/gtest.h>

#include "game/match/characters/character.h"
#include "online_game.h"

// The player fights ann, whom the test controls, on a real match server.
struct Duel : testing::Test {
  Duel();

  // `how` are the console commands that choose the match's settings.
  void Begin(const std::string& how = "");
  void CreateRoom(const std::string& how = "");
  void StartMatch(const std::string& how = "");  // like Begin, but doesn't wait until the match has begun
  static bool HasBegun();
  void FindAnn();

  uint16_t BeginWithBob(EGameModeType mode);  // ann fights bob without the player; returns bob's id
  void BeginToJoin();                         // the player joins them
  void JoinLate();                            // the same, and waits until the player has entered the match

  static Character& Me() { return *Character::MyPlayer; }
  Ref<Character> Ann() const { return Character::Find(ann); }
  glm::vec3 MyPositionForAnn();  // the player's position as ann knows it

  void Hit(uint16_t victim, int damage, const std::string& weapon = "Longshore");  // by ann
  void Kill();                                                                     // ann, by the player
  void LoseConnectionFor(int frames);
  void ExpectSameRecordAsOnServers();

  OnlineGame game;
  uint16_t ann = 0;
};
