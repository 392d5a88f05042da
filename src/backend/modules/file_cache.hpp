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
    std::string ExpireDate;  // like 2030-05-01T12:00:00, by the device's clock; empty for never
    std::string Hash;
    std::string PathToFile;  // only told: the file is always found by its address, so no index leads out of the folder
    std::string Url;
    DESCRIBE(CacheEntity, (ExpireDate, Hash, PathToFile, Url))
};
using UrlEntityPair = StringObjectPair<CacheEntity>;

struct CacheWrapper {
    std::vector<UrlEntityPair> CachedFiles;
    DESCRIBE(CacheWrapper, (CachedFiles))
};

// Keeps files from the web in a folder of the game, with the index "cache.json". The list in memory is what counts.
class FileCache : public engine::Component {
public:
    void Construct(const engine::Files& files, engine::HttpClient& http);

    void LoadCache(const std::string& cacheName);  // throws for a name that is more than one folder's
    void SaveCache() const;
    void CleanUpCache();  // deletes what has expired, but leaves the index to the next save
    void ClearCache();

    void DownloadToCache(const std::string& url, const std::string& expireDate);
    void AddToCache(const std::string& url, std::string_view bytes, const std::string& expireDate);
    bool HasCached(const std::string& url) const;
    bool HasCached(const std::string& url, const std::string& hash) const;  // and the file still has that hash

    virtual std::string PathToCache() const { return "Cache/" + CacheName + '/'; }  // within the game's folder
    std::string PathToCacheConfig() const { return PathToCache() + "cache.json"; }
    static std::string GetUrlHash(const std::string& url);  // the name of its file
    static std::string HashData(std::string_view bytes);
    static std::string HashText(std::string_view text);  // of its ASCII form

    bool ShowLogs = false;

protected:
    virtual void onDownloaded(const std::string& url, const std::string& bytes, const std::string& expireDate) = 0;
    std::optional<std::string> cachedBytes(const std::string& url) const;

    std::string CacheName = "Default";

private:
    engine::Routine downloadAndCache(std::string url, std::string expireDate);
    std::string fileOf(const std::string& url) const { return PathToCache() + GetUrlHash(url); }
    const CacheEntity* find(const std::string& url) const;  // none unless its file is there, too
    void log(const std::string& text) const;

    const engine::Files* _files = nullptr;
    engine::HttpClient* _http = nullptr;
    CacheWrapper _index;
    DESCRIBE(FileCache, (ShowLogs))
};

// A cache whose files become objects. A download that cannot be read as one is not kept.
template <class T> class AbstractCache : public FileCache {
public:
    using FileCache::AddToCache;
    virtual void AddToCache(const std::string& url, const T& object, const std::string& expireDate) = 0;

    // Looks neither at the expiry nor at the hash.
    std::optional<T> TryGetCachedEntity(const std::string& url) const {
        std::optional<T> object;
        if (const auto bytes = cachedBytes(url))
            engine::Guard(typeid(*this), [&] { object = ObjectFromBytes(*bytes); });
        return object;
    }
    engine::Event<std::string, T> EventFileDownloaded;

protected:
    virtual T ObjectFromBytes(const std::string& bytes) const = 0;  // throws if it cannot

private:
    void onDownloaded(const std::string& url, const std::string& bytes, const std::string& expireDate) override {
        const T object = ObjectFromBytes(bytes);
        AddToCache(url, object, expireDate);
        EventFileDownloaded(url, object);
    }
};

// Keeps pictures: as JPEG where the address ends in "jpg", else as PNG.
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
