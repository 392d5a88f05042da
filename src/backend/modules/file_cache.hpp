#pragma once
#include "engine/core/log.hpp"
#include "engine/core/node.hpp"
#include "engine/core/pixels.hpp"
#include "foundation/holders.hpp"

namespace engine {
class Files;
class HttpClient;
}

namespace Quillop::Modules {

struct CacheEntity {
    std::string ExpireDate;  // like 2030-05-01T12:00:00, by the device's clock; empty: it never expires
    std::string Hash;
    // This path is for information only: files are found by the hash of their address, so an index cannot name a file
    // outside of the folder.
    std::string PathToFile;
    std::string Url;
    DESCRIBE(CacheEntity, (ExpireDate, Hash, PathToFile, Url))
};
using UrlEntityPair = StringObjectPair<CacheEntity>;

struct CacheWrapper {
    std::vector<UrlEntityPair> CachedFiles;
    DESCRIBE(CacheWrapper, (CachedFiles))
};

// Stores downloaded files in a folder of the game, with an index in "cache.json". The index is read only by LoadCache.
class FileCache : public engine::Component {
public:
    void Construct(const engine::Files& files, engine::HttpClient& http);

    void LoadCache(const std::string& cacheName);  // throws if the name is not that of a single folder
    void SaveCache() const;
    void CleanUpCache();  // deletes expired files; the index is written by the next SaveCache
    void ClearCache();

    void DownloadToCache(const std::string& url, const std::string& expireDate);
    void AddToCache(const std::string& url, std::string_view bytes, const std::string& expireDate);
    bool HasCached(const std::string& url) const;
    // Returns true only if the file also still has this hash.
    bool HasCached(const std::string& url, const std::string& hash) const;

    virtual std::string PathToCache() const { return "Cache/" + CacheName + '/'; }  // relative to the game's folder
    std::string PathToCacheConfig() const { return PathToCache() + "cache.json"; }
    static std::string GetUrlHash(const std::string& url);  // the name of the file for this address
    static std::string HashData(std::string_view bytes);
    static std::string HashText(std::string_view text);  // the hash of the text in ASCII

    bool ShowLogs = false;

protected:
    virtual void onDownloaded(const std::string& url, const std::string& bytes, const std::string& expireDate) = 0;
    std::optional<std::string> cachedBytes(const std::string& url) const;

    std::string CacheName = "Default";

private:
    engine::Routine downloadAndCache(std::string url, std::string expireDate);
    std::string fileOf(const std::string& url) const { return PathToCache() + GetUrlHash(url); }
    const CacheEntity* find(const std::string& url) const;  // null if there is no entry, or its file is missing
    void log(const std::string& text) const;

    const engine::Files* _files = nullptr;
    engine::HttpClient* _http = nullptr;
    CacheWrapper _index;
    DESCRIBE(FileCache, (ShowLogs))
};

// A cache whose files are converted to objects. A download that cannot be converted is not stored.
template <class T> class AbstractCache : public FileCache {
public:
    using FileCache::AddToCache;
    virtual void AddToCache(const std::string& url, const T& object, const std::string& expireDate) = 0;

    // Returns the object even if it has expired or its file was changed.
    std::optional<T> TryGetCachedEntity(const std::string& url) const {
        std::optional<T> object;
        if (const auto bytes = cachedBytes(url))
            engine::Guard(typeid(*this), [&] { object = ObjectFromBytes(*bytes); });
        return object;
    }
    engine::Event<std::string, T> EventFileDownloaded;

protected:
    virtual T ObjectFromBytes(const std::string& bytes) const = 0;  // throws if the bytes cannot be converted

private:
    void onDownloaded(const std::string& url, const std::string& bytes, const std::string& expireDate) override {
        const T object = ObjectFromBytes(bytes);
        AddToCache(url, object, expireDate);
        EventFileDownloaded(url, object);
    }
};

// Stores pictures: as JPEG if the address ends in "jpg", otherwise as PNG.
class TextureCache : public AbstractCache<engine::Pixels> {
public:
    void Construct(engine::PictureDecoder& decoder) { _decoder = &decoder; }

    using AbstractCache::AddToCache;
    void AddToCache(const std::string& url, const engine::Pixels& picture, const std::string& expireDate) override;
    std::string PathToCache() const override { return "Cache/Textures/" + CacheName + '/'; }

private:
    engine::Pixels ObjectFromBytes(const std::string& bytes) const override { return _decoder->Decode(bytes); }

    engine::PictureDecoder* _decoder = nullptr;
    DESCRIBE(TextureCache, (), FileCache)
};

}
