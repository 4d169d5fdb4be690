#pragma once
#include <algorithm>
#include <array>
#include <cstdint>

// The experience at which each rank ends, starting with rank 0. The last rank has no end.
constexpr std::array<int32_t, 75> rankMaxPoint = {
    3499,      4055,      4666,      5338,      6077,      6890,     7785,     8769,      9852,      11042,
    12352,     13793,     15378,     17121,     19039,     21149,    23469,    26022,     28829,     31918,
    35315,     39392,     44284,     50155,     57200,     65654,    75798,    87972,     102580,    120110,
    141145,    166388,    196680,    233029,    276649,    328993,   391805,   467180,    557630,    666169,
    796417,    952714,    1140271,   1365339,   1635420,   1959518,  2348436,  2815137,   3375178,   4047228,
    4853687,   5821438,   6982739,   8376301,   10048575,  12055304, 14463379, 17353068,  20820696,  24981849,
    29975232,  35967292,  43157765,  51786331,  62140611,  74565747, 88233397, 103267812, 119805668, 137997309,
    158008115, 180020002, 204233077, 230867460, 300000000,
};

constexpr int32_t RankFor(int64_t experience) {
  auto rank = std::find_if(rankMaxPoint.begin(), rankMaxPoint.end() - 1, [&](int32_t end) { return experience < end; });
  return int32_t(rank - rankMaxPoint.begin());
}
