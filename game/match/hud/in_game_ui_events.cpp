// Shows the events of the player's fight on the HUD.
#include "game/common/scenes/util.h"
#include "game/match/characters/fight_events.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/sniper.h"

// Connects the events of the fight to the panels. Listeners for deaths and respawns are told about
// each character, so they check IsMine before touching the player's own panels.
void InGameUI::Listen() {
  FightEvents::hurt.Add(this, [this](int damage, const Character* by) {
    constexpr int light = 3;
    // Light means exactly 3 damage, not up to 3; a hit of 2 flashes like a heavy one.
    Damage(damage == light);
    if (by && !by->IsMine) hurtFromUI->ShowWhereFrom(*by);  // players know where they threw their own grenade
  });
  FightEvents::healthChanged.Add(this, [this] { hpUI->Attack(Character::MyPlayer->Status.Current.HP, false); });
  FightEvents::blinded.Add(this, [this](float seconds, float power) { flashUI->FlashBang(seconds, power); });
  Character::died.Add(this, [this](Character& who) {
    // Stands before the check, since the score lists the deaths of others too.
    scoreUI->UpdateDeadUser(who, true);
    if (!who.IsMine) return;
    // With the status already dead, this just drains the bar and blinks the number, without a
    // flash.
    Damage(false);
    Death();
    weaponInfoUI->AppearChangeBtn(true);
  });
  Character::revived.Add(this, [this](Character& who) {
    if (!who.IsMine) return;
    flashUI->FlashOff();
    Revive(who.Status.Current.HP);
  });

  FightEvents::hit.Add(this, [this](bool headshot) { aimUI->ShowHit(headshot ? AimUI::Head : AimUI::Body); });
  FightEvents::killed.Add(this, [this](const Character& whom, bool headshot) {
    if (headshot) killMarkUI->SetKillMarkUI(true);
    // Players killed by their own grenade get no kill mark at the crosshair.
    if (!whom.IsMine) aimUI->ShowHit(AimUI::Kill);
  });

  FightEvents::weaponsChanged.Add(this, [this](const Inventory& mine) {
    weaponInfoUI->SetWeaponData(mine.Weapons, mine.Sets());
    weaponInfoUI->ChangeWeaponSet(mine.CurrentType());
    weaponChangeUI->SetWeaponeChange(mine.Weapons);
  });
  FightEvents::weaponTaken.Add(this, [this](const Inventory& mine, size_t slot) {
    // The button needs both a scope and a layout that does not hide it.
    Show(zoomBtn, isZoomBtnActive && mine.CurrentWeapon->HasScope());
    if (mine.CurrentWeapon->HasScope()) scopes->Prepare(mine.CurrentWeapon->OriginName);
    weaponInfoUI->OnClick_WeaponTap(int(slot), mine.CurrentWeapon);
    weaponChangeUI->Touch_WeaponeSelectButton(int(slot));
  });
  FightEvents::roundsChanged.Add(this, [this](const Weapon& weapon) {
    // Maps inventory slots to panels: the knife in slot 2 has none, so slot 3 uses panel 2 and
    // slot 5 panel 4.
    constexpr int panels[Inventory::SlotCount] = {0, 1, -1, 2, 3, 4};  // knives have none
    const int slot = weapon.Owner->Inven->SlotOf(weapon);
    if (slot >= 0) weaponInfoUI->SetBulletCount(weapon, panels[slot]);
    if (Util::IsEventMode()) grenadeModeUI->SetBulletCount();
  });
  FightEvents::zoomed.Add(this, [this](const Sniper& gun) {
    // The flag is true for a zoomed sniper rifle alone; another zoomed gun passes false together
    // with its name.
    scopes->SetAssaultScope(gun.IsZoom && gun.IsSniperRifle(), gun.IsZoom ? gun.OriginName : "");
    aimUI->SniperZoom(gun.IsZoom);
  });
  FightEvents::scopeKicked.Add(this, [this] { scopes->Kick(); });
}
