/*
 * Stores an opt-out together with its day, so that it lapses once Calendar::Today() exceeds the
 * saved value.
 */
#include "game/common/data/opt_out.h"

#include "engine/app/preferences.h"
#include "game/common/data/calendar.h"

using engine::Preferences;

bool OptOut::MayOpen() const {
  return !Preferences::Has(check) || Preferences::Int(check) == 1 || Preferences::Int(date) < Calendar::Today();
}
void OptOut::Save(bool mayOpen) const {
  Preferences::SetInt(check, mayOpen);
  Preferences::SetInt(date, Calendar::Today());
}
