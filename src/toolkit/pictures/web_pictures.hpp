#pragma once
#include <deque>
#include <map>

#include "engine/ui/picture.hpp"

using WebPicture = std::shared_ptr<const engine::Sprite>;

// Keeps downloaded pictures by their addresses until the game ends. If they need too much memory, the oldest ones are
// removed.
class LoadedWebImagesData {
public:
    static constexpr std::size_t MaxBytes = 48 << 20;

    // Returns null if the picture is not loaded, or if its download has failed.
    WebPicture RequestTexture(const std::string& address) const;
    void SetTexture(const std::string& address, const WebPicture& picture);
    engine::Event<std::string, WebPicture> OnTextureLoaded;

private:
    void forget(std::string address);

    std::map<std::string, WebPicture> _loadedTextures;
    std::deque<std::string> _order;  // the oldest first
    std::size_t _bytes = 0;
};

// A view that wants a picture from the web.
class ITextureRequestHandler {
public:
    virtual ~ITextureRequestHandler() = default;
    virtual const std::string& URL() const = 0;              // empty if it needs no picture
    virtual void SetTexture(const WebPicture& picture) = 0;  // null if the download has failed
    engine::Event<> OnURLChanged;
};

// Downloads the pictures that its subscribers need, one at a time, in the order of the subscriptions.
class AsyncTextureLoader : public engine::Component {
public:
    void Construct(engine::Pictures& pictures, LoadedWebImagesData& cache);

    void Subscribe(ITextureRequestHandler& handler);
    void Unsubscribe(ITextureRequestHandler& handler) { _subscriptions.erase(&handler); }
    void UnsubscribeAll();  // also stops the running download

private:
    struct TextureTask {
        std::string URL;
        engine::Ref<ITextureRequestHandler> Handler;
    };
    void OnFrame(float) override;
    void queue(ITextureRequestHandler& handler);
    void runQueue();
    bool isStale(const TextureTask& task) const;

    engine::Pictures* _pictures = nullptr;
    LoadedWebImagesData* _cache = nullptr;
    std::map<const ITextureRequestHandler*, engine::Subscription> _subscriptions;
    std::deque<TextureTask> _textureTasks;
    TextureTask _running;
    std::unique_ptr<engine::PictureRequest> _download;
    DESCRIBE(AsyncTextureLoader, ())
};
