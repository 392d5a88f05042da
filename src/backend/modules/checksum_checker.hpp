/*
 * Declares the checksum records, the interface for callers and the module that implements it. The
 * records double as the JSON format, since DESCRIBE exposes their member names. Callers add or
 * load entries first and then check data by identifier or file address. The private helpers split
 * the work into a search that may find nothing and lookups that throw.
 */
#pragma once
#include <stdexcept>

#include "engine/core/describe.hpp"
#include "foundation/module_manager.hpp"

namespace Quillop::Modules {

// The order of the members matters: entries are built by position, as identifier, checksum,
// address and algorithm.
struct ChecksumEntry {
    std::string Identifier, Checksum;
    std::string FileUrl;  // empty if the checksum is that of a text
    // Kept with each entry so that a later check repeats the same computation, even if other
    // entries use another algorithm.
    std::string Algorithm;
    DESCRIBE(ChecksumEntry, (Identifier, Checksum, FileUrl, Algorithm))
};

// Wraps the list so that the JSON has an object with "entries" at its top, not a bare array.
struct Checksums {
    std::vector<ChecksumEntry> entries;
    DESCRIBE(Checksums, (entries))
};

// Stores checksums by name and checks data against them. Checksums are upper-case hexadecimal digits; the algorithms
// are "MD5", "SHA1", "SHA256", "SHA384", "SHA512" and "RIPEMD160".
class IChecksumCheckerModule : public IModule {
public:
    virtual std::string JsonRepresentation() const = 0;
    // Replaces the stored entries, so load before adding your own; an empty text is ignored.
    virtual void InitializeFromJson(const std::string& json) = 0;
    virtual std::string GetChecksumById(const std::string& id) const = 0;
    // Throws if no entry has this address, as GetChecksumById does for an unknown identifier.
    virtual std::string GetChecksumByFile(const std::string& url) const = 0;
    virtual void AddHashForFile(const std::string& identifier, const std::string& fileUrl,
                                const std::string& algorithm) = 0;
    virtual void AddHashForString(const std::string& identifier, std::string_view content,
                                  const std::string& algorithm) = 0;
    // Throws if the identifier is unknown, whereas ClearHashes accepts an empty list.
    virtual void RemoveHash(const std::string& identifier) = 0;
    virtual void ClearHashes() = 0;
    // False means that the data differs; a missing entry is an exception, so callers must handle
    // both.
    virtual bool CheckString(const std::string& identifier, std::string_view contentToHash) const = 0;
    virtual bool CheckFile(const std::string& fileUrl, std::string_view contentToHash) const = 0;
    virtual std::string CreateHashFromFile(const std::string& filePath, const std::string& algorithm) const = 0;
    // Stores nothing, so it also serves to compute a checksum for use elsewhere.
    virtual std::string CreateHashFromString(std::string_view text, const std::string& algorithm) const = 0;
};

// The publisher's module for checksums. If a call fails, the stored entries stay as they were.
class ChecksumCheckerModule : public engine::Object, public IChecksumCheckerModule {
public:
    // Reports unknown or repeated identifiers, unknown addresses and unknown algorithms. Errors
    // from reading a file or parsing JSON are not converted to it.
    struct ChecksumCheckerException : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    std::string JsonRepresentation() const override;
    void InitializeFromJson(const std::string& json) override;
    std::string GetChecksumById(const std::string& id) const override;
    std::string GetChecksumByFile(const std::string& url) const override;
    void AddHashForFile(const std::string& identifier, const std::string& fileUrl,
                        const std::string& algorithm) override;
    void AddHashForString(const std::string& identifier, std::string_view content,
                          const std::string& algorithm) override;
    void RemoveHash(const std::string& identifier) override;
    void ClearHashes() override;
    bool CheckString(const std::string& identifier, std::string_view contentToHash) const override;
    bool CheckFile(const std::string& fileUrl, std::string_view contentToHash) const override;
    std::string CreateHashFromFile(const std::string& filePath, const std::string& algorithm) const override;
    std::string CreateHashFromString(std::string_view text, const std::string& algorithm) const override;

private:
    // Returns null if nothing matches, which add relies on to recognise a free identifier.
    const ChecksumEntry* find(std::string ChecksumEntry::* member, const std::string& value) const;
    // The reference points into the stored list, so use it before the list changes.
    const ChecksumEntry& byId(const std::string& id) const;
    const ChecksumEntry& byFile(const std::string& url) const;
    void add(ChecksumEntry entry);

    Checksums _checksums;
};

}
