#include "messages/sign_in_token.h"

#include <gtest/gtest.h>

static const std::string secret = "0123456789abcdef0123456789abcdef";

TEST(SignInToken, IsOnlyValidIfSigned) {
  const std::string named = ".eyJzdWIiOiJhbm4iLCJleHAiOjE4MDAwMDAwMDB9.",
                    hs256 = "eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9", none = "eyJhbGciOiJub25lIiwidHlwIjoiSldUIn0",
                    right = "GMrKQrRrLEh4VOsolVb8ESgp-DEHvcQACx9v1mHHz2Q";
  const struct {
    const char* what;
    std::string token, sub;
    int exp;
  } cases[] = {
      {"SHA-256", hs256 + named + right, "ann", 1800000000},
      {"SHA-384",
       "eyJhbGciOiJIUzM4NCIsInR5cCI6IkpXVCJ9" + named +
           "ynIz2y52zE-shTBajfpgYYK2pg7Ex5FvC0QJqajOtXkpk3AVtqqs_IWHbug9-xbd",
       "ann", 1800000000},
      {"SHA-512",
       "eyJhbGciOiJIUzUxMiIsInR5cCI6IkpXVCJ9" + named +
           "dVumgNfyt7VtPlFPgpIL98_9MCWTo49C7ZLzj8nTcqLiDw3z-Ng2ccxRH-c315ITbKS1BGMHD5ZJM5kehdzwXw",
       "ann", 1800000000},
      {"not signed", none + named, "", 0},
      {"signed, and says it isn't", none + named + "6T7v95d78YBZvmiQSTCR7DrHGrtocQYAqg_JQ5B0y50", "", 0},
      {"without a signature", hs256 + named, "", 0},
      {"by somebody else", hs256 + named + "_8-j871hw7lDtGJUM3D5aXctRW7Smjm091YMJF5kY3I", "", 0},
      {"another name", hs256 + ".eyJzdWIiOiJib2IiLCJleHAiOjE4MDAwMDAwMDB9." + right, "", 0},
      {"no end", hs256 + ".eyJzdWIiOiJhbm4ifQ.rElYakT50DyBJITDRWeKwnRTnj3mrkK_BVgHQzuQHu0", "ann", 0},
      {"odd values", hs256 + ".eyJzdWIiOjcsImV4cCI6IngifQ.Cj7wg7Xm102jGdN6zCroWxoV1sB8mHv7jNfoDi4w4YY", "", 0},
      {"no claims", hs256 + ".YW5u.5SmHS3YhNzy1qeZMRngl-fK_1up4n3fyUZyxcB2CPds", "", 0},
      {"two parts", hs256 + ".YW5u", "", 0},
      {"other letters", hs256 + named + "%%%", "", 0},
      {"nothing", "", "", 0},
  };
  for (auto& one : cases) {
    const auto info = VarnIDLoginInfo::Read(one.token, secret);
    EXPECT_EQ(info ? info->sub : "", one.sub) << one.what;
    EXPECT_EQ(info ? info->exp : 0, one.exp) << one.what;
  }
  EXPECT_EQ(VarnIDLoginInfo::Read(VarnIDLoginInfo{"นก", 5}.Sign(secret), secret)->sub, "นก");
}
