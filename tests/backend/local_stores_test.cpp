// Tests of the modules that store data on the device: ciphers, checksums, stores with their backups.
#include <gmock/gmock.h>

#include "backend/modules/advanced_encryption.hpp"
#include "backend/modules/save_data.hpp"
#include "backend/modules/save_load_module.hpp"
#include "backend/modules/version_converters.hpp"
#include "backend/save/older_save.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"
#include "journal.hpp"
#include "scratch.hpp"

using namespace Quillop::Modules;
using namespace testing;

namespace {

auto failsWith(const std::string& text) { return ThrowsMessage<std::exception>(HasSubstr(text)); }

// The helpers build a new store on every call over the same files and preferences, so calling one
// twice stands for closing the game and starting it again.
class LocalStores : public Test {
protected:
    SaveLoadModule plain() { return {files, preferences, modules, "store"}; }
    SaveLoadAndBackup backed(const std::string& name = "store") {
        return {files, preferences, modules, name, name + ".bak"};
    }
    void saveGold(int gold, const std::string& name = "store") {
        SaveLoadAndBackup store = backed(name);
        store.Set("gold", gold);
        store.Save();
    }

    Scratch folder;
    LogCapture log;
    // Members are built in the order of their declaration: files needs the folder, and preferences
    // needs files, so preferences must not move up.
    engine::Files files{folder / "device"};
    engine::Preferences preferences{files};
    ModuleManager modules;
};

TEST_F(LocalStores, TextsAreEncryptedAnewEachTimeAndComeBack) {
    const AdvancedEncryptionModule module("usual");
    const std::string text = std::string(500, 'a') + "ä";
    for (const bool isPacked : {false, true}) {
        const std::string encrypted = module.EncryptString(text, "", isPacked);
        // Equal texts must not give equal ciphertexts, so a result can only be checked by
        // decrypting it.
        EXPECT_NE(encrypted, module.EncryptString(text, "", isPacked));
        // The long run of equal letters makes packing visible: packed, the result is shorter than
        // the text, while unpacked it is at least as long.
        EXPECT_EQ(encrypted.size() < text.size(), isPacked);
        EXPECT_EQ(module.DecryptString(encrypted, "usual", isPacked), text);
        EXPECT_ANY_THROW(module.DecryptString(encrypted.substr(0, 12), "", isPacked));
    }
    EXPECT_EQ(module.EncryptString("", "other", true), "");
    EXPECT_EQ(module.DecryptString("", "other", true), "");
}

TEST_F(LocalStores, BytesAndFilesAreEncryptedWithDifferentKeys) {
    const AdvancedEncryptionModule module("usual");
    // Unlike EncryptString, this gives the same bytes for the same input, so a fixed value can be
    // expected. Three bytes become 16, or 32 hex digits.
    EXPECT_EQ(engine::ToHex(module.Encrypt("abc", "")), "6ffcd5159b7244965de68d3bbd5a5360");  // calculated with openssl
    files.Write("plain", "abc");
    files.Write("encrypted", module.EncryptFile(files.PathOf("plain"), ""));
    EXPECT_EQ(module.DecryptFile(files.PathOf("encrypted"), ""), "abc");
    EXPECT_THROW(module.DecryptFile(files.PathOf("encrypted"), "wrong"), engine::CipherError);
    // This has the same key argument as the successful DecryptFile above, yet it fails: files and
    // bytes use different keys, so the two pairs of methods cannot be mixed.
    EXPECT_THROW(module.Decrypt(files.Read("encrypted"), ""), engine::CipherError);
    EXPECT_THROW(module.EncryptFile(files.PathOf("missing"), ""), std::system_error);
}

TEST_F(LocalStores, ChecksumsAreKeptByNameAndTravelAsJson) {
    ChecksumCheckerModule first, second;
    files.Write("file", "abc");
    const std::string path = files.PathOf("file");
    first.AddHashForString("a", "abc", "MD5");
    first.AddHashForFile("b", path, "SHA1");
    EXPECT_THAT([&] { first.AddHashForString("a", "x", "MD5"); }, failsWith("Entry 'a' already exists!"));
    EXPECT_THAT([&] { first.AddHashForString("c", "x", "CRC"); }, failsWith("no algorithm"));

    second.InitializeFromJson(first.JsonRepresentation());
    second.InitializeFromJson("");
    EXPECT_EQ(second.GetChecksumById("a"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(second.GetChecksumByFile(path), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    EXPECT_TRUE(second.CheckString("a", "abc") && second.CheckFile(path, "abc"));
    EXPECT_FALSE(second.CheckString("a", "Abc") || second.CheckFile(path, "ab"));
    second.RemoveHash("a");
    EXPECT_THAT([&] { second.RemoveHash("a"); }, failsWith("Entry 'a' doesn't exists!"));
    EXPECT_THAT([&] { second.CheckString("a", ""); }, failsWith("Unable to find a entry for identifier = a"));
    second.ClearHashes();
    EXPECT_THAT([&] { second.CheckFile(path, ""); }, failsWith("Unable to find a entry for url = " + path));
}

TEST_F(LocalStores, ValuesOfFiveTypesComeBackFromTheFile) {
    SaveLoadModule store = plain();
    store.Set("a", 5);
    store.Set("b", "x\r\n y");
    // An entry is one line each for key, type and value, then an empty line. A line break within a
    // value would tear that apart, so it is dropped: "x\r\n y" becomes "x y", whose space was
    // there before.
    EXPECT_EQ(store.SaveString(), "a\nSystem.Int32\n5\n\nb\nSystem.String\nx y\n\n");
    store.Set("c", 'c');
    store.Set("d", true);
    store.Set("e", 0.1f);
    EXPECT_THAT([&] { store.Set("f", 0.1); }, failsWith("Type is not supported! double"));
    EXPECT_THROW(store.Set("two\nlines", 1), SaveLoadException);
    store.Save();
    // The preferences keep the MD5 of the file's content, by which a later load can tell that the
    // file was changed.
    EXPECT_EQ(preferences.GetText("SL"), ChecksumCheckerModule().CreateHashFromString(files.Read("store"), "MD5"));

    SaveLoadModule later = plain();
    EXPECT_EQ(std::tuple(later.Get<int>("a"), later.Get<std::string>("b"), later.Get<char>("c"), later.Get<bool>("d"),
                         later.Get<float>("e")),
              std::tuple(5, "x y", 'c', true, 0.1f));
    EXPECT_THAT([&] { later.Get<bool>("a"); }, failsWith("Value with key = 'a' is not of type 'System.Boolean'!"));
    SaveLoadModule cleared = plain();
    cleared.Clear();
    EXPECT_EQ(cleared.Get<int>("a"), 0);
}

TEST_F(LocalStores, AFallbackIsKeptButIsNoReasonToSave) {
    const ChecksumCheckerModule hasher;
    SaveLoadModule store = plain();
    store.UseKeyHashing(hasher);
    EXPECT_EQ(store.Get("abc", 7), 7);
    // A missing key without a fallback gives 0, so the 7 shows that the first Get has stored its
    // fallback.
    EXPECT_EQ(store.Get<int>("abc"), 7);
    // With key hashing the key is written as its SHA-256 in upper case, which for "abc" begins
    // with BA7816BF.
    EXPECT_THAT(store.SaveString(), StartsWith("BA7816BF8F01CFEA"));
    store.Save();
    EXPECT_FALSE(files.Has("store"));
}

TEST_F(LocalStores, AnEntryOfAnUnknownTypeIsSkippedButNotLost) {
    files.Write("store", "a\nSystem.Double\n1.5\n\n");
    SaveLoadModule store = plain();
    store.Set("b", 1);
    store.Save();
    EXPECT_THAT(log.Text(), HasSubstr("Unsupported type 'System.Double' in line 1"));
    // The entry that could not be read is carried along as text and written after the known ones,
    // so saving does not destroy it.
    EXPECT_EQ(files.Read("store"), "b\nSystem.Int32\n1\n\na\nSystem.Double\n1.5\n\n");
}

TEST_F(LocalStores, ADamagedFileFailsClearlyOrGivesWayToItsBackup) {
    // The first content has a sound entry followed by a key without type and value, the second a
    // word where a number belongs. Either must be rejected as a whole.
    for (const std::string damaged : {"gold\nSystem.Int32\n2\n\nmore\n", "gold\nSystem.Int32\ntwo\n\n"}) {
        files.Delete("store.bak");
        files.Write("store", damaged);
        SaveLoadAndBackup store = backed();
        EXPECT_THROW(store.Set("gold", 3), SaveLoadException);
        // Saving after a failed load must not write, or the damaged content would be lost before
        // anyone could recover it.
        store.Save();
        EXPECT_EQ(files.Read("store"), damaged);
        files.Write("store.bak", "gold\nSystem.Int32\n1\n\n");
        // The same store tries again to load and now finds the backup.
        EXPECT_EQ(store.Get<int>("gold"), 1);
    }
    EXPECT_THAT(log.Text(), HasSubstr("Failed to load! BaseException:\nCorrupted save file!\ngold"));
    EXPECT_TRUE(files.Has("store.damaged"));
}

TEST_F(LocalStores, AFileThatWasEditedGivesWayToItsBackupButAnotherStoreDisturbsNothing) {
    saveGold(1);
    saveGold(2);
    saveGold(9, "other");
    EXPECT_EQ(backed().Get<int>("gold"), 2);
    // This content is well formed, so only the checksum can give it away. The backup already holds
    // 2 and not 1, because it follows the latest save.
    files.Write("store", "gold\nSystem.Int32\n1000\n\n");
    EXPECT_EQ(backed().Get<int>("gold"), 2);
}

TEST_F(LocalStores, SaveDataBringsBackItsValuesWithTheirTypes) {
    using Table = std::map<std::string, int>;
    SaveData data;
    data.Set("text", "helloWorld");
    data.Set("number", 1);
    data.Set("table", Table{{"test1", 1}, {"test2", 2}});
    data.Set("nothing", nullptr);
    FileSaver{files}.SaveAsync("data", data, {});
    EXPECT_FALSE(files.Has("data"));
    FileSaver{files}.Save("data", data);

    const SaveData loaded = FileLoader{files}.Load("data");
    EXPECT_EQ(loaded.Count(), 4);
    EXPECT_EQ(loaded.Get<std::string>("text"), "helloWorld");
    EXPECT_EQ(loaded.Get<int>("number") + loaded.Get<int>("nothing"), 1);
    EXPECT_THAT(loaded.Get<Table>("table"), ElementsAre(Pair("test1", 1), Pair("test2", 2)));
    EXPECT_THROW(loaded.Get<std::string>("number"), std::invalid_argument);
    EXPECT_THROW(loaded.Get<int>("missing"), std::out_of_range);
    files.Write("data", "[]");
    EXPECT_THROW(FileLoader{files}.Load("data"), engine::JsonError);
    EXPECT_THROW(FileSaver{files}.Save("../data", data), std::invalid_argument);
    EXPECT_EQ(Bramwen::Converter().Convert({-12}).s, "-12");
}

class OlderSave : public LocalStores {
protected:
    void save(int gold, bool createBackupOfCurrentState) {
        LocalDataRepository repository(files);
        SaveLoadService service(repository);
        service.Set(gold, "Gold");
        service.Save(createBackupOfCurrentState);
    }
    // Reads through a new repository, so it sees only what has reached the files. "2/1" means 2 in
    // the main file and 1 in the backup.
    std::string stored() {
        const auto [main, backup] = LocalDataRepository(files).Get("Gold");
        return main + '/' + backup;
    }
};

TEST_F(OlderSave, BacksUpTheStateBeforeOrAfterASave) {
    LocalDataRepository(files).Save(true);
    EXPECT_FALSE(files.Has("KeptGameRecord.cry"));
    save(1, false);
    EXPECT_EQ(stored(), "1/");
    // With false, the state before the save goes to the backup, so the 1 is kept there. With true,
    // as in the next save, the backup is taken afterwards and both hold 3.
    save(2, false);
    EXPECT_EQ(stored(), "2/1");
    save(3, true);
    EXPECT_EQ(stored(), "3/3");
    EXPECT_THAT(log.Text(), AllOf(HasSubstr("B.cry doesn't exist"), Not(HasSubstr("error: "))));
}

TEST_F(OlderSave, TakesRecordsFromTheBackupAndNeverBacksUpADamagedFile) {
    save(1, true);
    files.Write("KeptGameRecord.cry", "{}");
    LocalDataRepository repository(files);
    EXPECT_EQ(SaveLoadService(repository).Get<int>("Gold"), 1);
    EXPECT_EQ(SaveLoadService(repository).Get<int>("Wood"), 0);
    EXPECT_THAT(log.Text(), AllOf(HasSubstr("Loading local data failed..."),
                                  HasSubstr("Couldn't get Wood from local data backup.")));
    // This save would otherwise copy the main file to the backup first. As that file is damaged,
    // it is set aside under another name, and the backup keeps its 1.
    save(2, false);
    EXPECT_EQ(stored(), "2/1");
    EXPECT_EQ(files.Read("KeptGameRecord.cry.damaged"), "{}");
}

}
