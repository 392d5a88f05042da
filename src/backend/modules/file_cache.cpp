/*
 * Downloads files, stores them under a hash of their address and tracks them in an index.
 * Construct must come first, then LoadCache, which selects the folder and reads the index. A
 * download runs as a routine and hands its bytes to onDownloaded; a derived cache converts them
 * and calls AddToCache, which writes the file and then the index. Lookups need both an index entry
 * and an existing file. Expiry is examined by CleanUpCache alone, so an expired file counts as
 * cached until then.
 */
#include "file_cache.hpp"

#include <sstream>

#include "engine/core/assign.hpp"
#include "engine/net/http.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/picture_files.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/text_tools.hpp"

namespace Quillop::Modules {

void FileCache::Construct(const engine::Files& files, engine::HttpClient& http) {
    // The cache keeps pointers without owning the objects, so both must outlive it.
    _files = &files;
    _http = &http;
}

// If the index is damaged, the cache starts empty, and the files are downloaded again.
void FileCache::LoadCache(const std::string& cacheName) {
    // The name becomes a folder in the path, so separators and a leading dot are refused: "../x"
    // would otherwise lead out of the cache folder.
    if (cacheName.empty() || cacheName.starts_with('.') || cacheName.find_first_of("/\\") != cacheName.npos)
        throw std::invalid_argument('"' + cacheName + "\" is no name for a cache");
    // The index belongs to one cache name. Keeping it after a change would mix entries of the old
    // cache into the new cache.json.
    if (engine::Assign(CacheName, cacheName)) _index = {};
    std::filesystem::create_directories(_files->PathOf(PathToCache()));
    if (!_files->Has(PathToCacheConfig())) return;
    try {
        const std::string text = _files->Read(PathToCacheConfig());
        if (engine::Json::Parse(text).Find("CachedFiles")) _index = engine::FromJson<CacheWrapper>(text);
    } catch (const engine::JsonError& error) {
        engine::LogWarning("[Cache] - The index " + PathToCacheConfig() + " cannot be read: " + error.what());
    }
}

void FileCache::SaveCache() const { _files->Write(PathToCacheConfig(), engine::ToJson(_index)); }

static bool hasExpired(const CacheEntity& entity) {
    if (entity.ExpireDate.empty()) return false;
    const std::optional<engine::DateTime> date = engine::DateTime::FromText(entity.ExpireDate);
    if (!date) throw std::invalid_argument('"' + entity.ExpireDate + "\" is no date");
    // Both sides are in UTC: 12:00 on a device two hours ahead is compared as 10:00. A date equal
    // to the current time counts as expired.
    return date->ToUtc() <= engine::DateTime::UtcNow();
}

void FileCache::CleanUpCache() {
    log("[Cache] - Cleaning up cache");
    std::vector<UrlEntityPair>& entries = _index.CachedFiles;
    // Runs from the back, so erasing shifts just those entries that were already examined. With
    // three entries the index takes the values 2, 1 and 0; the test happens before the decrement,
    // so an empty list ends at once.
    for (std::size_t index = entries.size(); index-- > 0;) {
        if (!hasExpired(entries[index].Obj)) continue;
        log("[Cache] - Deleting file " + entries[index].Obj.Url + " because file was expired!");
        // The file goes first because its name is derived from the key, which the next step
        // erases.
        _files->Delete(fileOf(entries[index].Key));
        entries.erase(entries.begin() + std::ptrdiff_t(index));
    }
}

void FileCache::ClearCache() {
    log(Format("[Cache] - Clearing Cache | Deleting {0} entries", _index.CachedFiles.size()));
    // Deletes the files listed in the index; others in the folder stay. The index must be emptied
    // last, since it supplies the names.
    for (const UrlEntityPair& entry : _index.CachedFiles) _files->Delete(fileOf(entry.Key));
    _files->Delete(PathToCacheConfig());
    _index = {};
}

void FileCache::DownloadToCache(const std::string& url, const std::string& expireDate) {
    Start(downloadAndCache(url, expireDate));
}

// The texts are taken by value because the routine continues after DownloadToCache has returned,
// when references to the caller's texts could be dangling.
engine::Routine FileCache::downloadAndCache(std::string url, std::string expireDate) {
    const engine::PendingAnswer answer = _http->Send({url});
    co_await answer;
    if (answer->Result == engine::HttpAnswer::Success) onDownloaded(url, answer->Body, expireDate);
    else engine::LogInfo(answer->Problem);
}

void FileCache::AddToCache(const std::string& url, std::string_view bytes, const std::string& expireDate) {
    // A cached file is not overwritten, so new bytes and a new expiry date are ignored, even if
    // the old entry has expired. Run CleanUpCache first to renew such files.
    if (HasCached(url)) {
        if (ShowLogs) engine::LogWarning("[Cache] - File already cached! Not caching again!");
        return;
    }
    try {
        // The file is written before the entry is made, so a failed write adds no entry for it.
        _files->Write(fileOf(url), bytes);
    } catch (const std::system_error& error) {
        engine::LogError(
            std::string("Warning: Error while trying to write to cache in application.persistenPath. Make sure \"Write "
                        "Access\" in Project Settings is set to \"External\". ") +
            error.what());
        return;
    }
    // An earlier entry with the same file name is out of date: its file was just replaced.
    std::erase_if(_index.CachedFiles, [&](const UrlEntityPair& entry) { return fileOf(entry.Key) == fileOf(url); });
    _index.CachedFiles.push_back({{expireDate, HashData(bytes), _files->PathOf(fileOf(url)), url}, url});
    SaveCache();
}

bool FileCache::HasCached(const std::string& url) const {
    if (!find(url)) return false;
    log("[Cache] - File is cached: " + url);
    return true;
}

bool FileCache::HasCached(const std::string& url, const std::string& hash) const {
    const CacheEntity* const entity = find(url);
    // The cheap comparison with the index comes first; the file is read and hashed again only if
    // that succeeds. This detects a file changed after it was stored.
    return entity && entity->Hash == hash && HasCached(url) && HashData(_files->Read(fileOf(url))) == hash;
}

std::optional<std::string> FileCache::cachedBytes(const std::string& url) const {
    return find(url) ? std::optional(_files->Read(fileOf(url))) : std::nullopt;
}

const CacheEntity* FileCache::find(const std::string& url) const {
    const auto found = std::ranges::find(_index.CachedFiles, url, &UrlEntityPair::Key);
    // An entry whose file has been deleted counts as not cached, so AddToCache can store the
    // address again.
    return found != _index.CachedFiles.end() && _files->Has(fileOf(url)) ? &found->Obj : nullptr;
}

std::string FileCache::GetUrlHash(const std::string& url) {
    std::ostringstream name;
    // Leading zeros are not written, so a value of 0x0AB gives "AB". Changing this format would
    // make files already stored impossible to find.
    name << std::uppercase << std::hex << engine::Fnv1a(url);
    return name.str();
}

std::string FileCache::HashData(std::string_view bytes) {
    return engine::ToHex(engine::HashOf(bytes, engine::Hash::Sha256));
}

std::string FileCache::HashText(std::string_view text) { return HashData(AsAscii(text)); }

void FileCache::log(const std::string& text) const {
    if (ShowLogs) engine::LogInfo(text);
}

void TextureCache::AddToCache(const std::string& url, const engine::Pixels& picture, const std::string& expireDate) {
    // The test is case-sensitive and needs at least five characters: "a.jpg" becomes JPEG, while
    // "a.JPG" and "a.jpeg" become PNG.
    const bool isJpeg = url.size() >= 5 && url.ends_with("jpg");
    // The picture is encoded anew, so the hash in the index is that of these bytes, not of the
    // downloaded ones.
    AddToCache(url, isJpeg ? engine::EncodeJpeg(picture) : engine::EncodePng(picture), expireDate);
}

}
