#include "model_text.hpp"

#include "engine/core/describe.hpp"

#include <algorithm>
#include <ranges>

#include "engine/design/register.hpp"

namespace engine {

BOOST_DESCRIBE_STRUCT(ShapeText, (),
                      (box, ball, frame, roof, gear, spire, cyl, lathe, ext, tube, use, all, lv, at, rot, lean, s, flat,
                       rough, vary, tap, c, top, trim, fill, mix, rep, ring, mir, flip, n, bev, over, tile, curve, r, d,
                       lift, thick, rows, look))
BOOST_DESCRIBE_STRUCT(PartText, (), (at, rot, in, lv, shapes))
BOOST_DESCRIBE_STRUCT(ClipText, (), (len, hit, from, once))
BOOST_DESCRIBE_STRUCT(SmokeText, (), (at, s, lv))
BOOST_DESCRIBE_STRUCT(BurstText, (), (use, c, n, pull, at, t, gap, life, out, up, fwd, fall, drag, spin, a, s))
BOOST_DESCRIBE_STRUCT(ModelText, (), (looks, cast, tint, shapes, parts, clips, smoke, burst))

constexpr int MaxCopies = 1000, MaxSides = 100, MaxFineness = 5;
constexpr float MinTile = 0.01f;  // metres

// Reads "#RRGGBB" or the name of a colour of the palette. The palette itself may also have ["#RRGGBB", "metal"].
static void Read(Reader& reader, const Value& given, Paint& target) {
    const Value* value = given.Text.starts_with('#') ? &given : reader.Resolve(given);
    if (!value) return;
    const auto items = value->Items();
    if (items.empty()) return reader.Mistake(*value, "a colour is needed");
    Colour colour(1);
    Read(reader, *items.front(), colour);
    target.Colour = colour;
    if (items.size() < 2) return;
    const Names kinds{"plain", "metal", "gloss", "glow", "leaf", "tint"};
    if (reader.Expect(*items[1], "surface", items[1]->Text, kinds))
        target.Kind = Surface(std::ranges::find(kinds, items[1]->Text) - kinds.begin());
}

// Reads the first stage, or [first, last].
static void Read(Reader& reader, const Value& value, GrowthStages& target) {
    if (!value.IsList) return Read(reader, value, target.First);
    std::array<int, 2> stages{};
    Read(reader, value, stages);
    target = {stages[0], stages[1]};
}

// A slip of the finger in a count could take all memory and time.
static void expectAtMost(int max, int count, Reader& reader, const Value& user, const char* field) {
    if (count > max) reader.Mistake(*user.Find(field), std::to_string(max) + " are the most");
}

static void Read(Reader& reader, const Value& value, Row& target) {
    std::array<float, 4> numbers{};
    Read(reader, value, numbers);
    target = {int(std::min(numbers[0], 1e9f)), {numbers[1], numbers[2], numbers[3]}};
}

static void Read(Reader& reader, const Value& value, Ring& target) {
    const auto items = value.Items();
    if (items.size() < 2 || items.size() > 3) return reader.Mistake(value, "a ring is [count, radius] or with \"z\"");
    Read(reader, *items[0], target.Count);
    Read(reader, *items[1], target.Radius);
    target.IsUpright = items.size() == 3;
}

static void Read(Reader& reader, const Value& value, ShapeText& target) {
    Read<ShapeText>(reader, value, target);
    target.Place = value.Place;

    const Names kinds{"box", "ball", "frame", "roof", "gear", "spire", "cyl", "lathe", "ext", "tube", "use", "all"};
    const auto isGiven = [&](const std::string& kind) { return value.Find(kind) != nullptr; };
    if (std::ranges::count_if(kinds, isGiven) != 1) reader.Mistake(value, "a shape is one thing: a box, a ball ...");

    const auto expect = [&](const char* kind, bool isFine, const char* wanted) {
        if (isGiven(kind) && !isFine) reader.Mistake(*value.Find(kind), wanted);
    };
    expect("cyl", target.cyl.size() == 2 || target.cyl.size() == 3, "it has one or two radii and a height");
    expect("lathe", target.lathe.size() > 1, "two points are needed at least");
    expect("tube", target.tube.size() > 1, "two points are needed at least");
    expect("ext", target.ext.size() > 2, "three points are needed at least");
    if (target.rep) expectAtMost(MaxCopies, target.rep->Count, reader, value, "rep");
    if (target.ring) expectAtMost(MaxCopies, target.ring->Count, reader, value, "ring");
    if (target.n) expectAtMost(target.ball ? MaxFineness : MaxSides, *target.n, reader, value, "n");
    expectAtMost(MaxSides, target.rows, reader, value, "rows");
    if (target.tile && *target.tile < MinTile) reader.Mistake(*value.Find("tile"), "it is too small");
    for (const char* mirrored : {"mir", "flip"})
        if (const Value* axes = value.Find(mirrored); axes && axes->Text.find_first_not_of("xyz") != std::string::npos)
            reader.Mistake(*axes, "only x, y and z are mirrored");
}

static void Read(Reader& reader, const Value& value, BurstText& target) {
    Read<BurstText>(reader, value, target);
    expectAtMost(MaxCopies, target.n, reader, value, "n");
    target.Place = value.Place;
}

// A clip has tracks beside its own fields. They are named after a part and a channel, like "sails.rz".
static void Read(Reader& reader, const Value& value, ClipText& target) {
    const Names channels{"rx", "ry", "rz", "x", "y", "z", "s"};
    Value fields{value.Place};
    for (const auto& [key, part] : value.Parts) {
        const std::size_t dot = key.find('.');
        if (dot == std::string::npos) {
            fields.Parts.emplace_back(key, part);
            continue;
        }
        const std::string channel = key.substr(dot + 1);
        if (!reader.Expect(part, "channel", channel, channels)) continue;
        ClipText::Track& track = target.Tracks.emplace_back();
        track.Part = key.substr(0, dot);
        track.Channel = std::ranges::find(channels, channel) - channels.begin();
        Read(reader, part, track.Keys);
        if (track.Keys.empty()) reader.Mistake(part, "a value is needed at least");
    }
    Read<ClipText>(reader, fields, target);
    if (target.len <= 0) reader.Mistake(value, "it must last for some time");
}

static void Read(Reader& reader, const Value& value, ModelText& target) {
    Read<ModelText>(reader, value, target);
    if (target.looks < 1) reader.Mistake(value, "it has one look at least");
    expectAtMost(GrowthStages().Last, target.looks, reader, value, "looks");
    Names parts{"body"};
    for (const auto& [name, part] : target.parts) parts.push_back(name);
    for (auto& [name, part] : target.parts) {
        const Value& place = *value.Find("parts")->Find(name);
        std::string end = name;  // goes from each part to the one on which it hangs, which must lead to the body
        for (std::size_t i = 0; i < parts.size() && end != "body"; ++i) {
            if (!reader.Expect(place, "part", target.parts.at(end).in, parts)) return;
            end = target.parts.at(end).in;
        }
        if (end != "body") reader.Mistake(place, "it hangs on itself");
    }
    for (const auto& [name, clip] : target.clips)
        for (const ClipText::Track& track : clip.Tracks)
            reader.Expect(*value.Find("clips")->Find(name), "part", track.Part, parts);
}

namespace {

// Checks which models are used in others: they must exist, and none may use itself.
class UseCheck {
public:
    UseCheck(Reader& reader, const std::map<std::string, ModelText>& models) : _reader(reader), _models(models) {
        for (const auto& [name, model] : models) _names.push_back(name);
        for (const auto& [name, model] : models) {
            enter(name, "");
            for (const BurstText& burst : model.burst) _reader.Expect({burst.Place}, "model", burst.use, _names);
        }
    }

private:
    void enter(const std::string& name, const std::string& user) {
        if (std::ranges::count(_open, name)) return _reader.Mistake({user}, name + " uses itself");
        if (std::ranges::count(_done, name)) return;
        _open.push_back(name);
        check(_models.at(name).shapes);
        for (const auto& [part, text] : _models.at(name).parts) check(text.shapes);
        _open.pop_back();
        _done.push_back(name);
    }
    void check(const std::vector<ShapeText>& shapes) {
        for (const ShapeText& shape : shapes) {
            check(shape.all);
            if (!shape.use.empty() && _reader.Expect({shape.Place}, "model", shape.use, _names))
                enter(shape.use, shape.Place);
        }
    }

    Reader& _reader;
    const std::map<std::string, ModelText>& _models;
    Names _names, _open, _done;
};

}

ModelTexts ReadModelTexts(const std::map<std::string, std::string>& files, const std::string& folder) {
    const std::string palette = "palette";
    const auto place = [&](const std::string& name) { return folder + "/" + name + ".json"; };
    Design colours;
    if (files.contains(palette)) colours.Add("{\"values\":" + files.at(palette) + "}", place(palette));
    Assets none;
    Reader reader(colours, none);

    ModelTexts texts;
    for (const auto& [name, text] : files) {
        Value value;
        try {
            value = ParseValue(text, place(name));
        } catch (const std::exception& error) {
            reader.Mistake({place(name)}, error.what());
            continue;
        }
        if (name == palette) Read(reader, value, texts.Palette);
        else Read(reader, value, texts.Models[name]);
    }
    for (const char* needed : {"wood", "timber"})
        if (!texts.Palette.contains(needed)) reader.Mistake({place(palette)}, std::string("it lacks ") + needed);
    UseCheck(reader, texts.Models);
    reader.ThrowMistakes();
    return texts;
}

}
