#pragma once
#include <filesystem>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/drawing/quality.hpp"

// What the command line asks of the game.
struct Options {
    explicit Options(const std::vector<std::string>& arguments);  // throws an error that names the wrong argument
    static std::string Help();
    std::filesystem::path Deployment() const { return Settings / "deployment.json"; }

    bool AsksForHelp = false;
    bool CheatsEnabled = false;
    bool ChecksData = false;
    bool IsHeadless = false;
    bool IsVerbose = false;
    bool MirrorsSaves = false;
    bool SkipsTutorials = false;
    std::string Script;
    std::filesystem::path Data;
    std::filesystem::path Design;
    std::filesystem::path Cloud;
    std::filesystem::path NewConfig;   // a configuration that is only checked
    std::filesystem::path Settings;    // the folder with the key of the secrets and the deployment's values
    std::filesystem::path ModelCache;  // a file beside the program
    std::string Server;                // none: the deployment's, or else the game's own
    std::string Scene;                 // none: where the player left the game
    std::optional<glm::ivec2> Size;    // none: the window chooses; without a display it is 540 x 960
    float Dpi = 0;                     // 0: what the device tells
    std::optional<engine::Quality::Level> Quality;  // none: the game chooses

private:
    std::string otherServer() const;  // the one that the command line or the deployment names; none: the game's own
};
