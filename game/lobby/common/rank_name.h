#pragma once
#include <string>

std::string RankName(int rank);  // "Sergeant II"
