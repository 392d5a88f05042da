#include <filesystem>
#include <fstream>
#include <glm/geometric.hpp>

#include "engine/scenery/bounds.hpp"
#include "engine/scenery/model.hpp"
#include "journal.hpp"

using namespace engine;
using glm::vec3, glm::vec4;

// Writes model texts into a folder that is deleted after the test.
class Models : public testing::Test {
protected:
    Models() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        write("palette", R"({"wood":"#B97A45", "timber":"#8A4E2E", "teal":"#2E9A93", "tint":["#EDEDED", "tint"]})");
    }
    ~Models() override { std::filesystem::remove_all(folder); }

    void write(const std::string& name, const std::string& text) { std::ofstream(folder / (name + ".json")) << text; }
    const Model& load(const std::string& name) {
        library.Load(folder, folder / "cache");
        return library.Get(name);
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("models" + std::to_string(getpid()));
    ModelLibrary library;
};

static vec3 placeOf(const MeshVertex& vertex) {
    return vec3(vertex.Place[0], vertex.Place[1], vertex.Place[2]) * MeshVertex::Unit;
}
static vec3 normalOf(const MeshVertex& vertex) { return vec3(vertex.Normal[0], vertex.Normal[1], vertex.Normal[2]); }

static Bounds boundsOf(const ModelPart& part) {
    Bounds bounds;
    for (const MeshVertex& vertex : part.Vertices) bounds.Add(placeOf(vertex));
    return bounds;
}

TEST_F(Models, HaveTheSizeThatTheirTextsGive) {
    const struct {
        const char* shape;
        vec3 min, max;
        float tolerance = 0.03f;
    } cases[] = {
        {R"("box":[1, 2, 3])", {-0.5f, 0, -1.5f}, {0.5f, 2, 1.5f}},
        {R"("box":[2, 2, 2], "tap":[0.5, 1], "lean":[3, 0, 0])", {-1, 0, -1}, {3.5f, 2, 1}},
        {R"("cyl":[0.4, 1], "n":4)", {-0.283f, 0, -0.283f}, {0.283f, 1, 0.283f}},
        {R"("cyl":[0.4, 0.8, 1], "n":4, "bev":0)", {-0.566f, 0, -0.566f}, {0.566f, 1, 0.566f}},
        {R"("ball":0.5, "n":3)", vec3(-0.5f, 0, -0.5f), vec3(0.5f, 1, 0.5f), 0.1f},
        {R"("lathe":[[0.5, 0.2], [1, 0.2], [1, 0.4], [0.5, 0.4], [0.5, 0.2]], "n":24)", {-1, 0.2f, -1}, {1, 0.4f, 1}},
        {R"("ext":[[0, 0], [2, 0], [2, 2], [1, 1], [0, 2]], "d":0.4)", {0, 0, -0.2f}, {2, 2, 0.2f}},
        {R"("tube":[[0, 0, 0], [0, 1, 0], [2, 1, 0]], "r":0.1, "n":4)", {-0.14f, 0, -0.1f}, {2, 1.14f, 0.1f}, 0.06f},
        {R"("gear":[1, 0.2], "n":12)", {-1, -1, -0.1f}, {1, 1, 0.1f}, 0.09f},
        {R"("frame":[2, 1, 3], "r":0.1)", {-1.08f, 0, -1.58f}, {1.08f, 1, 1.58f}, 0.09f},
        {R"("roof":[4, 1, 2], "over":0.3)", {-2.35f, -0.5f, -1.4f}, {2.35f, 1.4f, 1.4f}, 0.4f},
        {R"("spire":[1, 2], "n":4, "over":0.2)", {-1.3f, -0.5f, -1.3f}, {1.3f, 2.2f, 1.3f}, 0.5f},
        {R"("box":[1, 1, 1], "at":[2, 3, 4], "s":2)", {1, 3, 3}, {3, 5, 5}},
        {R"("box":[1, 2, 3], "rot":[0, 90, 0])", {-1.5f, 0, -0.5f}, {1.5f, 2, 0.5f}},
        {R"("box":[1, 1, 1], "rep":[3, 2, 0, 0])", {-0.5f, 0, -0.5f}, {4.5f, 1, 0.5f}},
        {R"("box":[1, 1, 1], "ring":[4, 2])", {-2.5f, 0, -2.5f}, {2.5f, 1, 2.5f}},
        {R"("box":[1, 1, 1], "ring":[4, 2, "z"])", {-3, -3, -0.5f}, {3, 3, 0.5f}},
        {R"("box":[1, 1, 1], "at":[2, 0, 1], "mir":"x")", {-2.5f, 0, 0.5f}, {2.5f, 1, 1.5f}},
        {R"("box":[1, 1, 1], "at":[2, 0, 1], "flip":"xz")", {-2.5f, 0, -1.5f}, {-1.5f, 1, -0.5f}},
        {R"("all":[{"box":[1, 1, 1]}, {"lv":2, "box":[9, 9, 9]}], "at":[0, 1, 0])", {-0.5f, 1, -0.5f}, {0.5f, 2, 0.5f}},
        {R"("use":"crate", "look":2, "s":0.5)", {-1, 0, -1}, {1, 1, 1}},
    };
    write("crate",
          R"({"looks":2, "shapes":[{"box":[1, 1, 1]}], "parts":{"lid":{"lv":2, "shapes":[{"box":[4, 2, 4]}]}}})");
    for (const auto& [shape, min, max, tolerance] : cases) {
        write("thing", std::string(R"({"shapes":[{)") + shape + "}]}");
        const ModelLook& look = load("thing").Looks[0];
        const ModelPart& body = look.Parts[0];
        const Bounds bounds = boundsOf(body);
        EXPECT_LT(glm::distance(bounds.Min, min), tolerance) << shape;
        EXPECT_LT(glm::distance(bounds.Max, max), tolerance) << shape;
        for (std::size_t i = 0; i < body.Indices.size(); i += 3) {
            const MeshVertex &a = body.Vertices[body.Indices[i]], &b = body.Vertices[body.Indices[i + 1]],
                             &c = body.Vertices[body.Indices[i + 2]];
            const vec3 front = glm::cross(placeOf(b) - placeOf(a), placeOf(c) - placeOf(a));
            ASSERT_GE(glm::dot(front, normalOf(a) + normalOf(b) + normalOf(c)), 0) << shape << " is inside out";
        }
    }
}

static bool isSeen(const ModelPart& part, vec3 normal, int side) {
    for (std::size_t i = 0; i < part.SeenFrom.size(); ++i)
        if (glm::distance(normalOf(part.Vertices[part.Indices[3 * i]]), normal * 127.f) < 2 &&
            part.SeenFrom[i] >> side & 1)
            return true;
    return false;
}

TEST_F(Models, KeepOnlyWhatShows) {
    write("thing",
          R"({"shapes":[{"box":[0.7, 0.7, 0.7], "bev":0, "at":[0, 0.2, 0]}, {"box":[0.2, 0.2, 0.2], "at":[0, 0.5, 0]}],
                       "clips":{"drive":{"len":1, "axle.rx":360}},
                       "parts":{"axle":{"shapes":[{"box":[0.7, 0.7, 0.7], "bev":0}]},
                                "lid":{"shapes":[{"box":[0.7, 0.7, 0.7], "bev":0}]},
                                "wheel":{"in":"axle", "shapes":[{"box":[0.7, 0.7, 0.7], "bev":0}]}}})");
    const ModelLook& look = load("thing").Looks[0];
    EXPECT_EQ(look.Parts[0].SeenFrom.size(), 10u) << "five sides; neither the lower one nor the box within";
    EXPECT_TRUE(isSeen(look.Parts[0], {0, 0, 1}, 0));
    EXPECT_FALSE(isSeen(look.Parts[0], {0, 0, 1}, 8));
    EXPECT_TRUE(isSeen(look.Parts[0], {0, 1, 0}, 8));
    for (const ModelPart& part : look.Parts)
        EXPECT_EQ(isSeen(part, {0, -1, 0}, 0), part.Name == "axle" || part.Name == "wheel") << part.Name;
}

TEST_F(Models, AreDarkerInTheirCorners) {
    write("thing", R"({"shapes":[{"box":[3, 1, 1], "bev":0}, {"box":[1, 0.2, 1], "bev":0, "at":[0, 0, 1]}]})");
    for (const MeshVertex& vertex : load("thing").Looks[0].Parts[0].Vertices) {
        const vec3 place = placeOf(vertex);
        if (place.y > 0.99f) {
            EXPECT_GT(vertex.Colour[3], 230);
        }
        if (normalOf(vertex).y > 100 && place.y < 0.3f && place.z < 0.6f) {
            EXPECT_LT(vertex.Colour[3], 200);
        }
    }
}

TEST_F(Models, MoveAsTheirClipsSay) {
    write("thing", R"({"shapes":[{"box":[1, 1, 1]}], "parts":{
        "arm":{"in":"post", "at":[1, 0, 0], "shapes":[{"box":[1, 1, 1]}]},
        "post":{"at":[0, 2, 0], "shapes":[{"box":[1, 1, 1]}]} },
        "clips":{"wave":{"len":2, "arm.y":[0, 3, 0, -3]}, "turn":{"len":4, "post.ry":-360},
                 "fall":{"len":0.5, "once":1, "hit":0.25, "post.y":[0, 1, -2], "arm.s":[1, 0]}}})");
    const ModelLook& look = load("thing").Looks[0];
    const int arm = look.Parts[1].Name == "arm" ? 1 : 2;
    const struct {
        const char* clip;
        float seconds;
        vec3 arm;
    } cases[] = {
        {"", 7, {1, 2, 0}},         {"wave", 0, {1, 2, 0}},    {"wave", 0.5f, {1, 5, 0}}, {"wave", 1.5f, {1, -1, 0}},
        {"wave", 2, {1, 2, 0}},     {"turn", 1, {0, 2, 1}},    {"turn", 6, {-1, 2, 0}},   {"fall", -1, {1, 2, 0}},
        {"fall", 0.25f, {1, 3, 0}}, {"fall", 0.5f, {1, 0, 0}}, {"fall", 99, {1, 0, 0}},
    };
    for (const auto& [clip, seconds, expected] : cases)
        EXPECT_LT(glm::distance(vec3(Pose(look, clip, seconds)[arm][3]), expected), 1e-4f) << clip << " at " << seconds;
    EXPECT_LT(glm::length(vec3(Pose(look, "fall", 99)[arm][0])), 1e-4f);
    EXPECT_FALSE(look.IsFigure);
}

TEST_F(Models, AreBuiltAnewWhenTheCacheDoesNotFit) {
    const auto heightOf = [&](const std::string& name) { return load(name).Looks[0].Height; };
    write("thing", R"({"shapes":[{"box":[1, 2, 1]}]})");
    EXPECT_FLOAT_EQ(heightOf("thing"), 2);

    const auto written = std::filesystem::last_write_time(folder / "cache");
    const auto size = std::filesystem::file_size(folder / "cache");
    EXPECT_FLOAT_EQ(heightOf("thing"), 2);
    EXPECT_EQ(std::filesystem::last_write_time(folder / "cache"), written);

    for (std::uintmax_t rest : {size - 1, size / 2, std::uintmax_t(9), std::uintmax_t(0)}) {
        std::filesystem::resize_file(folder / "cache", rest);
        EXPECT_FLOAT_EQ(heightOf("thing"), 2);
        EXPECT_EQ(std::filesystem::file_size(folder / "cache"), size);
    }
    std::ofstream(folder / "cache") << "something else altogether, and long enough to be read";
    EXPECT_FLOAT_EQ(heightOf("thing"), 2);

    write("thing", R"({"shapes":[{"box":[1, 3, 1]}]})");
    EXPECT_FLOAT_EQ(heightOf("thing"), 3);
}

TEST_F(Models, ThatWereReplacedMayStillBeShown) {
    write("same", R"({"shapes":[{"box":1}]})");
    write("changed", R"({"shapes":[{"box":1}]})");
    write("removed", R"({"shapes":[{"box":1}]})");
    const Model &same = load("same"), &former = library.Get("changed"), &removed = library.Get("removed");
    write("changed", R"({"shapes":[{"box":2}]})");
    write("added", R"({"shapes":[{"box":3}]})");
    std::filesystem::remove(folder / "removed.json");
    ModelLibrary newer;
    newer.Load(folder, folder / "cache");
    library.TakeModels(newer);
    EXPECT_EQ(&library.Get("same"), &same);  // so that each change takes only the memory of its own models
    EXPECT_EQ(&library.Get("removed"), &removed);
    EXPECT_NEAR(former.Looks[0].Height, 1, 0.01);
    EXPECT_NEAR(library.Get("changed").Looks[0].Height, 2, 0.01);
    EXPECT_NEAR(library.Get("added").Looks[0].Height, 3, 0.01);
}

TEST_F(Models, TellAllMistakesWithTheirPlaces) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"shapes":[{"box":[1, 1, 1], "bevl":0}]})", "thing.json/shapes/0/bevl: there is no field bevl; is it bev?"},
        {R"({"shapes":[{"box":[1, 1]}]})", "thing.json/shapes/0/box: one number is needed for each axis"},
        {R"({"shapes":[{"ball":1, "c":"taek"}]})", "thing.json/shapes/0/c: there is no value taek; is it teal?"},
        {R"({"shapes":[{"at":[1, 1, 1]}]})", "thing.json/shapes/0: a shape is one thing"},
        {R"({"shapes":[{"ext":[[0, 0], [1, 1]]}]})", "thing.json/shapes/0/ext: three points"},
        {R"({"shapes":[{"use":"crat"}]})", "thing.json/shapes/0: there is no model crat"},
        {R"({"shapes":[{"use":"thing"}]})", "thing.json/shapes/0: thing uses itself"},
        {R"({"parts":{"arm":{"in":"bdy"}}})", "thing.json/parts/arm: there is no part bdy; is it body?"},
        {R"({"parts":{"a":{"in":"b"}, "b":{"in":"a"}}})", "thing.json/parts/a: it hangs on itself"},
        {R"({"clips":{"idle":{"body.rw":1}}})", "thing.json/clips/idle/body.rw: there is no channel rw"},
        {R"({"shapes":[{"box":[40, 1, 1]}]})", "thing cannot be built: it reaches further than 16 m"},
        {R"({"shapes":[{"box":1, "rep":[100000000, 0, 0, 0]}]})", "thing.json/shapes/0/rep: 1000 are the most"},
        {R"({"shapes":[{"ball":1, "n":30}]})", "thing.json/shapes/0/n: 5 are the most"},
        {R"({"looks":100000000, "shapes":[{"ball":1}]})", "thing.json/looks: 99 are the most"},
        {R"({"shapes":[{"rep":[1000, 0, 0, 0], "all":[{"box":0.1, "rep":[1000, 0, 0, 0]}]}]})",
         "thing cannot be built: it has too many shapes"},
        {R"({"shapes":[)", "thing.json: "},
    };
    for (const auto& [text, mistake] : cases) {
        write("thing", text);
        try {
            load("thing");
            ADD_FAILURE() << text << " was taken";
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(mistake), std::string::npos) << error.what();
        }
    }
}
