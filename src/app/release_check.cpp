#include "release_check.hpp"

#include <algorithm>
#include <cstdlib>

#include "options.hpp"
#include "seeds_check.hpp"
#include "shell/texts/setup.hpp"
#include "shop/setup.hpp"

// Only the script can tell whether the document is out of date. It is asked if there are the script and Python.
static engine::Names checkBalance(const std::filesystem::path& design) {
    const std::filesystem::path script = design.parent_path() / "scripts/make-config";
    const std::filesystem::path balance = design / "config/balance.toml";
    if (!exists(script) || !exists(balance)) return {};
    setenv("MAKE_CONFIG", script.c_str(), 1);
    const char* command =
        R"(! command -v python3 >/dev/null || "$MAKE_CONFIG" --check)";  // it names the mistake itself
    if (std::system(command) == 0) return {};
    return {balance.string() + ": the game does not have its last changes yet"};
}

engine::Names CheckForRelease(const engine::Design& design, const Options& options) {
    engine::Names mistakes = shell::texts::Check(options.Design / "texts");
    std::ranges::move(checkBalance(canonical(options.Design)), std::back_inserter(mistakes));
    std::ranges::move(shop::Check(design), std::back_inserter(mistakes));
    std::ranges::move(CheckSeeds(design, options.Design), std::back_inserter(mistakes));
    return mistakes;
}
