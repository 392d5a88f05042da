#pragma once
#include "game.hpp"
#include "own_design.hpp"
#include "server/database.hpp"
#include "server/local_server.hpp"

// A player's machine. By default the game runs its own server. It can also use another one, behind a proxy that
// simulates errors.
struct Household {
    Game Start(const std::string& device = "game") {
        std::vector<std::string> options{"--data", Machine / device, "--design", Design.Folder()};
        options.insert(options.end(), Options.begin(), Options.end());
        if (!Address.empty()) options.insert(options.end(), {"--server", Address});
        return Game(Machine, options);
    }

    void UseAnotherServer() {
        Server.emplace(server::Options{.DataFolder = Machine / "game/server",
                                       .KeyFolder = Machine / "keys",
                                       .DesignFolder = Design.Folder(),
                                       .IsClockMovable = true});
        Proxy.emplace(std::vector<std::string>{Program::Python, "tests/play/faulty_proxy.py", Server->Address(),
                                               Machine / "fault"});
        Address = Proxy->ReadLine();
    }
    void Answer(const std::string& requests, int status, const std::string& body) {
        engine::Files(Machine / ".").Write("fault", requests + '\n' + std::to_string(status) + '\n' + body);
    }
    void AnswerProperly() { std::filesystem::remove(Machine / "fault"); }

    // Publishes a newer configuration. A running game finds it when the player comes back. Its server must use this
    // design data, so call UseOwnDesign before the start.
    void PublishConfiguration() {
        const std::string current = engine::ReadFile(Design.Folder() / "config/config.json");
        Design.Add("config/next.json",
                   std::regex_replace(current, std::regex(R"("increment": \d+)"), R"("increment": 999)",
                                      std::regex_constants::format_first_only));
    }
    void UseOwnDesign() { Design.Add("texts/en/next.json", "{}"); }

    server::Database Database() { return server::Database(Machine / "game/server/server.sqlite"); }

    std::vector<std::string> Options;
    const Scratch Machine;
    OwnDesign Design{Machine};
    std::optional<server::LocalServer> Server;
    std::optional<Program> Proxy;
    std::string Address;
};
