/*
 * Keeps a bounded cache of downloaded pictures, and fills it from a queue that downloads one
 * picture at a time. A request becomes a task; runQueue answers it from the cache or starts a
 * fetch, and OnFrame stores the result and goes on with the queue. A view may change or go while
 * its task waits, so a task is checked again before it is answered.
 */
#include "web_pictures.hpp"

WebPicture LoadedWebImagesData::RequestTexture(const std::string& address) const {
    const auto found = _loadedTextures.find(address);
    return found == _loadedTextures.end() ? nullptr : found->second;
}

void LoadedWebImagesData::SetTexture(const std::string& address, const WebPicture& picture) {
    // Dropping the former entry first keeps _bytes and _order from counting an address twice. With
    // a null picture, this removal is all that changes in the cache.
    forget(address);
    if (picture) {
        _loadedTextures[address] = picture;
        _order.push_back(address);
        _bytes += picture->Picture.Bytes.size();
    }
    while (_bytes > MaxBytes) forget(_order.front());
    OnTextureLoaded(address, picture);
}

// The address is a copy, because SetTexture passes the front of _order, which is erased here.
void LoadedWebImagesData::forget(std::string address) {
    const auto entry = _loadedTextures.extract(address);
    if (!entry) return;
    _bytes -= entry.mapped()->Picture.Bytes.size();
    std::erase(_order, address);
}

void AsyncTextureLoader::Construct(engine::Pictures& pictures, LoadedWebImagesData& cache) {
    _pictures = &pictures;
    _cache = &cache;
}

void AsyncTextureLoader::Subscribe(ITextureRequestHandler& handler) {
    _subscriptions[&handler] = handler.OnURLChanged.Subscribe(this, [this, &handler] { queue(handler); });
    queue(handler);
}

void AsyncTextureLoader::UnsubscribeAll() {
    _subscriptions.clear();
    _textureTasks.clear();
    _download.reset();
}

void AsyncTextureLoader::queue(ITextureRequestHandler& handler) {
    // A handler has at most one waiting task; a newer request replaces it and goes to the back.
    std::erase_if(_textureTasks, [&](const TextureTask& task) { return task.Handler.Get() == &handler; });
    _textureTasks.push_back({handler.URL(), &handler});
    runQueue();
}

bool AsyncTextureLoader::isStale(const TextureTask& task) const {
    return !task.Handler || !_subscriptions.contains(task.Handler.Get()) || task.URL.empty() ||
           task.Handler->URL() != task.URL;
}

void AsyncTextureLoader::runQueue() {
    while (!_download && !_textureTasks.empty()) {
        const TextureTask task = std::move(_textureTasks.front());
        _textureTasks.pop_front();
        if (isStale(task)) continue;
        // If two rows want the same address, the second is served from here after the first
        // download has succeeded.
        if (const WebPicture known = _cache->RequestTexture(task.URL)) {
            task.Handler->SetTexture(known);
        } else {
            _running = task;
            _download = _pictures->Fetch(task.URL);
        }
    }
}

void AsyncTextureLoader::OnFrame(float) {
    if (!_download || !_download->IsDone()) return;
    // _download must be empty again before runQueue can start the next fetch.
    const std::unique_ptr<engine::PictureRequest> done = std::move(_download);
    const TextureTask task = std::exchange(_running, {});
    if (!done->Result) engine::LogError("Failed to load texture from URL " + task.URL + " | " + done->Problem);
    _cache->SetTexture(task.URL, done->Result);
    if (!isStale(task)) task.Handler->SetTexture(done->Result);  // the row may show another player by now
    runQueue();
}
