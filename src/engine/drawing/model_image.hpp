#pragma once
#include <list>

#include "engine/scenery/scenery.hpp"
#include "engine/ui/image.hpp"
#include "portrait.hpp"

namespace engine {

// The pictures of models that the interface shows. Each is taken once for every size in which it is seen.
class Portraits : public Object {
public:
    explicit Portraits(Sheets& sheets);

    // Called before the interface is painted, with the number of pictures that may be taken in this frame. A long list
    // of new cards fills over some frames instead of stopping the game.
    void Allow(Photographer& photographer, int newPictures);
    const Sprite& Of(const Portrait& portrait, glm::ivec2 pixels);  // transparent until its picture is taken

private:
    struct Taken {
        Portrait Shown;
        Sprite Picture;
    };
    void forget() { _taken.clear(); }

    Subscription _emptying;
    Ref<Photographer> _photographer;
    int _allowed = 0;
    std::map<std::tuple<const Model*, int, int>, std::list<Taken>> _taken;
    Sprite _nothing;
};

// A picture of a model that fills its rectangle: a building, a unit, a chest. Without a model it shows its sprite.
class ModelImage : public Image {
public:
    void Construct(Portraits& portraits, const ModelLibrary& models);

    ModelName Model;
    int Stage = 1;     // stage of the model's growth, from 1; a number above the model's last stage shows that one
    ModelTint Accent;  // colour of the parts that the model paints as "tint"; empty: as the model has it
    std::string Clip = "idle";
    float Seconds = 0.2f;  // from the start of the clip
    float Turn = Portrait().Turn, Pitch = Portrait().Pitch;

    void Paint(Painter& painter, glm::vec2 size) override;
    glm::vec2 PreferredSize(float) override { return {0, 0}; }

private:
    const engine::Sprite* shown() const override { return Model.Name.empty() ? Image::shown() : _picture.Get(); }
    Portrait portrait() const;

    Portraits* _portraits = nullptr;
    const ModelLibrary* _models = nullptr;
    Ref<const engine::Sprite> _picture;
    DESCRIBE(ModelImage, (Model, Stage, Accent, Clip, Seconds, Turn, Pitch), Image)
};

}
