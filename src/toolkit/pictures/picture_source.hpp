#pragma once
#include "engine/design/asset_name.hpp"

namespace engine {
class Sprite;
}
class PortraitDatabase;
struct QuillopConfig;

// Where a player's picture comes from: a sprite of the game, an address on the web, or nowhere.
struct PictureSource {
    engine::AssetName<engine::Sprite> Sprite = {};
    std::string URL = {};
};

// Reads the picture keys that the server keeps for players: the id of a portrait, a web address, or a path on the
// server in use, which begins with "/".
class PictureKeys {
public:
    PictureKeys(const PortraitDatabase& portraits, const QuillopConfig& publisher);

    PictureSource Resolve(const std::string& key) const;
    const PortraitDatabase& Portraits() const { return _portraits; }

private:
    const PortraitDatabase& _portraits;
    const QuillopConfig& _publisher;
};
