#pragma once
#include <ctime>

// The date according to the servers, whatever the device's clock says. They use UTC, and so does nearly all code here.
namespace Calendar {
void Set(std::time_t now);  // time reported by the identity service
std::time_t Now();
int DateOf(std::time_t time);  // 20261224, in UTC
int Today();
int ThisMonth();  // 202612, in the device's time zone
}  // namespace Calendar
