#pragma once
#include "engine/design/asset_name.hpp"

namespace engine {
class Sprite;
}
class PortraitDatabase;
struct QuillopConfig;

// Where a player's picture comes from: a sprite of the game or an address on the web. Both are empty if there is none.
struct PictureSource {
    engine::AssetName<engine::Sprite> Sprite = {};
    std::string URL = {};
};

// Reads the keys under which the server stores players' pictures: the id of a portrait, or the path of one of the
// server's own pictures.
class PictureKeys {
public:
    PictureKeys(const PortraitDatabase& portraits, const QuillopConfig& publisher);

    PictureSource Resolve(const std::string& key) const;
    const PortraitDatabase& Portraits() const { return _portraits; }

private:
    const PortraitDatabase& _portraits;
    const QuillopConfig& _publisher;
};
