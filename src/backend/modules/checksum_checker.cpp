/*
 * Keeps a list of named checksums, computes new ones and compares data with them. The adding
 * methods compute a hash first and then pass a finished entry to add, which refuses an identifier
 * already in use. Lookups run through find, and byId and byFile turn a missing entry into an
 * exception. The list can be written as JSON and loaded again.
 */
#include "checksum_checker.hpp"

#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/text_tools.hpp"

namespace Quillop::Modules {

// Fills the pattern once per entry. The placeholders have no quotes around them because ToJson
// adds them and escapes the text. An empty list gives "entries": [] on one line.
std::string ChecksumCheckerModule::JsonRepresentation() const {
    constexpr auto pattern = R"(
        {
            "Identifier": {0},
            "Checksum": {1},
            "FileUrl": {2},
            "Algorithm": {3}
        })";
    using engine::ToJson;
    std::string list;
    for (const ChecksumEntry& entry : _checksums.entries) {
        if (!list.empty()) list += ',';
        list += Format(pattern, ToJson(entry.Identifier), ToJson(entry.Checksum), ToJson(entry.FileUrl),
                       ToJson(entry.Algorithm));
    }
    return "{\n    \"entries\": [" + list + (list.empty() ? "" : "\n    ") + "]\n}";
}

void ChecksumCheckerModule::InitializeFromJson(const std::string& json) {
    // An empty text leaves the list alone; other JSON replaces it as a whole. Parsing finishes
    // before the assignment, so a parse error changes nothing. Loaded entries do not go through
    // add, so repeated identifiers are not refused here.
    if (!json.empty()) _checksums = engine::FromJson<Checksums>(json);
}

std::string ChecksumCheckerModule::GetChecksumById(const std::string& id) const { return byId(id).Checksum; }
std::string ChecksumCheckerModule::GetChecksumByFile(const std::string& url) const { return byFile(url).Checksum; }

void ChecksumCheckerModule::AddHashForFile(const std::string& identifier, const std::string& fileUrl,
                                           const std::string& algorithm) {
    // The file is read and hashed before add looks for a duplicate, so an unreadable file is
    // reported first.
    add({identifier, CreateHashFromFile(fileUrl, algorithm), fileUrl, algorithm});
}

void ChecksumCheckerModule::AddHashForString(const std::string& identifier, std::string_view content,
                                             const std::string& algorithm) {
    add({identifier, CreateHashFromString(content, algorithm), "", algorithm});
}

void ChecksumCheckerModule::RemoveHash(const std::string& identifier) {
    // std::erase_if returns how many entries it removed; zero means that the identifier was
    // unknown.
    if (!std::erase_if(_checksums.entries, [&](const ChecksumEntry& entry) { return entry.Identifier == identifier; }))
        throw ChecksumCheckerException("Entry '" + identifier + "' doesn't exists!");
}

void ChecksumCheckerModule::ClearHashes() { _checksums.entries.clear(); }

bool ChecksumCheckerModule::CheckString(const std::string& identifier, std::string_view contentToHash) const {
    const ChecksumEntry& entry = byId(identifier);
    // The entry supplies the algorithm, so the caller need not know it. The comparison is
    // case-sensitive, so checksums loaded from JSON must be in upper case to match. A mismatch
    // returns false, while an unknown identifier throws.
    return entry.Checksum == CreateHashFromString(contentToHash, entry.Algorithm);
}

// The address merely selects the entry; what gets hashed is the content passed in, and no file is
// read.
bool ChecksumCheckerModule::CheckFile(const std::string& fileUrl, std::string_view contentToHash) const {
    const ChecksumEntry& entry = byFile(fileUrl);
    return entry.Checksum == CreateHashFromString(contentToHash, entry.Algorithm);
}

std::string ChecksumCheckerModule::CreateHashFromFile(const std::string& filePath, const std::string& algorithm) const {
    return CreateHashFromString(engine::ReadFile(filePath), algorithm);
}

std::string ChecksumCheckerModule::CreateHashFromString(std::string_view text, const std::string& algorithm) const {
    using enum engine::Hash;
    // Names must match exactly: "SHA256" is found, but "sha256" or "SHA-256" throws.
    static const std::map<std::string, engine::Hash> known = {{"MD5", Md5},       {"SHA1", Sha1},
                                                              {"SHA256", Sha256}, {"SHA384", Sha384},
                                                              {"SHA512", Sha512}, {"RIPEMD160", RipeMd160}};
    if (!known.contains(algorithm)) throw ChecksumCheckerException("There is no algorithm '" + algorithm + "'!");
    std::string digits = engine::ToHex(engine::HashOf(text, known.at(algorithm)));
    // Stored checksums use upper case, so this step must stay for comparisons to succeed. The
    // length follows from the algorithm: 32 digits for MD5, 64 for SHA256.
    for (char& digit : digits) digit = char(std::toupper(digit));
    return digits;
}

// The member pointer selects the field to compare, so one search serves identifiers and addresses.
// The first match wins. The pointer leads into the vector and is invalid once entries are added or
// removed.
const ChecksumEntry* ChecksumCheckerModule::find(std::string ChecksumEntry::* member, const std::string& value) const {
    const auto found = std::ranges::find(_checksums.entries, value, member);
    return found == _checksums.entries.end() ? nullptr : &*found;
}

const ChecksumEntry& ChecksumCheckerModule::byId(const std::string& id) const {
    if (const ChecksumEntry* entry = find(&ChecksumEntry::Identifier, id)) return *entry;
    throw ChecksumCheckerException("Unable to find a entry for identifier = " + id);
}

const ChecksumEntry& ChecksumCheckerModule::byFile(const std::string& url) const {
    if (const ChecksumEntry* entry = find(&ChecksumEntry::FileUrl, url)) return *entry;
    throw ChecksumCheckerException("Unable to find a entry for url = " + url);
}

// Identifiers are checked for duplicates but addresses are not, so several entries may describe
// one file; byFile then returns the earliest.
void ChecksumCheckerModule::add(ChecksumEntry entry) {
    if (find(&ChecksumEntry::Identifier, entry.Identifier))
        throw ChecksumCheckerException("Entry '" + entry.Identifier + "' already exists!");
    _checksums.entries.push_back(std::move(entry));
}

}
