/*
 * Applies one league's sprites, colours and text style to the parts of the card. The league number
 * goes unchecked to the design settings, which supply defaults for a missing entry.
 */
#include "league_card_view.hpp"

#include "league_design_settings.hpp"

namespace SFL::League {

void LeagueCardView::paint(int league) {
    const Settings::LeagueDesignSettings& designs = *_leagueDesignSettings;
    if (_backgroundBorderImage) (*_backgroundBorderImage)->Sprite = designs.GetLeagueBorderSprite(league);
    _emblemImage->Sprite = designs.GetLeagueIconSprite(league);
    _portraitBorderImage->Tint = designs.GetLeagueOuterBorderColor(league);
    for (const auto& image : _darkBackgroundImages) image->Tint = designs.GetLeagueDarkColor(league);
    for (const auto& image : _lightBackgroundImages) image->Tint = designs.GetLeagueLightColor(league);
    for (const auto& image : _deviderImages) image->Tint = designs.GetLeagueOuterBorderColor(league);
    // Without a style the labels keep the one they have, whereas sprites and tints are
    // overwritten.
    if (const engine::TextStyle* style = designs.GetLeagueDefaultTextMaterial(league))
        for (const auto& label : _defaultTexts) label->Style = *style;
}

}
