#pragma once
#include <ctime>

// What day it is. Servers count in UTC, and so does nearly everything here.
namespace Calendar {
std::time_t Now();
int DateOf(std::time_t time);  // 20261224, in UTC
int Today();
int ThisMonth();  // 202612, where the device is
}  // namespace Calendar
