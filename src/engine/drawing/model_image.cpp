#include "model_image.hpp"

#include <algorithm>

#include "engine/ui/painter.hpp"

namespace engine {

Portraits::Portraits(Sheets& sheets) {
    _emptying = sheets.OnEmptied.Subscribe({this, &Portraits::forget});
    _nothing.Picture = {1, 1, {0, 0, 0, 0}};
    _nothing.Size = {1, 1};
}

void Portraits::Allow(Photographer& photographer, int newPictures) {
    _photographer = &photographer;
    _allowed = newPictures;
}

const Sprite& Portraits::Of(const Portrait& portrait, glm::ivec2 pixels) {
    std::list<Taken>& alike = _taken[{portrait.Shape, pixels.x, pixels.y}];
    if (const auto known = std::ranges::find(alike, portrait, &Taken::Shown); known != alike.end())
        return known->Picture;
    if (!_photographer || _allowed <= 0) return _nothing;
    --_allowed;
    Pixels picture = _photographer->Take(portrait, pixels);
    Taken& taken = alike.emplace_back();
    taken.Shown = portrait;
    taken.Picture.Picture = std::move(picture);
    taken.Picture.Size = pixels;
    return taken.Picture;
}

void ModelImage::Construct(Portraits& portraits, const ModelLibrary& models) {
    _portraits = &portraits;
    _models = &models;
}

Portrait ModelImage::portrait() const {
    const engine::Model& model = _models->Get(Model.Name);
    const int look = std::clamp<int>(Stage, 1, model.Looks.size()) - 1;
    return {&model, look, Accent.Name.empty() ? model.Tint : _models->ColourOf(Accent.Name), Clip, Seconds,
            Turn,   Pitch};
}

void ModelImage::Paint(Painter& painter, glm::vec2 size) {
    const glm::ivec2 pixels = glm::round((painter.Snap(size) - painter.Snap({0, 0})) * painter.Sharpness);
    if (pixels.x <= 0 || pixels.y <= 0) return;
    if (!Model.Name.empty()) _picture = &_portraits->Of(portrait(), pixels);
    Image::Paint(painter, size);
}

}
