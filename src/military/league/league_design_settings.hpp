#pragma once
#include "engine/ui/text.hpp"

namespace SFL::Settings {

// The pictures, colours and fonts of each league, from the highest to the lowest. If an entry is missing, an error is
// logged, and the getters return no sprite, white, or no style.
class LeagueDesignSettings : public engine::Asset {
public:
    engine::SpriteName GetLeagueBandSprite(int league) const;
    engine::SpriteName GetLeagueDrapeSprite(int league) const;
    engine::SpriteName GetLeagueBorderSprite(int league) const;
    engine::SpriteName GetLeagueIconSprite(int league) const;

    engine::Colour GetLeagueLightColor(int league) const;
    engine::Colour GetLeagueDarkColor(int league) const;
    engine::Colour GetLeagueLightColorVariant(int league) const;
    engine::Colour GetLeagueDarkColorVariant(int league) const;
    engine::Colour GetLeagueOuterBorderColor(int league) const;
    engine::Colour GetLeagueInnerBorderColor(int league) const;

    const engine::TextStyle* GetLeagueHeaderTextMaterial(int league) const;
    const engine::TextStyle* GetLeagueDefaultTextMaterial(int league) const;

private:
    std::vector<engine::SpriteName> _leagueBandSprtites, _leagueDrapeSprites, _leagueBorderSprites, _leagueIconSprites;
    std::vector<engine::Colour> _lightColors, _darkColors, _lightColorsVariant, _darkColorsVariant;
    std::vector<engine::Colour> _borderColors, _innerBorderColors;
    std::vector<engine::TextStyle> _headerMaterials, _defaultMaterials;
    DESCRIBE(LeagueDesignSettings, (_leagueBandSprtites, _leagueDrapeSprites, _leagueBorderSprites, _leagueIconSprites,
                                    _lightColors, _darkColors, _lightColorsVariant, _darkColorsVariant, _borderColors,
                                    _innerBorderColors, _headerMaterials, _defaultMaterials))
};

}
