#include "letters.hpp"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/records/utf8.hpp"

namespace engine {

struct Letters::Tools {
    Tools() {
        if (FT_Init_FreeType(&Library)) throw std::runtime_error("letters cannot be drawn");
        FT_Stroker_New(Library, &Stroker);
    }
    ~Tools() {
        hb_buffer_destroy(Buffer);
        FT_Stroker_Done(Stroker);
        FT_Done_FreeType(Library);
    }
    FT_Library Library = nullptr;
    FT_Stroker Stroker = nullptr;
    hb_buffer_t* Buffer = hb_buffer_create();
};

struct Letters::Face {
    Face(FT_Library library, const Font& font) : File(font.File) {
        hb_blob_t* file = hb_blob_create_from_file(File.c_str());
        hb_face_t* face = hb_face_create(file, 0);
        Shapes = hb_font_create(face);
        UnitsPerSize = hb_face_get_upem(face);
        hb_face_destroy(face);
        hb_blob_destroy(file);
        if (FT_New_Face(library, File.c_str(), 0, &Outlines)) {
            Outlines = nullptr;
            LogError("there is no font " + File);
        }
    }
    ~Face() {
        hb_font_destroy(Shapes);
        if (Outlines) FT_Done_Face(Outlines);
    }
    bool Has(char32_t character) const {
        hb_codepoint_t glyph;
        return hb_font_get_nominal_glyph(Shapes, character, &glyph);
    }

    std::string File;
    hb_font_t* Shapes = nullptr;
    FT_Face Outlines = nullptr;
    float UnitsPerSize = 1;
};

Letters::Letters(Sheets& sheets) : _sheets(sheets), _tools(std::make_unique<Tools>()) {
    _emptying = sheets.OnEmptied.Subscribe({this, &Letters::forgetPlaces});
}

Letters::~Letters() { _faces.clear(); }

Letters::Face& Letters::faceOf(const Font& font) {
    const auto isSame = [&](const auto& face) { return face->File == font.File; };
    const auto known = std::ranges::find_if(_faces, isSame);
    return known != _faces.end() ? **known : *_faces.emplace_back(std::make_unique<Face>(_tools->Library, font));
}

float Letters::CapitalHeight(const Font& font) {
    const Face& face = faceOf(font);
    hb_position_t height = 0;
    hb_ot_metrics_get_position(face.Shapes, HB_OT_METRICS_TAG_CAP_HEIGHT, &height);
    return height / face.UnitsPerSize;
}

// Finds the letters of a text, piece by piece: all letters of a piece are in the same font.
std::vector<Letter> Letters::Write(const Font& font, std::string_view text) {
    std::vector<Letter> letters;
    const Face& face = faceOf(font);
    const Face* fallback = font.Fallback ? &faceOf(*font.Fallback) : nullptr;
    std::size_t first = 0;
    bool isFallback = false;
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t place = text.size() - rest.size();
        const char32_t character = TakeCharacter(rest);
        const bool needsFallback = fallback && !face.Has(character) && fallback->Has(character);
        if (needsFallback == isFallback) continue;
        write(isFallback ? *font.Fallback : font, text, first, place, letters);
        first = place;
        isFallback = needsFallback;
    }
    write(isFallback ? *font.Fallback : font, text, first, text.size(), letters);
    return letters;
}

void Letters::write(const Font& font, std::string_view text, std::size_t first, std::size_t last,
                    std::vector<Letter>& letters) {
    if (first == last) return;
    const Face& face = faceOf(font);
    hb_buffer_t* buffer = _tools->Buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), text.size(), first, last - first);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face.Shapes, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i)
        letters.push_back({&font, glyphs[i].codepoint, glyphs[i].cluster, places[i].x_advance / face.UnitsPerSize,
                           glm::vec2(places[i].x_offset, places[i].y_offset) / face.UnitsPerSize});
}

// White pixels. Their opacity is the share of the pixel that the letter covers.
static Pixels pixelsOf(const FT_Bitmap& bitmap, float fall) {
    const int whole = std::floor(fall), width = bitmap.width, height = bitmap.rows;
    const float rest = fall - whole;
    Pixels pixels{width, height + int(std::ceil(fall)), {}};
    pixels.Bytes.resize(std::size_t(width) * pixels.Height * 4, 255);
    const auto covered = [&](int x, int y) -> float {
        return y >= 0 && y < height ? bitmap.buffer[y * bitmap.pitch + x] : 0;
    };
    for (int y = 0; y < pixels.Height; ++y)
        for (int x = 0; x < width; ++x) {
            const float fallen = covered(x, y - whole) * (1 - rest) + covered(x, y - whole - 1) * rest;
            pixels.Bytes[(std::size_t(y) * width + x) * 4 + 3] = std::max(covered(x, y), fallen);
        }
    return pixels;
}

const Letters::Drawn& Letters::Draw(const Letter& letter, const Look& look) {
    Face& face = faceOf(*letter.From);
    const std::uint64_t number = std::ranges::find(_faces, &face, &std::unique_ptr<Face>::get) - _faces.begin();
    const auto part = [](float length, int steps, int bits) {
        return std::min<std::uint64_t>(std::lround(length * steps), (1 << bits) - 1);
    };
    const std::uint64_t key = number << 56 | std::uint64_t(letter.Glyph) << 40 | part(look.Size, 32, 16) << 24 |
                              part(look.Edge, 16, 11) << 13 | part(look.Fall, 16, 11) << 2 | look.Quarter;
    const auto [known, isNew] = _drawn.try_emplace(key);
    Drawn& drawn = known->second;
    if (!isNew || !face.Outlines) return drawn;

    FT_Set_Char_Size(face.Outlines, 0, std::lround(look.Size * 64), 72, 72);
    FT_Glyph glyph;
    if (FT_Load_Glyph(face.Outlines, letter.Glyph, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING) ||
        FT_Get_Glyph(face.Outlines->glyph, &glyph))
        return drawn;
    if (look.Edge > 0) {
        FT_Stroker_Set(_tools->Stroker, std::lround(look.Edge * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, _tools->Stroker, false, true);
    }
    FT_Vector origin{look.Quarter * 16, 0};
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, true)) {
        const auto* image = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const Pixels pixels = pixelsOf(image->bitmap, look.Fall);
        if (pixels.Width > 0 && pixels.Height > 0)
            drawn = {_sheets.Add(pixels), {image->left, image->top - pixels.Height}};
    }
    FT_Done_Glyph(glyph);
    return drawn;
}

}
