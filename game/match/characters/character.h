#pragma once
#include <map>

#include "game/common/data/match_names.h"
#include "game/match/characters/in_game_object.h"
#include "game/match/characters/stance_keys.h"
#include "messages/room_records.h"

struct AutoFire;
struct CharacterPose;
struct EventGrenade;
struct Inventory;
struct NameLabel;
struct ObserverMove;
struct PickUpManage;
struct PlayerAnimator;
struct PlayerCamera;
struct PlayerMove;
struct PlayerSit;
struct Ragdoll;

// Players by team; only INDIVIDUAL in a free-for-all.
using Teams = std::map<eTEAMFLAG, std::vector<Ref<Character>>>;

// A player's statistics in the match.
struct GamePlayData {
  eTEAMFLAG TeamFlag = eTEAMFLAG::REDTEAM;
  eMISSIONMODE MissionMode = eMISSIONMODE::NONE;
  int HeadShotKill = 0, MissionCount = 0, Suicide = 0, Rank = 0;
  int16_t RoundWin = 0, RoundLose = 0;
  bool IsBackground = false;
  int KillCount = 0, DeadCount = 0;
  int RewardPoint = 0, RewardSP = 0;

  void InitPlayData(eTEAMFLAG team) { *this = {.TeamFlag = team, .MissionMode = MissionMode}; }
};

// A player's character, in a match or on display in a menu. Each of its components does one thing.
struct Character : InGameObject {
  ENUM_IN(Gender, int, None, Man, Woman)
  Gender _Gender = Gender::None;

  static inline Ref<Character> MyPlayer;
  static Ref<Character> Find(uint16_t id);  // the character of that player; null for 0

  static inline Event<Character&> died, revived;

  std::string Nickname;
  int CountryCode = 0;
  uint8_t pos = 0;  // seat in the room
  bool isObserver = false, IsDummy = false;
  bool hasRespawned = false;  // at least once since this client created it
  GamePlayData PlayData;

  // Its components; an observer lacks most of them.
  Ref<Inventory> Inven;
  Ref<PlayerMove> Move;
  Ref<PlayerSit> _PlayerSit;
  Ref<PlayerCamera> _PlayerCamera;  // own character only
  Ref<PlayerAnimator> AnimatorManager;
  Ref<AutoFire> _AutoFire;
  Ref<PickUpManage> m_pickUp;
  Ref<EventGrenade> m_event;
  Ref<ObserverMove> _observerMove;
  Ref<Object> Head, Hips;

  // Creates a character for the match. Null if the player already has one, or if there is no template for it.
  static Ref<Character> CreateCharacter(const XQ_GAMEROOM_USERINFO& player, Object& spawn, bool isMine);
  static Ref<Character> CreateObserverCahracter(const XQ_GAMEROOM_USERINFO& player, Object& spawn, bool isMine,
                                                eTEAMFLAG team);
  void InitializeWeapons(const XQ_GAMEROOM_USERINFO& player);
  void InitialzieEquipItem(const XQ_GAMEROOM_USERINFO& player);

  static bool IsEnemy(const Character& a, const Character& b) {
    return a.GetTeamFlag() == eTEAMFLAG::INDIVIDUAL || a.GetTeamFlag() != b.GetTeamFlag();
  }
  eTEAMFLAG GetTeamFlag() const { return PlayData.TeamFlag; }
  void SetTeamLook();  // in the team's colour; in a free-for-all, others are red
  void SetPosition(glm::vec3 at);
  void SetPosition(glm::vec3 at, glm::vec3 angles);
  void SetActiveNickNameUI(bool on);
  void SetNicknameColorByTeam(Colour colour);
  void MarkAsEnemy(bool on);  // red outline while it is alive

  // Received from the match server.
  void ReceiveSetSitWalk(bool sit, bool walk);
  void ReceivePickUp(uint16_t dead, const std::string& weapon);
  void ReceiveOtherDeath(bool headshot, uint16_t shooter);
  void Death();                                           // at most once per life
  bool IsDown() const { return isDown; }                  // from the notice of death until the respawn is complete
  bool IsRespawning() const { return bool(respawning); }  // already at the spawn point, but not yet visible
  void NormalDamage(int healthLeft, glm::vec3 force, Character* shooter);
  void Damage(const Hit& hit) override;
  void SetHealth(int health);                // shown without the effects of a hit
  void Revive(Ref<Object> point = nullptr);  // null = its first spawn point

  void OnAwake() override;
  void OnUpdate() override;
  void OnRemove() override;

 private:
  void Init(uint16_t id, Object& spawn, bool isMine);
  void TakeCamera();  // takes over the scene's camera
  void HandleInput();
  void TakeDamage(int damage, glm::vec3 force, Character* shooter);
  void ReportKill(const Hit& hit);
  Routine ReviveAt(Ref<Object> point);
  Routine Protect();

  struct RecentHealth {
    bool WasJustReceived(int health);
    std::array<std::pair<int, double>, 8> last;
    size_t next = 0;
  } recentHealth;

  Ref<Object> StartPosition;
  Ref<CharacterPose> pose;
  Ref<Ragdoll> ragdoll;
  Ref<NameLabel> nameLabel;
  StanceKeys stance;
  RoutineHandle respawning;
  bool isDown = false;
  bool diesAgain = false;       // a notice of death arrived during the respawn, as after a gap in the connection
  bool wasHitByPlayer = false;  // in this life
  bool isMarkedAsEnemy = false;
};
