#include "player_picture.hpp"

#include "foundation/portraits.hpp"
#include "foundation/quillop_config.hpp"

PictureKeys::PictureKeys(const PortraitDatabase& portraits, const QuillopConfig& publisher)
    : _portraits(portraits), _publisher(publisher) {}

PictureSource PictureKeys::Resolve(const std::string& key) const {
    const auto portrait = std::ranges::find(_portraits.Portraits, key, &PortraitData::Id);
    if (portrait != _portraits.Portraits.end()) return {.Sprite = portrait->Sprite};
    if (key.starts_with("/pictures/")) return {.URL = _publisher.contentUrl + key};
    // No picture, a portrait that only a later version of the game has, or an address on the web. Another player may
    // have chosen that one to lead this game anywhere, also to this machine.
    return {};
}

void PlayerPicture::Construct(const PictureKeys& keys, const LoadedWebImagesData& cache) {
    _keys = &keys;
    _cache = &cache;
    _placeholder = Sprite;
}

void PlayerPicture::ShowSource(const PictureSource& source) {
    Sprite = source.Sprite.Name.empty() ? _placeholder : source.Sprite;
    _url = source.URL;
    SetTexture(_cache->RequestTexture(_url));
    if (!_url.empty() && !Shown()) download();
}

void PlayerPicture::download() {
    showWaiting(true);
    if (_loader) return OnURLChanged();
    _loader = Owner().GetAbove<AsyncTextureLoader>();
    if (!_loader) _loader = &Owner().Add<AsyncTextureLoader>();
    _loader->Subscribe(*this);
}

void PlayerPicture::SetTexture(const WebPicture& picture) {
    Show(picture);
    showWaiting(false);
}

void PlayerPicture::showWaiting(bool isWaiting) {
    if (_loadingOverlay) (*_loadingOverlay)->SetActive(isWaiting);
}

void PlayerPicture::OnDestroyed() {
    if (_loader) _loader->Unsubscribe(*this);
}
