/*
 * Looks up how a league is presented. Each getter pairs one list with a label for the log and goes
 * through entryOf, the one place that checks the index. The sprite and colour helpers turn its
 * null into a default value, while the text style getters pass the null on to the caller. The
 * league number is the index itself, so all lists must follow the same order.
 */
#include "league_design_settings.hpp"

#include "foundation/text_tools.hpp"

namespace SFL::Settings {
namespace {

// With four entries, leagues 0 to 3 are found, while -1 and 4 are logged and give null. The
// pointer leads into the vector, so it is valid only while that list is unchanged.
template <class T> const T* entryOf(const std::vector<T>& entries, int league, std::string_view what) {
    if (league >= 0 && league < std::ssize(entries)) return &entries[league];
    engine::LogError(Format("For league {0} is no {1} set.", league, what));
    return nullptr;
}

engine::SpriteName spriteOf(const std::vector<engine::SpriteName>& sprites, int league, std::string_view what) {
    const engine::SpriteName* sprite = entryOf(sprites, league, what);
    return sprite ? *sprite : engine::SpriteName{};
}

engine::Colour colourOf(const std::vector<engine::Colour>& colours, int league, std::string_view what) {
    const engine::Colour* colour = entryOf(colours, league, what);
    // White leaves a tinted image in its own colours.
    return colour ? *colour : engine::Colour(1);
}

}

engine::SpriteName LeagueDesignSettings::GetLeagueBandSprite(int league) const {
    return spriteOf(_leagueBandSprtites, league, "band sprite");
}

engine::SpriteName LeagueDesignSettings::GetLeagueDrapeSprite(int league) const {
    return spriteOf(_leagueDrapeSprites, league, "drape sprite");
}

engine::SpriteName LeagueDesignSettings::GetLeagueBorderSprite(int league) const {
    return spriteOf(_leagueBorderSprites, league, "border sprite");
}

engine::SpriteName LeagueDesignSettings::GetLeagueIconSprite(int league) const {
    return spriteOf(_leagueIconSprites, league, "league icon sprite");
}

engine::Colour LeagueDesignSettings::GetLeagueLightColor(int league) const {
    return colourOf(_lightColors, league, "light color");
}

engine::Colour LeagueDesignSettings::GetLeagueDarkColor(int league) const {
    return colourOf(_darkColors, league, "dark color");
}

engine::Colour LeagueDesignSettings::GetLeagueLightColorVariant(int league) const {
    return colourOf(_lightColorsVariant, league, "light color variant");
}

engine::Colour LeagueDesignSettings::GetLeagueDarkColorVariant(int league) const {
    return colourOf(_darkColorsVariant, league, "dark color variant");
}

engine::Colour LeagueDesignSettings::GetLeagueOuterBorderColor(int league) const {
    return colourOf(_borderColors, league, "outer border color");
}

engine::Colour LeagueDesignSettings::GetLeagueInnerBorderColor(int league) const {
    return colourOf(_innerBorderColors, league, "inner border color");
}

// Callers must check for null before they use the style, as LeagueCardView::paint does with the
// default one.
const engine::TextStyle* LeagueDesignSettings::GetLeagueHeaderTextMaterial(int league) const {
    return entryOf(_headerMaterials, league, "header text material");
}

const engine::TextStyle* LeagueDesignSettings::GetLeagueDefaultTextMaterial(int league) const {
    return entryOf(_defaultMaterials, league, "deault text material");
}

}
