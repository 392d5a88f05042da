#pragma once
#include "picture_source.hpp"
#include "web_pictures.hpp"

// A player's picture. Until it is loaded, its own sprite is shown. Pictures from the web are loaded by the nearest
// AsyncTextureLoader above it, for instance that of its list, or else by one of its own.
//     _portrait->ShowKey(rank.imageURL);
class PlayerPicture : public engine::Picture, public ITextureRequestHandler {
public:
    void Construct(const PictureKeys& keys, const LoadedWebImagesData& cache);

    void ShowKey(const std::string& key) { ShowSource(_keys->Resolve(key)); }
    void ShowSource(const PictureSource& source);
    const std::string& URL() const override { return _url; }

private:
    void SetTexture(const WebPicture& picture) override;
    void OnDestroyed() override;
    void download();
    void showWaiting(bool isWaiting);

    std::optional<engine::Ref<engine::Node>> _loadingOverlay;
    engine::SpriteName _placeholder;
    std::string _url;
    engine::Ref<AsyncTextureLoader> _loader;
    const PictureKeys* _keys = nullptr;
    const LoadedWebImagesData* _cache = nullptr;
    DESCRIBE(PlayerPicture, (_loadingOverlay), engine::Picture)
};
