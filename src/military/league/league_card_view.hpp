/*
 * Declares the common base of league cards: a derived class passes a league number to paint, which
 * restyles the images and labels listed here.
 */
#pragma once
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace SFL::Settings {
class LeagueDesignSettings;
}

namespace SFL::League {

// Shows a player's card in the frame, colours and fonts of a league. The derived classes choose the league.
class LeagueCardView : public engine::Component {
public:
    void Construct(const Settings::LeagueDesignSettings& designs) { _leagueDesignSettings = &designs; }

protected:
    // Construct must have run before, because this dereferences the settings pointer.
    void paint(int league);

private:
    using Images = std::vector<engine::Ref<engine::Image>>;

    // Optional, since paint skips it when a card has none.
    std::optional<engine::Ref<engine::Image>> _backgroundBorderImage;
    engine::Ref<engine::Image> _portraitBorderImage, _emblemImage;
    Images _lightBackgroundImages, _darkBackgroundImages, _deviderImages;
    std::vector<engine::Ref<engine::Label>> _defaultTexts;
    // Not owned; the settings must outlive the view.
    const Settings::LeagueDesignSettings* _leagueDesignSettings = nullptr;
    DESCRIBE(LeagueCardView, (_backgroundBorderImage, _portraitBorderImage, _emblemImage, _lightBackgroundImages,
                              _darkBackgroundImages, _deviderImages, _defaultTexts))
};

}
