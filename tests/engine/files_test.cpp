/*
 * Checks what Files, Preferences and Secrets leave on the disk, also when a write fails, two
 * writers meet or links lie in the way. Preferences keeps its values in a file inside Files, while
 * Secrets has a key in a folder of its own and hands the protected text back to the caller.
 * Several tests make a second object over the same folder, so that what they read comes from the
 * disk and not from memory.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>

#include <future>

#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/secrets.hpp"
#include "scratch.hpp"

using namespace engine;
using testing::HasSubstr;
using testing::Not;

namespace {

// Gives each test a folder with a random name, so that tests running at once do not meet. Files
// gets a folder one level further down, which leaves room beside it for things that it must not
// reach. The folder member has to stay first, because files is built from it.
class Storage : public testing::Test {
protected:
    ~Storage() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("storage" + RandomText(8));
    const Files files{folder / "data"};
};

}

TEST_F(Storage, KeepsFilesWhole) {
    // The length is given because the text would otherwise end at the zero byte. The text before
    // it is longer, so a rest of it would show.
    const std::string bytes("a\0b", 3);
    EXPECT_FALSE(files.Has("town/save.json"));
    EXPECT_THROW(files.Read("town/save.json"), std::system_error);
    files.Write("town/save.json", "old and longer");
    files.Write("town/save.json", bytes);
    EXPECT_EQ(files.Read("town/save.json"), bytes);
    files.Copy("town/save.json", "backup");
    files.Delete("town/save.json");
    // Deleting a file that is already gone is no error.
    files.Delete("town/save.json");
    EXPECT_FALSE(files.Has("town/save.json"));
    EXPECT_EQ(files.Read("backup"), bytes);
}

TEST_F(Storage, LeavesTheOldFileAloneIfTheDiskIsFull) {
    files.Write("save.json", "old");
    {
        // Writing fails just while this object lives, so the block must end before the test goes
        // on.
        const FullDisk disk;
        EXPECT_THROW(files.Write("save.json", "new"), std::system_error);
    }
    EXPECT_EQ(files.Read("save.json"), "old");
    files.Delete("save.json");
    // With the old file deleted, anything still here would be a leftover of the failed write.
    EXPECT_TRUE(std::filesystem::is_empty(folder / "data"));
}

TEST_F(Storage, LeavesNothingOfAFileThatItCannotPutInPlace) {
    // Works only because the constructor of Files has already made the data folder:
    // create_directory makes a single level.
    std::filesystem::create_directory(folder / "data/save.json");  // stands in the way
    EXPECT_THROW(files.Write("save.json", "1"), std::system_error);
    files.Delete("save.json");
    EXPECT_TRUE(std::filesystem::is_empty(folder / "data"));
}

TEST_F(Storage, KeepsFilesWholeThatTwoProgramsWriteAtOnce) {
    const auto textOf = [](char letter) { return std::string(100'000, letter); };
    const auto writesWhole = [&](char letter) {  // on a thread of its own, as another program would
        for (int i = 0; i < 50; ++i) {
            files.Write("save.json", textOf(letter));
            const std::string text = files.Read("save.json");
            // Either writer may have come last, so the first letter tells whose text to expect.
            // The comparison finds mixed letters as well as a wrong length.
            if (text != textOf(text.at(0))) return false;
        }
        return true;
    };
    std::future<bool> other = std::async(std::launch::async, writesWhole, 'a');
    EXPECT_TRUE(writesWhole('b'));
    // Also throws here whatever was thrown on the other thread.
    EXPECT_TRUE(other.get());
}

TEST_F(Storage, LetsNoNameLeadOut) {
    // The third name starts inside the folder but climbs one level more than it went down. The
    // last holds a zero byte, at which system calls would cut it to "a".
    for (const std::string& name : {std::string(), std::string("../x"), std::string("a/../../x"),
                                    std::string("/etc/passwd"), std::string("a\0b", 3)}) {
        EXPECT_THROW(files.Write(name, "x"), std::invalid_argument) << name;
        EXPECT_THROW(files.Has(name), std::invalid_argument) << name;
    }
}

// A folder from somebody else may contain any links.
TEST_F(Storage, WritesThroughNoLink) {
    const std::filesystem::path target = folder / "target";
    // The target does not exist. Following either link would create it, which the last line would
    // notice.
    std::filesystem::create_symlink(target, files.PathOf("save.json"));
    std::filesystem::create_symlink(target, files.PathOf("lock"));
    files.Write("save.json", "x");
    EXPECT_EQ(files.Read("save.json"), "x");
    // The lock is taken even so, beside the link's target and not in it.
    EXPECT_TRUE(FileLock(files.PathOf("lock")).TryTake());
    EXPECT_FALSE(exists(target));
}

TEST_F(Storage, ReadsThroughNoLink) {
    Files(folder).Write("secret", "PIN 0042");
    std::filesystem::create_symlink(folder / "secret", files.PathOf("save.json"));
    // To Files the link counts as no file at all, though its target exists and is readable.
    EXPECT_FALSE(files.Has("save.json"));
    EXPECT_THROW(files.Read("save.json"), std::system_error);
    EXPECT_THROW(files.Copy("save.json", "copy"), std::system_error);

    // Links are refused inside the folder, but the folder itself may be reached through one.
    std::filesystem::create_directory_symlink(folder / "data", folder / "moved");
    files.Write("town.json", "x");
    EXPECT_EQ(Files(folder / "moved").Read("town.json"), "x");
}

TEST_F(Storage, TellsWhereItCannotWrite) {
    files.Write("file", "x");
    try {
        // A plain file stands where a folder is needed, so the constructor throws.
        Files(files.PathOf("file/folder"));
        ADD_FAILURE();
    } catch (const std::exception& error) {
        EXPECT_THAT(error.what(), HasSubstr("the game cannot keep its files in " + folder.string()));
    }
}

TEST_F(Storage, RemembersPreferencesWithTheirTypes) {
    {
        Preferences preferences(files);
        preferences.SetText("name", "Zo\u00eb");
        preferences.SetText("pin", "0042");
        preferences.SetNumber("starts", 7);
        preferences.SetNumber("gone", 1);
        preferences.Flush();
        // The Flush has already stored this key, so its deletion must reach the disk without
        // another one by the end of the block.
        preferences.Delete("gone");
    }
    const Preferences preferences(files);
    EXPECT_EQ(preferences.GetText("name"), "Zo\u00eb");
    EXPECT_EQ(preferences.GetText("pin", "1"), "0042");
    // The types are not treated alike: text asked for as a number gives 0 and not the fallback,
    // while a number asked for as text gives the fallback.
    EXPECT_EQ(preferences.GetNumber("pin", 5), 0);
    EXPECT_EQ(preferences.GetNumber("starts"), 7);
    EXPECT_EQ(preferences.GetText("starts", "other"), "other");
    EXPECT_EQ(preferences.GetNumber("none", 5), 5);
    EXPECT_FALSE(preferences.Has("gone"));
}

TEST_F(Storage, StartsAnewWithDamagedPreferences) {
    files.Write("preferences.json", "{\"name\":");
    Preferences preferences(files);
    EXPECT_FALSE(preferences.Has("name"));
    preferences.SetNumber("starts", 1);
    preferences.Flush();
    // The unreadable text is kept under another name, so the new preferences do not destroy it.
    EXPECT_EQ(files.Read("preferences.json.damaged"), "{\"name\":");
}

TEST_F(Storage, HidesSecretsFromWhoReadsTheFiles) {
    const std::filesystem::path keys = folder / "keys";
    const std::string stored = Secrets(keys).Protect("PIN 0042");
    EXPECT_THAT(stored, Not(HasSubstr("0042")));
    // Looks beneath the Base64 after the colon too, since encoding alone would already pass the
    // check above.
    EXPECT_THAT(FromBase64(stored.substr(stored.find(':') + 1)), Not(HasSubstr("0042")));
    EXPECT_EQ(Secrets(keys).Reveal(stored), "PIN 0042");
    // Text that was never protected comes back as it is.
    EXPECT_EQ(Secrets(keys).Reveal("1234"), "1234");
    EXPECT_THROW(Secrets(folder / "others").Reveal(stored), CipherError);

    struct stat key;
    ASSERT_EQ(stat((keys / "key").c_str(), &key), 0);
    // The mask drops the file type and leaves the permissions: reading and writing for the owner,
    // nothing for others.
    EXPECT_EQ(key.st_mode & 0777, 0600);

    // The user may keep the key on another disk.
    std::filesystem::rename(keys / "key", folder / "elsewhere");
    std::filesystem::create_symlink(folder / "elsewhere", keys / "key");
    EXPECT_EQ(Secrets(keys).Reveal(stored), "PIN 0042");
}
