#include "piece_tests.hpp"

#include <thread>

#include "backend/request_handler.hpp"
#include "foundation/text_tools.hpp"

void NotificationActionTest::Run() {
    _handler->OnAction("hello");
    tell("The log tells that the action has arrived");
}

void ThreadTest::Run() {
    const auto work = [] { std::this_thread::sleep_for(std::chrono::seconds(1)); };
    _runner->Run(work, [this, before = _frames] { tell(Format("Frames meanwhile: {0}", _frames - before)); });
}

void PictureCacheTest::OnStart() {
    _cache->LoadCache("FeatureTests");
    _cache->EventFileDownloaded.Add([this](const std::string&, const engine::Pixels& picture) {
        _cache->SaveCache();
        show(picture, "Downloaded");
    });
}

void PictureCacheTest::Show() {
    const std::string address = _server->Address() + _path;
    if (const auto picture = _cache->TryGetCachedEntity(address)) show(*picture, "From the cache");
    else _cache->DownloadToCache(address, "");
}

void PictureCacheTest::Clear() {
    _cache->ClearCache();
    tell("The cache is empty");
}

void PictureCacheTest::show(const engine::Pixels& picture, const std::string& origin) {
    _picture->Show(engine::Pictures::SpriteOf(picture));
    tell(origin);
}
