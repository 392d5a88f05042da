#include "render_tool.hpp"

#include "engine/drawing/portrait.hpp"
#include "engine/records/files.hpp"
#include "engine/records/picture_files.hpp"
#include "engine/ui/picture.hpp"
#include "foundation/text_tools.hpp"
#include "texture_actions.hpp"

using engine::Pixels;

void ObjectToTextureRenderer::Construct(engine::Photographer& photographer, const engine::ModelLibrary& models) {
    _photographer = &photographer;
    _models = &models;
}

Pixels ObjectToTextureRenderer::Render(const engine::ModelName& model) const {
    const engine::Model& shape = _models->Get(model.Name);
    engine::Portrait portrait{&shape, 0, shape.Tint, "idle"};
    portrait.Turn = 0;
    portrait.Set = {cameraPosition, lightPosition, renderScale};
    Pixels picture = _photographer->Take(portrait, {textureSize, textureSize});
    if (textureFormat == TextureFormat::RGB24)
        for (std::size_t i = 0; i < picture.Bytes.size(); ++i)
            picture.Bytes[i] = i % 4 == 3 ? 255 : picture.Bytes[i] * picture.Bytes[i / 4 * 4 + 3] / 255;
    return picture;
}

void RenderAndSave::Convert(const std::vector<engine::ModelName>& models) {
    std::vector<Pixels> pictures;
    for (const engine::ModelName& model : models) {
        pictures.push_back(textureRenderer->Render(model));
        save(pictures.back(), std::to_string(pictures.size() - 1));
    }
    if (!pictures.empty()) save(sheetOf(pictures), "sheet");
}

void RenderAndSave::save(const Pixels& picture, const std::string& name) {
    const std::string file = Format("{0}/{1}{2}.png", directory, filePrefix, name);
    _files->Write(file, engine::EncodePng(picture));
    const std::string report =
        Format("{0} - Saved to {1}", engine::ShortNameOf(typeid(*this)), _files->PathOf(file).string());
    engine::LogInfo(report);
    _report->SetText(report);
    _pictures.Create(_shelf->Owner()).GetActive<engine::Picture>()->Show(engine::Pictures::SpriteOf(picture));
}

Pixels RenderAndSave::sheetOf(const std::vector<Pixels>& pictures) const {
    const auto scale = _isSheetSmooth ? TextureScale::ScaleBilinear : TextureScale::ScalePoint;
    const int rows = (pictures.size() + _sheetColumns - 1) / _sheetColumns;
    Pixels sheet{_sheetColumns * _sheetCell, rows * _sheetCell, {}};
    sheet.Bytes.resize(std::size_t(sheet.Width) * sheet.Height * 4);
    for (int i = 0; i < std::ssize(pictures); ++i) {
        const glm::vec2 place(i % _sheetColumns, rows - 1 - i / _sheetColumns);
        TextureCombine::Combine(sheet, scale(pictures[i], _sheetCell, _sheetCell), place * float(_sheetCell), false);
    }
    return sheet;
}
