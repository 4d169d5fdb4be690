#pragma once
#include <ctime>

// What day it is for the servers, whatever the device believes. They count in UTC, and so does nearly everything here.
namespace Calendar {
void Set(std::time_t now);  // as the identity service has just said
std::time_t Now();
int DateOf(std::time_t time);  // 20261224, in UTC
int Today();
int ThisMonth();  // 202612, where the device is
}  // namespace Calendar
