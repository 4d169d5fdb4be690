/*
 * Checks that settings, preferences and plain files in the data folder withstand bad input, a
 * second writer and a failing disk. The fixture opens a data folder that does not exist yet and
 * removes it afterwards. The tests put damaged or foreign text into it and then compare what the
 * engine's classes return with what is left in the files.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/core/log.h"

using namespace engine;
namespace fs = std::filesystem;

static const Setting address{"address", "127.0.0.1", "of a server"};
static const Setting port{"port", 27930, 1, 65535, "of a server"};

struct SavedData : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("kept-" + std::to_string(getpid()));
  void SetUp() override {
    Log::Quiet(true);
    DataFolder::Open(folder / "deeper");
  }
  void TearDown() override { fs::remove_all(folder); }
};

TEST_F(SavedData, SettingsEditedByHandCannotBreakTheGame) {
  // Spaces and the \r around a value are dropped. Each port line is refused by itself, 99999 for
  // exceeding 65535 and the others for not being numbers, so the port keeps its default while the
  // address is taken.
  DataFolder::Write("settings",
                    "# my server\n address = 10.0.0.7 \r\nport=99999\nport=\nport=80x\nport=nan\nfoo=1\n\n=\nport");
  Settings::ReadFile();
  EXPECT_EQ(Settings::Text("address"), "10.0.0.7");
  EXPECT_EQ(Settings::Number("port"), 27930);
  EXPECT_FALSE(Settings::Set("port=99999"));
  EXPECT_TRUE(Settings::Set("of_older_servers=1")) << "older servers may still run after an update";
  EXPECT_TRUE(Settings::Set("port=80"));
  EXPECT_EQ(Settings::Number("port"), 80);
  // A misspelt name in code throws, whereas an unknown name in the file is passed over.
  EXPECT_THROW(Settings::Text("adress"), std::exception);
}

TEST_F(SavedData, PreferencesSurviveABrokenFile) {
  DataFolder::Write("preferences.json", "{\"AutoLogin\": 1, \"half");
  EXPECT_EQ(Preferences::Int("AutoLogin"), 0);
  Preferences::SetInt("AutoLogin", 3);
  // The byte \xff cannot occur in UTF-8, which JSON requires, yet Save must still write the other
  // values.
  Preferences::SetText("name", "Som\xff");
  Preferences::SetFloat("volume", .5f);
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  Preferences::Save();
  const std::string kept = DataFolder::Read("preferences.json").value();
  EXPECT_NE(kept.find("\"AutoLogin\": 3"), kept.npos);
  EXPECT_EQ(kept.find("gone"), kept.npos);
  EXPECT_FLOAT_EQ(Preferences::Float("volume"), .5f);
  EXPECT_EQ(Preferences::Text("AutoLogin"), "");
  EXPECT_EQ(DataFolder::Read("preferences.json.broken").value(), "{\"AutoLogin\": 1, \"half");
}

TEST_F(SavedData, TwoGamesShareTheirPreferences) {
  Preferences::SetInt("mine", 1);
  Preferences::SetInt("gone", 1);
  Preferences::Save();
  DataFolder::Write("preferences.json", "{\"mine\": 1, \"gone\": 1, \"theirs\": 2}");  // by the other game
  Preferences::SetInt("mine", 3);
  Preferences::Delete("gone");
  // Only this game's changes since its last Save go into the file: "mine" becomes 3 and "gone"
  // disappears, while "theirs", which it never set, stays 2.
  Preferences::Close();
  EXPECT_EQ(Preferences::Int("mine"), 3);
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::Int("theirs"), 2);
}

TEST_F(SavedData, AFailedWriteKeepsTheOldFile) {
  EXPECT_TRUE(DataFolder::Write("file", "old"));
  for (const char* device : {"/dev/full", "/dev/null"}) {  // can't be written; can't be flushed to the disk
    // New text is first written under this name, so the link leads the write to the device. A
    // failed write must also remove the name, or creating the link for the second device would
    // throw.
    fs::create_symlink(device, DataFolder::Path("file." + std::to_string(getpid()) + ".new"));
    EXPECT_FALSE(DataFolder::Write("file", "new")) << device;
    EXPECT_EQ(DataFolder::Read("file"), "old") << device;
  }
}
